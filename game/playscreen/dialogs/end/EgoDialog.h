#pragma once
#include <array>

#include "engine/drawing/SpriteRenderer.h"
#include "engine/drawing/TextRenderer.h"
#include "game/board/level/Attempt.h"
#include "game/levelfile/tiles/ItemType.h"
#include "game/playscreen/dialogs/LevelDialogs.h"
#include "game/playscreen/dialogs/end/CrownWarning.h"
#include "game/playscreen/dialogs/start/GoalRow.h"
#include "game/shell/dialogs/SimpleDialog.h"

namespace game {

/// Offers more moves when they have run out, for coins or a video. From the second offer on, special items come with
/// them.
class EgoDialog : public SimpleDialog, public IEgoDialog {
public:
    static const Template Prefab;

    void SetLevel(Level& level, int offer) override;
    void OnBuyClicked();
    void OnFreeClicked();
    void OnClickWatchAds();

    /// A player who would lose crowns is warned first.
    void Close() override;
    void DialogCreated() override;
    void PlayDialogInAnimation() override;
    Tween PlayDialogOutAnimation() override;
    void OnDialogClosed() override;
    bool CanCloseOnBlackPanelTouch() const override { return false; }

    Ref<TextRenderer> UserCoins, CostText, MoveCountText, InfoText;
    Ref<Object> Offer, BuyButton, FreeButton, AdsButton, Purse;
    Ref<Object> Character, GiftsPlace;
    Ref<GoalRow> Missing;
    std::array<Ref<SpriteRenderer>, 3> Gifts;
    Ref<TextRenderer> GiftsCount;
    Ref<CrownWarning> Warning;

private:
    enum class Answer { None, Declined, Buy, Free, Video };

    void Fill(bool checkFree);
    void ShowGifts();
    bool IsFree() const;
    void Take(Answer answer);
    void WarnOfCrowns(int stage);
    static Routine Sell(Level* level, Ref<Attempt> attempt, int offer);
    /// After the coin shop was left without enough coins; never for free.
    static void OfferAgain(Level& level, int offer);

    Level* level = nullptr;
    Ref<Attempt> attempt;  // the level exists as long as it does
    int egoId = 1;
    Answer answer = Answer::None;
    bool warned = false;
    Tween motion;
};

}  // namespace game
