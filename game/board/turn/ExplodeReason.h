#pragma once

namespace game {

/// What is about to hit an item.
enum class ExplodeReason { None, Anvil, BoxingGlove, Hammer, Disco };

}  // namespace game
