/*
 * Drops rockets, bombs and disco balls onto the board in place of ordinary pieces. Each public
 * method takes its waiting list and empties it, then one shared routine picks the cells, creates
 * the specials and lines up their drops in a single sequence. The old piece stays in its cell
 * until the special lands on it, which is why taps and falls are held until that sequence is
 * killed. Paid items are spent when their drop is scheduled, free ones not at all.
 */
#include "game/board/building/SpecialPlacement.h"

#include <algorithm>

#include "engine/core/Random.h"
#include "game/board/building/ItemFactory.h"
#include "game/board/falls/FallManager.h"
#include "game/board/level/LevelLinks.h"
#include "game/board/level/LevelListener.h"
#include "game/board/look/CanCastShadowComponent.h"
#include "game/core/logging/LogManager.h"
#include "game/core/player/InventoryHelper.h"
#include "game/items/base/SpecialItem.h"
#include "game/items/cubes/SolidColorItem.h"
#include "game/playscreen/effects/ParticlePool.h"
#include "game/shell/audio/AudioManager.h"

namespace game {

namespace {

// Factor on the time of the whole sequence, which makes the drops all but instant in a tutorial.
constexpr float TutorialSpeed = 100;

struct Payment {
    ItemType Item;
    InventoryItemType Paid;
};
// Ties each item to the stock it is paid from. An item that is not listed here is placed without
// payment.
constexpr Payment Payments[] = {{ItemType::Bomb, InventoryItemType::Bomb},
                                {ItemType::DiscoBall, InventoryItemType::DiscoBall},
                                {ItemType::Rocket, InventoryItemType::Rocket}};

/// The best first.
std::vector<Cell*> FindCells(const Level& level, const std::vector<Cell*>& spared)
{
    // Hinted cubes are used only when the plain cells run out, and spared cells only after those.
    // With 2 plain and 1 hinted cell, three items take all of them and leave the spared ones
    // alone. The order is random within each group.
    std::vector<Cell*> plain, hinted, last;
    for (Cell* cell : level.CurrentGrid->WalkOnExistings()) {
        if (!cell->HasItem() || cell->HasCellItem() || !cell->CurrentItem()->CanBeReplacedByPreLevelBooster()) continue;
        auto* cube = dynamic_cast<SolidColorItem*>(cell->CurrentItem());
        bool isSpared = std::ranges::find(spared, cell) != spared.end();
        (isSpared ? last : cube && cube->IsHinted() ? hinted : plain).push_back(cell);
    }
    std::vector<Cell*> cells;
    for (auto* group : {&plain, &hinted, &last}) {
        Random::Shuffle(*group);
        cells.insert(cells.end(), group->begin(), group->end());
    }
    return cells;
}

void Land(LifeRef<SpecialItem> special, Ref<Cell> cell, bool isTutorial)
{
    // The drop takes time, and the special or the cell may be gone when this is called.
    if (!special || !cell) return;
    // Kept before the cell is given its new item, as the cell no longer leads to the old one
    // afterwards. The old piece is removed once it has been replaced.
    Ref<Item> old = cell->CurrentItem();
    cell->SetCurrentItem(special.Get());
    if (old) old->RemoveSelf();
    CanCastShadowComponent::CastShadowIfPossible(*cell);
    special->SendToBack();
    if (!isTutorial) {
        ParticlePool::PlayParticle(ParticlePool::SpecialItemPlaceParticle, cell->GetFrozenPosition());
        AudioManager::Play(AudioTag::SpecialItemPlace, PlayMode::Frame);
    }
    special->StartAnimations();
}

/// Drops in from the front, grown and transparent at first.
Sequence DropIn(SpecialItem& special, Cell& cell, bool isTutorial)
{
    Object& object = special.GetObject();
    // The scale goes from 3.5 through 0.7, 1.15 and 0.925 to 1, which takes 0.38 and three times
    // 0.1, so 0.68 in all.
    object.SetLocalScale(3.5f);
    Sequence drop;
    drop.Append(Tween::Scale(object, 0.7f, 0.38f).SetEase(Ease::InCubic));
    drop.Append(Tween::Scale(object, 1.15f, 0.1f).SetEase(Ease::OutSine));
    drop.Append(Tween::Scale(object, 0.925f, 0.1f).SetEase(Ease::InOutSine));
    drop.Append(Tween::Scale(object, 1, 0.1f).SetEase(Ease::InOutSine));
    if (special.CurrentSpriteRenderer) {
        special.CurrentSpriteRenderer->SetAlpha(0);
        drop.Insert(0.01f, Tween::Fade(*special.CurrentSpriteRenderer, 1, 0.38f).SetEase(Ease::InOutSine));
    }
    // The exchange happens at the end of the first tween, at the smallest scale; the bounce that
    // follows is played by a piece already in its cell.
    drop.Call(0.38f, [special = LifeRef<SpecialItem>(special), cell = Ref<Cell>(cell), isTutorial] {
        Land(special, cell, isTutorial);
    });
    return drop;
}

void Pay(ItemType item)
{
    auto payment = std::ranges::find(Payments, item, &Payment::Item);
    // Listeners hear of a used booster only if the inventory really gave one up.
    if (payment == std::end(Payments) ||
        !InventoryHelper::Instance().SpendItemIfPossible(payment->Paid, 1, Sync::WithNext))
        return;
    LogManager::Debug(LogTags::LevelBuilder, "Paid prelevel item:{0} ", NameOf(item));
    LevelListeners.Tell(&ILevelListener::BoosterUsed, std::string(NameOf(item)));
}

}  // namespace

void SpecialPlacement::PopulateSelectedPreLevelItems(Level& level, const std::vector<Cell*>& spared, bool isTutorial)
{
    // Emptying the list as it is read keeps a later attempt from placing the same choice again.
    std::vector<ItemType> paid = std::exchange<std::vector<ItemType>>(PreLevelItems, {}),
                          free = LevelLinks::EventSpecials();
    if (int stage = LevelLinks::CrownStage(); stage > 0)
        LogManager::Debug(LogTags::LevelBuilder, "CrownRush Stage:{0} ", stage);
    if (paid.empty() && free.empty()) return;
    Place(level, paid, free, spared, isTutorial);
}

void SpecialPlacement::PopulateEgoItems(Level& level)
{
    // These go in as free items, so nothing is spent for them here.
    if (std::vector<ItemType> items = std::exchange<std::vector<ItemType>>(EgoItems, {}); !items.empty())
        Place(level, {}, items, {}, false);
}

void SpecialPlacement::Place(Level& level, const std::vector<ItemType>& paid, std::vector<ItemType> items,
                             const std::vector<Cell*>& spared, bool isTutorial)
{
    int freeCount = int(items.size());
    // Free items stand first and get the cells first. With 2 free, 3 paid and 4 cells, four are
    // placed, and the last paid item is neither placed nor spent.
    items.insert(items.end(), paid.begin(), paid.end());
    std::vector<Cell*> cells = FindCells(level, spared);
    int placed = int(std::min(cells.size(), items.size()));
    // Leaves before the holds are taken, as there would be no drop to wait for.
    if (placed == 0) return;

    struct Holds {
        TapBlock taps = TapBlock::Take();
        Hold falls = FallManager::BlockFalls();
    };
    auto holds = std::make_shared<Holds>();
    Sequence all(*level.Attempt);
    // The callback's copy keeps the holds alive after this method returns. Dropping it when the
    // sequence is killed gives taps and falls back.
    all.SetTimeScale(isTutorial ? TutorialSpeed : 1).OnKill([holds]() mutable { holds.reset(); });
    float start = 0;
    for (int k = 0; k < placed; ++k) {
        Cell& cell = *cells[k];
        MatchType color = cell.CurrentItem()->GetMatchType();
        // The piece that is being replaced lends its colour, which matters for a disco ball; a
        // piece without one gets a random colour.
        if (color == MatchType::None) color = MatchType(Random::Range(0, MatchColorCount));
        SpecialItem* special = ItemFactory::CreateSpecialItem(items[k], color, cell.GetFrozenPosition(), &cell);
        // Nothing was made, so nothing is paid and the next drop is not delayed on its account.
        if (!special) continue;
        LogManager::Debug(LogTags::LevelBuilder, "Populating prelevel item:{0} ", NameOf(items[k]));
        special->BringToFront();
        // The gaps shrink from 0.37 to 0.34, 0.31 and 0.28 and stay at 0.25 from the fifth on, so
        // the first three drops start at 0, 0.37 and 0.71.
        if (k > 0) start += std::max(0.25f, 0.4f - 0.03f * float(k));
        all.Insert(start, DropIn(*special, cell, isTutorial));
        if (k >= freeCount) Pay(items[k]);
    }
}

}  // namespace game
