#pragma once
#include <vector>

#include "game/events/dailybonus/DailyBonusItem.h"
#include "game/shell/dialogs/SimpleDialog.h"

namespace game {

/// Nine cards, one of which the player may take. It is his before it turns.
class DailyBonusDialog : public FullscreenDialog {
public:
    static const Template Prefab;

    Ref<SpriteRenderer> BackgroundImage, BlackLayerSpriteRenderer;
    Ref<Object> DailyBonusTitle, InfoTextContainer, CardsContainer, ClaimButton;
    Ref<TextRenderer> InfoText;

    void Pick(int card);

    void DialogCreated() override;
    void PlayDialogInAnimation() override;
    void OnDialogClosed() override;

private:
    Routine Deal();
    Routine Entice();
    Routine TurnAll(int picked);
    void EnableCards(bool on);

    Rewards rewards;
    std::vector<Ref<DailyBonusItem>> cards;
    Reward selected;
    CoinsOnTheWay coins;
    Run enticing;
};

}  // namespace game
