/*
 * Shows the lives waiting in the inbox as rows and moves them, one by one, to the player's own
 * lives. UpdateScrollContent reads all entries from InboxDAO and hands them to pooled rows, each
 * with a reference back to this page. A tap on a row's button goes through LifeEntry::OnGetClick
 * to GetLife, which changes the stored data and then rebuilds the list. The list is also rebuilt
 * when the page is opened or enabled and when SocialHelper reports a changed inbox.
 */
#include "game/social/lives/LivesInbox.h"

#include "engine/core/Random.h"
#include "engine/files/Texts.h"
#include "game/core/database/Transaction.h"
#include "game/core/identity/UserIdHelper.h"
#include "game/core/inbox/InboxDAO.h"
#include "game/core/logging/LogManager.h"
#include "game/core/outward/AdvertLink.h"
#include "game/core/outward/Analytics.h"
#include "game/core/player/LifeStatusHelper.h"
#include "game/core/stores/FastPropertiesHelper.h"
#include "game/map/MapManager.h"
#include "game/map/pages/ContainerManager.h"
#include "game/map/pages/LivesPageController.h"
#include "game/map/pages/PageParts.h"
#include "game/shell/lists/ListWindow.h"
#include "game/social/SocialHelper.h"
#include "game/social/teams/TeamMembership.h"

namespace game {

namespace {

constexpr float RowHeight = 1.7f;
constexpr Vec2 Card{7.8f, 10.8f}, Window{6.7f, 7.1f};
constexpr int VisibleRows = 7;

// `livesBefore` is the count without the life just taken. The team id stays empty for a player who
// is in no team.
void ReportUse(int livesBefore, const std::string& messageId)
{
    bool inTeam = FastPropertiesHelper::Instance().IsInSocialTeam();
    Analytics::Send({.name = "LifeUse",
                     .value = livesBefore,
                     .text1 = inTeam ? std::to_string(UserIdHelper::Instance().TeamId()) : "",
                     .text2 = messageId});
}

}  // namespace

const Template LifeEntry::Prefab("LifeEntry", [](Object& object) {
    auto& entry = object.Add<LifeEntry>();
    Screen row(object, Layer::UI, 100);
    row.At(0, 0).Picture("ui/row", {Window.x - 0.1f, RowHeight - 0.15f});
    row.At(-2.55f, 0.05f).Picture("ui/icon_heart", {1.05f, 1.05f});
    entry.Name = row.At(-0.35f, 0.35f).Value("", "headline", {3.1f, 0.5f});
    entry.Description = row.At(-0.35f, -0.25f).Value("", "small", {3.1f, 0.5f});
    for (auto& text : {entry.Name, entry.Description})
        text->align = Align::Left;
    row.At(2.25f, 0.03f).Button("GetLife", "smallGreen", Call(entry, &LifeEntry::OnGetClick));
    KeepInWindow(object);
});

void LifeEntry::SetContent(const LivesScrollItemData& data)
{
    life = data;
    bool isBonus = data.Type == InboxDAO::DAILY_BONUS_LIVES_TYPE;
    // Only the game's own title may use markup. A sender's name is shown letter by letter,
    // whatever tags it contains.
    Name->markup = isBonus;
    Name->text = isBonus ? Texts::Get("DailyBonusTitle") : data.Name;
    Description->text = Texts::Get(isBonus ? "DailyBonusFreeLife" : "SentYouALife");
}

void LifeEntry::OnGetClick()
{
    constexpr int AdvertsInHundred = 20;
    // A row without an id or an inbox does nothing, and a life that couldn't be taken brings no
    // advert. GetLife refills the rows, so `life` may already describe another entry when it
    // returns; nothing below may rely on it.
    if (!life.Id || !life.Inbox || !life.Inbox->GetLife(*life.Id)) return;
    // About one in five lives taken is followed by an advert.
    if (Random::Range(0, 100) < AdvertsInHundred) AdvertLink::ShowInterstitial();
}

const Template LivesInbox::Prefab("LivesInbox", [](Object& page) {
    auto& inbox = page.Add<LivesInbox>();
    Screen card = AddPageCard(page, "LivesTab", Card);
    inbox.LivesScrollController = AddListWindow(card, Window, Layer::UI);
    // Lies on the list's own object, so the picture and text for an empty inbox appear where the
    // rows would be.
    Screen empty = card.On(inbox.LivesScrollController->GetObject()).At(0, 0).Column(Window.x);
    Screen waiting = empty.Group({6, 4});
    waiting.At(-0.8f, -1.95f).Picture("characters/rudno", {3.5f, 3.85f});
    waiting.At(1.9f, 0.5f).Picture("dialogs/heart_empty", {2.3f, 2.1f});
    empty.Text("LivesNone", "body", {}, 2);
    inbox.NoLivesContainer = empty.GetObject();
    card.Button("AskTeamForLives", "wideGreen", TeamMembership::ShowTeams);
});

void LivesInbox::FirstFrame()
{
    // The page may stay enabled while the player moves between pages, so Enabled alone wouldn't
    // refresh it on each visit.
    MapManager::Instance().CurrentContainerManager->PageWillBeActive.Listen(*this, &LivesInbox::OnPage);
    SocialHelper::Instance().InboxChanged.Listen(*this, &LivesInbox::UpdateScrollContent);
}

void LivesInbox::OnPage(MapPage page)
{
    if (page == MapPage::Lives) UpdateScrollContent();
}

void LivesInbox::Enabled()
{
    UpdateScrollContent();
}

void LivesInbox::UpdateScrollContent()
{
    std::vector<LivesScrollItemData> lives;
    for (const InboxEntity& entry : InboxDAO::Instance().GetAllEntries())
        lives.push_back({entry.From, entry.Id, Ref(this), entry.Type});
    // Must come before ShowRows, as `lives` is moved away there.
    NoLivesContainer->SetActive(lives.empty());
    ShowRows(rows, *LivesScrollController, LifeEntry::Prefab, VisibleRows, RowHeight, std::move(lives));
}

bool LivesInbox::GetLife(int id)
{
    InboxDAO& inbox = InboxDAO::Instance();
    // Read before the life is added, because the report wants the earlier count.
    int lives = LifeStatusHelper::Instance().CurrentLifeData().LivesCount;
    // Looked up before the entry is removed, since its message id is needed for the report
    // afterwards.
    auto life = inbox.FindByPrimaryKey(id);
    const bool isFull = lives >= LifeStatusHelper::MaximumLifes;
    // With full lives the entry stays in the inbox, and the player can take it later.
    if (isFull) {
        MapManager::Instance().ShowErrorMessageAtPosition(Texts::Get("LifesFull"), {0, -1.48f});
    } else if (life) {
        // Removing the entry and adding the life belong together: one without the other would lose
        // a life or give it twice.
        Transaction taking;
        inbox.RemoveEntry(id);
        LifeStatusHelper::Instance().IncreaseLife(Sync::Soon);
        taking.Commit();
        LogManager::Debug(LogTags::FillInboxAction, "Life used from inbox. Current counts are: Daily:{0} Social:{1}",
                          inbox.GetCountByType(InboxDAO::DAILY_BONUS_LIVES_TYPE),
                          inbox.GetCountByType(InboxDAO::ASK_LIVES_TYPE));
        ReportUse(lives, life->MessageId);
        // The count and the rows are read from the inbox again, so both have to follow the
        // removal.
        LivesPageController::Instance().UpdateInboxCount();
        UpdateScrollContent();
    }
    // Once the last entry is gone, the lives page decides anew what to show.
    if (inbox.GetCount() == 0) LivesPageController::Instance().Show();
    // Also false when no entry has this id, for instance after a second tap on a life already
    // taken.
    return !isFull && life;
}

}  // namespace game
