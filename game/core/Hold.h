#pragma once
#include <memory>
#include <utility>

#include "game/Prelude.h"

namespace game {

/// A reason for something to wait: taps, falls, the win. Moving it moves the reason; its end gives back
/// exactly what it took, once. It gives nothing back to a count that was reset since, so that a hold from an earlier
/// attempt at the level never touches the new one.
class [[nodiscard]] Hold {
public:
    Hold() = default;
    Hold(Hold&&) noexcept = default;
    Hold& operator=(Hold&& other) noexcept
    {
        if (this != &other) {
            Release();
            count = std::move(other.count);
        }
        return *this;
    }
    ~Hold() { Release(); }

    void Release()
    {
        if (auto taken = std::exchange(count, nullptr)) --*taken;
    }
    bool IsHeld() const { return count != nullptr; }

private:
    friend class HoldCount;
    explicit Hold(std::shared_ptr<int> count) : count(std::move(count)) { ++*this->count; }
    std::shared_ptr<int> count;
};

/// How many holds there are. Whoever waits asks it in a per-frame hook; releasing a hold runs nothing.
class HoldCount {
public:
    Hold Take() { return Hold(count); }
    int Count() const { return *count; }
    explicit operator bool() const { return *count > 0; }
    /// Forgets all holds: those who have them give nothing back any more.
    void Reset() { count = std::make_shared<int>(0); }

private:
    std::shared_ptr<int> count = std::make_shared<int>(0);
};

}  // namespace game
