/*
 * Runs the ranking dialog of an event, both while the event lasts and after its end. Build lays
 * out only the parts that Look asks for; the others stay null, and later code tests for them.
 * Opening starts Load, which waits for the server and then fills the list. The button leads to
 * ClaimPrize, whose coins fly only after the dialog has closed. Event is asked for again after
 * waiting, because the event may be gone by then.
 */
#include "game/events/ranking/RankingDialog.h"

#include "engine/files/Texts.h"
#include "game/core/tasks/Task.h"
#include "game/map/MapManager.h"

namespace game {

namespace {

/// "#3", and what that place wins.
void AddOwnPlace(RankingDialog& dialog, DialogPage& page)
{
    Screen place = page.Group({RankedRow::Size.x, 1.7f}, "OwnPlace");
    place.At(0, 0).Picture("ui/well", {RankedRow::Size.x, 1.7f});
    dialog.RankText = place.At(-2, 0).Value("", "banner", {2.4f, 1});
    dialog.OwnPrize = RewardBox::AddTo(place.At(1.3f, 0), 1.4f);
    dialog.NoRewardText = place.At(1.1f, 0).Text("NoPrize", "body", {4, 1.2f}, 2);
    // Both stay hidden until ShowOwnPlace knows which of them applies.
    for (Object* part : {&dialog.OwnPrize->GetObject(), &dialog.NoRewardText->GetObject()})
        part->SetActive(false);
}

void AddTabs(RankingDialog& dialog, DialogPage& page)
{
    Screen tabs = page.Row();
    dialog.Tabs = {tabs.Button("Teams", "blue", Call(dialog, &RankingDialog::ShowMembers, false)),
                   tabs.Button("MyTeam", "grey", Call(dialog, &RankingDialog::ShowMembers, true))};
}

}  // namespace

void RankingDialog::Build(RankingDialog& dialog, DialogPage& page, const Look& look)
{
    dialog.ReferenceWidth = 9;
    // While the event runs the dialog can be left whatever Look says; CanBeLeft counts only after
    // the end.
    dialog.canBeLeft = !look.IsOver || look.CanBeLeft;
    if (look.IsOver)
        AddOwnPlace(dialog, page);
    else
        dialog.TimeLeft = Countdown::AddTo(page);
    if (look.HasMembers) AddTabs(dialog, page);
    dialog.List = RankedList::AddTo(page, look.IsOver ? 5 : 6);
    if (look.HasMembers) dialog.List->Referral = JoinOrigin::REF_TEAM_TOURNAMENT;
    dialog.LoadingIndicator =
        page.On(dialog.List->GetObject()).At(0, 0).Text("Loading", "headline", {5, 0.6f}).GetObject();
    if (look.IsOver) {
        AddAskingButton(dialog, page, "Continue", Call(dialog, &RankingDialog::OnClaimClick));
        dialog.AskingButton->GetObject().SetName("ClaimPrize");
    }
    page.Title(look.Title, "orange");
    if (dialog.canBeLeft) page.CloseButton();
}

void RankingDialog::DialogCreated()
{
    AskingDialog::DialogCreated();
    IRankedEvent* event = Event();
    if (event && TimeLeft) TimeLeft->Start(event->SecondsLeft());
    StartRoutine(Load());
}

Question<bool> RankingDialog::AskForRanking() const
{
    IRankedEvent* event = Event();
    return event ? event->AskForRanking() : Answered(false);
}

Routine RankingDialog::Load()
{
    co_await NextFrame{};  // it has to be up before it can close
    Question<bool> answer = AskForRanking();
    // A failed answer doesn't end the loading: a ranking that the event already has is still
    // shown, but OnClaimClick then refuses to claim.
    isReady = co_await answer;
    IRankedEvent* event = Event();
    std::vector<RankedEntry> ranking = event ? event->Ranking() : std::vector<RankedEntry>();
    LoadingIndicator->SetActive(false);
    // This also covers an event that is gone, since its ranking is empty then. ShowOwnPlace may
    // therefore dereference the event below.
    if (ranking.empty()) {
        ShowError();
        co_return co_await CloseInTurn();
    }
    if (RankText) ShowOwnPlace(*event);
    List->Show(std::move(ranking));
}

void RankingDialog::ShowOwnPlace(const IRankedEvent& event)
{
    RankText->text = event.OwnRank() > 0 ? "#" + std::to_string(event.OwnRank()) : "";
    Reward prize = event.OwnPrize();
    bool wins = prize.Type != InventoryItemType::None;
    OwnPrize->Show(prize);
    NoRewardText->GetObject().SetActive(!wins);
    // Otherwise the button keeps the "Continue" from Build, and a click just closes.
    if (wins && event.IsPrizeDue()) ButtonText->text = Texts::Get("Claim");
}

bool RankingDialog::CanHandleBackButton() const
{
    const IRankedEvent* event = Event();
    // The back key is held off only while a prize is due in a dialog that can't be left; without
    // an event it works again.
    return AskingDialog::CanHandleBackButton() && (canBeLeft || !event || !event->IsPrizeDue());
}

void RankingDialog::ShowMembers(bool on)
{
    IRankedEvent* event = Event();
    if (!event) return;
    List->Show(on ? event->Members() : event->Ranking());
    // The index is the flag itself: 0 for all teams, 1 for the own one. The order of the buttons
    // in AddTabs has to match.
    for (bool members : {false, true})
        Tabs[members]->GetObject().Get<SpriteRenderer>()->sprite =
            Sprites::Get(Theme::Button(members == on ? "blue" : "grey").sprite);
}

void RankingDialog::OnClaimClick()
{
    // A second click while the first claim is still being asked must not start another.
    if (IsAsking()) return;
    IRankedEvent* event = Event();
    if (!isReady) ShowError();
    // Closing here takes nothing, so a prize that is due stays due.
    if (!isReady || !event || !event->IsPrizeDue()) return Close();
    StartRoutine(ClaimPrize());
}

Routine RankingDialog::ClaimPrize()
{
    const bool agreed = co_await Await(Event()->AskForPrize());
    IRankedEvent* event = Event();
    if (agreed && event)
        coins = event->TakePrize();
    else if (!agreed)
        ShowError();
    // After a failure the dialog stays open for another try only if it can also be left by other
    // means. Otherwise it closes, or the player would be stuck in it.
    if (agreed || !canBeLeft) co_await CloseInTurn();
}

void RankingDialog::ShowError()
{
    if (auto* map = MapManager::InstanceOrNull()) map->ShowErrorMessage(Texts::Get("Error_Connection"));
}

void RankingDialog::OnDialogClosed()
{
    constexpr int Coins = 20;
    AskingDialog::OnDialogClosed();
    // Without a claim there are no coins, and FlyToBar ends at once.
    Task(FlyToBar(std::move(coins), Coins));
}

}  // namespace game
