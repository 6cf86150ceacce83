#pragma once

namespace game {

class DiscoBallItem;

/// The ball's pictures, with everything that shows when it works. For templates.
void AddDiscoBall(DiscoBallItem& ball);

}  // namespace game
