/*
 * Builds the sheet that asks the player whether to buy, and hands back his one answer. `Ask` opens
 * it, keeps the callback and fills it; the three buttons and going back all meet in `Give`. Only
 * the inner `sheet` object is moved, so the dark backdrop stays still while the panel slides in.
 */
#include "game/shop/store/StoreSheet.h"

#include "engine/tween/Tween.h"
#include "game/shell/screens/Screen.h"
#include "game/shop/purchases/MorvexBillingHelper.h"

namespace game {

namespace {

constexpr float Height = 6.6f;

}  // namespace

void StoreSheet::Ask(const BillingProduct& product, std::function<void(Answer)> answered)
{
    auto& sheet = Open<StoreSheet>("StoreSheet");
    sheet.answered = std::move(answered);
    sheet.Fill(product);
}

void StoreSheet::Fill(const BillingProduct& product)
{
    constexpr Vec2 Everywhere{60, 60};
    Screen back(GetObject(), Layer::Dialogs);
    back.At(0, 0).Picture("effects/pixel", Everywhere).color = Color{0, 0, 0, 0.55f};

    Screen page = back.Group({}, "Sheet");
    sheet = page.GetObject();
    page.At(0, Height / 2 - 0.5f).Picture("ui/panel", {7, Height + 1});  // its lower edge is out of sight
    page.At(0, Height - 0.65f).Text("StoreTitle", "small", {6, 0.6f});
    page.At(-2.2f, Height - 1.75f).Picture("ui/icon_coins", {1.5f, 1.3f});
    page.At(0.8f, Height - 1.5f).Value(product.Title, "headline", {4, 0.7f});
    page.At(0.8f, Height - 2.1f).Value(MorvexBillingHelper::CreatePriceText(product), "headline", {4, 0.7f});
    page.At(0, Height - 3).Text("StoreTakesNoMoney", "body", {6, 1.2f}, 2);
    page.At(0, Height - 4.35f).Button("StoreBuy", "wideGreen", Call(*this, &StoreSheet::Give, Answer::Bought));
    page.At(-1.6f, Height - 5.7f).Button("StoreCancel", "grey", Call(*this, &StoreSheet::Give, Answer::Cancelled));
    page.At(1.6f, Height - 5.7f).Button("StoreFail", "red", Call(*this, &StoreSheet::Give, Answer::Failed));

    FitView();
    StartRoutine(SlideIn());
}

Routine StoreSheet::SlideIn()
{
    sheet->SetActive(false);
    co_await Until{[this] { return Sprites::AreReady(*sheet); }};
    sheet->SetActive(true);
    // Read after the wait, so that a `Fit` in the meantime still decides where the sheet ends. For
    // an end at -10 it starts at -16.6.
    const float y = sheet->LocalPosition().y;
    sheet->SetLocalPosition({0, y - Height});
    Tween::LocalMoveY(*sheet, y, 0.3f).SetEase(Ease::OutCubic).SetUnscaled();
}

void StoreSheet::Fit(float, float height)
{
    sheet->SetLocalPosition({0, -height});
}

void StoreSheet::Give(Answer answer)
{
    // A second tap finds the callback gone and does nothing. It is emptied before it is called, so
    // even a callback that leads back here can't answer twice.
    if (!answered) return;
    Leave();
    std::exchange(answered, nullptr)(answer);
}

}  // namespace game
