/*
 * Plays the start of the game and its scene changes, and watches which scene is current, whether
 * the loading screen covers it and whether clock and touches are held back. Start brings the game
 * from StartGame through StartScene to rest, and IsIdle says when that is reached. From there the
 * tests ask MorvexSceneManager for scenes and step the game with RunUntil. Some put their own
 * builder under a scene's name, and through the flags in GameLinks it tells the manager how
 * loading went.
 */
#include "engine/device/Device.h"
#include "engine/input/Input.h"
#include "engine/scene/SceneManager.h"
#include "game/core/account/ConsentHelper.h"
#include "game/core/identity/UserIdHelper.h"
#include "game/core/player/LevelHelper.h"
#include "game/shell/GameLinks.h"
#include "game/shell/StartGame.h"
#include "game/shell/cameras/CameraHelper.h"
#include "game/shell/cameras/CameraSizer.h"
#include "game/shell/loading/LoadingScreenDisplayer.h"
#include "game/shell/scenes/MorvexSceneManager.h"
#include "tests/Player.h"

using namespace game;

namespace {

struct SceneSwitchTest : tests::Player {
    SceneSwitchTest() { Device::SetScreenSize({720, 1280}); }
    // At rest means that the loading screen exists, is no longer shown, not even fading, and that
    // no switch is under way. The null check covers the time before the screen is made.
    static bool IsIdle()
    {
        auto* loading = LoadingScreenDisplayer::InstanceOrNull();
        return loading && !loading->IsLoadingBeingDiplayed() && !MorvexSceneManager::IsInLoading();
    }
    // Waiting for StartScene first makes sure that the rest seen afterwards belongs to this start
    // and not to an earlier one in the same test.
    void Start()
    {
        StartGame();
        ASSERT_TRUE(RunUntil([] { return SceneManager::Current() == "StartScene"; }));
        ASSERT_TRUE(RunUntil(IsIdle));
    }
};

TEST_F(SceneSwitchTest, ANewPlayerStartsInTheFirstLevelAndOthersOnTheMap)
{
    Start();
    EXPECT_EQ(SceneManager::Current(), "GamePlayScene");
    EXPECT_EQ(MorvexSceneManager::CurrentScene(), Scenes::GamePlay);
    EXPECT_EQ(GameLinks::LevelStartType, "Automatic");
    EXPECT_FALSE(Find("InitialScene"));

    // One saved level is what sets the second start apart from the first, and it has to survive
    // the restart of the services.
    LevelHelper::Instance().SaveOrUpdateLevel(1, 100, 1);
    Services::Restart();
    Start();  // as a wipe does, in the running game
    EXPECT_EQ(SceneManager::Current(), "NewMapScene");
}

TEST_F(SceneSwitchTest, WhoWasKilledBeforeHisAccountHadItsLevelsStartsOnTheMap)
{
    ConsentHelper::Instance().AcceptInitialConsent();  // as the first login does
    // A stored account without any saved level must not pass for a new player. The 7 is written
    // twice, so that one start also finds the same id already there, and is then replaced by 0.
    for (int account : {7, 7, 0}) {
        UserIdHelper::Instance().SetUserId(account);
        UserIdHelper::Instance().WriteToDb();
        Start();
        EXPECT_EQ(SceneManager::Current(), "NewMapScene") << account;
        Services::Restart();
    }
}

TEST_F(SceneSwitchTest, SwitchesQueueUnderOneLoadingScreen)
{
    Start();
    MorvexSceneManager::Load(Scenes::Map);
    MorvexSceneManager::Load(Scenes::GamePlay);
    auto& loading = LoadingScreenDisplayer::Instance();
    int uncovered = 0;
    bool sawMap = false;
    // The condition also serves as a probe while the game runs: it counts the moments without a
    // loading screen and notes the map. Seeing the map proves that the second request waited its
    // turn and did not replace the first.
    ASSERT_TRUE(RunUntil([&] {
        uncovered += !loading.IsLoadingBeingDiplayed();
        sawMap |= SceneManager::Current() == "NewMapScene";
        return !MorvexSceneManager::IsInLoading();
    }));
    EXPECT_EQ(uncovered, 0);
    EXPECT_TRUE(sawMap);
    EXPECT_EQ(SceneManager::Current(), "GamePlayScene");

    // One asked for while the screen fades out is covered again.
    EXPECT_TRUE(loading.IsLoadingBeingDiplayed());
    MorvexSceneManager::Load(Scenes::Map);
    // No frame has run since the request, so the cover must be back by the time Load returns.
    EXPECT_TRUE(loading.IsCovering());
    EXPECT_TRUE(RunUntil(IsIdle));
    EXPECT_EQ(SceneManager::Current(), "NewMapScene");
}

TEST_F(SceneSwitchTest, ASceneStandsStillUntilItCanBeSeen)
{
    Start();
    static double begun;
    // This builder does not report its assets as loaded, so the switch cannot finish. The clock
    // stays at the moment of building for 100 frames, until the test sets the flag itself.
    SceneManager::Register("GamePlayScene", [] { begun = Clock::Time(); });
    MorvexSceneManager::Load(Scenes::GamePlay);
    ASSERT_TRUE(RunUntil([] { return SceneManager::Current() == "GamePlayScene"; }));
    Frames(100);
    EXPECT_EQ(Clock::Time(), begun);
    GameLinks::BackgroundAssetsLoaded = true;
    ASSERT_TRUE(RunUntil(IsIdle));
    EXPECT_GT(Clock::Time(), begun);
    // Leaves a builder that sets the flag at once, so that a later load under this name is not
    // kept waiting.
    SceneManager::Register("GamePlayScene", [] { GameLinks::BackgroundAssetsLoaded = true; });
}

TEST_F(SceneSwitchTest, ALevelThatCannotBeLoadedLeadsToTheMap)
{
    Start();
    // The scene reports a failure, and the test does not ask for the map: the way there has to
    // come from the switch itself.
    SceneManager::Register("GamePlayScene", [] { GameLinks::LevelFailedToLoad = true; });
    MorvexSceneManager::Load(Scenes::GamePlay);
    EXPECT_TRUE(RunUntil(IsIdle));
    EXPECT_EQ(SceneManager::Current(), "NewMapScene");
    SceneManager::Register("GamePlayScene", [] { GameLinks::BackgroundAssetsLoaded = true; });
}

TEST_F(SceneSwitchTest, NobodyIsTouchedBehindTheLoadingScreen)
{
    Start();
    MorvexSceneManager::ShowLoading(LoadingType::Loading);
    Input::Press({100, 100});
    Frames();
    EXPECT_EQ(Input::GetTouch(), nullptr);
    MorvexSceneManager::HideLoading();
    ASSERT_TRUE(RunUntil(IsIdle));
    // The finger is still down from before. Moving it must not make it a touch now that the screen
    // is free; it has to be lifted and pressed anew.
    Input::MoveTo({200, 200});
    Frames();
    EXPECT_EQ(Input::GetTouch(), nullptr) << "it began behind the loading screen";
    Input::Release({200, 200});
    Frames(2);
    Input::Press({100, 100});
    Frames();
    EXPECT_NE(Input::GetTouch(), nullptr);
}

TEST_F(SceneSwitchTest, TheBoardsWidthIsAlwaysVisible)
{
    struct Case {
        Vec2 screen;
        bool ipad, notch;
    };
    // From wide to narrow: 768 / 1024 = 0.75 counts as an iPad, 0.67 and 0.56 as neither, and 900
    // / 2100 = 0.43 as a screen with a notch.
    for (auto [screen, ipad, notch] : {Case{{768, 1024}, true, false}, Case{{1080, 1620}, false, false},
                                       Case{{720, 1280}, false, false}, Case{{900, 2100}, false, true}}) {
        Device::SetScreenSize(screen);
        Device::SetRenderSize(screen);
        Object& object = Object::Create("Camera");
        object.Add<Camera>();
        // No frame runs before the checks, so the sizer must fill in CameraHelper as it is added.
        // The screen and render sizes therefore have to be set first.
        auto& sizer = object.Add<CameraSizer>();
        EXPECT_GE(CameraHelper::Width, sizer.DesiredWidth - 1e-3f) << screen.x;
        EXPECT_NEAR(CameraHelper::Width / CameraHelper::Height, screen.x / screen.y, 1e-3);
        EXPECT_EQ(CameraHelper::IsIpad, ipad) << screen.x;
        EXPECT_EQ(CameraHelper::HasNotch, notch) << screen.x;
        object.DestroyNow();
    }
}

}  // namespace
