#include "game/social/finding/TeamsTab.h"

namespace game {

const Template TeamsTab::Prefab("TeamsTab", [](Object& view) { view.Add<TeamsTab>(); });

}  // namespace game
