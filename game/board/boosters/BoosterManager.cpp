#include "game/board/boosters/BoosterManager.h"

#include "engine/files/Texts.h"
#include "game/board/boosters/BoosterTapListener.h"
#include "game/board/controllers/CollectorItemsController.h"
#include "game/board/falls/FallManager.h"
#include "game/board/input/TapListener.h"
#include "game/board/level/LevelBuilder.h"
#include "game/board/watch/HintManager.h"
#include "game/core/player/InventoryHelper.h"
#include "game/core/player/LevelHelper.h"
#include "game/items/base/Item.h"
#include "game/playscreen/dialogs/LevelDialogs.h"
#include "game/playscreen/panel/BoosterUseBackgroundPanel.h"
#include "game/playscreen/panel/SettingsPanel.h"
#include "game/shell/buttons/SpriteButtonListener.h"
#include "game/shell/dialogs/DialogLibrary.h"
#include "game/shell/dialogs/DialogManager.h"

namespace game {

namespace {

using State = BoosterManager::BoosterState;

struct Booster {
    InventoryItemType Item;
    State Armed;
    int UnlockLevel;
};
/// In the order of the buttons; the paint brush has none.
constexpr Booster Boosters[] = {{InventoryItemType::Hammer, State::InHammer, 10},
                                {InventoryItemType::Anvil, State::InAnvil, 17},
                                {InventoryItemType::BoxingGlove, State::InBoxingGlove, 13},
                                {InventoryItemType::Dice, State::InShuffle, 20},
                                {InventoryItemType::PaintBrush, State::InPaintBrushState, 0}};

int IndexOf(InventoryItemType item)
{
    for (int i = 0; i < int(std::size(Boosters)); ++i)
        if (Boosters[i].Item == item) return i;
    return 0;
}

void SwitchListeners(bool booster)
{
    if (BoosterTapListener* taps = BoosterTapListener::Instance()) taps->GetObject().SetActive(booster);
    if (TapListener* taps = TapListener::Instance()) taps->GetObject().SetActive(!booster);
}

}  // namespace

void BoosterManager::FirstFrame()
{
    CheckLockStates();
    UpdateBoosterCounts();
}

void BoosterManager::CheckLockStates()
{
    int reached = GameLinks::ForceShowTutorials ? LevelBuilder::CurrentLevelNo
                                                : LevelHelper::Instance().GetHighestLevelUserWon() + 1;
    for (int i = 0; i < ButtonCount; ++i)
        LockLevel(i, reached < Boosters[i].UnlockLevel);
}

void BoosterManager::LockLevel(int index, bool locked)
{
    Button& button = Buttons[index];
    if (!button.Icon) return;
    button.Icon->SetEnabled(!locked);
    button.Area->SetEnabled(!locked);
    button.Amount->SetEnabled(!locked);
    button.Badge->SetEnabled(!locked);
    button.Lock->SetEnabled(locked);
    button.UnlockLevel->SetEnabled(locked);
    button.UnlockLevel->text = Texts::Get("Level") + std::to_string(Boosters[index].UnlockLevel);
}

void BoosterManager::UpdateBoosterCounts()
{
    for (int i = 0; i < ButtonCount; ++i) {
        Button& button = Buttons[i];
        if (!button.Amount) continue;
        int count = InventoryHelper::Instance().GetItemAmount(Boosters[i].Item);
        button.Amount->text = count > 0 ? std::to_string(count) : "";
        button.Badge->sprite = Sprites::Get(count > 0 ? "ui/badge_green" : "ui/badge_plus");
    }
}

void BoosterManager::EnableButtons()
{
    for (Button& button : Buttons)
        if (button.Control) button.Control->EnableButton();
}

void BoosterManager::DisableButtons()
{
    for (Button& button : Buttons)
        if (button.Control) button.Control->DisableButton(false);
}

void BoosterManager::LiftButton(int index)
{
    liftedButton = index;
    SortButtons();
}

void BoosterManager::SortButtons()
{
    constexpr int Order = 20, ArmedOrder = 301, LiftedOrder = 1000;
    for (int i = 0; i < ButtonCount; ++i) {
        Button& button = Buttons[i];
        if (!button.Face) continue;
        const bool isArmed = i == armedButton, isLifted = i == liftedButton;
        const Layer layer = isLifted ? Layer::Dialogs : Layer::UI;
        int order = (isArmed ? ArmedOrder : Order) + (isLifted ? LiftedOrder : 0);
        button.Face->sprite = Sprites::Get(isArmed ? "ui/booster_slot_on" : "ui/booster_slot");
        for (Renderer* part : std::initializer_list<Renderer*>{button.Face.Get(), button.Icon.Get(), button.Badge.Get(),
                                                               button.Amount.Get()})
            part->SetOrder(layer, order++);
        button.Control->GetObject().SetTag(isLifted ? SpriteButtonListener::SpriteButtonDialogTag
                                                    : SpriteButtonListener::SpriteButtonTag);
        if (isArmed && BoosterUseParticle) BoosterUseParticle->SetOrder(layer, order + 1);
    }
}

void BoosterManager::ButtonClicked(int index)
{
    ItemClicked(Boosters[index].Item, Boosters[index].Armed);
}

void BoosterManager::ItemClicked(InventoryItemType item, BoosterState state)
{
    if (currentState == State::Busy || ButtonsLocked || FallManager::AreFallsBlocked() ||
        FallManager::AreThereFallingItems() || FallManager::AreThereMechanicAnimations())
        return;
    if (auto told = std::exchange(OnItemClicked, nullptr)) told();
    Level* level = LevelBuilder::ActiveLevel();
    if (!level || level->MovesLeft() <= 0 || level->LevelWon || level->IsGoalsCompleted() ||
        CollectorItemsController::Instance().GetBlasters().WaitingToLaunchCount() > 0)
        return;
    if (InventoryHelper::Instance().GetItemAmount(item) <= 0) {
        OfferPurchase(item);
    } else if (state != currentState) {
        SwitchToBoosterState(item, state);
    } else {
        SwitchToGamePlay();
    }
}

void BoosterManager::SwitchToBoosterState(InventoryItemType item, BoosterState state)
{
    if (SettingsPanel* settings = SettingsPanel::InstanceOrNull()) settings->DisableSettings();
    currentState = state;
    SwitchListeners(true);
    HintManager::Instance().DisableHints();
    if (auto* panel = BoosterUseBackgroundPanel::InstanceOrNull()) panel->Show(item);
    int index = IndexOf(item);
    for (int i = 0; i < ButtonCount; ++i)
        if (i != index && Buttons[i].Area) Buttons[i].Area->SetEnabled(false);
    if (index >= ButtonCount || !Buttons[index].Face) return;
    armedButton = index;
    SortButtons();
    if (BoosterUseParticle) {
        BoosterUseParticle->GetObject().SetPosition(Buttons[index].Face->GetObject().Position());
        BoosterUseParticle->Play();
    }
}

void BoosterManager::SwitchToGamePlay()
{
    if (SettingsPanel* settings = SettingsPanel::InstanceOrNull()) settings->EnableSettings();
    currentState = State::InGamePlay;
    SwitchListeners(false);
    if (Level* level = LevelBuilder::ActiveLevel(); level && !level->LevelWon) HintManager::Instance().EnableHints();
    if (auto* panel = BoosterUseBackgroundPanel::InstanceOrNull()) panel->Hide();
    if (BoosterUseParticle) BoosterUseParticle->Stop();
    CheckLockStates();
    armedButton = -1;
    SortButtons();
}

bool BoosterManager::ShouldCancellSelectedItem()
{
    if (currentState == State::Busy || currentState == State::InGamePlay) return false;
    SwitchToGamePlay();
    return true;
}

void BoosterManager::SceneReloadedSetups(Level&)
{
    purchaseTaps.Release();
    SwitchToGamePlay();
}

void BoosterManager::CellTapped(Cell& cell)
{
    if (!cell.Exists) return;
    Item* item = cell.HasItem() ? cell.CurrentItem() : nullptr;
    bool accepted = cell.HasCellItem() ||
                    (item && !item->IsSpecialItem() && (currentState != State::InShuffle || item->CanShuffle()));
    if (accepted && CanBeUsedOn(cell)) UseBooster(cell);
}

bool BoosterManager::CanBeUsedOn(const Cell& cell) const
{
    if (cell.HasCellItem()) return true;
    const Item& item = *cell.CurrentItem();
    switch (currentState) {
        case State::InHammer:
            return item.BoosterHammerCanBeUsed();
        case State::InAnvil:
            return item.BoosterAnvilCanBeUsed();
        case State::InBoxingGlove:
            return item.BoosterBoxingGloveCanBeUsed();
        case State::InPaintBrushState:
            return item.CanBeExplodedByBooster() && item.CanBePaint();
        default:
            return true;
    }
}

void BoosterManager::UseBooster(Cell& cell)
{
    if (auto* panel = BoosterUseBackgroundPanel::InstanceOrNull()) panel->Hide();
    if (BoosterUseParticle) BoosterUseParticle->Stop();
    armedButton = -1;
    SortButtons();
    Attempt& attempt = *LevelBuilder::ActiveLevel()->Attempt;
    switch (currentState) {
        case State::InHammer:
            attempt.StartRoutine(UseHammer(cell));
            break;
        case State::InAnvil:
            attempt.StartRoutine(UseAnvil(cell));
            break;
        case State::InBoxingGlove:
            attempt.StartRoutine(UseBoxingGlove(cell));
            break;
        case State::InShuffle:
            attempt.StartRoutine(UseShuffle(cell));
            break;
        case State::InPaintBrushState:
            attempt.StartRoutine(UsePaintBrush(cell));
            break;
        case State::Busy:
        case State::InGamePlay:
            return;
    }
    FallManager::StartRunning();
}

void BoosterManager::OfferPurchase(InventoryItemType item)
{
    auto* dialog =
        dynamic_cast<IBuyResourcesDialog*>(DialogManager::Instance().ShowDialog(DialogLibrary::BuyResourcesDialog));
    if (!dialog) return;
    if (BoosterTapListener* taps = BoosterTapListener::Instance()) purchaseTaps = taps->BlockTaps();
    dialog->SetResourceItem(item, [self = Ref<BoosterManager>(this)](InventoryItemType bought) {
        if (!self) return;
        self->purchaseTaps.Release();
        self->UpdateBoosterCounts();
        if (bought != InventoryItemType::None) self->ItemClicked(bought, Boosters[IndexOf(bought)].Armed);
    });
}

}  // namespace game
