#pragma once

namespace game {

// Each family of items registers what it brings (see ItemResources.h). A new family adds its line here and in
// RegisterItems.
void RegisterCubes();
void RegisterBubble();
void RegisterSpecials();
void RegisterCombos();

}  // namespace game
