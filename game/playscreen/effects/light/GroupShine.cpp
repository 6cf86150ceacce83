/*
 * Lets a glint run through the most valuable group on the board while the player is idle. Update
 * asks MayTap every time and moves the next glint ahead whenever tapping is not possible, so the
 * wait counts from the last interruption. When the time comes, Shine collects the groups, ranks
 * them by Worth and schedules one particle per item.
 */
#include "game/playscreen/effects/light/GroupShine.h"

#include <algorithm>
#include <cstdlib>
#include <tuple>

#include "engine/core/Clock.h"
#include "engine/tween/Tween.h"
#include "game/board/falls/FallManager.h"
#include "game/board/input/TapListener.h"
#include "game/board/level/LevelBuilder.h"
#include "game/board/watch/HintManager.h"
#include "game/items/base/Item.h"
#include "game/playscreen/effects/ParticlePool.h"
#include "game/shell/GameLinks.h"
#include "game/shell/dialogs/DialogManager.h"

namespace game {

namespace {

constexpr float SecondsPerCell = 0.06f;  // of the glint that runs through the group

/// Combinations before what makes a special item, larger groups before smaller, and among equals what a goal asks for.
auto Worth(const MatchGroup& group)
{
    // Relies on the cube types following SolidColor1 in the order of the match colours.
    const auto cube = ItemType(int(ItemType::SolidColor1) + int(group.MatchType));
    const bool isWanted = LevelBuilder::ActiveLevel()->CanBeCollected(cube);
    // Tuples compare from left to right: with equal flags for combo and special item, a wanted
    // group of 3 beats an unwanted one of 7.
    return std::tuple(group.CanGenerateCombo, group.CanGenerateSpecialItem, isWanted, group.Size);
}

}  // namespace

bool GroupShine::MayTap()
{
    const Level* level = LevelBuilder::ActiveLevel();
    // The level is tested first, since the active level may be null; Shine uses it without a test
    // and relies on this check.
    return level && level->MovesLeft() > 0 && HintManager::Instance().IsWatching() && FallManager::IsAtRest() &&
           !TapListener::Instance()->IsBlocked() && !GameLinks::IsTutorialActive() &&
           !DialogManager::Instance().GetActiveDialog();
}

void GroupShine::Update()
{
    const double now = Clock::Time();
    if (!MayTap())
        nextShine = now + Patience;
    else if (now >= nextShine) {
        nextShine = now + Pause;
        Shine();
    }
}

void GroupShine::Shine()
{
    std::vector<MatchGroup> groups;
    LevelBuilder::ActiveLevel()->CurrentGrid->PopulateAllMatchesIntoList(groups);
    // A group stays if it can explode or make a combo; one of the two is enough.
    std::erase_if(groups, [](const MatchGroup& group) { return !group.CanMatchExplode && !group.CanGenerateCombo; });
    if (groups.empty()) return;
    const MatchGroup& best =
        *std::ranges::max_element(groups, {}, [](const MatchGroup& group) { return Worth(group); });
    // Becomes the smallest X - Y in the group, where the glint starts; 100 is just a start value
    // above it.
    int first = 100;
    for (const Cell* cell : best.AllCells)
        first = std::min(first, cell->X - cell->Y);
    for (const Cell* cell : best.AllCells) {
        Item* item = cell->CurrentItem();
        if (!item || !item->RelativeContainer) continue;
        // Diagonals light up together. If the smallest difference is -1, the cell at X 3, Y 1
        // waits 3 steps, 0.18 seconds.
        const float delay = float(cell->X - cell->Y - first) * SecondsPerCell;
        Tween::After(
            delay,
            [item = LifeRef<Item>(item)] { ParticlePool::PlayParticle(ParticlePool::GroupShineParticle, *item); },
            item);
    }
}

}  // namespace game
