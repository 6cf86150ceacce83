#pragma once
#include <vector>

#include "game/shell/lists/VerticalScrollController.h"
#include "game/social/chat/rows/ChatEntry.h"

namespace game {

/// The rows of the chat, each as high as it needs to be. Who reads the end stays there when something comes; who reads
/// further up isn't disturbed.
class ChatScrollController : public VerticalScrollController {
public:
    /// At the end. `initial`: it is simply there, until the next `UpdateScroll`.
    void AddContent(ChatEntry& row, bool initial);
    void RemoveContent(ChatEntry& row);
    void RemoveAllItems() override;
    /// After initial rows, or when the window has another height. `toEnd` shows the last row.
    void UpdateScroll(bool toEnd);
    void GlideToEnd();
    const std::vector<Ref<ChatEntry>>& GetEntries() const { return entries; }

protected:
    void AfterUpdate() override;

private:
    /// Also a little beyond the window.
    bool IsInSight(const ChatEntry& row) const;
    /// `gliding`: those in sight go there.
    void PlaceRows(bool gliding);

    std::vector<Ref<ChatEntry>> entries;
    /// Of all rows.
    float height = 0;
};

}  // namespace game
