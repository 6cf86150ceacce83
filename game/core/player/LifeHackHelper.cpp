/*
 * Holds the state of the life check in memory: the current finding, the ping in progress and the
 * backend's switch. A ping is announced, its failures are counted, and its verdict arrives through
 * Hacked, which either clears the state or takes a snapshot of the player. The snapshot stays
 * until SendEvent reports it and resets everything but the switch and the failure count.
 */
#include "game/core/player/LifeHackHelper.h"

#include <optional>

#include "engine/core/Clock.h"
#include "game/Prelude.h"
#include "game/core/Service.h"
#include "game/core/clock/MorvexDateTime.h"
#include "game/core/outward/PlayerLink.h"
#include "game/core/player/LevelHelper.h"

namespace game {

namespace {

struct Finding : Service<Finding> {
    // Having a value is what marks the player as hacked.
    std::optional<LifeHackData> data;
    double time = 0;
    int failedPings = 0;
    bool pingAnswered = false, checkOn = false, restored = false;
};

}  // namespace

bool LifeHackHelper::FeatureFlagLifeHack()
{
    return Finding::Instance().checkOn;
}

void LifeHackHelper::SetFeatureFlagLifeHack(bool on)
{
    Finding::Instance().checkOn = on;
}

bool LifeHackHelper::IsRestored()
{
    return Finding::Instance().restored;
}

void LifeHackHelper::Restored()
{
    Finding::Instance().restored = true;
}

bool LifeHackHelper::IsHacked()
{
    return Finding::Instance().data.has_value();
}

bool LifeHackHelper::NeedHackCheck()
{
    return Clock::Utc() - Finding::Instance().time > HackCheckInterval;
}

bool LifeHackHelper::WaitHackCheck()
{
    const Finding& now = Finding::Instance();
    // An unanswered ping makes callers wait as much as a finding does, but without a recorded
    // server time nobody waits.
    return now.checkOn && (now.data || !now.pingAnswered) && MorvexDateTime::RecordedServerTime() != 0;
}

void LifeHackHelper::PingSent()
{
    Finding::Instance().pingAnswered = false;
}

bool LifeHackHelper::PingFailed()
{
    Finding& now = Finding::Instance();
    now.pingAnswered = false;
    // With a limit of 3, the first two failures return true; the third returns false and starts
    // the count anew.
    if (++now.failedPings < MaxPingTryCount) return true;
    now.failedPings = 0;
    return false;
}

void LifeHackHelper::Hacked(bool hacked)
{
    Finding& now = Finding::Instance();
    now.failedPings = 0;
    if (!hacked) return Reset();
    // A restore that came before this finding must not count for it.
    now.restored = false;
    now.time = Clock::Utc();
    // The level is the one after the highest won, so 1 for a new player.
    now.data = LifeHackData{PlayerReport::Now(), LevelHelper::Instance().GetHighestLevelUserWon() + 1,
                            PlayerLink::championsLeague().Stage};
}

void LifeHackHelper::SendEvent()
{
    const Finding& now = Finding::Instance();
    if (now.data) PlayerLink::sendLifeHackEvent(*now.data, now.restored);
    // Must come after sending, as it drops both the snapshot and the restored flag.
    Reset();
}

void LifeHackHelper::Reset()
{
    Finding& now = Finding::Instance();
    now.data.reset();
    now.pingAnswered = true;
    now.time = 0;
    now.restored = false;
}

}  // namespace game
