#pragma once
#include <algorithm>
#include <deque>
#include <functional>
#include <memory>
#include <utility>
#include <vector>

#include "engine/core/Guarded.h"
#include "engine/core/Ref.h"

namespace engine {

/// Ends a listening when it goes. Moving it moves the listening.
using Listening = std::shared_ptr<void>;

/// Something that happens, and that many may want to hear of. They are told in the order in which they began to listen;
/// a fault of one is logged and keeps nothing from the others.
template <class... Args>
class Signal {
public:
    using Hear = std::function<void(Args...)>;

    /// For as long as the signal exists.
    void Listen(Hear hear)
    {
        Add({std::move(hear), [] { return true; }});
    }
    /// For as long as the component or object exists.
    void Listen(Managed& listener, Hear hear)
    {
        Add({std::move(hear), [listener = Ref<Managed>(listener)] { return bool(listener); }});
    }
    template <class T, class Base>
    void Listen(T& listener, void (Base::*method)(Args...))
    {
        Listen(listener, [listener = Ref<T>(listener), method](Args... args) { ((*listener).*method)(args...); });
    }
    /// For as long as the result is kept.
    [[nodiscard]] Listening ListenFor(Hear hear)
    {
        auto kept = std::make_shared<char>();
        Add({std::move(hear), [kept = std::weak_ptr(kept)] { return !kept.expired(); }});
        return kept;
    }

    /// Whoever begins to listen meanwhile hears of it from the next time on.
    void operator()(const Args&... args)
    {
        ++telling;
        for (std::size_t i = 0, count = listeners.size(); i < count; ++i)
            if (listeners[i].listens()) Guarded("listener", [&] { listeners[i].hear(args...); });
        if (--telling == 0) ForgetGone();
    }

private:
    struct Listener {
        Hear hear;
        std::function<bool()> listens;
    };
    void Add(Listener listener)
    {
        // Where something seldom happens, more and more would wait for it who have long gone.
        if (telling == 0 && listeners.size() >= crowd) {
            ForgetGone();
            crowd = std::max(LeastCrowd, 2 * listeners.size());
        }
        listeners.push_back(std::move(listener));
    }
    void ForgetGone()
    {
        std::erase_if(listeners, [](const Listener& listener) { return !listener.listens(); });
    }

    static constexpr std::size_t LeastCrowd = 32;

    std::deque<Listener> listeners;  // those in it stay in place while others are added
    std::size_t crowd = LeastCrowd;  ///< so many, and it is time to look who has gone
    int telling = 0;
};

/// Those who implement an interface whose methods have empty defaults, and hear of what it is about in the order in
/// which they were added. They exist as long as the program.
template <class Interface>
class Audience {
public:
    void Add(Interface& listener)
    {
        if (std::find(listeners.begin(), listeners.end(), &listener) == listeners.end()) listeners.push_back(&listener);
    }
    void Remove(Interface& listener) { std::erase(listeners, &listener); }

    template <class... Params, class... Args>
    void Tell(void (Interface::*event)(Params...), const Args&... args) const
    {
        for (Interface* listener : std::vector(listeners))
            Guarded("listener", [&] { (listener->*event)(args...); });
    }
    /// For questions to all, in their order.
    const std::vector<Interface*>& All() const { return listeners; }

private:
    std::vector<Interface*> listeners;
};

}  // namespace engine
