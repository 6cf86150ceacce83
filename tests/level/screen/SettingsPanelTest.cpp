/*
 * Tests the column of settings in a running level: when it opens and closes, what its buttons do,
 * and which changes are reported. Each test starts a level with Play and works the column through
 * the fixture's own Press, which waits until the column has moved. The test of tapping beside the
 * column sends input through the screen instead, because it matters there whether the board gets
 * the tap.
 */
#include "engine/core/Lateness.h"
#include "engine/drawing/Camera.h"
#include "engine/input/Input.h"
#include "game/core/identity/UserSettings.h"
#include "game/core/outward/Analytics.h"
#include "game/playscreen/panel/SettingsPanel.h"
#include "tests/level/PlayScene.h"

using namespace game;

namespace {

struct SettingsPanelTest : tests::PlayScene {
    static SettingsPanel& Panel() { return SettingsPanel::Instance(); }
    // Hides PlayScene's Press, which takes a name; that one needs its prefix here. The button is
    // released directly, without going through the screen.
    static void Press(const Ref<Object>& button)
    {
        button->Get<BaseButton>()->ButtonUp(true);
        Seconds(0.7);
    }
    // Completes the goals without a move, so the tests can reach this state while the column is
    // open.
    static void CompleteGoals()
    {
        for (Goal& goal : Level().Goals)
            goal.Count = 0;
    }
};

TEST_F(SettingsPanelTest, AnOpenColumnCanAlwaysBeClosed)
{
    Play(Hopeless);
    Press(Panel().SettingButton);
    ASSERT_TRUE(Panel().Showing());
    // Completed while the column is open: closing must still work, though opening no longer does.
    CompleteGoals();
    Press(Panel().SettingButton);
    EXPECT_FALSE(Panel().Showing());
    Press(Panel().SettingButton);
    EXPECT_FALSE(Panel().Showing()) << "opens no more once the goals are complete";
}

TEST_F(SettingsPanelTest, TheColumnIsWholeWhenItOpens)
{
    Lateness::Start(3, 1);
    Play(Hopeless);
    Seconds(4);
    EXPECT_TRUE(Sprites::AreReady(*Panel().SettingsButtonsHolder));
}

TEST_F(SettingsPanelTest, ATapBesideTheColumnOnlyClosesIt)
{
    Play(Hopeless);
    Press(Panel().SettingButton);
    const Vec2 cell = Camera::Main()->WorldToScreen(Level().CurrentGrid->At(2, 2)->GetFrozenPosition());
    // The same tap twice. The first closes the column and leaves both moves; the second finds it
    // closed, reaches the board and leaves one.
    for (bool closes : {true, false}) {
        Input::Press(cell);
        Frames(3);
        Input::Release(cell);
        Seconds(0.7);
        EXPECT_FALSE(Panel().Showing());
        EXPECT_EQ(Level().MovesLeft(), closes ? 2 : 1);
    }
}

TEST_F(SettingsPanelTest, QuitOnlyClosesTheColumnOnceTheGoalsAreComplete)
{
    Play(Hopeless);
    Press(Panel().SettingButton);
    Press(Panel().SettingsButton3);
    EXPECT_EQ(OpenDialog(), "QuitLevelDialog");
    PlayScene::Press("KeepPlaying");
    Press(Panel().SettingButton);
    // The same button that brought up QuitLevelDialog before must now do no more than close the
    // column.
    CompleteGoals();
    Press(Panel().SettingsButton3);
    EXPECT_FALSE(Panel().Showing());
    EXPECT_EQ(OpenDialog(), "");
}

TEST_F(SettingsPanelTest, OnlyARealChangeIsReported)
{
    std::vector<std::string> events;
    auto analytics =
        Analytics::sent.ListenFor([&](const AnalyticsEvent& event) { events.push_back(event.name + event.text1); });
    // Fixes the starting point, so that one press of the music button is a change to off.
    UserSettings::Instance().SetMusicEnabled(true);
    Play(Hopeless);
    Press(Panel().SettingButton);
    EXPECT_FALSE(Panel().DisabledImageMusic->IsActive());
    Press(Panel().SettingsButton2);
    EXPECT_TRUE(Panel().DisabledImageMusic->IsActive());
    // Pressed twice, this setting ends as it began and must not be reported. The music button,
    // pressed once, gives the single event, with 0 for off.
    for (int i = 0; i < 2; ++i)
        Press(Panel().SettingsButton1);
    Press(Panel().SettingButton);
    EXPECT_FALSE(UserSettings::Instance().IsMusicEnabled());
    EXPECT_THAT(events, testing::ElementsAre("MusicStatusChanged0"));
    // Puts back what the test has switched off.
    UserSettings::Instance().SetMusicEnabled(true);
}

}  // namespace
