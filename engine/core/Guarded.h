#pragma once
#include <exception>

#include "engine/core/Log.h"

namespace engine {

void LogException(const char* where, const char* what) noexcept;

/// Runs game code at the edge of the engine: an exception is logged with `where` and ends this call only.
template <class F>
bool Guarded(const char* where, F&& call) noexcept
{
    try {
        call();
        return true;
    } catch (const std::exception& e) {
        LogException(where, e.what());
    } catch (...) {
        LogException(where, "unknown exception");
    }
    return false;
}

}  // namespace engine
