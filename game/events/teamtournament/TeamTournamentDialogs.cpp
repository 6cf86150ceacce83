/*
 * Builds the three dialogs of the team tournament. The running and the final ranking share
 * RankingDialog's layout and the event lookup, and differ in the IsOver option. The announcement
 * is laid out with an empty text, which DialogCreated fills in according to the player's team;
 * that choice also decides what its button does.
 */
#include "game/events/teamtournament/TeamTournamentDialogs.h"

#include "engine/files/Texts.h"
#include "game/core/identity/UserIdHelper.h"
#include "game/core/stores/FastPropertiesHelper.h"
#include "game/events/live/GeneralEventManager.h"
#include "game/events/teamtournament/TeamTournamentEventManager.h"
#include "game/shell/screens/Rays.h"
#include "game/social/teams/TeamMembership.h"

namespace game {

namespace {

constexpr float Width = 7.9f;

}  // namespace

const Template TeamTournamentInfoDialog::Prefab = DialogTemplate<TeamTournamentInfoDialog>(
    "TeamTournamentInfoDialog",
    [](TeamTournamentInfoDialog& dialog, DialogPage& page) {
        RankingDialog::Build(dialog, page, {.Title = "TeamTournament", .HasMembers = true});
    },
    "dialog", Width);

const Template TeamTournamentRewardsDialog::Prefab = DialogTemplate<TeamTournamentRewardsDialog>(
    "TeamTournamentRewardsDialog",
    [](TeamTournamentRewardsDialog& dialog, DialogPage& page) {
        RankingDialog::Build(dialog, page, {.Title = "TeamTournament", .IsOver = true, .HasMembers = true});
    },
    "dialog", Width);

IRankedEvent* TeamTournamentInfoDialog::Event() const
{
    // Asked for on each call, so a dialog that is still open doesn't hold on to an event that has
    // been replaced.
    return LiveEvent<TeamTournamentEventManager>();
}

const Template TeamTournamentAnnouncementDialog::Prefab = DialogTemplate<TeamTournamentAnnouncementDialog>(
    "TeamTournamentAnnouncementDialog", [](TeamTournamentAnnouncementDialog& dialog, DialogPage& page) {
        Screen picture = page.Group({5.8f, 3.4f});
        AddRays(picture.At(0, 0), 6);
        picture.At(0, 0).Picture("events/icon_team_tournament", {3.2f, 3.2f});
        dialog.AnnouncementInfo = page.Value("", "body", {}, 3);
        auto& button =
            page.Button("Continue", "wideGreen", Call(dialog, &TeamTournamentAnnouncementDialog::ShowTeamsIfNeeded));
        // Takes the button's last child for its label. Whatever is added to the button after the
        // label would be taken instead.
        dialog.ButtonText = button.GetObject().Children().back()->Get<TextRenderer>();
        page.Title("TeamTournament", "orange");
        page.CloseButton();
    });

void TeamTournamentAnnouncementDialog::ShowTeamsIfNeeded()
{
    // Set before Close, so that the list of teams follows once this dialog is gone.
    if (needsTeam) OnDialogClosedAction = TeamMembership::ShowTeams;
    Close();
}

void TeamTournamentAnnouncementDialog::DialogCreated()
{
    DefaultDialog::DialogCreated();
    TeamTournamentEventManager* event = LiveEvent<TeamTournamentEventManager>();
    // Without an event the limit is 0, and the text for a large enough team is shown.
    int needed = event ? event->UserRewardLimit() : 0;
    if (!FastPropertiesHelper::Instance().IsInSocialTeam()) {
        AnnouncementInfo->text = Texts::Get("TeamTournamentJoin");
        ButtonText->text = Texts::Get("Join");
        needsTeam = true;
        return;
    }
    if (event) event->AskForRanking();  // the team may take part by now
    // With a limit of 5, a team of 5 is told to win levels, and a team of 4 is told that 5 are
    // needed.
    if (UserIdHelper::Instance().TeamMemberCount() >= needed) {
        AnnouncementInfo->text = Texts::Get("TeamTournamentWinLevel");
    } else {
        AnnouncementInfo->text = Texts::Get("TeamTournamentPlayerLimit", {std::to_string(needed)});
    }
}

}  // namespace game
