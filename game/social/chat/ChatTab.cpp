#include "game/social/chat/ChatTab.h"

namespace game {

const Template ChatTab::Prefab("ChatTab", [](Object& view) { view.Add<ChatTab>(); });

}  // namespace game
