/*
 * Works out lives from a stored start of the refill period instead of running a timer.
 * CurrentLifeData turns the time since that start into lives and moves the start forward, so
 * methods that need an up-to-date count or start call it first. Unlimited lives are limited both
 * by an end date and by the play time since a mark. Lives that came back are also counted
 * separately, so that they can be compared with the time that passed on the server.
 */
#include "game/core/player/LifeStatusHelper.h"

#include <algorithm>
#include <limits>

#include "engine/files/Preferences.h"
#include "game/core/Numbers.h"
#include "game/core/clock/MorvexDateTime.h"
#include "game/core/database/Transaction.h"
#include "game/core/lifecycle/FocusListener.h"
#include "game/core/logging/LogManager.h"
#include "game/core/player/InventoryHelper.h"

namespace game {

namespace {

/// Seconds of unlimited lives since the last mark.
int Granted()
{
    return InventoryHelper::Instance().GetItemAmount(InventoryItemType::UnlimitedLife);
}

/// From now on play time is counted against new unlimited lives. Stored at once: they were paid for.
void MarkTime()
{
    FocusListener::MarkTime();
    Preferences::Save();
}

}  // namespace

void LifeStatusHelper::ReInit()
{
    // This count lives in memory alone, so replacing the stored state does not reset it.
    waitForServerTime = 0;
    LogManager::Debug(LogTags::LifeStatusHelper, "Unlimited life until: {0} with duration: {1}",
                      unlimitedUntil.Get().AsString(), Granted());
}

int LifeStatusHelper::GetNumberOfLives() const
{
    return InventoryHelper::Instance().GetItemAmount(InventoryItemType::Life);
}

LifeData LifeStatusHelper::CurrentLifeData()
{
    int lives = GetNumberOfLives();
    DoubleDate now = MorvexDateTime::Now();
    DoubleDate start = lastLifeSpent;
    if (!start.IsOfflineDateSet()) {
        // No period has begun yet, so one starts now; the time left of 0 tells callers that it is
        // not known.
        SaveLastLifeSpentDate(now, true);
        return {0, lives};
    }
    // The start is left as it is while lives are full, so it may be long past. UseLife moves it
    // when it takes the first life.
    if (lives >= MaximumLifes) return {CurrentFillDuration, lives};

    auto passed = std::int64_t(now - start);
    if (passed >= CurrentFillDuration) {
        // With 1 life and 3900 seconds passed, 2 lives are earned and 300 seconds remain. Lives
        // become 3, the start moves to 300 seconds ago, and 1500 seconds are left.
        std::int64_t earned = passed / CurrentFillDuration;
        int rest = int(passed % CurrentFillDuration);
        lives = int(std::min<std::int64_t>(MaximumLifes, lives + earned));
        // Start and count must change together: a new count with the old start would give the same
        // lives again.
        Transaction transaction;
        start = now;
        start.SubstractTime(rest);
        // Counts whole periods, even those that the maximum kept from becoming lives.
        earnedLives = SaturatedAdd(earnedLives, earned);
        SaveLastLifeSpentDate(start, true);
        SaveLifeCount(lives, Sync::Soon);
        transaction.Commit();
        return {CurrentFillDuration - rest, lives};
    }
    if (passed >= 0) {
        waitForServerTime = 0;
        return {CurrentFillDuration - int(passed), lives};
    }

    // The clock stands before the start. A server's time may explain it; when none comes, the period starts again.
    if (waitForServerTime == 3) {
        // Three readings have already returned 0 seconds left; this is the fourth. The new start
        // lies as far back as the progress saved by SaveBeforeFocus, so the next reading can count
        // normally.
        waitForServerTime = 0;
        start = now;
        start.SubstractTime(passedBeforeFocus);
        SaveLastLifeSpentDate(start, false);
    }
    ++waitForServerTime;
    return {0, lives};
}

bool LifeStatusHelper::UseLife()
{
    if (GetUnlimitedLifeTime() > 0) {
        LogManager::Debug(LogTags::LifeStatusHelper, "Using from unlimited lifes. Exp:{0} Dur:{1}",
                          unlimitedUntil.Get().AsString(), Granted());
        // A free game takes nothing, so no earlier life may remain at stake either.
        SettleLife();
        return true;
    }
    // Gives earned lives first, so a player whose stored count is 0 may still be able to play.
    int lives = CurrentLifeData().LivesCount;
    if (lives <= 0) {
        SettleLife();
        return false;
    }
    Transaction transaction;
    // Leaving the full state starts the period. With the old start, the life just spent could come
    // back at once.
    if (lives == MaximumLifes) SaveLastLifeSpentDate(MorvexDateTime::Now(), true);
    SaveLifeCount(lives - 1, Sync::Soon);
    lifeAtStake = true;
    transaction.Commit();
    return true;
}

void LifeStatusHelper::IncreaseLife(Sync sync)
{
    Transaction transaction;
    SaveLifeCount(std::min(MaximumLifes, GetNumberOfLives() + 1), sync);
    SettleLife();
    transaction.Commit();
}

void LifeStatusHelper::Refill()
{
    LogManager::Debug(LogTags::LifeStatusHelper, "Refilling life!");
    Transaction transaction;
    MorvexDateTime::ResetTime();
    SaveLifeCount(MaximumLifes, Sync::Soon);
    SaveLastLifeSpentDate(MorvexDateTime::Now(), true);
    transaction.Commit();
}

void LifeStatusHelper::SaveLastLifeSpentDate(const DoubleDate& date, bool check,
                                             const std::optional<std::string>& inventoryLifeTime)
{
    lastLifeSpent = date;
    LogManager::Debug(LogTags::LifeStatusHelper, "Updating last life update as {0}", date.AsString());
    if (check) MorvexDateTime::RecordTime(inventoryLifeTime);
}

void LifeStatusHelper::SaveLifeCount(int count, Sync sync)
{
    count = std::max(count, 0);
    InventoryHelper::Instance().SetItemAmount(InventoryItemType::Life, count, sync);
    LogManager::Debug(LogTags::LifeStatusHelper, "Updating last count  as {0}", count);
}

int LifeStatusHelper::GetUnlimitedLifeTime()
{
    DoubleDate end = unlimitedUntil;
    if (end.IsNotSet()) return 0;
    // Negative once the end has passed; the clamp below turns that into 0.
    double byClock = end - MorvexDateTime::Now();
    // However the clocks are turned, they last no longer than the time that really passed.
    double byPlay = Granted() - FocusListener::RealtimeSinceMark();
    // The smaller limit wins: with 3602 seconds granted, 3000 played and the end still 2000 away
    // by the clock, 602 are left.
    return int(std::clamp(std::min(byClock, byPlay), 0., double(std::numeric_limits<int>::max())));
}

void LifeStatusHelper::AddUnlimitedLife(int hours)
{
    if (hours <= 0) return;
    Transaction transaction;
    DoubleDate now = MorvexDateTime::Now();
    DoubleDate end = unlimitedUntil;
    // Time that has already run out must not eat into the new hours.
    if (end.SmallerThan(now)) end = now;
    // Has to be read before the end date changes, as GetUnlimitedLifeTime depends on it.
    int granted = GetUnlimitedLifeTime() > 0 ? Granted() : 0;
    Refill();

    int seconds = SaturatedAdd(std::int64_t(hours) * 3600, 0);
    end.AddTime(seconds);
    unlimitedUntil = end;
    // A first hour sets a new mark and grants 3602 seconds. A second hour bought while it runs
    // keeps the mark and raises the grant to 7202, because play time still counts from the old
    // mark.
    if (granted <= 0) {
        MarkTime();
        granted = 2;
    }
    InventoryHelper::Instance().SetItemAmount(InventoryItemType::UnlimitedLife, SaturatedAdd(seconds, granted),
                                              Sync::Soon);
    transaction.Commit();
}

void LifeStatusHelper::UpdateUnlimitedLifeFromBackend(int seconds, Sync sync)
{
    Transaction transaction;
    seconds = std::max(seconds, 0);
    // The backend's value replaces what is left instead of adding to it, and 0 or less ends
    // unlimited lives.
    if (seconds == 0) {
        unlimitedUntil.Clear();
    } else {
        DoubleDate end = MorvexDateTime::Now();
        Refill();
        end.AddTime(seconds);
        unlimitedUntil = end;
        // The grant below is counted from now, so play time from before must not be taken off it.
        MarkTime();
    }
    InventoryHelper::Instance().SetItemAmount(InventoryItemType::UnlimitedLife, seconds, sync);
    transaction.Commit();
}

void LifeStatusHelper::ResetUnlimitedLife()
{
    LogManager::Debug(LogTags::LifeStatusHelper, "Resetting unlimited life.");
    unlimitedUntil = DoubleDate();
}

void LifeStatusHelper::UpdateLifeAndTimeFromBackend(int lives, const std::optional<std::string>& lifeTime)
{
    Transaction transaction;
    int count = lives;
    if (lifeTime && !lifeTime->empty()) {
        if (auto start = DoubleDate::Parse(*lifeTime)) {
            // An absent or empty time keeps the local start.
            lastLifeSpent = *start;
        } else {
            // Without a readable start the refill cannot be worked out, so the player gets full
            // lives.
            count = MaximumLifes;
            LogManager::Error(LogTags::LifeStatusHelper, "Can not parse time from server: {0}", *lifeTime);
        }
    }
    InventoryHelper::Instance().SetItemAmount(InventoryItemType::Life, count, Sync::Known);
    // Called for its effect: 2 lives with a start 4000 seconds ago become 4, and the start moves
    // to 400 seconds ago.
    CurrentLifeData();
    SaveLastLifeSpentDate(lastLifeSpent, true, lifeTime);
    transaction.Commit();
}

std::string LifeStatusHelper::GetSyncTime()
{
    // Moves the start past the lives already given, so that the date matches the count.
    CurrentLifeData();
    return lastLifeSpent.Get().AsString();
}

void LifeStatusHelper::SaveBeforeFocus()
{
    // Full lives give the whole period as time left, which saves 0 seconds passed.
    const int left = CurrentLifeData().TimeLeft;
    if (left == 0) return;  // the clock stands before the start of the period: nobody knows
    const int passed = CurrentFillDuration - left;
    LogManager::Debug(LogTags::LifeStatusHelper, "Saving passed time as {0}", passed);
    passedBeforeFocus = passed;
}

bool LifeStatusHelper::CheckEarnedLifeCountIsValid(std::int64_t serverTime) const
{
    int passed = passedAtServerTime;
    // Nothing was saved at a server time yet, so a whole period plus the buffer is allowed: 2100
    // seconds.
    if (passed <= 0) passed = DefaultNumberOfSecondsForRefill + LifeHackCheckBufferTime;
    // Progress made before the recorded server time counts too. Recorded at 10000 with 900 passed
    // and a server time of 13000 seconds, the span is 3900 seconds, enough for 2 lives; 3 earned
    // would fail.
    std::int64_t begin = std::max<std::int64_t>(MorvexDateTime::RecordedServerTime() - passed, 0);
    std::int64_t end = serverTime / 1000;
    int earned = earnedLives;
    LogManager::Debug(LogTags::LifeStatusHelper,
                      "LifeHack control PassedTime:{0}, BeginTime:{1}, EndTime:{2}, EarnedLife:{3}", passed, begin, end,
                      earned);
    return MaxLifeCountInTime(begin, end) >= earned;
}

int LifeStatusHelper::MaxLifeCountInTime(std::int64_t begin, std::int64_t end)
{
    return end <= begin ? 0 : SaturatedAdd((end - begin) / DefaultNumberOfSecondsForRefill, 0);
}

void LifeStatusHelper::ResetEarnedLifeCount()
{
    // Must run before the count is cleared, as it may itself add earned lives. With 600 seconds
    // left, 1200 have passed and 1500 are stored with the buffer.
    int passed = std::max(CurrentFillDuration - CurrentLifeData().TimeLeft, 0);
    earnedLives.Clear();
    passedAtServerTime = passed + LifeHackCheckBufferTime;
    LogManager::Debug(LogTags::LifeStatusHelper, "LifeHack earned life count is reset, and passed time saved as {0}.",
                      passed);
}

void LifeStatusHelper::ResetLifeAfterHack()
{
    Transaction transaction;
    LogManager::Debug(LogTags::LifeStatusHelper, "Setting life count as 0.");
    // Lives and refill progress both start from nothing, so the next life is a full period away.
    SaveLifeCount(0, Sync::Soon);
    SaveLastLifeSpentDate(MorvexDateTime::Now(), false);
    ResetUnlimitedLife();
    transaction.Commit();
}

}  // namespace game
