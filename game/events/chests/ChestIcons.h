#pragma once
#include "engine/scene/Template.h"
#include "game/events/chests/MapChestDisplay.h"
#include "game/map/icons/StarChestIcon.h"

namespace game {

/// The star chest on the map, with a bar that fills with the stars won on levels.
class StarChestDisplay : public StarChestIcon {
public:
    static const Template Prefab;

    Ref<MapChestDisplay> Looks;
    Ref<TextRenderer> CollectedStarCount;
    Ref<SpriteRenderer> StarBar;

    bool IsAvailable() const override { return ChestHelper::Instance().StarChestAvailable(); }
    int TakeStarsToCome() override;
    int StarCount() const override { return ChestHelper::Instance().StarCount(); }
    int StarsToOpen() const override { return ChestHelper::StarChestCollectCount; }
    void IncreaseStarCount(bool isLast) override;
    Vec3 StarPlace() const override;

    void Created() override;
    void Prepare() override { UpdateDisplay(); }
    void UpdateDisplay();
    void Open() override;

private:
    void ShowStars();

    /// In the air between the level button and the chest.
    int flying = 0;
};

/// The level chest on the map, with the level at which it can be opened.
class ZiboChestDisplay : public MapDisplay {
public:
    static const Template Prefab;

    Ref<MapChestDisplay> Looks;
    Ref<TextRenderer> Level;

    void Created() override;
    void Prepare() override { UpdateDisplay(); }
    void UpdateDisplay() { UpdateDisplayWithGlowAnimation(false); }
    /// A chest that was reached with the last win waits for `animate`, which celebrates it.
    void UpdateDisplayWithGlowAnimation(bool animate);
    void Open() override;

private:
    bool WasJustReached() const;
};

}  // namespace game
