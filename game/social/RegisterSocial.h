#pragma once

namespace game {

/// Teams, chat, boards and friends.
void RegisterSocial();

}  // namespace game
