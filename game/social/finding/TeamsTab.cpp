/*
 * Shows the suggested teams, and asks for them again every five seconds until they come or the tab
 * is left.
 */
#include "game/social/finding/TeamsTab.h"

#include "game/social/SocialHelper.h"

namespace game {

const Template TeamsTab::Prefab("TeamsTab", [](Object& view) {
    auto& tab = view.Add<TeamsTab>();
    Screen screen(view, Layer::UI, 10);
    tab.Teams = TeamList::AddTo(screen);
});

Routine TeamsTab::Fetch()
{
    constexpr double Pause = 5;
    for (;; co_await Seconds{Pause}) {
        const auto teams = co_await SocialHelper::Instance().FetchSuggestedTeams();
        if (teams) Teams->Show(*teams, JoinOrigin::REF_SUGGESTED);
        // After leaving without teams, the next Enabled starts a new run.
        if (teams || !GetObject().IsActive()) co_return;
    }
}

}  // namespace game
