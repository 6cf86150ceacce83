#pragma once
#include <array>

#include "engine/drawing/SpriteRenderer.h"
#include "engine/drawing/TextRenderer.h"
#include "engine/drawing/particles/ParticleSystem.h"
#include "engine/input/Collider.h"
#include "game/core/player/InventoryItemType.h"
#include "game/shell/buttons/BaseButton.h"

namespace game {

/// The boosters' buttons in the bottom bar: how many the player has, which he hasn't reached yet, which one is armed.
class BoosterButtons {
public:
    /// In the order of `BoosterManager::Boosters`; the paint brush has none.
    static constexpr int Count = 4;
    struct Button {
        Ref<SpriteRenderer> Face, Icon, Lock, Badge;
        Ref<TextRenderer> Amount, UnlockLevel;
        Ref<Collider> Area;
        Ref<SpriteButton> Control;
    };
    // Filled by the bar; a board without one has none.
    std::array<Button, Count> All;
    Ref<ParticleSystem> Sparks;

    void ShowCounts();
    /// `level`: the highest that the player has reached.
    void ShowLocks(int level);
    void Enable(bool on);
    /// Marks the button and closes the others, until `ShowLocks` opens them again.
    void Arm(int index);
    void Disarm();
    /// In front of the dark, where it answers although the others don't; -1: none.
    void Lift(int index);

private:
    void Sort();

    int armed = -1, lifted = -1;
};

}  // namespace game
