#pragma once
#include <string>

/// What happened in a test, in order: "created|first frame|".
inline std::string trace;

inline void Note(const std::string& event)
{
    trace += event + "|";
}
inline std::string TakeTrace()
{
    return std::exchange(trace, {});
}
