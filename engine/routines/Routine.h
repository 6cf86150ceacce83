#pragma once
#include <concepts>
#include <coroutine>
#include <exception>
#include <functional>
#include <memory>
#include <optional>
#include <string_view>
#include <type_traits>
#include <utility>
#include <vector>

#include "engine/core/Ref.h"
#include "engine/routines/Completion.h"
#include "engine/routines/Question.h"

namespace engine {

class Component;
class Run;

// What a routine can wait for, besides another routine, a started run, a tween and a completion.

/// The routine phase of the next frame.
struct NextFrame {};
/// After this frame's drawing.
struct EndOfFrame {};
/// Seconds of game time; the next frame at the earliest.
struct Seconds {
    double seconds;
};
struct RealSeconds {
    double seconds;
};
/// Asked once a frame; goes on at once when it already holds.
struct Until {
    std::function<bool()> condition;
};

/// A step by step activity: a coroutine that waits with `co_await`. Routines are named functions that take values or
/// `Ref<T>`; a member routine keeps its object's memory. Run by `Component::StartRoutine` or awaited by another
/// routine.
struct [[nodiscard]] [[clang::coro_return_type]] [[clang::coro_lifetimebound]] Routine {
    struct promise_type;
    using Handle = std::coroutine_handle<promise_type>;

    explicit Routine(Handle handle) : handle(handle) {}
    Routine(Routine&& other) noexcept : handle(std::exchange(other.handle, {})) {}
    Routine& operator=(Routine&& other) noexcept
    {
        std::swap(handle, other.handle);
        return *this;
    }
    ~Routine()
    {
        if (handle) handle.destroy();
    }

    Handle handle;
};

/// A routine that gives back a value to the routine that awaits it: `int chosen = co_await AskForBooster();`.
template <class T>
struct [[nodiscard]] [[clang::coro_return_type]] [[clang::coro_lifetimebound]] RoutineFor {
    struct promise_type;
    using Handle = std::coroutine_handle<promise_type>;

    explicit RoutineFor(Handle handle) : handle(handle) {}
    RoutineFor(RoutineFor&& other) noexcept : handle(std::exchange(other.handle, {})) {}
    ~RoutineFor()
    {
        if (handle) handle.destroy();
    }

    Handle handle;
};

/// One started routine with the chain of routines that it awaits. Only the runner and the waits use it.
struct Chain {
    explicit Chain(Routine routine, Component* owner);
    ~Chain();

    /// A routine that waits for `completion` is woken when it finishes.
    void WaitFor(Completion& completion);

    Routine root;
    std::coroutine_handle<> leaf;
    Kept<Managed> owner;
    Component* ownerComponent = nullptr;
    std::weak_ptr<Chain> self;
    CompletionRef ended = MakeCompletion();
    std::function<void(bool stopped)> finished;
    std::function<bool()> condition;
    enum class Wait : char { None, Frame, FrameEnd, Time, RealTime, Condition, Completion } wait = Wait::None;
    double until = 0;
    int waitingSince = 0;  // frame
    bool ready = false, stepping = false, stopped = false, stopWhenDue = false, paused = false, done = false;
};

/// A started routine, as its starter sees it. Copies speak of the same run.
class Run {
public:
    Run() = default;
    explicit Run(std::shared_ptr<Chain> chain) : chain(std::move(chain)) {}

    bool IsRunning() const { return chain && !chain->done && !chain->stopped; }
    /// Ends it now; from inside its own call chain it runs on to its next `co_await` and ends there.
    void Stop();
    /// Lets the current wait pass and ends it instead of going on.
    void StopWhenDue();
    /// Holds it between two steps.
    void SetPaused(bool paused);
    bool IsPaused() const { return chain && chain->paused; }
    /// Called when it ends by itself (false) or was stopped (true); not when its owner went away.
    void OnFinished(std::function<void(bool stopped)> callback);
    /// Done at its end, whatever ended it. Null for a run that never started.
    CompletionRef Ended() const { return chain ? chain->ended : nullptr; }

private:
    std::shared_ptr<Chain> chain;
};

namespace detail {

struct WaitBase {
    Chain* chain;
    bool await_ready() const noexcept { return false; }
    void await_resume() const noexcept {}
};
struct ClockWait : WaitBase {
    Chain::Wait kind;
    double seconds = 0;
    void await_suspend(std::coroutine_handle<>) const;
};
struct ConditionWait : WaitBase {
    std::function<bool()> condition;
    bool await_ready() const { return !chain->stopped && condition(); }
    void await_suspend(std::coroutine_handle<>);
};
struct CompletionWait : WaitBase {
    CompletionRef completion;
    bool await_ready() const noexcept { return !chain->stopped && (!completion || completion->IsDone()); }
    void await_suspend(std::coroutine_handle<>) const
    {
        if (!chain->stopped) chain->WaitFor(*completion);
    }
};

template <class T>
struct AnswerWait : CompletionWait {
    Question<T> question;
    T await_resume() const { return question.Answer(); }
};

/// Types whose methods may be routines although they are not objects of the scene: services that are never destroyed.
template <class T>
concept Lasting = requires { requires T::OutlivesRoutines; };

template <class T>
constexpr bool IsHeld = !std::is_reference_v<T> && !std::is_same_v<std::remove_cv_t<T>, std::string_view> &&
                        !(std::is_pointer_v<T> && std::is_base_of_v<Managed, std::remove_pointer_t<T>>);
template <class T>
constexpr bool IsSelf = std::is_lvalue_reference_v<T> &&
                        (std::is_base_of_v<Managed, std::remove_cvref_t<T>> || Lasting<std::remove_cvref_t<T>>);

template <class... Args>
struct ArgumentsLast : std::true_type {};
template <class First, class... Rest>
struct ArgumentsLast<First, Rest...> : std::bool_constant<(IsHeld<First> || IsSelf<First>) && (IsHeld<Rest> && ...)> {};

/// Frames come from lists of freed ones: a level starts thousands of short routines a minute.
void* AllocateFrame(std::size_t size);
void FreeFrame(void* frame, std::size_t size) noexcept;

}  // namespace detail

namespace detail {

/// What the promises of all routines have in common.
struct PromiseBase {
    Chain* chain = nullptr;
    std::coroutine_handle<> parent;
    std::exception_ptr error;
    Kept<Managed> self;

    PromiseBase() = default;
    template <class T, class... Args>
        requires std::derived_from<T, Managed>
    explicit PromiseBase(T& object, Args&&...) : self(static_cast<Managed*>(&object))
    {
    }

    static void* operator new(std::size_t size) { return AllocateFrame(size); }
    static void operator delete(void* frame, std::size_t size) noexcept { FreeFrame(frame, size); }

    struct Final {
        bool await_ready() const noexcept { return false; }
        void await_resume() const noexcept {}
        template <class Promise>
        std::coroutine_handle<> await_suspend(std::coroutine_handle<Promise> ended) const noexcept
        {
            PromiseBase& promise = ended.promise();
            if (!promise.parent) return std::noop_coroutine();
            promise.chain->leaf = promise.parent;
            return promise.chain->stopped ? std::noop_coroutine() : promise.parent;
        }
    };
    template <class Child>
    struct ChildWait : WaitBase {
        Child child;
        std::coroutine_handle<> await_suspend(std::coroutine_handle<> waiting)
        {
            if (chain->stopped || !child.handle) return std::noop_coroutine();
            child.handle.promise().chain = chain;
            child.handle.promise().parent = waiting;
            chain->leaf = child.handle;
            return child.handle;
        }
        auto await_resume()
        {
            if (child.handle.promise().error) std::rethrow_exception(child.handle.promise().error);
            return child.handle.promise().TakeResult();
        }
    };

    std::suspend_always initial_suspend() const noexcept { return {}; }
    Final final_suspend() const noexcept { return {}; }
    void unhandled_exception() { error = std::current_exception(); }

    auto await_transform(NextFrame) const { return ClockWait{{chain}, Chain::Wait::Frame}; }
    auto await_transform(EndOfFrame) const { return ClockWait{{chain}, Chain::Wait::FrameEnd}; }
    auto await_transform(Seconds wait) const { return ClockWait{{chain}, Chain::Wait::Time, wait.seconds}; }
    auto await_transform(RealSeconds wait) const { return ClockWait{{chain}, Chain::Wait::RealTime, wait.seconds}; }
    auto await_transform(Until wait) const { return ConditionWait{{chain}, std::move(wait.condition)}; }
    auto await_transform(CompletionRef completion) const { return CompletionWait{{chain}, std::move(completion)}; }
    auto await_transform(const Run& run) const { return CompletionWait{{chain}, run.Ended()}; }
    auto await_transform(Routine child) const { return ChildWait<Routine>{{chain}, std::move(child)}; }
    template <class T>
    auto await_transform(RoutineFor<T> child) const
    {
        return ChildWait<RoutineFor<T>>{{chain}, std::move(child)};
    }
    template <class T>
    auto await_transform(const Question<T>& question) const
    {
        return AnswerWait<T>{{{chain}, question.Ended()}, question};
    }
    /// Tweens and whatever else has an end: `CompletionRef Ended() const`.
    template <class T>
        requires requires(const T& thing) { CompletionRef(thing.Ended()); }
    auto await_transform(const T& thing) const
    {
        return CompletionWait{{chain}, thing.Ended()};
    }
};

}  // namespace detail

struct Routine::promise_type : detail::PromiseBase {
    using PromiseBase::PromiseBase;
    Routine get_return_object() { return Routine(Handle::from_promise(*this)); }
    void return_void() const {}
    void TakeResult() const {}
};

template <class T>
struct RoutineFor<T>::promise_type : detail::PromiseBase {
    using PromiseBase::PromiseBase;
    RoutineFor get_return_object() { return RoutineFor(Handle::from_promise(*this)); }
    void return_value(T value) { result = std::move(value); }
    T TakeResult() { return std::move(*result); }

private:
    std::optional<T> result;
};

/// Steps all routines. The frame loop calls it; game code starts routines through components.
class RoutineRunner {
public:
    static RoutineRunner& Instance();

    Run Start(Routine routine, Component* owner);
    /// Ends all routines of an owner that is going away.
    void Drop(Component& owner);
    /// The routine phase: those whose wait is over.
    void StepDue();
    /// After each phase: those that something in it has woken.
    void StepWoken();
    void StepFrameEnd();
    int Count() const { return int(chains.size()); }
    void Reset();

private:
    friend class Run;
    friend class Completion;
    void Step(std::shared_ptr<Chain> chain);
    void End(std::shared_ptr<Chain> chain, bool report);

    std::vector<std::shared_ptr<Chain>> chains;
    int woken = 0;
};

}  // namespace engine

template <class... Args>
struct std::coroutine_traits<engine::Routine, Args...> {
    static_assert(engine::detail::ArgumentsLast<Args...>::value,
                  "a routine outlives its caller: pass values or Ref<T>, and use a named function, not a lambda");
    using promise_type = engine::Routine::promise_type;
};
template <class T, class... Args>
struct std::coroutine_traits<engine::RoutineFor<T>, Args...> {
    static_assert(engine::detail::ArgumentsLast<Args...>::value,
                  "a routine outlives its caller: pass values or Ref<T>, and use a named function, not a lambda");
    using promise_type = typename engine::RoutineFor<T>::promise_type;
};
