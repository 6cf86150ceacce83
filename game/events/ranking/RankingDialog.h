#pragma once
#include <array>

#include "game/events/ranking/IRankedEvent.h"
#include "game/events/ranking/RankedList.h"
#include "game/events/timers/Countdown.h"
#include "game/social/dialogs/AskingDialog.h"

namespace game {

/// The ranking of an event. While it runs there is the time that is left; afterwards the player's place, what it wins,
/// and a button that takes it.
class RankingDialog : public AskingDialog {
public:
    struct Look {
        const char* Title;
        bool IsOver = false;
        /// Shows the members of the player's team too.
        bool HasMembers = false;
        /// And tried again after a failure. Otherwise a prize that is due waits for its button, which closes it in any
        /// case: neither the back key nor a tap beside it does.
        bool CanBeLeft = false;
    };
    static void Build(RankingDialog& dialog, DialogPage& page, const Look& look);

    /// Null while the event runs.
    Ref<TextRenderer> RankText, NoRewardText;
    Ref<RewardBox> OwnPrize;
    Ref<Countdown> TimeLeft;
    Ref<RankedList> List;
    Ref<Object> LoadingIndicator;
    /// All teams, and the player's own with its members; the chosen one is coloured.
    std::array<Ref<SpriteButton>, 2> Tabs;

    /// The button after the end: takes the prize, or just closes.
    void OnClaimClick();
    void ShowMembers(bool on);

    void DialogCreated() override;
    void OnDialogClosed() override;
    bool CanHandleBackButton() const override;

protected:
    /// Null once it is gone.
    virtual IRankedEvent* Event() const = 0;
    virtual Question<bool> AskForRanking() const;

private:
    Routine Load();
    Routine ClaimPrize();
    void ShowOwnPlace(const IRankedEvent& event);
    static void ShowError();

    /// What is shown comes from the server.
    bool isReady = false;
    bool canBeLeft = true;
    CoinsOnTheWay coins;
};

}  // namespace game
