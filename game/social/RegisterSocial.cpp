/*
 * Plugs the social features into the map, the lives page, the start and the batches by leaving
 * callbacks and prefabs with them. The social object itself is made when the map is entered, and
 * its connection is begun later, once the map's animations are completed.
 */
#include "game/social/RegisterSocial.h"

#include <nlohmann/json.hpp>

#include "engine/scene/Object.h"
#include "game/backend/batches/BatchParts.h"
#include "game/core/Inspection.h"
#include "game/core/outward/PlayerLink.h"
#include "game/map/MapListener.h"
#include "game/map/pages/LivesPageController.h"
#include "game/shell/start/StartSteps.h"
#include "game/social/SocialHelper.h"
#include "game/social/chat/ChatReport.h"
#include "game/social/lives/LivesInbox.h"
#include "game/social/names/BadWordFilter.h"
#include "game/social/names/NicknameCommands.h"
#include "game/social/page/SocialSettings.h"
#include "game/social/page/SocialTutorial.h"
#include "game/social/page/TeamsPage.h"
#include "game/social/teams/TeamChangeCommand.h"
#include "game/social/teams/TeamMembership.h"

namespace game {

namespace {

struct SocialMap : IMapListener {
    void MapEntered() override
    {
        Object& social = Object::Create("Social");
        social.Add<SocialHelper>();
        social.Add<ChatReports>();
    }
    // Takes the instance without a check, so `MapEntered` must have come first.
    void MapAnimationsCompleted() override { SocialHelper::Instance().StartSocialHelper(); }
} socialMap;

Inspection::Json Inspect()
{
    SocialHelper* social = SocialHelper::InstanceOrNull();
    // Without a helper the report is null, which tells it apart from a helper that has neither
    // team nor messages.
    if (!social) return nullptr;
    Inspection::Json report{{"state", NameOf(social->State())}, {"waiting", social->IsWaiting()}};
    if (const Team* team = social->JoinedTeam()) {
        report["team"] = team->Name;
        // The list is made by its first entry, so a team without members leaves the key out.
        for (const SocialUser& member : team->RankedMembers())
            report["members"].push_back(member.Nick);
    }
    for (const ChatMessage& message : social->Chat().Messages())
        report["messages"].push_back(
            {{"kind", NameOf(message.Type)}, {"from", message.FromName}, {"text", message.Message}});
    return report;
}

}  // namespace

void RegisterSocial()
{
    Inspection::Register("chat", Inspect);
    PlayerLink::userChanged.Listen([](bool isOther) {
        // News about the same player leaves his connection as it is; another one has to log in
        // anew.
        if (isOther) SocialHelper::RefreshUser();
    });
    NicknameAccepted.Listen(SocialHelper::RefreshUser);
    MapListeners::All.Add(socialMap);
    LivesPageController::SetLivesInbox(LivesInbox::Prefab);
    LivesPageController::OfferTeams(TeamMembership::ShowTeams);
    MapPages::Set(MapPage::Social, TeamsPage::Prefab);
    RegisterSocialSettings();
    RegisterSocialTutorial();
    StartSteps::Add(StartStep::BadWords, [] { BadWordFilter::Instance().Init(); });
    // Both places get the same part. The list of changes is looked at when a batch is put
    // together, not here, so later changes are included and an empty list adds no command.
    for (BatchPlace place : {BatchPlace::JoinedTeam, BatchPlace::TeamChanges})
        BatchParts::Set(place, [](Batch& batch, Occasion) {
            if (!TeamChangeCommand::TeamChangedActionList().empty()) batch.Add(TeamChangeCommand());
        });
}

}  // namespace game
