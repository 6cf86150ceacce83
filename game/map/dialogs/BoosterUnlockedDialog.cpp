/*
 * Shows a booster with its glow, name and description in front of turning rays. The prefab lays
 * out the parts and stores references to them, SetResourceItem fills them for one item, and the
 * opening animation lets the icon pop up.
 */
#include "game/map/dialogs/BoosterUnlockedDialog.h"

#include "engine/files/Texts.h"
#include "game/shell/audio/AudioManager.h"
#include "game/shell/dialogs/DialogPage.h"
#include "game/shell/images/SharedImageLibrary.h"
#include "game/shell/screens/Rays.h"

namespace game {

const Template BoosterUnlockedDialog::Prefab =
    DialogTemplate<BoosterUnlockedDialog>("BoosterUnlockedDialog", [](BoosterUnlockedDialog& dialog, DialogPage& page) {
        Screen gift = page.Group({5.8f, 4.3f});
        AddRays(gift.At(0, -0.3f), 6.4f);
        gift.At(0, 1.85f).Text("BoosterUnlocked", "result", {5.8f, 0.8f});
        dialog.Glow = gift.At(0, -0.3f).Picture("dialogs/glow_hammer", {3.8f, 3.8f});
        dialog.InventoryItemImage = gift.At(0, -0.3f).Picture("boosters/hammer_icon", {2.7f, 2.7f});
        dialog.DescriptionText = page.Text("", "body", {}, 2);
        page.Button("Continue", "wideGreen", Call(dialog, &Dialog::Close));
        dialog.TitleText = page.Title("", "green");  // in front of the rays
    });

void BoosterUnlockedDialog::SetResourceItem(InventoryItemType item)
{
    InventoryItemImage->sprite = SharedImageLibrary::GetSpriteByInventoryType(item);
    Glow->sprite = SharedImageLibrary::GetGlowSpriteByItemType(item);
    TitleText->text = Texts::Get(TermOf(item));
    // Every item shown here needs two texts: one under its term and one under the same term with
    // Buy at the end.
    DescriptionText->text = Texts::Get(TermOf(item) + "Buy");
}

void BoosterUnlockedDialog::PlayDialogInAnimation()
{
    SimpleDialog::PlayDialogInAnimation();
    AudioManager::PlayStingerWithoutStopingSong(Stingers::StingerBoosterUnlocked);
    Object& icon = InventoryItemImage->GetObject();
    icon.SetLocalScale(0);
    // The icon waits 0.25 seconds and grows for 0.5, so it has its full size after 0.75 seconds.
    // Only then does the endless pulse between 1 and 1.06 begin, as both tweens change the same
    // scale.
    Tween::Scale(icon, 1, 0.5f).SetDelay(0.25f).SetEase(Ease::OutBack, 2.5f).OnComplete([icon = Ref<Object>(icon)] {
        Tween::Scale(*icon, 1.06f, 0.8f).SetEase(Ease::InOutSine).SetLoops(-1, Loop::BackAndForth);
    });
}

}  // namespace game
