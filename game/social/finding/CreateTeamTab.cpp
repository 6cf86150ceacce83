#include "game/social/finding/CreateTeamTab.h"

namespace game {

const Template CreateTeamTab::Prefab("CreateTeamTab", [](Object& view) { view.Add<CreateTeamTab>(); });

}  // namespace game
