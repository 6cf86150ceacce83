/*
 * Lifts the picture of each item far above its resting place and lets it fall back with a small
 * bounce. Play walks the existing cells and gives both the normal item and the cell item to
 * DropIn, which moves only the RelativeContainer inside the item.
 */
#include "game/playscreen/animations/BoardEntrance.h"

#include "engine/tween/Tween.h"
#include "game/board/level/Level.h"
#include "game/items/base/Item.h"
#include "game/playscreen/effects/ParticlePool.h"
#include "game/playscreen/effects/QuietSounds.h"

namespace game {

namespace {

constexpr float Height = 13, FallSeconds = 0.38f, BetweenColumns = 0.05f, BetweenRows = 0.022f;
/// They sound softer than they are fast.
constexpr float SoundOfSpeed = 14;

void DropIn(Item& item, float delay)
{
    if (!item.RelativeContainer) return;
    Object& shape = *item.RelativeContainer;
    const Vec3 rest = shape.LocalPosition();
    shape.SetLocalPosition({rest.x, rest.y + Height, rest.z});
    Sequence fall(item);
    fall.AppendInterval(delay);
    fall.Append(Tween::LocalMoveY(shape, rest.y, FallSeconds).SetEase(Ease::InQuad));
    fall.Call([] { QuietSounds::Landing(SoundOfSpeed); });
    fall.Append(Tween::LocalMoveY(shape, rest.y + 0.13f, 0.07f).SetEase(Ease::OutQuad));
    fall.Append(Tween::LocalMoveY(shape, rest.y, 0.07f).SetEase(Ease::InQuad));
    // However the fall ends, the picture must return to rest, or an interrupted one would hang up
    // to 13 units too high.
    fall.OnKill([shape = Ref<Object>(shape), rest] {
        if (shape) shape->SetLocalPosition(rest);
    });
}

}  // namespace

void BoardEntrance::Play(Level& level)
{
    if (!ParticlePool::ShowsEffects) return;
    for (Cell* cell : level.CurrentGrid->WalkOnExistings()) {
        // Columns differ more than rows: X 3, Y 2 waits 0.15 + 0.044 = 0.194 s.
        const float delay = float(cell->X) * BetweenColumns + float(cell->Y) * BetweenRows;
        for (Item* item : {cell->HasItem() ? cell->CurrentItem() : nullptr, cell->CellItem()})
            if (item) DropIn(*item, delay);
    }
}

}  // namespace game
