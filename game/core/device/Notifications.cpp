/*
 * Throws away the planned notifications and plans new ones from the player's current state.
 * `Prepare` runs the groups in turn; each works out a delay in seconds and hands it to `Plan`,
 * which passes it to the native tools. The quiet hours are met in two ways: `GetTimeshiftedDelay`
 * moves a notice to later, `PlanUnlessQuiet` drops it. The reminders picked by chance also leave a
 * time in the property store, which holds them back on later runs.
 */
#include "game/core/device/Notifications.h"

#include <algorithm>
#include <cmath>

#include "engine/core/Clock.h"
#include "engine/core/Random.h"
#include "engine/files/Preferences.h"
#include "engine/files/Texts.h"
#include "game/Prelude.h"
#include "game/core/Numbers.h"
#include "game/core/PerStart.h"
#include "game/core/device/MorvexNativeTools.h"
#include "game/core/inbox/InboxDAO.h"
#include "game/core/logging/LogManager.h"
#include "game/core/outward/Reminders.h"
#include "game/core/player/InventoryHelper.h"
#include "game/core/player/LevelHelper.h"
#include "game/core/player/LifeStatusHelper.h"
#include "game/core/stores/FastPropertiesHelper.h"
#include "game/core/stores/PlayerPrefsKeys.h"
#include "game/core/stores/SimpleDbPropertyDao.h"

namespace game {

namespace {

constexpr int FirstAllowedHour = 10;
constexpr int LevelOfReminders = 20;

// The offset is added before any hour is taken: the day is cut by a plain remainder, which would
// give UTC hours otherwise.
double LocalNow()
{
    return Clock::Utc() + Clock::UtcOffset();
}

std::int64_t LocalSeconds()
{
    return std::int64_t(std::floor(LocalNow()));
}

int SecondOfDay(double time)
{
    return int(std::fmod(std::floor(time), Notifications::OneDay));
}

constexpr DebugLog<LogTags::Notification> TellOfNotices;

// For the log only. The days are full spans of 24 hours from now, not calendar days: a notice 11
// hours ahead reads "+0d" even when it comes tomorrow.
std::string TimeText(double time)
{
    int second = SecondOfDay(time);
    char text[40];
    std::snprintf(text, sizeof text, "+%dd %02d:%02d", int((time - LocalNow()) / Notifications::OneDay), second / 3600,
                  second / 60 % 60);
    return text;
}

void Plan(int id, int delay, const char* term, const std::string& title = "")
{
    MorvexNativeTools::Instance().CreateLocalNotification(id, delay, Texts::Get(term), title, false, false);
}

/// False in the quiet hours, where it is left out.
bool PlanUnlessQuiet(int id, int delay, const char* term)
{
    // The result lets callers log or mark only what was really planned.
    if (Notifications::IsBadTime(LocalNow() + delay)) return false;
    Plan(id, delay, term);
    return true;
}

void SetDayReminders()
{
    static constexpr struct {
        int id, days;
        const char* term;
    } Reminders[] = {{2, 1, "NotifDay1"}, {3, 2, "NotifDay2"},  {4, 3, "NotifDay3"},
                     {5, 7, "NotifDay7"}, {8, 14, "NotifDay7"}, {9, 28, "NotifDay7"}};
    // Minutes since local midnight, so the gap below runs from 1130 to 1139.
    const int minute = SecondOfDay(LocalNow()) / 60;
    for (const auto& reminder : Reminders) {
        // Too close to the daily bonus.
        if (reminder.days == 1 && minute >= 18 * 60 + 50 && minute < 19 * 60) continue;
        // Whole days keep the time of day. Left at 02:00, the first reminder would come at 02:00
        // and moves to 10:00, a delay of 86400 + 28800 = 115200.
        int delay = Notifications::GetTimeshiftedDelay(reminder.days * Notifications::OneDay);
        Plan(reminder.id, delay, reminder.term);
        TellOfNotices("Day {0}: {1}", reminder.days, TimeText(LocalNow() + delay));
    }
}

// Unlimited lives and the ordinary refill exclude each other: while the first last, the method
// returns before the refill, even if their own notice was dropped.
void SetLifeNotifications()
{
    auto& lives = LifeStatusHelper::Instance();
    if (int unlimited = lives.GetUnlimitedLifeTime(); unlimited > 0) {
        // Two hours before the end. With 10800 seconds left the delay is 3600; with 7205 it is 5,
        // too short to plan.
        int delay = unlimited - 2 * Notifications::OneHour;
        if (delay >= 6 && PlanUnlessQuiet(10, delay, "NotifUnlimitedLives"))
            TellOfNotices("Notification Unlimited life set for {0}", TimeText(LocalNow() + delay));
        return;
    }
    LifeData data = lives.CurrentLifeData();
    if (data.LivesCount >= LifeStatusHelper::MaximumLifes) return;
    // One life comes after `TimeLeft`, the others take a full duration each. With two missing, a
    // duration of 1800 and 300 left, this is 1800 + 300 + 10 = 2110.
    int all = lives.CurrentFillDuration * (LifeStatusHelper::MaximumLifes - 1 - data.LivesCount) + data.TimeLeft + 10;
    if (PlanUnlessQuiet(1, all, "NotifAllLives"))
        TellOfNotices("Notification Full Life Set: {0}", TimeText(LocalNow() + all));
    if (data.LivesCount == 0 && PlanUnlessQuiet(0, data.TimeLeft + 5, "NotifFirstLife"))
        TellOfNotices("Notification 1st Life Set: {0}", TimeText(LocalNow() + data.TimeLeft + 5));
}

void SetAskLifeNotifications()
{
    auto& properties = FastPropertiesHelper::Instance();
    if (LevelHelper::Instance().GetHighestLevelUserWon() < LevelOfReminders || !properties.IsInSocialTeam()) return;
    // Zero or less means that asking is possible already, and there is nothing to announce.
    std::int64_t delay = properties.GetAskLifeAvailableTime() - LocalSeconds();
    if (delay > 0 && PlanUnlessQuiet(7, int(delay), "NotifAskLife"))
        TellOfNotices("Set Ask Life Notification: Delay:{0}", delay);
}

// False also when the quiet hours swallow it. The caller then tries the next kind and stores no
// time for this one.
bool SetInboxRemimderNotification()
{
    if (LifeStatusHelper::Instance().GetNumberOfLives() > 0 || InboxDAO::Instance().GetCount() == 0) return false;
    if (!PlanUnlessQuiet(10, 60, "NotifInboxLife")) return false;
    TellOfNotices("Notification Inbox reminder set. Delay: 60");
    return true;
}

// Moved out of the quiet hours, not dropped, so a chest that is ready always counts as planned.
bool SetStarChestNotification()
{
    if (!Reminders::Now().starChestReady) return false;
    int delay = Notifications::GetTimeshiftedDelay(60);
    Plan(12, delay, "NotifStarChest");
    TellOfNotices("Notification Star Chest not open set. Delay: {0}", delay);
    return true;
}

bool SetZiboChestNotification()
{
    if (!Reminders::Now().levelChestReady) return false;
    int delay = Notifications::GetTimeshiftedDelay(60);
    Plan(11, delay, "NotifZiboChest");
    TellOfNotices("Notification Zibo Chest not open set. Delay: {0}", delay);
    return true;
}

/// One of three, tried in an order that chance decides.
void SetReminderNotificationsRandomised()
{
    if (LevelHelper::Instance().GetHighestLevelUserWon() < LevelOfReminders) return;
    struct Reminder {
        const char* key;
        bool (*set)();
    };
    const Reminder inbox{Notifications::InboxReminderNotificationKey, SetInboxRemimderNotification};
    const Reminder star{Notifications::StarChestReminderNotificationKey, SetStarChestNotification};
    const Reminder level{Notifications::ZiboChestReminderNotificationKey, SetZiboChestNotification};
    const bool inboxFirst = Random::Value() < 0.5f;
    // The star chest stays in the middle; only the two ends swap. The last one gets its turn only
    // when both before it are blocked or have nothing to tell.
    for (const Reminder& reminder : {inboxFirst ? inbox : level, star, inboxFirst ? level : inbox}) {
        // The stored time is tested first, so a blocked reminder is never planned. It is written
        // only after planning worked, so a failed attempt blocks nothing.
        if (!Notifications::ShouldSetNotification(reminder.key) || !reminder.set()) continue;
        Notifications::SetNotificationKey(reminder.key);
        return;
    }
}

void SetEventNotifications()
{
    // A copy of its own, as the sorting and the shifted delays below change it.
    std::vector<Reminders::Notice> notices = Reminders::Now().notices;
    std::ranges::sort(notices, {}, &Reminders::Notice::id);
    for (auto& [id, delay, term, log, cannotWait] : notices) {
        if (delay <= 0) continue;
        // A notice that can wait moves to the morning. One that cannot would come too late there,
        // so it is left out in the quiet hours.
        if (!cannotWait)
            delay = Notifications::GetTimeshiftedDelay(delay);
        else if (Notifications::IsBadTime(LocalNow() + delay))
            continue;
        Plan(id, delay, term, Texts::Get(std::string(term) + "Title"));
        TellOfNotices("Notification {0} set. Delay: {1}", log, delay);
    }
}

}  // namespace

void Notifications::Prepare()
{
    static PerStart<int> setTime = -1;
    // The frame is remembered before any work, so further calls in the same frame leave the plan
    // as it is.
    if (setTime == Clock::Frame()) return;
    setTime = Clock::Frame();
    // Before the flag is read, so that switching notifications off also removes those planned
    // earlier. A missing flag counts as on.
    MorvexNativeTools::Instance().CancelNotifications();
    if (Preferences::GetInt(PlayerPrefsKeys::NOTIFICATIONS_FLAG, 1) == 0) {
        TellOfNotices("**** NOTIFICATIONS ARE DISABLED BY BACKEND ****");
        return;
    }
    TellOfNotices("*******❤️❤️ NOTIFICATIONS ARE SET ❤️❤️********");
    SetDayReminders();
    SetLifeNotifications();
    SetAskLifeNotifications();
    SetReminderNotificationsRandomised();
    SetEventNotifications();
}

bool Notifications::IsBadTime(double time)
{
    // 09:59:59 is second 35999 and still quiet; 10:00:00 is 36000 and allowed.
    return SecondOfDay(time) < FirstAllowedHour * OneHour;
}

double Notifications::DelayIfNeeded(double time)
{
    // Only the hour is raised, minutes and seconds stay: 03:25 gets 7 hours and becomes 10:25.
    // Notices from one night thus don't all fall on ten sharp.
    return IsBadTime(time) ? time + (FirstAllowedHour - SecondOfDay(time) / OneHour) * OneHour : time;
}

int Notifications::GetTimeshiftedDelay(int targetDelay)
{
    // At 23:30 a delay of 3600 points to 00:30, which moves to 10:30, so about 39600 comes back.
    return int(DelayIfNeeded(LocalNow() + targetDelay) - LocalNow());
}

bool Notifications::ShouldSetNotification(const std::string& key)
{
    std::int64_t blockedUntil = ParseLong(SimpleDbPropertyDao::Instance().FindValueByKey(key).value_or(""));
    // More than a day ahead: the clock was turned back since.
    return blockedUntil < LocalSeconds() || LocalSeconds() < blockedUntil - OneDay;
}

void Notifications::SetNotificationKey(const std::string& key)
{
    // Written at second 1000, this is 87460. `ShouldSetNotification` then refuses from 1060 to
    // 87460 and still agrees before 1060. In that first minute a new `Prepare` cancels a reminder
    // that hasn't come yet and may plan it again.
    SimpleDbPropertyDao::Instance().UpdateOrCreateValueByKey(key, std::to_string(LocalSeconds() + OneDay + 60));
}

}  // namespace game
