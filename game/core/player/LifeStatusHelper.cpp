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
#include "game/core/stores/OnceDataHelper.h"
#include "game/core/stores/SimpleDbPropertyDao.h"

namespace game {

namespace {

std::optional<DoubleDate> StoredDate(const char* key)
{
    auto text = SimpleDbPropertyDao::Instance().FindValueByKey(key);
    return text ? DoubleDate::Parse(*text) : std::nullopt;
}

void StoreDate(const char* key, const DoubleDate& date)
{
    SimpleDbPropertyDao::Instance().UpdateOrCreateValueByKey(key, date.AsString());
}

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
    dates.Forget();
}

LifeStatusHelper::Dates& LifeStatusHelper::Current()
{
    if (!dates.Has()) {
        dates.Set({StoredDate(KeyLifeTimer).value_or(DoubleDate()), StoredDate(KeyUnlimited).value_or(DoubleDate())});
        LogManager::Debug(LogTags::LifeStatusHelper, "Unlimited life until: {0} with duration: {1}",
                          dates.Get().unlimitedUntil.AsString(), Granted());
    }
    return dates.Get();
}

int LifeStatusHelper::GetNumberOfLives() const
{
    return InventoryHelper::Instance().GetItemAmount(InventoryItemType::Life);
}

LifeData LifeStatusHelper::CurrentLifeData()
{
    int lives = GetNumberOfLives();
    DoubleDate now = MorvexDateTime::Now();
    DoubleDate& start = Current().lastLifeSpent;
    if (!start.IsOfflineDateSet()) {
        start = now;
        SaveLastLifeSpentDate(true);
        return {0, lives};
    }
    if (lives >= MaximumLifes) return {CurrentFillDuration, lives};

    auto passed = std::int64_t(now - start);
    if (passed >= CurrentFillDuration) {
        std::int64_t earned = passed / CurrentFillDuration;
        int rest = int(passed % CurrentFillDuration);
        lives = int(std::min<std::int64_t>(MaximumLifes, lives + earned));
        Transaction transaction;
        start = now;
        start.SubstractTime(rest);
        OnceDataHelper::Instance().IncreaseKeyBy(KeyEarnedLife, SaturatedAdd(earned, 0));
        SaveLastLifeSpentDate(true);
        SaveLifeCount(lives, true);
        transaction.Commit();
        return {CurrentFillDuration - rest, lives};
    }
    if (passed >= 0) {
        waitForServerTime = 0;
        return {CurrentFillDuration - int(passed), lives};
    }

    // The clock stands before the start. A server's time may explain it; when none comes, the period starts again.
    if (waitForServerTime == 3) {
        waitForServerTime = 0;
        start = now;
        start.SubstractTime(OnceDataHelper::Instance().FindValue(KeyBeforeFocus));
        SaveLastLifeSpentDate(false);
    }
    ++waitForServerTime;
    return {0, lives};
}

bool LifeStatusHelper::UseLife()
{
    if (GetUnlimitedLifeTime() > 0) {
        LogManager::Debug(LogTags::LifeStatusHelper, "Using from unlimited lifes. Exp:{0} Dur:{1}",
                          Current().unlimitedUntil.AsString(), Granted());
        SettleLife();
        return true;
    }
    int lives = CurrentLifeData().LivesCount;
    if (lives <= 0) {
        SettleLife();
        return false;
    }
    Transaction transaction;
    if (lives == MaximumLifes) {
        Current().lastLifeSpent = MorvexDateTime::Now();
        SaveLastLifeSpentDate(true);
    }
    SaveLifeCount(lives - 1, true);
    OnceDataHelper::Instance().SetValue(KeyLifeAtStake, 1);
    transaction.Commit();
    return true;
}

void LifeStatusHelper::IncreaseLife(bool syncNow)
{
    Transaction transaction;
    SaveLifeCount(std::min(MaximumLifes, GetNumberOfLives() + 1), syncNow);
    SettleLife();
    transaction.Commit();
}

bool LifeStatusHelper::IsLifeAtStake() const
{
    OnceDataHelper& once = OnceDataHelper::Instance();
    return !once.KeyExists(KeyLifeAtStake) || once.IsCompleted(KeyLifeAtStake);
}

void LifeStatusHelper::SettleLife()
{
    if (IsLifeAtStake()) OnceDataHelper::Instance().SetValue(KeyLifeAtStake, 0);
}

void LifeStatusHelper::Refill()
{
    LogManager::Debug(LogTags::LifeStatusHelper, "Refilling life!");
    Transaction transaction;
    MorvexDateTime::ResetTime();
    Current().lastLifeSpent = MorvexDateTime::Now();
    SaveLifeCount(MaximumLifes, true);
    SaveLastLifeSpentDate(true);
    transaction.Commit();
}

void LifeStatusHelper::SaveLastLifeSpentDate(bool check, const std::optional<std::string>& inventoryLifeTime)
{
    std::string date = Current().lastLifeSpent.AsString();
    SimpleDbPropertyDao::Instance().UpdateOrCreateValueByKey(KeyLifeTimer, date);
    LogManager::Debug(LogTags::LifeStatusHelper, "Updating last life update as {0}", date);
    if (check) MorvexDateTime::RecordTime(inventoryLifeTime);
}

void LifeStatusHelper::SaveLifeCount(int count, bool syncNow)
{
    count = std::max(count, 0);
    InventoryHelper::Instance().SetItemAmount(InventoryItemType::Life, count, true, syncNow);
    LogManager::Debug(LogTags::LifeStatusHelper, "Updating last count  as {0}", count);
}

int LifeStatusHelper::GetUnlimitedLifeTime()
{
    const Dates& now = Current();
    if (now.unlimitedUntil.IsNotSet()) return 0;
    double byClock = now.unlimitedUntil - MorvexDateTime::Now();
    // However the clocks are turned, they last no longer than the time that really passed.
    double byPlay = Granted() - FocusListener::RealtimeSinceMark();
    return int(std::clamp(std::min(byClock, byPlay), 0., double(std::numeric_limits<int>::max())));
}

void LifeStatusHelper::AddUnlimitedLife(int hours)
{
    if (hours <= 0) return;
    Transaction transaction;
    DoubleDate now = MorvexDateTime::Now();
    DoubleDate end = StoredDate(KeyUnlimited).value_or(DoubleDate());
    if (end.SmallerThan(now)) end = now;
    int granted = GetUnlimitedLifeTime() > 0 ? Granted() : 0;
    Refill();

    int seconds = SaturatedAdd(std::int64_t(hours) * 3600, 0);
    end.AddTime(seconds);
    Current().unlimitedUntil = end;
    StoreDate(KeyUnlimited, end);
    if (granted <= 0) {
        MarkTime();
        granted = 2;
    }
    InventoryHelper::Instance().SetItemAmount(InventoryItemType::UnlimitedLife, SaturatedAdd(seconds, granted), true,
                                              true);
    transaction.Commit();
}

void LifeStatusHelper::UpdateUnlimitedLifeFromBackend(int seconds, bool notSynced)
{
    Transaction transaction;
    seconds = std::max(seconds, 0);
    if (seconds == 0) {
        Current().unlimitedUntil = {};
        SimpleDbPropertyDao::Instance().DeleteByKey(KeyUnlimited);
    } else {
        DoubleDate end = MorvexDateTime::Now();
        Refill();
        end.AddTime(seconds);
        Current().unlimitedUntil = end;
        StoreDate(KeyUnlimited, end);
        MarkTime();
    }
    InventoryHelper::Instance().SetItemAmount(InventoryItemType::UnlimitedLife, seconds, notSynced, true);
    transaction.Commit();
}

void LifeStatusHelper::ResetUnlimitedLife()
{
    LogManager::Debug(LogTags::LifeStatusHelper, "Resetting unlimited life.");
    Current().unlimitedUntil = {};
    StoreDate(KeyUnlimited, {});
}

void LifeStatusHelper::UpdateLifeAndTimeFromBackend(int lives, const std::optional<std::string>& lifeTime)
{
    Transaction transaction;
    int count = lives;
    if (lifeTime && !lifeTime->empty()) {
        if (auto start = DoubleDate::Parse(*lifeTime)) {
            Current().lastLifeSpent = *start;
        } else {
            count = MaximumLifes;
            LogManager::Error(LogTags::LifeStatusHelper, "Can not parse time from server: {0}", *lifeTime);
        }
    }
    InventoryHelper::Instance().SetItemAmount(InventoryItemType::Life, count, false, true);
    CurrentLifeData();
    SaveLastLifeSpentDate(true, lifeTime);
    transaction.Commit();
}

std::string LifeStatusHelper::GetSyncTime()
{
    CurrentLifeData();
    return Current().lastLifeSpent.AsString();
}

void LifeStatusHelper::SaveBeforeFocus()
{
    int passed = CurrentFillDuration - CurrentLifeData().TimeLeft;
    LogManager::Debug(LogTags::LifeStatusHelper, "Saving passed time as {0}", passed);
    OnceDataHelper::Instance().SetValue(KeyBeforeFocus, passed);
}

bool LifeStatusHelper::CheckEarnedLifeCountIsValid(std::int64_t serverTime) const
{
    int passed = OnceDataHelper::Instance().FindValue(KeyPassedTime);
    if (passed <= 0) passed = DefaultNumberOfSecondsForRefill + LifeHackCheckBufferTime;
    std::int64_t begin = std::max<std::int64_t>(MorvexDateTime::RecordedServerTime() - passed, 0);
    std::int64_t end = serverTime / 1000;
    int earned = OnceDataHelper::Instance().FindValue(KeyEarnedLife);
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
    int passed = std::max(CurrentFillDuration - CurrentLifeData().TimeLeft, 0);
    OnceDataHelper::Instance().Remove(KeyEarnedLife);
    OnceDataHelper::Instance().SetValue(KeyPassedTime, passed + LifeHackCheckBufferTime);
    LogManager::Debug(LogTags::LifeStatusHelper, "LifeHack earned life count is reset, and passed time saved as {0}.",
                      passed);
}

void LifeStatusHelper::ResetLifeAfterHack()
{
    Transaction transaction;
    Current().lastLifeSpent = MorvexDateTime::Now();
    LogManager::Debug(LogTags::LifeStatusHelper, "Setting life count as 0.");
    SaveLifeCount(0, true);
    SaveLastLifeSpentDate(false);
    ResetUnlimitedLife();
    transaction.Commit();
}

}  // namespace game
