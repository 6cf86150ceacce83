#pragma once
#include "engine/scene/Template.h"
#include "game/Prelude.h"

namespace game {

/// A `DefaultDialog` that only says something. `header`: of the picture dialogs/header_...; `title` and `text` are terms.
Template MessageDialog(const char* name, const char* header, const char* title, const char* text);

/// Puts the dialogs that only say something into the library.
void RegisterMessageDialogs();

}  // namespace game
