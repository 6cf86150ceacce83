#pragma once
#include <optional>
#include <vector>

#include "game/shell/lists/PooledVerticalScrollController.h"
#include "game/shell/screens/Screen.h"
#include "game/social/members/FriendEntry.h"

namespace game {

/// The members of a team, one below the other.
class MemberList : public Component {
public:
    /// The next part of a page, or of a dialog, where it is smaller.
    static MemberList& AddTo(Screen& screen, Vec2 size, Layer layer);

    /// In their order. The list stays where it has been scrolled to.
    void Show(std::vector<FriendEntryData> members);
    /// The window's. Its width is that of the rows.
    void SetSize(Vec2 size);
    void ScrollToTop() { list->ScrollToTop(); }

private:
    void UpdateContentSize();

    Ref<VerticalScrollController> list;
    std::optional<PooledVerticalScrollController<FriendEntryData, FriendEntry>> rows;
    Layer layer = Layer::UI;
    float scale = 1;
};

}  // namespace game
