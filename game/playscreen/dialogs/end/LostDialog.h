#pragma once
#include "game/board/level/Attempt.h"
#include "game/playscreen/dialogs/FriendsStrip.h"
#include "game/playscreen/dialogs/LevelDialogs.h"
#include "game/playscreen/dialogs/start/BoosterSelectDialog.h"
#include "game/playscreen/dialogs/start/GoalRow.h"

namespace game {

/// Ends a failed level: the player tries again, with boosters, or leaves for the map.
class LostDialog : public BoosterSelectDialog, public ILostDialog {
public:
    static const Template Prefab;

    void SetContent(Level& level, bool playStinger) override;
    void PlayDialogInAnimation() override;
    void OnRetryClicked();

    void Close() override;
    float RoomBelow() const override { return FriendsStrip::Room(); }
    void OnDialogClosed() override;
    bool CanCloseOnBlackPanelTouch() const override { return false; }

    Ref<TextRenderer> TitleLabel, Reason;
    Ref<GoalRow> Missing;

private:
    void Retry();
    /// Once more, after the player got lives: with the boosters chosen before.
    static void AskAgain(Level& level, const std::vector<ItemType>& chosen);

    Level* level = nullptr;
    Ref<Attempt> attempt;  // the level exists as long as it does
    bool hasStinger = false, retry = false, leaving = false;
};

}  // namespace game
