/*
 * Shows the state of the booster buttons: amounts, locks, and which button is armed or lifted.
 * `Arm`, `Disarm` and `Lift` only change an index and leave the drawing to `Sort`, which works out
 * pictures, layers and tags anew for all buttons. Taps are governed in two ways: `ShowLocks` and
 * `Arm` switch the touch areas, `Enable` the button controls. Missing parts are skipped, so the
 * methods also work on a board without the bar.
 */
#include "game/board/boosters/BoosterButtons.h"

#include "engine/files/Texts.h"
#include "game/board/boosters/BoosterManager.h"
#include "game/core/player/BoosterUnlocks.h"
#include "game/core/player/InventoryHelper.h"
#include "game/shell/buttons/SpriteButtonListener.h"

namespace game {

void BoosterButtons::ShowCounts()
{
    for (int i = 0; i < Count; ++i) {
        Button& button = All[i];
        if (!button.Amount) continue;
        int count = InventoryHelper::Instance().GetItemAmount(BoosterManager::Boosters[i]);
        button.Amount->text = count > 0 ? std::to_string(count) : "";
        button.Badge->sprite = Sprites::Get(count > 0 ? "ui/badge_green" : "ui/badge_plus");
    }
}

void BoosterButtons::ShowLocks(int level)
{
    for (int i = 0; i < Count; ++i) {
        Button& button = All[i];
        if (!button.Icon) continue;
        const int firstLevel = FirstLevelWith(BoosterManager::Boosters[i]);
        // The first level itself is open: a booster that starts at 10 is locked at level 9 and
        // free at 10.
        const bool locked = level < firstLevel;
        button.Icon->SetEnabled(!locked);
        button.Area->SetEnabled(!locked);
        button.Amount->SetEnabled(!locked);
        button.Badge->SetEnabled(!locked);
        button.Lock->SetEnabled(locked);
        button.UnlockLevel->SetEnabled(locked);
        button.UnlockLevel->text = Texts::Get("LevelShort", {std::to_string(firstLevel)});
    }
}

void BoosterButtons::Enable(bool on)
{
    for (Button& button : All)
        if (button.Control) on ? button.Control->EnableButton() : button.Control->DisableButton(false);
}

void BoosterButtons::Arm(int index)
{
    // Happens before the index is checked. An index of `Count` or more, a booster without a
    // button, therefore closes all the areas and marks none. The index must not be negative.
    for (int i = 0; i < Count; ++i)
        if (i != index && All[i].Area) All[i].Area->SetEnabled(false);
    if (index >= Count || !All[index].Face) return;
    armed = index;
    Sort();
    if (!Sparks) return;
    Sparks->GetObject().SetPosition(All[index].Face->GetObject().Position());
    Sparks->Play();
}

void BoosterButtons::Disarm()
{
    if (Sparks) Sparks->Stop();
    // The areas that `Arm` closed stay closed here; the caller has to follow with `ShowLocks`.
    armed = -1;
    Sort();
}

void BoosterButtons::Lift(int index)
{
    lifted = index;
    Sort();
}

void BoosterButtons::Sort()
{
    constexpr int Order = 20, ArmedOrder = 301, LiftedOrder = 1000;
    for (int i = 0; i < Count; ++i) {
        Button& button = All[i];
        if (!button.Face) continue;
        const bool isArmed = i == armed, isLifted = i == lifted;
        const Layer layer = isLifted ? Layer::Dialogs : Layer::UI;
        // The parts get consecutive orders, so each lies above the one before: 20 to 23 at rest,
        // 301 to 304 when armed, 1301 to 1304 when also lifted. The sparks of an armed button come
        // above its amount, at 306 or 1306.
        int order = (isArmed ? ArmedOrder : Order) + (isLifted ? LiftedOrder : 0);
        button.Face->sprite = Sprites::Get(isArmed ? "ui/booster_slot_on" : "ui/booster_slot");
        for (Renderer* part : std::initializer_list<Renderer*>{button.Face.Get(), button.Icon.Get(), button.Badge.Get(),
                                                               button.Amount.Get()})
            part->SetOrder(layer, order++);
        button.Control->GetObject().SetTag(isLifted ? SpriteButtonListener::SpriteButtonDialogTag
                                                    : SpriteButtonListener::SpriteButtonTag);
        if (isArmed && Sparks) Sparks->SetOrder(layer, order + 1);
    }
}

}  // namespace game
