/*
 * Lets the player pick boosters before a level and turns the picks into board items. AddBoosters
 * builds the slots, InitBoosters then gives each its type and lock, and a tap goes to
 * SwitchBoosterStatus, which picks, unpicks or opens the purchase dialog. A slot's fields hold its
 * state and Show turns them into pictures, so a change to them needs a Show after it.
 * PopulateSelectedSpecialItems reads the picks at the end; SelectBoosters sets them from such a
 * list.
 */
#include "game/playscreen/dialogs/start/BoosterSelectDialog.h"

#include <algorithm>

#include "engine/files/Texts.h"
#include "game/core/logging/LogManager.h"
#include "game/core/player/InventoryHelper.h"
#include "game/core/player/LevelHelper.h"
#include "game/playscreen/dialogs/LevelDialogs.h"
#include "game/shell/dialogs/DialogLibrary.h"
#include "game/shell/dialogs/DialogManager.h"
#include "game/shell/images/SharedImageLibrary.h"

namespace game {

namespace {

struct Choice {
    InventoryItemType Booster;
    ItemType Item;
    const char* Name;
};
// Same order as BoosterTypes: AddBoosters names the slots from here by index, while InitBoosters
// gives them types from there.
constexpr Choice Choices[] = {{InventoryItemType::Rocket, ItemType::Rocket, "Rocket"},
                              {InventoryItemType::Bomb, ItemType::Bomb, "Bomb"},
                              {InventoryItemType::DiscoBall, ItemType::DiscoBall, "Discoball"}};

}  // namespace

// Drops an earlier pick, so SelectBoosters has to come after it. The references to icon, lock and
// texts must be set by then, as Show uses them.
void PrelevelDialogBooster::Init(InventoryItemType newType, bool isLocked)
{
    type = newType;
    locked = isLocked;
    selected = false;
    Icon->sprite = SharedImageLibrary::GetSpriteByInventoryType(type);
    UpdateBoosterCounts();
    Beckon();
}

/// One after the other they hop.
void PrelevelDialogBooster::Beckon()
{
    constexpr float Every = 3, Apart = 0.18f;
    Object& icon = Icon->GetObject();
    // Init can run again on the same slot; the endless hop from before must not go on beside the
    // new one.
    Tween::KillAll(icon);
    Renderer::MarkDecoration(icon);
    const auto place = std::ranges::find(BoosterSelectDialog::BoosterTypes, type);
    const float before = 0.8f + Apart * float(place - BoosterSelectDialog::BoosterTypes.begin());
    Sequence hop(icon);
    hop.AppendInterval(before);
    hop.Append(Tween::Scale(icon, {1.12f, 0.86f, 1}, 0.1f).SetEase(Ease::OutQuad));
    hop.Append(Tween::Scale(icon, {0.94f, 1.14f, 1}, 0.12f).SetEase(Ease::OutQuad));
    hop.Append(Tween::Scale(icon, {1.06f, 0.94f, 1}, 0.12f).SetEase(Ease::InOutQuad));
    hop.Append(Tween::Scale(icon, 1, 0.14f).SetEase(Ease::OutQuad));
    // Fills each round up to 3 seconds whatever the wait was, so the icons keep their distance
    // through all loops. The rocket waits 0.8 and hops for 0.48, which leaves 1.72; the bomb waits
    // 0.98, which leaves 1.54.
    hop.AppendInterval(Every - hop.Duration());
    hop.SetLoops(-1);
}

void PrelevelDialogBooster::UpdateBoosterCounts()
{
    count = InventoryHelper::Instance().GetItemAmount(type);
    Show();
}

void PrelevelDialogBooster::Show()
{
    static const SpriteRef faces[] = {Sprites::Get("ui/booster_slot"), Sprites::Get("ui/booster_slot_on"),
                                      Sprites::Get("ui/booster_slot_off")};
    GetObject().Get<BaseButton>()->CanBeClicked = !locked;
    // A lock beats a pick; otherwise false and true serve as index 0 and 1.
    ButtonBack->sprite = faces[locked ? 2 : selected];
    Lock->SetEnabled(locked);
    UnlockText->SetEnabled(locked);
    Icon->SetEnabled(!locked);
    CheckBox->SetEnabled(IsSelected());
    // Badge and check mark share one corner, so a picked slot shows only the check.
    Badge->SetEnabled(!locked && !selected);
    CountText->SetEnabled(!locked && !selected);
    CountText->text = count > 0 ? std::to_string(count) : "";
    Badge->sprite = Sprites::Get(count > 0 ? "ui/badge_green" : "ui/badge_plus");
}

void PrelevelDialogBooster::Select()
{
    selected = count > 0;
    Show();
}

void PrelevelDialogBooster::SwitchBoosterStatus()
{
    if (locked) return;
    punch.Kill(true);
    punch = Tween::PunchScale(GetObject(), {0.1f, 0.1f, 0}, 0.3f);
    if (count > 0) {
        selected = !selected;
        Show();
        return;
    }
    auto* dialog =
        dynamic_cast<IBuyResourcesDialog*>(DialogManager::Instance().ShowDialog(DialogLibrary::BuyResourcesDialog));
    if (!dialog) return;
    // The slot may be gone when the purchase ends, hence the Ref that is tested first.
    dialog->SetResourceItem(type, [self = Ref<PrelevelDialogBooster>(this)](InventoryItemType) {
        if (!self) return;
        self->UpdateBoosterCounts();
        // The count is above zero now, so this call picks the booster and can't open the dialog
        // again.
        if (self->count > 0 && !self->selected) self->SwitchBoosterStatus();
        if (auto* dialog = self->GetObject().GetInParents<BoosterSelectDialog>()) dialog->UpdateBoosterCounts();
    });
}

void BoosterSelectDialog::InitBoosters()
{
    // With level 5 as the highest won they are locked, with level 6 they are open; the text on a
    // locked slot therefore names level 7.
    bool locked = LevelHelper::Instance().GetHighestLevelUserWon() < UnlockedAfterLevel;
    for (std::size_t i = 0; i < Boosters.size(); ++i)
        if (Boosters[i]) Boosters[i]->Init(BoosterTypes[i], locked);
}

void BoosterSelectDialog::UpdateBoosterCounts()
{
    for (auto& booster : Boosters)
        if (booster) booster->UpdateBoosterCounts();
}

// Rocket and disco ball picked give {Rocket, DiscoBall}, in slot order. The inventory isn't
// touched here.
std::vector<ItemType> BoosterSelectDialog::PopulateSelectedSpecialItems() const
{
    std::vector<ItemType> items;
    for (const auto& booster : Boosters)
        for (const Choice& choice : Choices)
            if (booster && booster->IsSelected() && booster->Type() == choice.Booster) {
                items.push_back(choice.Item);
                LogManager::Debug(LogTags::PreLevelDialog, "{0} added as prelevel item.", choice.Name);
            }
    return items;
}

void BoosterSelectDialog::SelectBoosters(const std::vector<ItemType>& items)
{
    for (const auto& booster : Boosters)
        for (const Choice& choice : Choices)
            if (booster && booster->Type() == choice.Booster && std::ranges::find(items, choice.Item) != items.end())
                booster->Select();
}

void BoosterSelectDialog::AddBoosters(BoosterSelectDialog& dialog, DialogPage& page)
{
    Screen row = page.Row(0.2f);
    for (auto& slot : dialog.Boosters) {
        auto& button = row.PictureButton("ui/booster_slot", {}, {1.92f, 2});
        auto& booster = button.GetObject().Add<PrelevelDialogBooster>();
        // The slot's address less the start of the array is its index.
        button.GetObject().SetName(Choices[&slot - dialog.Boosters.data()].Name);
        button.OnClick = Call(booster, &PrelevelDialogBooster::SwitchBoosterStatus);
        booster.ButtonBack = button.GetObject().Get<SpriteRenderer>();
        Screen face = row.On(button.GetObject());
        booster.Icon = face.At(0, 0.07f).Picture("boosters/rocket_icon", {1.5f, 1.5f});
        booster.Lock = face.At(0, 0.2f).Picture("ui/icon_lock", {0.85f, 0.85f});
        booster.UnlockText = face.At(0, -0.42f).Value(
            Texts::Get("LevelShort", {std::to_string(UnlockedAfterLevel + 1)}), "number", {1.3f, 0.5f});
        booster.Badge = face.At(0.72f, -0.66f).Picture("ui/badge_green", {0.74f, 0.74f});
        booster.CountText = face.At(0.72f, -0.64f).Value("", "title", {0.62f, 0.62f});
        booster.CheckBox = face.At(0.72f, -0.66f).Picture("ui/check", {0.85f, 0.85f});
        slot = booster;
    }
}

}  // namespace game
