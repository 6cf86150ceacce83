#include "game/social/finding/SearchTeamTab.h"

namespace game {

const Template SearchTeamTab::Prefab("SearchTeamTab", [](Object& view) { view.Add<SearchTeamTab>(); });

}  // namespace game
