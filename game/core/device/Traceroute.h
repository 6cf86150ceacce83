#pragma once
#include <optional>
#include <string>

#include "engine/core/Clock.h"
#include "game/core/device/MorvexNativeTools.h"

namespace game {

/// Asks the device for the way to a server that doesn't answer, once in ten minutes at most.
class Traceroute {
public:
    void Start(const std::string& host)
    {
        constexpr double Interval = 600;
        if (last && engine::Clock::RealTime() - *last < Interval) return;
        last = engine::Clock::RealTime();
        MorvexNativeTools::Instance().StartTraceroute(host);
    }

private:
    /// Real time since the start.
    std::optional<double> last;
};

}  // namespace game
