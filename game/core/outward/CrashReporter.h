#pragma once
#include <string>

#include "engine/core/Signal.h"
#include "game/core/PerStart.h"

namespace game {

/// The service that developers read crashes and rare events in. Without one the reports go nowhere.
class CrashReporter {
public:
    static void ReportEvent(const std::string& name) { reported(name); }

    static inline PerStart<engine::Signal<std::string>> reported;
    /// The id of who plays, "0" for nobody yet.
    static inline PerStart<engine::Signal<std::string>> userKnown;
};

}  // namespace game
