#pragma once
#include "game/map/pages/TabBar.h"

namespace game {

/// On the tab that leads to the team: 1 when the player can ask for lives again, or else how many he can give.
class SocialBadge : public Component {
public:
    static void AddTo(TabBar& tabs);

    Ref<TabBadge> Badge;

    void FirstFrame() override { StartRoutine(Watch()); }

private:
    Routine Watch();
    static int Count();
};

}  // namespace game
