#pragma once
#include <optional>
#include <vector>

#include "game/shell/lists/PooledVerticalScrollController.h"
#include "game/shell/screens/Screen.h"
#include "game/social/finding/TeamEntry.h"

namespace game {

/// Teams to join, one below the other, down to the page's lower edge.
class TeamList : public Component {
public:
    /// On a view below the page's tabs; `top` of it is left to others.
    static TeamList& AddTo(Screen& view, float top = 0);

    void Show(const std::vector<SuggestedTeam>& teams, JoinOrigin::Referral referral);
    void ScrollToTop() { list->ScrollToTop(); }

    void Created() override;

private:
    void LayOut();

    Ref<VerticalScrollController> list;
    std::optional<PooledVerticalScrollController<TeamEntryData, TeamEntry>> rows;
    float top = 0;
};

}  // namespace game
