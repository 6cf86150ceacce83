#pragma once
#include <algorithm>
#include <cstdint>
#include <map>
#include <optional>
#include <utility>

#include "engine/core/Clock.h"

namespace engine {

/// A slow world to play in on the virtual clock: whatever doesn't come from the game itself comes late, each thing by a
/// time of its own, so that one overtakes the other. It depends on the seed and on the thing's number, on nothing else.
class Lateness {
public:
    enum class Of : std::uint32_t { Job, Answer, Message, Picture };

    /// Each thing may be late by up to so many seconds.
    static void Start(double most, std::uint64_t seed);
    static bool IsOn() { return longest > 0; }
    static double Seconds(Of what, long number);
    /// Whether one of them is still to come.
    static bool IsAwaited() { return Clock::RealTime() < lastComes; }
    static void Reset() { longest = lastComes = 0; }

private:
    static inline double longest = 0, lastComes = 0;
    static inline std::uint64_t seed = 0;
};

/// What has come, until the game is to hear of it. Those that come at the same time keep their order.
template <class Thing>
class Latecomers {
public:
    void Add(double late, Thing thing) { things.emplace(Clock::RealTime() + late, std::move(thing)); }
    /// Overtakes none of the others.
    void AddLast(double late, Thing thing)
    {
        const double due = Clock::RealTime() + late;
        things.emplace(IsEmpty() ? due : std::max(due, things.rbegin()->first), std::move(thing));
    }
    /// The next one that is due by then.
    std::optional<Thing> Take(double now = Clock::RealTime())
    {
        if (IsEmpty() || things.begin()->first > now) return {};
        return std::move(things.extract(things.begin()).mapped());
    }
    bool IsEmpty() const { return things.empty(); }
    int Count() const { return int(things.size()); }
    void Clear() { std::exchange(things, {}); }

private:
    std::multimap<double, Thing> things;
};

}  // namespace engine
