#pragma once
#include <optional>
#include <string>
#include <vector>

#include "engine/drawing/TextRenderer.h"
#include "engine/scene/Template.h"
#include "game/shell/lists/PlaceMark.h"
#include "game/shell/lists/PooledVerticalScrollController.h"
#include "game/social/actions/JoinTeamAction.h"
#include "game/social/dialogs/TeamInfoJoinDialog.h"
#include "game/social/friends/FriendPicture.h"
#include "game/social/members/KickButton.h"

namespace game {

/// A player or a team on a leaderboard.
struct BoardEntry {
    /// From 1; 0 shows none.
    int Place = 0;
    std::string Name;
    /// Of a player.
    std::string Team;
    /// Can be looked at; -1 for none.
    std::int64_t TeamId = -1;
    JoinOrigin::Referral Board = JoinOrigin::REF_PLAYER_LEADERBOARD;
    std::string Badge;
    int Score = 0;
    int LeagueScore = 0;
    /// The player himself, or his team.
    bool IsOwn = false;
    /// Shows the face of who has this id in the social network.
    std::string FacebookId;
};

class BoardRow : public VerticalScrollEntry<BoardEntry> {
public:
    static const Template Prefab;
    static constexpr Vec2 Size{9, 1.4f};

    Ref<SpriteRenderer> Background, Badge, LeagueBox;
    PlaceMark Place;
    Ref<TextRenderer> Name, Team, Score, LeagueScore;
    Ref<FriendPicture> Face;

    void SetContent(const BoardEntry& entry) override;
    void OnEntryClick();
    void OnViewClick();

private:
    Routine AskForTeam();

    Ref<KickButton> view;
    /// Already asked for while the player looks at the button.
    std::optional<TeamInfoJoinDialog::Reply> team;
    Run asking;
    std::int64_t teamId = -1;
    JoinOrigin::Referral board{};
};

/// A leaderboard that scrolls.
class BoardList : public Component {
public:
    /// Puts `room` into the middle of a view below the page's tabs, and fills it; `top` of the view is left to others.
    static BoardList& AddTo(Object& room, float top);

    Ref<VerticalScrollController> List;

    /// From the top; with `keepsPosition` from where the player was.
    void Show(std::vector<BoardEntry> entries, bool keepsPosition = false);
    void ScrollToTop() { List->ScrollToTop(); }
    /// So many rows down.
    void ScrollBy(int places);
    bool IsEmpty() const { return !rows || rows->Count() == 0; }
    /// From 1; 0 when it isn't there.
    int PlaceOf(std::int64_t teamId);

private:
    void LayOut();

    std::optional<PooledVerticalScrollController<BoardEntry, BoardRow>> rows;
    Ref<Object> room;
    float top = 0;
};

}  // namespace game
