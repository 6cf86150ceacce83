#pragma once

namespace game {

/// Puts the dialogs that only say something into the library.
void RegisterMessageDialogs();

}  // namespace game
