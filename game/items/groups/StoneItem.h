#pragma once
#include "game/items/mechanics/joined/GroupTile.h"

namespace game {

/// A rock over as many cells as the level wants. Each tile cracks by itself; the first that breaks through takes the
/// whole rock with it, tile after tile.
class StoneItem : public GroupTile {
public:
    void AfterPoolInit() override;
    bool TryExplode(bool forceSameFrame) override;
    int GetLayerCount() const override { return layers; }
    bool CanRaiseScore() const override { return true; }
    bool CanGenerateScoreWithoutExplode() const override { return true; }
    void PlayWrongMove() override {}
    void StartExplode() override;
    void ChangeSorting(Sorting sorting) override;

    Ref<SpriteRenderer> Detail;  ///< so that no two tiles look alike

private:
    void Crack();
    Routine BurstAll();
    /// Steps from this tile to each other one of the rock.
    std::vector<std::pair<int, LifeRef<StoneItem>>> Distances() const;

    int layers = 0;
    bool isBursting = false;
};

}  // namespace game
