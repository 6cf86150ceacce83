/*
 * Defines the three dialogs of the star tournament: the ranking while it runs, the result after
 * its end, and the announcement. The first two leave layout, loading and claiming to RankingDialog
 * and supply the event and the look. The ranking may ask for a nickname once it closes, and the
 * result may fetch the events again before it shows anything.
 */
#include "game/events/startournament/StarTournamentDialogs.h"

#include <algorithm>

#include "game/backend/calls/BackendCaller.h"
#include "game/core/identity/UserIdHelper.h"
#include "game/events/live/GeneralEventManager.h"
#include "game/events/live/GetEventsCommand.h"
#include "game/events/startournament/StarTournamentCommands.h"
#include "game/events/startournament/StarTournamentEventManager.h"
#include "game/shell/dialogs/DialogManager.h"
#include "game/shell/screens/Rays.h"
#include "game/social/names/NicknameCommands.h"
#include "game/social/names/NicknameDialog.h"

namespace game {

namespace {

constexpr float Width = 7.9f;

// Returns at once with an open question, which the callback of the batch answers later. Error 0
// means accepted; a missing answer is told apart from a refusal, and any other error counts as
// refused.
Question<NicknameDialog::Verdict> SendName(const std::string& name)
{
    using enum NicknameDialog::Verdict;
    Question<NicknameDialog::Verdict> verdict;
    CreateSocialUserCommand command(name);
    BackendCaller::Instance().Send(Batch(std::move(command), [answer = verdict.Answerer()](int error) {
        answer(error == 0 ? Accepted : error == CreateSocialUserCommand::NoAnswer ? NoAnswer : Refused);
    }));
    return verdict;
}

}  // namespace

const Template StarTournamentInfoDialog::Prefab = DialogTemplate<StarTournamentInfoDialog>(
    "StarTournamentInfoDialog",
    [](StarTournamentInfoDialog& dialog, DialogPage& page) {
        RankingDialog::Build(dialog, page, {.Title = "StarTournament"});
    },
    "dialog", Width);

IRankedEvent* StarTournamentInfoDialog::Event() const
{
    return LiveEvent<StarTournamentEventManager>();
}

void StarTournamentInfoDialog::OnDialogClosed()
{
    RankingDialog::OnDialogClosed();
    IRankedEvent* event = Event();
    std::vector<RankedEntry> ranking = event ? event->Ranking() : std::vector<RankedEntry>();
    bool isListed = std::ranges::any_of(ranking, &RankedEntry::IsOwn);
    // A name is asked for only if a ranking was there, the player isn't in it and has no nickname
    // yet. An empty ranking says nothing about the player, so it doesn't lead to the question.
    if (ranking.empty() || isListed || !UserIdHelper::Instance().NickName().empty()) return;
    // The function captures nothing of this dialog, which is closing; showing the Prefab opens a
    // new one that loads the ranking again.
    NicknameDialog::Ask(EventSender::StarTournament, SendName, [] { DialogManager::Instance().ShowDialog(Prefab); });
}

const Template StarTournamentRewardsDialog::Prefab = DialogTemplate<StarTournamentRewardsDialog>(
    "StarTournamentRewardsDialog",
    [](StarTournamentRewardsDialog& dialog, DialogPage& page) {
        // CanBeLeft stays false, so a prize that is due has to be taken with the button.
        RankingDialog::Build(dialog, page, {.Title = "StarTournament", .IsOver = true});
    },
    "dialog", Width);

IRankedEvent* StarTournamentRewardsDialog::Event() const
{
    return LiveEvent<StarTournamentEventManager>();
}

Question<bool> StarTournamentRewardsDialog::AskForRanking() const
{
    auto* event = LiveEvent<StarTournamentEventManager>();
    // Reads the flag and clears it in one step, even when there is no event, so that it holds for
    // a single opening. Later ones take the usual way.
    if (!std::exchange<bool>(ShouldCallGetEventsCommand, false) || !event) return RankingDialog::AskForRanking();
    Question<bool> known;
    // The events and the status travel in one batch, in this order. The status command alone
    // answers the question, so Load goes on with what became of the status. The list is wanted
    // here even though the group is known, because the dialog shows all places.
    Batch batch{GetEventsCommand(false)};
    batch.Add(StGetStatusCommand(event->GroupId(), true), known.Answerer());
    BackendCaller::Instance().Send(std::move(batch));
    return known;
}

// No ranking is loaded here and nothing is sent: the button and the cross both just close it.
const Template StarTournamentAnnouncementDialog::Prefab =
    DialogTemplate<DefaultDialog>("StarTournamentAnnouncementDialog", [](DefaultDialog& dialog, DialogPage& page) {
        Screen picture = page.Group({5.8f, 3.4f});
        AddRays(picture.At(0, 0), 6, RaysColor, 60);
        picture.At(0, 0).Picture("events/icon_star_tournament", {3.2f, 3.2f});
        page.Text("StarTournamentMessage", "body", {}, 3);
        page.Button("Continue", "wideGreen", Call(dialog, &Dialog::Close));
        page.Title("StarTournament", "orange");
        page.CloseButton();
    });

}  // namespace game
