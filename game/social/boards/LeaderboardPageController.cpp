#include "game/social/boards/LeaderboardPageController.h"

#include "engine/files/Texts.h"
#include "game/backend/calls/BackendCaller.h"
#include "game/core/stores/Stored.h"
#include "game/map/MapManager.h"
#include "game/map/pages/ContainerManager.h"
#include "game/map/pages/PageParts.h"
#include "game/social/boards/BoardCommands.h"
#include "game/social/boards/LeaderboardTabs.h"
#include "game/social/boards/TeamLeaderboardDAO.h"

namespace game {

namespace {

Stored<std::string> country{"Country"};

template <class T>
T& TabOf(const Ref<SubTabs>& tabs, int index)
{
    return dynamic_cast<T&>(*tabs->TabPages.at(std::size_t(index)));
}

}  // namespace

const Template LeaderboardPageController::Prefab("LeaderboardPage", [](Object& page) {
    auto& controller = page.Add<LeaderboardPageController>();
    AddPageBackground(page);
    controller.Tabs = AddSubTabs(Object::Create("Boards", &page), {{"Players", &WorldBoardTab::Players},
                                                                   {"Teams", &WorldBoardTab::Teams},
                                                                   {"Friends", &FacebookLeaderboardTabPage::Prefab}});
});

std::string LeaderboardPageController::GetLocalizedCountry()
{
    const std::string known = country;
    return known.empty() || known == "Local" ? Texts::Get("LeaderboardLocal") : known;
}

void LeaderboardPageController::UpdateLocalizedCountry(const std::string& name)
{
    country = name;
}

void LeaderboardPageController::UpdateTeamScore(std::int64_t teamId, std::int64_t score)
{
    const bool changed = TeamLeaderboardDAO::Instance().UpdateTeamScoreIfPossibleInAllLeaderboards(teamId, int(score));
    auto* page = InstanceOrNull();
    if (!page || !changed) return;
    BoardList& teams = *TabOf<WorldBoardTab>(page->Tabs, 1).List;
    const int before = teams.PlaceOf(teamId);
    page->UpdateLeaderboardScrolls();
    if (before > 0) teams.ScrollBy(teams.PlaceOf(teamId) - before);
}

void LeaderboardPageController::FirstFrame()
{
    ContainerManager& pages = *MapManager::Instance().CurrentContainerManager;
    pages.PageWillBeActive.Listen(*this, &LeaderboardPageController::OnPageWillBeActive);
    pages.PageOpened.Listen(*this, &LeaderboardPageController::OnPageOpened);
}

void LeaderboardPageController::Paused(bool paused)
{
    if (paused) return;
    isOutdated = true;
    OnPageWillBeActive(MapManager::Instance().CurrentContainerManager->GetActivePage());
}

void LeaderboardPageController::OnPageWillBeActive(MapPage page)
{
    if (page != MapPage::Leaderboard || !std::exchange(isOutdated, false)) return;
    loading.Stop();
    loading = StartRoutine(Refresh());
    UpdateLeaderboardScrolls();
}

void LeaderboardPageController::OnPageOpened(MapPage page)
{
    const bool wasOpen = std::exchange(isOpen, page == MapPage::Leaderboard);
    if (isOpen || !wasOpen) return;
    Type = BoardType::Global;
    Tabs->InitTabs(0);
}

Routine LeaderboardPageController::Refresh()
{
    constexpr int MostTries = 6;
    constexpr double Pause = 5;
    if (!loadingFriends.IsRunning())
        loadingFriends = StartRoutine(TabOf<FacebookLeaderboardTabPage>(Tabs, 2).UpdateLeaderboardData());
    hasFailed = false;
    bool hasNews = co_await AskServer(GetAllLeaderboardsCommand());
    for (int tries = 1; !hasNews && tries < MostTries; ++tries) {
        co_await Seconds{Pause};
        hasNews = co_await AskServer(GetAllLeaderboardsCommand());
    }
    hasFailed = !hasNews;
    isOutdated |= hasFailed;
    UpdateLeaderboardScrolls();
}

void LeaderboardPageController::UpdateLeaderboardScrolls()
{
    TabOf<WorldBoardTab>(Tabs, 0).Redraw(true);
    TabOf<WorldBoardTab>(Tabs, 1).Redraw(true);
    TabOf<FacebookLeaderboardTabPage>(Tabs, 2).Redraw();
}

}  // namespace game
