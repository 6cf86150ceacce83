#pragma once
#include <functional>
#include <string>

namespace game {

/// The service that developers read crashes and rare events in. Without one the reports go nowhere.
class CrashReporter {
public:
    static void ReportEvent(const std::string& name)
    {
        if (reportEvent) reportEvent(name);
    }

    static inline std::function<void(const std::string& name)> reportEvent;
};

}  // namespace game
