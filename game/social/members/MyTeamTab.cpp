#include "game/social/members/MyTeamTab.h"

namespace game {

const Template MyTeamTab::Prefab("MyTeamTab", [](Object& view) { view.Add<MyTeamTab>(); });

}  // namespace game
