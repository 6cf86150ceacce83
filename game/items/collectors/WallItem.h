#pragma once
#include <vector>

#include "engine/drawing/TextRenderer.h"
#include "engine/drawing/particles/ParticleSystem.h"
#include "game/items/collectors/CollectorItem.h"
#include "game/items/mechanics/joined/Outline.h"

namespace game {

/// One tile of a wall with dynamite on it: it hides a piece, and nothing hurts it. Touching tiles of one name are one
/// wall. The first of them collects for all; once it has enough, the wall blows up and uncovers what lay below.
class WallItem : public CollectorItem, public IContainerItem {
public:
    void Setup(const ItemDescription& description) override;
    void OnBoardBuilt() override;
    void SetInnerItem(Item& item) override;
    Item* GetSubItem() const override;
    Item* ExtractSubItem() override;

    bool BoosterAnvilCanBeUsed() const override { return false; }
    bool BoosterBoxingGloveCanBeUsed() const override { return false; }
    void PlayWrongMove() override {}
    void PlayExplodeAudio() override;
    void PlayOnExplodeStartedAnimation() override;
    void ChangeSorting(Sorting sorting) override;
    Vec3 CollectTarget() const override { return Dynamite->Position(); }

    game::Outline Outline;
    // Shown on the first tile only.
    Ref<Object> Dynamite;
    Ref<SpriteRenderer> Sticks;
    Ref<ParticleSystem> Fuse;
    Ref<TextRenderer> Counter;

protected:
    void ShowCount() override;
    Routine Go() override;

private:
    bool IsSameWall(const Cell* cell) const;
    void Link();
    void PlaceDynamite();
    void Uncover(Cell& cell);

    std::string group;
    std::vector<Cell*> tiles;  ///< of the whole wall, on its first tile only
    LifeRef<Item> innerItem;
    ItemProperties::Point offset;
    float scale = 1;
    bool isLinked = false;
};

}  // namespace game
