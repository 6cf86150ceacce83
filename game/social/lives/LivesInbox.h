#pragma once
#include <optional>
#include <string>

#include "engine/drawing/TextRenderer.h"
#include "engine/scene/Template.h"
#include "game/map/pages/MapPages.h"
#include "game/shell/lists/PooledVerticalScrollController.h"

namespace game {

class LivesInbox;

struct LivesScrollItemData {
    /// The sender's.
    std::string Name;
    std::optional<int> Id;
    Ref<LivesInbox> Inbox;
    /// As in `InboxEntity`.
    int Type = 0;
};

/// A life that waits, with a button that takes it.
class LifeEntry : public VerticalScrollEntry<LivesScrollItemData> {
public:
    static const Template Prefab;

    Ref<TextRenderer> Name, Description;

    void SetContent(const LivesScrollItemData& data) override;
    void OnGetClick();

private:
    LivesScrollItemData life;
};

/// The lives that wait for the player: from team mates and from the daily bonus. They are taken one at a time, as long
/// as there is room for them.
class LivesInbox : public Component {
public:
    static const Template Prefab;

    Ref<VerticalScrollController> LivesScrollController;
    Ref<Object> NoLivesContainer;

    void UpdateScrollContent();
    /// `id`: of the entry in the inbox. False when there is no room for it.
    bool GetLife(int id);

    void FirstFrame() override;
    void Enabled() override;

private:
    void OnPage(MapPage page);

    std::optional<PooledVerticalScrollController<LivesScrollItemData, LifeEntry>> rows;
};

}  // namespace game
