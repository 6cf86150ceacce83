/*
 * Runs the game inside the test process and checks that dialogs, tutorials and taps on the map
 * don't get in each other's way. The fixture starts the game with one level won and waits for the
 * map; the tests then tap objects by name, let frames or seconds pass and look at the open dialogs
 * or the active page. Announce brings in live events, and some tests drive the animation flow of
 * the map or a single step of it. The last test starts from a played server account instead.
 */
#include "app/Start.h"
#include "engine/core/Random.h"
#include "engine/device/Device.h"
#include "engine/drawing/Camera.h"
#include "engine/files/Preferences.h"
#include "engine/input/Input.h"
#include "engine/scene/SceneManager.h"
#include "game/core/Inspection.h"
#include "game/core/player/LevelHelper.h"
#include "game/core/player/LifeHackHelper.h"
#include "game/core/stores/FastPropertiesHelper.h"
#include "game/core/stores/PlayerPrefsKeys.h"
#include "game/events/live/GeneralEventManager.h"
#include "game/map/MapManager.h"
#include "game/map/NewMapAnimationController.h"
#include "game/map/pages/ContainerManager.h"
#include "game/map/steps/MapSteps.h"
#include "game/playscreen/tutorials/MapTutorial.h"
#include "game/playscreen/tutorials/MapTutorials.h"
#include "game/shell/dialogs/DialogLibrary.h"
#include "game/shell/dialogs/DialogManager.h"
#include "game/shell/dialogs/messages/GenericMessageDialog.h"
#include "game/social/network/LoginUtils.h"
#include "tests/social/PlayedChat.h"
#include "tools/drive/Sight.h"

using namespace game;

namespace {

// Taps the middle of an active object at its place on the screen. Press and release are each
// followed by frames, so that the game sees them as separate steps. If the object isn't found the
// test fails, but the assertion leaves just this function and the caller goes on.
void Tap(const std::string& name)
{
    Object* object = drive::FindActive(name);
    ASSERT_TRUE(object) << name;
    Vec2 place = Camera::Main()->WorldToScreen(drive::MiddleOf(*object));
    Input::Press(place);
    tests::Engine::Frames();
    Input::Release(place);
    tests::Engine::Frames();
}

struct MapDialogsTest : tests::Player {
    void SetUp() override
    {
        Player::SetUp();
        Device::SetScreenSize({720, 1280});
        // Saved before the start, so that the game finds a won level and comes up on the map.
        LevelHelper::Instance().SaveOrUpdateLevel(1, 100, 1);
        app::StartGame();
        ASSERT_TRUE(RunUntil([] { return SceneManager::Current() == "NewMapScene" && !Inspection::isLoading(); }));
        Seconds(2);
    }
};

TEST_F(MapDialogsTest, TheBackKeyAsksWhetherToQuit)
{
    // Whatever the start has opened must be gone, or the back key would meet that dialog first.
    DialogManager::Instance().CloseCurrentDialog();
    Seconds(1);
    Input::PressBack();
    Seconds(0.5);
    EXPECT_THAT(DialogManager::Instance().Names(), testing::ElementsAre("QuitDialog"));
}

TEST_F(MapDialogsTest, TheMapAnswersAfterItsDialogsInAnyOrder)
{
    auto& dialogs = DialogManager::Instance();
    const Template* all[] = {DialogLibrary::QuitDialog, DialogLibrary::SettingsDialog, DialogLibrary::MoreLevelsDialog,
                             DialogLibrary::PrelevelDialog, &GenericMessageDialog::Prefab};
    for (uint64_t seed = 1; seed <= 5; ++seed) {
        Random::Seed(seed);
        // The frames pass after every round, also after a back press, but a round counts only when
        // it has shown a dialog. Each seed therefore shows exactly 20.
        for (int shown = 0; shown < 20; Frames(Random::Range(0, 15))) {
            if (Random::Range(0, 3) == 0) {
                Input::PressBack();
                continue;
            }
            // Half of the dialogs, by chance, wait until the active one is closed, so queued and
            // direct ones mix.
            dialogs.ShowDialog(all[Random::Range(0, int(std::size(all)))],
                               {.showAfterActiveIsClosed = Random::Range(0, 2) == 0});
            ++shown;
        }
        // Closing is repeated, because a dialog that waited may open once another is gone.
        ASSERT_TRUE(RunUntil([&] {
            dialogs.CloseCurrentDialog();
            return !dialogs.AreThereActiveDialogs();
        })) << seed;
        Seconds(0.5);
        Tap("LevelButton");
        Seconds(0.5);
        EXPECT_THAT(dialogs.Names(), testing::ElementsAre("PrelevelDialog")) << seed;
        dialogs.CloseCurrentDialog();
        Frames();
    }
}

/// To players from level 30 on.
void Announce(std::initializer_list<EventType> types)
{
    // Clears what is open or queued first, so that the dialogs seen later come from the events.
    DialogManager::Instance().ClearAll(true);
    LevelHelper::Instance().SaveOrUpdateLevel(30, 100, 1);
    std::vector<wire::EventData> events;
    for (EventType type : types) {
        wire::EventData& event = events.emplace_back();
        // The new event is already counted in the size, so the ids begin at 1.
        event.set_id(int(events.size()));
        event.set_type(int(type));
        event.set_duration(3 * 86400);
        event.set_filter(15);
    }
    GeneralEventManager::Instance().UpdateEventsFromBackend(events);
}

TEST_F(MapDialogsTest, OnlyOneEventOfTeamsIsIntroducedAtATime)
{
    Announce({EventType::TeamChest, EventType::TeamTournament});

    auto introduced = [] {
        // The chest comes first and the tournament second, as in the pairs expected below.
        return std::pair(MapTutorials::IsCompleted(MapTutorials::KeyTeamChestTutorial),
                         MapTutorials::IsCompleted(MapTutorials::KeyTeamTournamentTutorial));
    };
    // At first nobody knows whether he has a team.
    for (auto expected : {std::pair(false, false), std::pair(true, false), std::pair(true, true)}) {
        LifeHackHelper::Hacked(true);
        // Each round runs the flow once to its end. The first introduces nothing, since the team
        // isn't known yet; after it the player is in a team, so the second introduces the chest
        // and the third the tournament.
        NewMapAnimationController& flow = *MapManager::Instance().CurrentNewMapAnimationController;
        flow.StartAnimationFlowOnFocusIn();
        ASSERT_TRUE(RunUntil([&] {
            DialogManager::Instance().CloseCurrentDialog();
            // The flow waits for the player, so dialogs are closed and tutorials clicked until it
            // ends.
            if (MapTutorial::IsShown()) MapTutorial::Instance().OnClick();
            return !flow.AnimationFlowInProgress();
        }));
        EXPECT_EQ(introduced(), expected);
        FastPropertiesHelper::Instance().SetIsInSocialTeam(true);
    }
}

TEST_F(MapDialogsTest, TheTeamChestIsIntroducedBeforeTheCoinsForSigningIn)
{
    Announce({EventType::TeamChest});
    FastPropertiesHelper::Instance().SetIsInSocialTeam(false);
    // Acts as if signing in had just succeeded with 100 coins to be presented. The tutorial must
    // still come first.
    LoginUtils::Reward = CoinsOnTheWay(100);
    LoginUtils::LatestEvent = FacebookDialogRequest::LoginInOk;
    ASSERT_TRUE(RunUntil([] { return MapTutorial::IsShown(); }));
    Seconds(2);
    Tap("TeamChest");
    Tap("TeamChest");
    Seconds(1);
    EXPECT_THAT(DialogManager::Instance().Names(), testing::ElementsAre("TeamChestJoinTeamDialog"));
    // Closing the team's dialog brings up the one about signing in, and closing that leaves none.
    for (const char* next : {"FacebookConnectedDialog", ""}) {
        DialogManager::Instance().CloseCurrentDialog();
        Seconds(2);
        Dialog* open = DialogManager::Instance().GetActiveDialog();
        EXPECT_EQ(open ? open->GetObject().Name() : "", next);
    }
    EXPECT_FALSE(MapManager::Instance().CurrentNewMapAnimationController->AnimationFlowInProgress());
}

// Wraps a single step in a routine, so that the runner can start it apart from the whole flow.
Routine Show(MapAnimation* step)
{
    co_await step->Process(true, false);
}

TEST_F(MapDialogsTest, AfterLevel20TheMapLeadsToTheTeams)
{
    DialogManager::Instance().ClearAll(true);
    LevelHelper::Instance().SaveOrUpdateLevel(20, 100, 1);
    ASSERT_TRUE(MapTutorials::ShouldDisplaySocialTutorial());
    MapManager& map = MapManager::Instance();
    auto page = [&] { return map.CurrentContainerManager->GetActivePage(); };
    // Taps on the map stay blocked as long as this value is held, so it must be kept in a variable
    // until it is given up below.
    auto asleep = map.BlockTaps();
    Run tour = RoutineRunner::Instance().Start(Show(MapSteps::Of(MapFlow::AfterLevel).back()), nullptr);
    Seconds(1);
    // The tour is running, but the shop isn't where it leads, so this tap does nothing. The tap on
    // the lives after it gets through despite the block.
    Tap("ShopTab");
    EXPECT_EQ(page(), MapPage::Map);
    Tap("LivesTab");
    EXPECT_EQ(page(), MapPage::Lives);
    Seconds(1);
    EXPECT_TRUE(tour.IsRunning());
    Tap("Join");
    EXPECT_EQ(page(), MapPage::Social);
    Seconds(0.5);
    EXPECT_FALSE(tour.IsRunning());
    EXPECT_FALSE(MapTutorials::ShouldDisplaySocialTutorial());
    // The tour is over, yet the block is still held, and the tab stays without effect until it is
    // released.
    Tap("ShopTab");
    EXPECT_EQ(page(), MapPage::Social);
    asleep = {};
    Tap("ShopTab");
    EXPECT_EQ(page(), MapPage::Shop);
}

/// Has won level 20 and is in a team that his new device doesn't know of.
struct ReturningMemberTest : tests::PlayedChat {
    // The server's answer names the team, while the local save knows nothing of it.
    ReturningMemberTest() : PlayedChat(20) { user["teamId"] = 7; }
};

TEST_F(ReturningMemberTest, IsNotLedToTheTeams)
{
    Device::SetScreenSize({720, 1280});
    Preferences::Set(PlayerPrefsKeys::CONSENT_STATUS, 1);
    app::StartGame();
    // The social helper doesn't exist right after the start, so it is looked for before it is
    // asked.
    ASSERT_TRUE(RunUntil([this] { return SocialHelper::InstanceOrNull() && Social().JoinedTeam(); }));
    // Leaves the tour time to appear if it wrongly would.
    Seconds(3);
    EXPECT_FALSE(MapTutorial::IsShown());
    // Without a tour both tabs answer at once, in contrast to the test before.
    for (auto [tab, page] : {std::pair{"LivesTab", MapPage::Lives}, {"ShopTab", MapPage::Shop}}) {
        Tap(tab);
        EXPECT_EQ(MapManager::Instance().CurrentContainerManager->GetActivePage(), page);
        Seconds(1);
    }
}

}  // namespace
