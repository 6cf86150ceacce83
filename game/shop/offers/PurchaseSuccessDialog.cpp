/*
 * Shows the goods of one purchase: a picture, the coins, and up to eight items in rows of three.
 * The template creates every slot in advance, and Init then fills or hides them and fits the frame
 * to what is left. Closing by either way ends in OnDialogClosed, which hands goesOn to the
 * callback given to Init.
 */
#include "game/shop/offers/PurchaseSuccessDialog.h"

#include <algorithm>

#include "game/map/MapLinks.h"
#include "game/playscreen/effects/Celebration.h"
#include "game/shell/audio/AudioManager.h"
#include "game/shell/dialogs/DialogPage.h"
#include "game/shell/screens/Rays.h"
#include "game/shell/texts/StringFormatUtils.h"
#include "game/shop/offers/rows/OfferEntry.h"

namespace game {

namespace {

constexpr int InARow = 3;

}  // namespace

const Template PurchaseSuccessDialog::Prefab =
    DialogTemplate<PurchaseSuccessDialog>("PurchaseSuccessDialog", [](PurchaseSuccessDialog& dialog, DialogPage& page) {
        page.Title("PurchaseDeliveredTitle", "green");
        page.CloseButton();
        Screen goods = page.Group({5.8f, 3.5f});
        AddRays(goods.At(0, 0), 5.5f);
        dialog.Picture = goods.At(0, 0).Picture("shop/bundle_1", {3.8f, 3.42f});
        dialog.Burst = AddStarBurst(goods.GetObject(), 45, 9);
        dialog.Burst->sprites.push_back(Sprites::Get("effects/coin_spark"));
        Screen coins = page.Row(0.1f);
        coins.Picture("ui/icon_coin", {1, 1});
        dialog.CoinsText = coins.Value("", "offerCoins");

        Screen rows = page.Column(0, 0.1f);
        dialog.BoosterRows = rows.GetObject();
        // Eight slots make rows of 3, 3 and 2. Within a row k - i runs from 0 to 2, which puts the
        // slots at x -1.85, 0 and 1.85.
        for (std::size_t i = 0; i < dialog.BoosterItems.size(); i += InARow) {
            Screen row = rows.Group({5.6f, BundleBoosterItem::Size.y}, "Boosters");
            for (std::size_t k = i; k < std::min(i + InARow, dialog.BoosterItems.size()); ++k)
                dialog.BoosterItems[k] = BundleBoosterItem::Add(row, {1.85f * (float(k - i) - 1), 0});
        }
        page.Button("Continue", "wideGreen", Call(dialog, &PurchaseSuccessDialog::Continue));
    });

void PurchaseSuccessDialog::Init(const Goods& bought, std::function<void(bool goesOn)> completed)
{
    onComplete = std::move(completed);
    MapLinks::RetryAppliedWithoutAnyAction.Clear();  // the map needn't tell any more
    // The clamp keeps the name within the six pictures of each kind: an order of 0 shows number 1,
    // and 9 shows number 6.
    Picture->sprite = Sprites::Get((bought.IsBundle ? "shop/bundle_" : "shop/coins_") +
                                   std::to_string(std::clamp(bought.Order, 1, 6)));
    // The width stays as the template set it and the height follows the sprite's proportions: at
    // width 3.8, a sprite twice as wide as high becomes 1.9 high.
    const Vec2 own = Picture->sprite->Size();
    Picture->size.y = Picture->size.x * own.y / own.x;
    CoinsText->text = "+" + StringFormatUtils::FormatCoins(bought.Coins);

    std::vector<std::pair<InventoryItemType, int>> items = bought.Boosters;
    // Unlimited lives go first. Their count of 0 is never shown, since SetContent writes the hours
    // for this type.
    if (bought.UnlimitedLifeHours > 0) items.insert(items.begin(), {InventoryItemType::UnlimitedLife, 0});
    for (std::size_t i = 0; i < BoosterItems.size(); ++i)
        if (i < items.size())
            BoosterItems[i]->SetContent(items[i].first, items[i].second, bought.UnlimitedLifeHours);
        else
            BoosterItems[i]->Hide();
    // The first slot of each row stands for the whole row. With five items the rows starting at 0
    // and 3 stay, and the one starting at 6 is switched off.
    for (std::size_t i = 0; i < BoosterItems.size(); i += InARow)
        BoosterItems[i]->GetObject().Parent()->SetActive(i < items.size());
    BoosterRows->Get<Stack>()->Arrange();
    BoosterRows->SetActive(!items.empty());
    GetObject().Get<DialogFrame>()->Fit();
}

void PurchaseSuccessDialog::PlayedIn()
{
    Burst->Play();
    AudioManager::Play(AudioTag::LevelWinCoinReward, PlayMode::Single);
    Tween::PunchScale(Picture->GetObject(), {0.12f, 0.12f, 0}, 0.5f, 4);
}

void PurchaseSuccessDialog::Continue()
{
    // Must be set before Close, because OnDialogClosed passes it on; closing at the corner leaves
    // it false.
    goesOn = true;
    Close();
}

void PurchaseSuccessDialog::OnDialogClosed()
{
    SimpleDialog::OnDialogClosed();
    if (auto completed = std::exchange(onComplete, nullptr)) completed(goesOn);
}

}  // namespace game
