#pragma once
#include <functional>
#include <type_traits>
#include <utility>
#include <vector>

namespace game {

/// Every start of the program finds all as it was written in the code: what isn't stored is forgotten, and nobody is
/// registered. A program starts once; tests call it between frames, and register anew whom they need.
class Services {
public:
    static void Restart()
    {
        ++restarts;
        for (auto& reset : Resets())
            reset();
    }

private:
    template <class T>
    friend class Service;
    template <class T>
    friend class PerStart;

    static std::vector<std::function<void()>>& Resets()
    {
        static auto* resets = new std::vector<std::function<void()>>;
        return *resets;
    }
    static inline int restarts = 1;
};

/// A static value that changes and isn't stored; it is used like a plain one:
///
///     static inline PerStart<bool> IsFirstTime = true;
///     static inline PerStart<Signal<int>> coinsSpent;
template <class T>
class PerStart : public T {
public:
    PerStart()
    {
        Services::Resets().push_back([this] { static_cast<T&>(*this) = T(); });
    }
    template <class Initial>
        requires std::is_constructible_v<T, const Initial&>
    PerStart(Initial initial) : T(initial)
    {
        Services::Resets().push_back([this, initial] { static_cast<T&>(*this) = initial; });
    }
    PerStart(const PerStart&) = delete;
    using T::operator=;
    // Not const, so that `= {}` means the value.
    T& operator=(PerStart& other) { return *this = static_cast<const T&>(other); }
};

template <class T>
    requires(!std::is_class_v<T>)
class PerStart<T> {
public:
    PerStart(T initial = {}) : value(initial)
    {
        Services::Resets().push_back([this, initial] { value = initial; });
    }
    PerStart(const PerStart&) = delete;

    operator T&() { return value; }
    operator const T&() const { return value; }
    T& operator=(T newValue) { return value = newValue; }
    T& operator=(PerStart& other) { return value = other.value; }
    T operator->() const { return value; }

private:
    T value;
};

/// A function that is set before the game starts, by the folder that can answer:
///
///     static inline Slot<bool()> IsMapReady = [] { return true; };
template <class Call>
using Slot = PerStart<std::function<Call>>;

}  // namespace game
