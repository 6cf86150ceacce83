/*
 * Shows the team chest: an info dialog with the team's bar and members, the dialog that opens the
 * chest, and one that sends players without a team to the teams. The templates lay out the parts;
 * DialogCreated fills them from the event manager and starts the bar at the stars last seen, and
 * PlayedIn lets it grow to the current ones. Claiming goes from the button through closing the
 * info to the chest dialog, which calls OpenChest. The event can end while a dialog is up, so
 * Running is asked anew and may give null.
 */
#include "game/events/teamchest/TeamChestDialogs.h"

#include <algorithm>

#include "engine/files/Texts.h"
#include "game/core/identity/UserIdHelper.h"
#include "game/events/chests/ChestModel.h"
#include "game/events/live/GeneralEventManager.h"
#include "game/events/teamchest/TeamChestEventManager.h"
#include "game/map/MapManager.h"
#include "game/shell/dialogs/DialogManager.h"
#include "game/social/badges/Badges.h"
#include "game/social/teams/TeamMembership.h"

namespace game {

namespace {

constexpr float Width = 7.9f, BarWidth = 6.2f, BarMinSize = 0.44f;

TeamChestEventManager* Running()
{
    return LiveEvent<TeamChestEventManager>();
}

/// What is said about the chest, and when its bar is tapped.
struct StateTerms {
    const char *Info, *Tapped;
};

// Goes by the chest's state first, then by whether the bar is full, then by the player's own
// status. A full chest that the player has claimed shows TeamChestInfoSucceed and answers a tap
// with TeamChestInfoClaimed1; with the claim still due, it has no text for the tap.
StateTerms TermsOf(const TeamChestEventManager& chest, bool isFull)
{
    using Chest = TeamChestEventManager;
    const Chest::MemberStatus own = chest.OwnStatus();
    if (chest.TeamChestDisplayState == Chest::Open) {
        // Of this event, with another team.
        if (own == Chest::UserClaimed) return {"TeamChestInfoClaimed2", "TeamChestInfoClaimed2"};
        return {"TeamChestInfoCollect", "TeamChestButtonCollect"};
    }
    if (!isFull)
        return {"TeamChestInfoFailed", own == Chest::UserClaimed ? "TeamChestInfoClaimed2" : "TeamChestInfoFailed"};
    if (own == Chest::UserDismissed) return {"TeamChestInfoCompleted", "TeamChestInfoCompleted"};
    return {"TeamChestInfoSucceed", own == Chest::UserClaimed ? "TeamChestInfoClaimed1" : nullptr};
}

}  // namespace

const Template TeamChestInfoDialog::Prefab = DialogTemplate<TeamChestInfoDialog>(
    "TeamChestInfoDialog",
    [](TeamChestInfoDialog& dialog, DialogPage& page) {
        dialog.ReferenceWidth = 9;
        dialog.TimeLeft = Countdown::AddTo(page);
        Screen team = page.Group({BarWidth, 1}, "Team");
        dialog.BadgeIcon = team.At(0, 0).Picture("ui/icon_team", {1, 1});
        dialog.TeamName = team.At(0.6f, 0).Value("", "headline", {4, 0.7f});
        Screen bar = page.Group({BarWidth, 0.7f}, "Bar");
        bar.At(0, 0).Picture("ui/bar", {BarWidth, 0.66f});
        dialog.StarBar = bar.At(0, 0).Picture("ui/bar_fill_gold", {BarMinSize, 0.52f});
        bar.At(-BarWidth / 2, 0.02f).Picture("ui/icon_star", {0.95f, 0.95f});
        dialog.StarBarCount = bar.At(0, 0.01f).Value("", "number", {3, 0.5f});
        bar.At(0, 0).Area({BarWidth, 0.9f}, Call(dialog, &TeamChestInfoDialog::OnTeamChestProgress));
        dialog.StateInfo = page.Value("", "body", {}, 2);
        dialog.ClaimButton =
            page.Button("Open", "wideGreen", Call(dialog, &TeamChestInfoDialog::ClaimTeamChest)).GetObject();
        dialog.Members = RankedList::AddTo(page, 4);
        page.Title("TeamChest", "red");
        page.CloseButton();
    },
    "dialog", Width);

void TeamChestInfoDialog::DialogCreated()
{
    OnCloseCallbackDialog::DialogCreated();
    TeamChestEventManager* chest = Running();
    auto team = chest ? chest->ChestEntity() : std::nullopt;
    if (!team) return;
    TimeLeft->Start(chest->TeamChestDisplayState == TeamChestEventManager::Open ? chest->Duration() : 0);
    BadgeIcon->sprite = Badges::GetBadge(chest->TeamBadge);
    TeamName->text = team->NickName;
    // The name isn't a text of the game, so tags in it are shown as they are.
    TeamName->markup = false;
    float nameWidth = std::min(TeamName->box.x, TeamName->PreferredSize().x);
    // Centres badge and name together: a name 3 wide puts the badge at -1.6.
    BadgeIcon->GetObject().SetLocalPosition({-(nameWidth + 0.2f) / 2, 0});
    target = chest->ChestTarget;
    stars = team->CurrentStarCount;
    // The total can have shrunk: 60 seen and 50 now starts at 50, with nothing to grow.
    lastStars = std::min(team->LastStarCount, stars);
    PrepareStarBar(lastStars);
    ShowState();
    // Another device may have opened the chest already, so the server is asked while the dialog is
    // up.
    if (chest->CanOpen()) StartRoutine(AskForOtherDevices());
    if (chest->TeamChestDisplayState == TeamChestEventManager::Open &&
        chest->OwnStatus() == TeamChestEventManager::UserClaimed)
        for (auto& part : {StarBar, BadgeIcon})
            part->effect.saturation = 0;
    std::vector<RankedEntry> members;
    // Places follow the order of ChestMembers, and the leader's title stands where a ranking has
    // the team's name.
    for (const TeamChestEntity& member : chest->ChestMembers())
        members.push_back({int(members.size()) + 1,
                           member.NickName,
                           member.UserId == chest->TeamLeader ? Texts::Get("TeamLeader") : "",
                           {},
                           member.CurrentStarCount,
                           {},
                           member.UserId == UserIdHelper::Instance().UserId()});
    GetObject().Get<DialogFrame>()->Fit();
    Members->Show(std::move(members));
}

void TeamChestInfoDialog::ShowState()
{
    TeamChestEventManager* chest = Running();
    ClaimButton->SetActive(chest && chest->CanOpen());
    if (!chest) return;
    const StateTerms terms = TermsOf(*chest, stars >= target);
    StateInfo->text = Texts::Get(terms.Info, {std::to_string(target)});
    // Without a text for the tap, the former one stays.
    if (terms.Tapped) progressText = Texts::Get(terms.Tapped);
}

Routine TeamChestInfoDialog::AskForOtherDevices()
{
    co_await Running()->AskForStatus();
    // Looks the chest up again, since it may have gone during the wait. The button can disappear
    // and the text can change, so the frame is fitted once more.
    ShowState();
    GetObject().Get<DialogFrame>()->Fit();
}

void TeamChestInfoDialog::PrepareStarBar(int count)
{
    // The fill has a least width and keeps 0.07 free at both ends. With 50 of 100 it is 0.44 +
    // 5.62 * 0.5 = 3.25 wide and sits at -1.405, so its left edge stays at -3.03 however long it
    // gets. A target of 0 gives an empty bar instead of a division by zero.
    int shown = std::clamp(count, 0, target);
    float part = target > 0 ? float(shown) / float(target) : 0;
    float size = BarMinSize + (BarWidth - 0.14f - BarMinSize) * part;
    StarBar->size.x = size;
    StarBar->GetObject().SetLocalPosition({(size - BarWidth) / 2 + 0.07f, 0});
    StarBarCount->text = std::to_string(shown) + " / " + std::to_string(target);
}

void TeamChestInfoDialog::PlayedIn()
{
    constexpr float GrowSeconds = 2;
    TeamChestEventManager* chest = Running();
    if (!chest) return;
    // From here on the counts are taken as seen; the bar can still grow from lastStars, which
    // DialogCreated has kept.
    chest->StarCountsDisplayed();
    if (lastStars >= stars) return;
    // Stops at the target even when there are more stars: 40 seen, 120 now and a target of 100
    // grow from 40 to 100. Adding 0.5 rounds to the nearest whole star.
    Tween::Number(
        float(lastStars), float(std::min(stars, target)), GrowSeconds,
        [self = Ref(this)](float count) { self->PrepareStarBar(int(count + 0.5f)); }, this)
        .SetEase(Ease::OutQuart);
}

void TeamChestInfoDialog::OnTeamChestProgress()
{
    constexpr Vec3 Above{0, 5.65f};
    auto* map = MapManager::InstanceOrNull();
    if (map && !progressText.empty()) map->ShowErrorMessageAtPosition(progressText, Above);
}

void TeamChestInfoDialog::ClaimTeamChest()
{
    // The chest dialog is opened by OnDialogClosed, so that it comes after this one and not on top
    // of it.
    shouldDisplayClaimDialog = true;
    Close();
}

void TeamChestInfoDialog::OnDialogClosed()
{
    OnCloseCallbackDialog::OnDialogClosed();
    if (shouldDisplayClaimDialog) DialogManager::Instance().ShowDialog(TeamChestDialog::Prefab);
}

const Template TeamChestDialog::Prefab = DialogTemplate<TeamChestDialog>(
    "TeamChestDialog", [](TeamChestDialog& dialog, DialogPage& page) { Build(dialog, page, ChestKind::Team); }, "");

std::optional<OpenedChest> TeamChestDialog::ExecuteOpenChest()
{
    TeamChestEventManager* chest = Running();
    // Gives nothing to open when the event has ended in the meantime.
    return chest ? chest->OpenChest() : std::nullopt;
}

const Template TeamChestJoinTeamDialog::Prefab =
    DialogTemplate<DefaultDialog>("TeamChestJoinTeamDialog", [](DefaultDialog& dialog, DialogPage& page) {
        Screen picture = page.Group({5.8f, 4});
        Screen floor = picture.At(0, -1.8f).Group();
        ChestModel::AddTo(floor, ChestKind::Team).first = ChestModel::Idles[1];
        page.Text("TeamChestJoin", "body", {}, 3);
        page.Button("Join", "wideGreen", [dialog = Ref(dialog)] {
            // Has to be set before Close, as it runs when the dialog has closed.
            dialog->OnDialogClosedAction = TeamMembership::ShowTeams;
            dialog->Close();
        });
        page.Title("TeamChest", "red");
        page.CloseButton();
    });

}  // namespace game
