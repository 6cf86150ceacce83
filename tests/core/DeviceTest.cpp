/*
 * Covers what the game asks of the device: local notifications planned when the player leaves, and
 * a smaller render size on large screens. Notifications::Prepare() cancels the old plan and makes
 * a new one through the Tools, which record each delay in seconds under the notification's id. For
 * the screen, ScreenResolutionScaler reports through a callback whether the device has accepted
 * the new size. Both depend on the frame and the clock, so the tests advance these by hand.
 */
#include "engine/device/Device.h"
#include "engine/files/Preferences.h"
#include "engine/scene/World.h"
#include "game/core/device/MorvexNativeTools.h"
#include "game/core/device/NativeToolsSupport.h"
#include "game/core/device/Notifications.h"
#include "game/core/device/ScreenResolutionScaler.h"
#include "game/core/lifecycle/FocusListener.h"
#include "game/core/outward/Reminders.h"
#include "game/core/player/InventoryHelper.h"
#include "game/core/player/LevelHelper.h"
#include "game/core/player/LifeStatusHelper.h"
#include "game/core/stores/PlayerPrefsKeys.h"
#include "game/core/stores/SimpleDbPropertyDao.h"
#include "tests/Player.h"

using namespace game;
using engine::Clock;
using engine::Preferences;

namespace {

struct NotificationsTest : tests::Player {
    engine::Listening events;
    /// Delays by id.
    std::map<int, int> planned;

    struct Tools : NativeToolsSupport {
        explicit Tools(std::map<int, int>& planned) : planned(planned) {}
        void CreateLocalNotification(int id, int delay, const std::string&, const std::string&, bool, bool) override
        {
            planned[id] = delay;
        }
        void CancelNotifications() override { planned.clear(); }
        std::map<int, int>& planned;
    };

    NotificationsTest()
    {
        MorvexNativeTools::Set(std::make_unique<Tools>(planned));
        InventoryHelper::Instance().SetInitialValues();
    }

    // Hour and minute are local time at UTC+2, hence the 7200 taken off. Prepare() works once a
    // frame, so a frame has to pass first; that frame moves the clock, which is why it is set a
    // second time.
    void PrepareAt(int hour, int minute)
    {
        const double midnight = 1704067200;
        Clock::SetUtcOffset(7200);
        Clock::SetUtc(midnight - 7200 + hour * 3600 + minute * 60);
        Frames();
        Clock::SetUtc(midnight - 7200 + hour * 3600 + minute * 60);
        Notifications::Prepare();
    }
};

TEST_F(NotificationsTest, RemindOfDaysOutsideTheNight)
{
    PrepareAt(1, 10);
    // One day after 01:10 is 01:10 again, in the night, so nine hours are added and the reminder
    // comes at 10:10.
    EXPECT_EQ(planned[2], 86400 + 9 * 3600);
    PrepareAt(18, 52);
    EXPECT_FALSE(planned.contains(2));
    EXPECT_EQ(planned[3], 2 * 86400);

    Preferences::Set(PlayerPrefsKeys::NOTIFICATIONS_FLAG, 0);
    PrepareAt(12, 0);
    // Switched off, nothing new is planned and the plan from before is cancelled too.
    EXPECT_THAT(planned, testing::IsEmpty());
}

TEST_F(NotificationsTest, ArePlannedWheneverTheGameIsLeft)
{
    FocusListener::Init();
    Frames();
    engine::FrameLoop::SetPaused(true);
    EXPECT_TRUE(planned.contains(3));
    engine::FrameLoop::SetPaused(false);
    // Clearing the map and letting a frame pass makes sure that the entry found below comes from
    // quitting and not from the pause.
    planned.clear();
    Frames();
    engine::World::Instance().SendQuit();
    EXPECT_TRUE(planned.contains(3));
}

TEST_F(NotificationsTest, TellWhenLivesAreBack)
{
    PrepareAt(12, 0);
    EXPECT_FALSE(planned.contains(1));
    for (int i = 0; i < 2; ++i)
        LifeStatusHelper::Instance().UseLife();
    Notifications::Prepare();
    EXPECT_FALSE(planned.contains(1)) << "only once a frame";
    Frames();
    Notifications::Prepare();
    EXPECT_NEAR(planned[1], 3610, 2);
    EXPECT_FALSE(planned.contains(0));
}

TEST_F(NotificationsTest, TellOfEventsThatEnd)
{
    events = Reminders::asked.ListenFor([](Reminders& reminders) {
        // The event ends in 5000 seconds. A reminder one hour before is due in 5000 - 3600 = 1400,
        // and five seconds are added: 1405. The one for the end itself gets 5005.
        reminders.Add(5000, {{15, 3600, "NotifStarTournament1H", ""}, {16, 0, "NotifStarTournamentEnd", ""}});
        reminders.Add(5000, {{19, 86400, "NotifTeamTournament24H", ""}});
        reminders.Add(0, {{21, 0, "NotifTeamTournamentEnd", ""}});
    });
    PrepareAt(18, 0);
    EXPECT_EQ(planned[15], 1405);
    EXPECT_EQ(planned[16], 5005);
    EXPECT_FALSE(planned.contains(19)) << "that time has passed";
    EXPECT_FALSE(planned.contains(21)) << "it is over";
    PrepareAt(23, 50);
    EXPECT_FALSE(planned.contains(15)) << "one hour left cannot wait until the morning";
    // From 23:50 the end falls at about 01:13 and moves nine hours to 10:13. The warning would
    // fall at about 00:13 and is dropped, since by morning it would be wrong.
    EXPECT_EQ(planned[16], 5005 + 9 * 3600);
}

TEST_F(NotificationsTest, RemindOfAChestOnceADay)
{
    LevelHelper::Instance().SaveOrUpdateLevel(20, 1, 1);
    events = Reminders::asked.ListenFor([](Reminders& reminders) { reminders.levelChestReady = true; });
    PrepareAt(12, 0);
    EXPECT_EQ(planned[11], 60);
    PrepareAt(14, 0);
    EXPECT_FALSE(planned.contains(11));
    const char* key = Notifications::ZiboChestReminderNotificationKey;
    SimpleDbPropertyDao::Instance().UpdateOrCreateValueByKey(key, "99999999999");
    // A stored time in the future cannot be a real last reminder. If it counted, none would come
    // until the clock had caught up.
    EXPECT_TRUE(Notifications::ShouldSetNotification(key)) << "the clock was turned back";
}

struct ScreenTest : tests::Player {
    std::string result;
    float timeout = -1;
    void Scale(engine::Vec2 screen)
    {
        engine::Device::SetScreenSize(screen);
        result.clear();
        ScreenResolutionScaler::SetResolution([this](const std::string& text, float seconds) {
            // Appended rather than assigned, so a callback that ran twice would show as a doubled
            // text.
            result += text;
            timeout = seconds;
        });
    }
};

TEST_F(ScreenTest, LargeOnesAreRenderedSmaller)
{
    const struct {
        // Each side is multiplied by 0.8: 1080 by 1920 becomes 864 by 1536.
        engine::Vec2 screen, rendered;
    } cases[] = {{{1080, 1920}, {864, 1536}}, {{1440, 2560}, {1152, 2048}}, {{1000, 1600}, {800, 1280}}};
    for (const auto& it : cases) {
        Scale(it.screen);
        Frames(3);
        EXPECT_EQ(result, "Resolution Changed");
        EXPECT_EQ(engine::Device::RenderSize(), it.rendered);
    }
    Scale({800, 1280});
    EXPECT_EQ(result, "Resolution Not Changed");
}

TEST_F(ScreenTest, OneThatRefusesIsNeverAskedAgain)
{
    Scale({1440, 2560});
    // Plays a device that goes back to its full size. The scaler waits two seconds for the size it
    // asked for, then gives up and remembers that, so the next call answers at once.
    engine::Device::SetRenderSize({1440, 2560});
    Seconds(1.9);
    EXPECT_EQ(result, "");
    Seconds(0.2);
    EXPECT_EQ(result, "Resolution Timeout");
    EXPECT_EQ(timeout, 2);
    Scale({1440, 2560});
    EXPECT_EQ(result, "Resolution Not Changed");
}

}  // namespace
