#pragma once
#include "engine/scene/Template.h"
#include "game/core/SceneSingleton.h"
#include "game/map/pages/MapPages.h"
#include "game/map/pages/SubTabs.h"
#include "game/social/boards/BoardDao.h"

namespace game {

/// The map's page of leaderboards. It shows what is stored, and asks for news when it comes up for the first time and
/// whenever the player has been away.
class LeaderboardPageController : public SceneSingleton<LeaderboardPageController> {
public:
    static const Template Prefab;

    /// Of the boards of players and of teams.
    BoardType Type = BoardType::Global;
    Ref<SubTabs> Tabs;

    /// The player's country, or words for it.
    static std::string GetLocalizedCountry();
    static void UpdateLocalizedCountry(const std::string& country);

    /// What has been seen of a team meanwhile.
    static void UpdateTeamScore(std::int64_t teamId, std::int64_t score);

    bool IsLoading() const { return loading.IsRunning(); }
    /// The server hasn't told any news, however often it was asked.
    bool HasFailed() const { return hasFailed; }
    /// Something that the boards show has changed.
    void UpdateLeaderboardScrolls();

    void FirstFrame() override;
    void Paused(bool paused) override;

private:
    void OnPageWillBeActive(MapPage page);
    void OnPageOpened(MapPage page);
    Routine Refresh();

    bool isOutdated = true, isOpen = false, hasFailed = false;
    Run loading, loadingFriends;
};

}  // namespace game
