#pragma once
#include "engine/core/Vector.h"
#include "engine/input/TextInput.h"
#include "engine/routines/Routine.h"
#include "game/Prelude.h"

namespace game {

/// A field for the name of a player or a team.
struct NameField {
    static constexpr int MostCharacters = 15;

    /// Takes out what names can't have, after every change, and tells the player there.
    static void Clean(TextInput& field, Vec2 messagePlace);
    /// Gives it the keyboard, and again whenever that went elsewhere, while the field is enabled.
    static Routine HoldKeyboard(Ref<TextInput> field);
    /// Enough plain letters and digits.
    static bool HasName(const TextInput& field);
};

/// A field for what a team says of itself.
struct DescriptionField {
    static constexpr int MostCharacters = 79;

    /// After every change.
    static void Clean(TextInput& field);
};

}  // namespace game
