/*
 * Offers a package of one booster for coins and reports the outcome to whoever opened it.
 * SetResourceItem fills in the item, its price and the callback, and has to run before the button
 * can buy the right thing. AddResources pays and adds the goods, or notes that coins are lacking,
 * and closes the dialog in both cases. OnDialogClosed then acts on that result: it either calls
 * back or moves on to the coin shop.
 */
#include "game/playscreen/dialogs/BuyResourcesDialog.h"

#include "engine/files/Texts.h"
#include "game/core/database/DatabaseManager.h"
#include "game/core/player/InventoryHelper.h"
#include "game/playscreen/dialogs/CoinShopDialog.h"
#include "game/shell/audio/AudioManager.h"
#include "game/shell/dialogs/DialogPage.h"
#include "game/shell/images/SharedImageLibrary.h"

namespace game {

namespace {

// The key for the title; with "Buy" added it is the key for the description, so each name needs
// both texts. Items not listed fall under PaintBrush.
std::string TermOf(InventoryItemType item)
{
    switch (item) {
        case InventoryItemType::Hammer:
            return "Hammer";
        case InventoryItemType::Anvil:
            return "Anvil";
        case InventoryItemType::BoxingGlove:
            return "BoxingGlove";
        case InventoryItemType::Rocket:
            return "Rocket";
        case InventoryItemType::Bomb:
            return "Bomb";
        case InventoryItemType::DiscoBall:
            return "DiscoBall";
        case InventoryItemType::Dice:
            return "Shuffle";
        default:
            return "PaintBrush";
    }
}

}  // namespace

const Template BuyResourcesDialog::Prefab =
    DialogTemplate<BuyResourcesDialog>("BuyResourcesDialog", [](BuyResourcesDialog& dialog, DialogPage& page) {
        // This and the other hammer contents only fill the page until SetResourceItem replaces
        // them.
        dialog.TitleText = page.Title("Hammer");
        page.CloseButton();
        Screen goods = page.Group({2.6f, 2.2f});
        goods.At(0, 0).Picture("effects/sun_rays", {3.6f, 3.6f});
        dialog.InventoryItemImage = goods.At(0, 0).Picture("boosters/hammer_icon", {2, 2});
        dialog.CountText = goods.At(0.9f, -0.7f).Value("", "title", {1.2f, 0.8f});
        dialog.ContentText = page.Text("HammerBuy", "body", {}, 3);
        auto& buy =
            page.PictureButton("ui/button_green", Call(dialog, &BuyResourcesDialog::AddResources), {3.4f, 1.3f});
        Screen face = page.On(buy.GetObject());
        face.At(-0.75f, 0.07f).Picture("ui/icon_coin", {0.75f, 0.75f});
        dialog.CostText = face.At(0.4f, 0.06f).Value("", "button", {1.5f, 0.7f});
    });

void BuyResourcesDialog::SetResourceItem(InventoryItemType newItem, std::function<void(InventoryItemType)> closed)
{
    item = newItem;
    package = Prices::GetBoosterPackage(item);
    onClosed = std::move(closed);
    InventoryItemImage->sprite = SharedImageLibrary::GetSpriteByInventoryType(item);
    TitleText->text = Texts::Get(TermOf(item));
    ContentText->text = Texts::Get(TermOf(item) + "Buy");
    CostText->text = std::to_string(package.CostInCoins);
    CountText->text = "x" + std::to_string(package.Count);
}

void BuyResourcesDialog::AddResources()
{
    // One purchase for each dialog: a further press while it closes must not spend again.
    if (itemsAdded || needsToBuyCoins) return;
    DatabaseManager::Instance().Together([this] {
        InventoryHelper& inventory = InventoryHelper::Instance();
        itemsAdded = inventory.SpendItemIfPossible(InventoryItemType::Coins, package.CostInCoins, true);
        // Added only if the coins were spent, within the same Together call.
        if (itemsAdded) inventory.AddItemAmount(item, package.Count, true);
    });
    needsToBuyCoins = !itemsAdded;
    if (itemsAdded) AudioManager::Play(AudioTag::UiBuyBooster, PlayMode::Frame);
    Close();
}

void BuyResourcesDialog::OnDialogClosed()
{
    SimpleDialog::OnDialogClosed();
    // Emptied before use, so the callback can't run a second time.
    auto closed = std::exchange(onClosed, nullptr);
    if (!closed) return;
    // The shop gets the shortfall: a price of 900 with 650 coins gives 250. The callback gets None
    // even if coins are then bought, because the booster itself was not.
    if (needsToBuyCoins)
        CoinShopDialog::Show({TermOf(item), package.CostInCoins - InventoryHelper::Instance().CachedCoin()},
                             [closed](bool) { closed(InventoryItemType::None); });
    else
        closed(itemsAdded ? item : InventoryItemType::None);
}

}  // namespace game
