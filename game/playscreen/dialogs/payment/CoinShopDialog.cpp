/*
 * Sends a request for coins to the linked shop or, without one, to a plain dialog that reports
 * that nothing was bought.
 */
#include "game/playscreen/dialogs/payment/CoinShopDialog.h"

#include "game/shell/dialogs/DialogManager.h"
#include "game/shell/dialogs/DialogPage.h"

namespace game {

const Template CoinShopDialog::Prefab =
    DialogTemplate<CoinShopDialog>("CoinShopDialog", [](CoinShopDialog& dialog, DialogPage& page) {
        page.Title("CoinShop", "orange");
        page.CloseButton();
        page.Picture("ui/icon_coins", {2.6f, 2.25f});
        page.Text("ShopClosed", "body", {}, 3);
        page.Button("Continue", "green", Call(dialog, &Dialog::Close));
    });

// `closed` must not be empty, as the fallback calls it without a test. It is called even if the
// dialog can't be shown, so a waiting payment gets its answer.
void CoinShopDialog::Show(const CoinNeed& need, std::function<void(CoinShopVisit)> closed)
{
    if (LevelLinks::OpenCoinShop) {
        LevelLinks::OpenCoinShop(need, std::move(closed));
        return;
    }
    if (auto* dialog = DialogManager::Instance().ShowDialog<CoinShopDialog>(Prefab))
        dialog->OnDialogClosedAction = [closed = std::move(closed)] { closed(CoinShopVisit::BoughtNothing); };
    else
        closed(CoinShopVisit::BoughtNothing);
}

void AddPrice(Object& button, int coins)
{
    Screen face(button, Layer::Dialogs, 1000);
    face.At(0.7f, 0.07f).Picture("ui/icon_coin", {0.75f, 0.75f});
    face.At(1.5f, 0.06f).Value(std::to_string(coins), "button", {0.95f, 0.8f});
    // Moves the label left to make room for the coin and the number. Only a child named "Refill"
    // is moved; other labels stay where they are.
    if (Object* text = button.FindChild("Refill")) text->SetLocalPosition({-0.85f, 0.06f});
}

}  // namespace game
