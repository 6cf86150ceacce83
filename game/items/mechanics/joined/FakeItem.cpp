/*
 * Passes what happens to a covered cell on to the master of the piece, adding what the master
 * cannot know by itself: the side of the hit and whether the blaster's hit may score. It also
 * builds these parts for a template.
 */
#include "game/items/mechanics/joined/FakeItem.h"

#include "game/board/look/CanCastShadowComponent.h"

namespace game {

void FakeItem::InformToBeExplodedBySpecialItem(SpecialItem* by, Direction comingFrom)
{
    // Worked out here, since the master sees only its own cell. A direction already given is kept.
    if (comingFrom == Direction::None && CurrentCell())
        comingFrom = CurrentCell()->GetDirectionTo(master->CurrentCell());
    master->InformToBeExplodedBySpecialItem(by, comingFrom);
}

void FakeItem::ExplodeByBlasterItem()
{
    // Must precede the master's explosion, which would otherwise score by the master's own
    // setting.
    if (!CanRaiseScore()) master->PreventRaiseScore();  // the blaster pays
    master->ExplodeByBlasterItem();
}

void FakeItem::MarkShouldExplodeAtLeast2()
{
    // This class has the interface whatever its master is, so a master without it ignores the
    // call.
    if (auto* pile = dynamic_cast<ICanExplodeAtLeast2*>(master.Get())) pile->MarkShouldExplodeAtLeast2();
}

void FakeItem::CheckIfExtraExplodeNeeded()
{
    if (auto* pile = dynamic_cast<ICanExplodeAtLeast2*>(master.Get())) pile->CheckIfExtraExplodeNeeded();
}

bool FakeItem::CanCastShadow() const
{
    return GetObject().Get<CanCastShadowComponent>() != nullptr;
}

void AddFakeItems(Item& master, std::span<const CellOffset> places)
{
    for (CellOffset place : places) {
        Object& object = Object::Create("FakeItem", &master.GetObject());
        // Children of the master, with one unit per cell: offset (1, 0) lies one cell to the
        // right.
        object.SetLocalPosition({float(place.X), float(place.Y)});
        master.FakeItems.push_back(object.Add<FakeItem>(master, place));
    }
}

}  // namespace game
