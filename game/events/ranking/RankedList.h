#pragma once
#include <optional>
#include <vector>

#include "engine/drawing/TextRenderer.h"
#include "engine/scene/Template.h"
#include "game/events/ranking/RankedEntry.h"
#include "game/events/rewards/RewardBox.h"
#include "game/shell/lists/PlaceMark.h"
#include "game/shell/lists/PooledVerticalScrollController.h"
#include "game/shell/lists/VerticalScrollMyEntryHelper.h"
#include "game/social/actions/JoinTeamAction.h"
#include "game/social/members/KickButton.h"

namespace game {

class RankedRow : public VerticalScrollEntry<RankedEntry> {
public:
    static const Template Prefab;
    static constexpr Vec2 Size{6.9f, 1.32f};

    Ref<SpriteRenderer> Background, Badge, Star;
    PlaceMark Rank;
    Ref<TextRenderer> Name, Team, Score, Line;
    Ref<RewardBox> Prize;
    /// Pops up when the row is tapped.
    Ref<KickButton> ViewTeam;

    void SetContent(const RankedEntry& entry) override;
    void OnEntryClick();
    void OnViewClick();

private:
    std::int64_t teamId = 0;
};

/// A ranking that scrolls. The player's own row stays in sight at the lower edge while it is further down.
class RankedList : public Component {
public:
    /// The next part of a dialog; so many rows are in sight, and a part of one more shows that it scrolls.
    static RankedList& AddTo(Screen& page, int visible);

    Ref<VerticalScrollController> List;
    /// How statistics call the way from here into a team, as in `JoinOrigin`.
    int Referral = JoinOrigin::REF_STAR_LEADERBOARD;

    /// From the top, the first place first.
    void Show(std::vector<RankedEntry> entries);

private:
    using Rows = PooledVerticalScrollController<RankedEntry, RankedRow>;
    using OwnRow = VerticalScrollMyEntryHelper<RankedEntry, RankedRow>;
    void PinOwnRow(int index);
    /// Nothing is seen behind it.
    void LeaveRoomForPinned();

    std::optional<Rows> rows;
    std::optional<OwnRow> own;
    Ref<Object> pinned;
};

}  // namespace game
