#pragma once
#include "game/shell/lists/VerticalScrollController.h"
#include "game/shell/screens/Screen.h"

namespace game {

/// The next part of the screen: a list for pooled rows, which are seen inside it only.
VerticalScrollController& AddListWindow(Screen& screen, Vec2 size, Layer layer);
/// Makes a list of any kind one, on an object of its own.
void MakeListWindow(VerticalScrollController& list, Vec2 size, Layer layer);
/// Its content size is to be set afterwards.
void ResizeListWindow(VerticalScrollController& list, Vec2 size);
/// For a row's template, once its parts are there.
void KeepInWindow(Object& row);

}  // namespace game
