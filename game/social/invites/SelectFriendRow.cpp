/*
 * Builds a list row with room for two friends side by side, each half with a face, a name and a
 * check mark. SetContent fills the halves from a pair. A touch goes to the InviteFriendsDialog
 * above the row, which holds the selection, and the half is then redrawn from the dialog's answer.
 * The row keeps no selection of its own, so a row that gets another pair shows the right marks.
 */
#include "game/social/invites/SelectFriendRow.h"

#include "game/shell/lists/ListWindow.h"
#include "game/social/invites/InviteFriendsDialog.h"

namespace game {

const Template SelectFriendRow::Prefab("SelectFriendRow", [](Object& object) {
    constexpr Vec2 Half{Size.x / 2 - 0.1f, Size.y - 0.1f};
    constexpr float Middle = 0.04f;
    auto& row = object.Add<SelectFriendRow>();
    Screen parts(object, Layer::Dialogs, 60);
    for (int i = 0; i < 2; ++i) {
        Side& side = row.Sides[std::size_t(i)];
        // The halves are centred at -1.575 and 1.575, a quarter of the 6.3 width to either side.
        Screen place = parts.At((float(i) - 0.5f) * Size.x / 2, 0).Group(Half, "Friend");
        side.Place = place.GetObject();
        side.Background = place.At(0, 0).Picture("ui/row", Half);
        side.Face = FriendPicture::Add(place.At(-0.98f, Middle), 0.9f);
        side.NameText = place.At(0.25f, Middle).Value("", "small", {1.45f, 0.8f}, 2);
        side.NameText->align = Align::Left;
        side.NameText->markup = false;
        side.CheckMark = place.At(1.15f, -0.25f).Picture("ui/check", {0.5f, 0.5f});
        place.At(0, 0).Area(Half, Call(row, &SelectFriendRow::Touched, i));
    }
    KeepInWindow(object);
});

void SelectFriendRow::SetContent(const FriendPair& pair)
{
    people = pair;
    for (int i = 0; i < 2; ++i) {
        const FacebookFriend& person = people[std::size_t(i)];
        const Side& side = Sides[std::size_t(i)];
        side.Place->SetActive(!person.Id.empty());
        // A half without a friend is hidden, so its old face and name may stay as they are.
        if (person.Id.empty()) continue;
        side.Face->Show(person.Id, FBImagesManager::Keep::Shortly);
        side.NameText->text = person.Name;
        ShowSelection(i);
    }
}

void SelectFriendRow::ShowSelection(int side)
{
    auto* dialog = GetObject().GetInParents<InviteFriendsDialog>();
    // Without such a dialog above the row, nobody counts as selected.
    const bool isSelected = dialog && dialog->IsSelected(people[std::size_t(side)].Id);
    Sides[std::size_t(side)].CheckMark->SetEnabled(isSelected);
    Sides[std::size_t(side)].Background->sprite = Sprites::Get(isSelected ? "ui/row_own" : "ui/row");
}

void SelectFriendRow::Touched(int side)
{
    auto* dialog = GetObject().GetInParents<InviteFriendsDialog>();
    const std::string& id = people[std::size_t(side)].Id;
    // The dialog has to be told first, because ShowSelection asks it again.
    dialog->UpdateSelectedList(id, !dialog->IsSelected(id));
    ShowSelection(side);
}

}  // namespace game
