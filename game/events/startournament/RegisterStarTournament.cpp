/*
 * Ties the star tournament to the map and to what is sent to the server: an icon, dialogs that
 * open by themselves, a status question in the batch, and reminders. RegisterStarTournament puts
 * them all in place once. Each fetches the event anew through Running and copes with there being
 * none. Time and status choose the dialog: the result after the end, the ranking for who has
 * joined, the announcement for the others.
 */
#include "engine/files/Texts.h"
#include "game/backend/batches/BatchParts.h"
#include "game/backend/calls/NetworkHelper.h"
#include "game/core/outward/Reminders.h"
#include "game/core/player/LifeHackHelper.h"
#include "game/events/RegisterEvents.h"
#include "game/events/live/EventDisplay.h"
#include "game/events/live/EventStash.h"
#include "game/events/live/GeneralEventManager.h"
#include "game/events/startournament/StarTournamentCommands.h"
#include "game/events/startournament/StarTournamentDialogs.h"
#include "game/events/startournament/StarTournamentEventManager.h"
#include "game/map/MapManager.h"
#include "game/map/steps/MapSteps.h"
#include "game/shell/dialogs/DialogLibrary.h"
#include "game/shell/dialogs/DialogManager.h"
#include "game/social/names/NicknameDialog.h"

namespace game {

namespace {

StarTournamentEventManager* Running()
{
    return LiveEvent<StarTournamentEventManager>();
}

Ref<Dialog> Show(const Template& dialog)
{
    return DialogManager::Instance().ShowDialog(dialog);
}

void ShowResult(const StarTournamentEventManager& event)
{
    // Has to be set before the dialog opens, because its AskForRanking reads the flag and clears
    // it.
    StarTournamentRewardsDialog::ShouldCallGetEventsCommand = event.IsPrizeDue();
    Show(StarTournamentRewardsDialog::Prefab);
}

/// The tournament on the map, with the player's place.
struct StarTournamentDisplay : EventDisplay {
    static const Template Prefab;
    Ref<TextRenderer> RankText;

    void Prepare() override
    {
        StarTournamentEventManager* event = Running();
        GetObject().SetActive(event && !LifeHackHelper::IsHacked() && event->ShouldShowDisplay());
        // Without an event the icon has just been switched off, so the lines below can rely on the
        // event.
        if (!GetObject().IsActiveSelf()) return;
        // Compares by order, so the states after joining need higher values than StatusJoined. A
        // rank of 0 means that no place is known, and the text stays empty.
        bool isIn = event->Status() >= StarTournamentEventManager::StatusJoined && event->OwnRank() > 0;
        RankText->text = isIn ? "#" + std::to_string(event->OwnRank()) : "";
        TimeLeft->Start(event->Duration());
    }
    void PlayStarCollectAnimation(int) override { Hop(); }
    void Open() override
    {
        StarTournamentEventManager* event = Running();
        auto refuse = [](const char* term) { MapManager::Instance().ShowErrorMessage(Texts::Get(term)); };
        // The order of these checks matters: without a connection nothing opens, and an event that
        // is over shows its result whatever its status. Being throttled stops only a player who
        // hasn't joined yet; the others still get their ranking.
        if (!NetworkHelper::IsThereConnection()) return refuse("NoInternetConnection");
        if (!event) return;
        if (event->Duration() <= 0)
            ShowResult(*event);
        else if (event->Status() > StarTournamentEventManager::StatusOpen)
            Show(StarTournamentInfoDialog::Prefab);
        else if (event->IsThrottled)
            refuse("Error_Connection");
        else
            Show(StarTournamentAnnouncementDialog::Prefab);
    }
};

const Template StarTournamentDisplay::Prefab("StarTournamentIcon", [](Object& object) {
    auto& icon = object.Add<StarTournamentDisplay>();
    Screen face = icon.Build("events/icon_star_tournament");
    icon.RankText = face.At(0, -0.42f).Value("", "number", {1.5f, 0.55f});
    icon.AskWhenOver();
});

/// Its end, the player's entry, or that there is one.
struct StarTournamentAnimation : MapAnimation {
    // The first that applies wins: a prize that is due, then the ranking, then the announcement.
    // The templates are static, so Process can tell them apart by address.
    static const Template* Next()
    {
        StarTournamentEventManager* event = Running();
        if (!event) return nullptr;
        if (event->IsPrizeDue()) return &StarTournamentRewardsDialog::Prefab;
        if (event->ShouldShowInfoPopup) return &StarTournamentInfoDialog::Prefab;
        return event->ShouldShowAnnouncementPopup() ? &StarTournamentAnnouncementDialog::Prefab : nullptr;
    }
    bool WillProcess() override { return Next() != nullptr; }
    RoutineFor<bool> Process(bool, bool) override
    {
        // Asked again, since the state may have changed after WillProcess.
        const Template* next = Next();
        if (!next) co_return false;
        // Both notices are marked before either opens, so that one isn't followed by the other.
        // The result needs no mark: it comes up for as long as the prize is due.
        if (next != &StarTournamentRewardsDialog::Prefab) {
            Running()->InfoPopupAnimationPlayed();
            Running()->AnnouncementPopupAnimationPlayed();
        }
        // The map's next step waits until the dialog has been closed.
        co_return co_await UntilClosed(Show(*next));
    }
};

/// Who is in no group yet, or has taken the last prize, asks for the next one.
void AddStatus(Batch& batch, Occasion)
{
    EventStash::BringBack(StarTournamentEventManager::TempKey());
    StarTournamentEventManager* event = Running();
    std::int64_t group = 0;
    // The finished event is removed and the group stays 0, which asks for a new one. The pointer
    // must not be used after the removal, as the event may be gone.
    if (event && event->Status() == StarTournamentEventManager::StatusClaimed) {
        GeneralEventManager& events = GeneralEventManager::Instance();
        events.ResetAndRemoveEvent(EventType::StarTournament, event->EventId());
        events.ProcessEligibleEvents(EventType::StarTournament);
    } else if (event) {
        group = event->GroupId();
    }
    // Group 0, also sent when there is no event, asks for the other players too. Group 57 would be
    // sent with false and bring just the player's own place.
    batch.Add(StGetStatusCommand(group, group == 0));
}

}  // namespace

void RegisterStarTournament()
{
    // Static, so that the step outlives this function.
    static StarTournamentAnimation step;
    GeneralEventManager::Add<StarTournamentEventManager>(true);
    BatchParts::Set(BatchPlace::StarTournament, AddStatus);
    Reminders::asked.Listen([](Reminders& reminders) {
        auto* event = Running();
        // Only for who is taking part: not before joining, nor once the prize is claimed. The
        // second number is how many seconds before the end a reminder comes, 3600 for the one that
        // says an hour is left and 0 for the end itself.
        if (event && event->Status() == StarTournamentEventManager::StatusJoined)
            reminders.Add(int(event->Duration()), {{15, 3600, "NotifStarTournament1H", "Star Tournament 1 hour left"},
                                                   {16, 0, "NotifStarTournamentEnd", "Star Tournament end"}});
    });
    MapIcons::Add({.Icon = &StarTournamentDisplay::Prefab, .Side = MapSide::Left, .Order = 10});
    MapSteps::Set(MapStep::StarTournament, step);
}

}  // namespace game
