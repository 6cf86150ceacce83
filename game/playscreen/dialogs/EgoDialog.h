#pragma once
#include <string>

#include "engine/drawing/SpriteRenderer.h"
#include "engine/drawing/TextRenderer.h"
#include "game/board/level/Attempt.h"
#include "game/levelfile/ItemType.h"
#include "game/playscreen/dialogs/LevelDialogs.h"
#include "game/playscreen/dialogs/Prices.h"
#include "game/shell/dialogs/SimpleDialog.h"

namespace game {

/// Offers more moves for coins when they have run out. From the second offer on, special items come with them.
class EgoDialog : public SimpleDialog, public IEgoDialog {
public:
    static const Template Prefab;

    void SetLevel(Level& level, int offer) override;
    void OnBuyClicked();
    void OnFreeClicked();

    void DialogCreated() override;
    void PlayDialogInAnimation() override;
    Tween PlayDialogOutAnimation() override;
    void OnDialogClosed() override;
    bool CanCloseOnBlackPanelTouch() const override { return false; }

    Ref<TextRenderer> UserCoins, CostText, MoveCountText, InfoText;
    Ref<Object> BuyButton, FreeButton, Rays;
    std::array<Ref<SpriteRenderer>, 3> Gifts;

private:
    void ConfigureFreeEgoIfNecessary();
    void ShowGifts();
    void Offer(bool checkFree);
    void Continue();
    void Decline();

    Level* level = nullptr;
    Ref<Attempt> attempt;  // the level exists as long as it does
    int egoId = 1;
    Package package;
    enum class Answer { Declined, Taken, NeedsCoins } answer = Answer::Declined;
};

}  // namespace game
