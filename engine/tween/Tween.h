#pragma once
#include <functional>
#include <memory>
#include <type_traits>

#include "engine/core/Vector.h"
#include "engine/routines/Completion.h"
#include "engine/scene/Object.h"
#include "engine/tween/Ease.h"

namespace engine {

class Renderer;
class TweenNode;

enum class Loop {
    Restart,
    /// Every second round runs backwards.
    BackAndForth,
    /// Each round goes on from where the last one ended.
    Incremental
};

/// A change over time. It starts by itself in the next tween phase unless it is put into a sequence. Start values are
/// read when it begins. It ends silently when its target is gone. Copies speak of the same tween; routines can await
/// it.
class Tween {
public:
    Tween() = default;
    explicit Tween(std::shared_ptr<TweenNode> node) : node(std::move(node)) {}

    // Places are world places unless the name says local.
    static Tween Move(Object& object, Vec3 to, float duration);
    static Tween MoveX(Object& object, float to, float duration);
    static Tween MoveY(Object& object, float to, float duration);
    static Tween LocalMove(Object& object, Vec3 to, float duration);
    static Tween LocalMoveX(Object& object, float to, float duration);
    static Tween LocalMoveY(Object& object, float to, float duration);
    /// Along a smooth curve through the points (world places), the object's own place first.
    static Tween Path(Object& object, std::vector<Vec3> points, float duration);
    static Tween Scale(Object& object, Vec3 to, float duration);
    static Tween Scale(Object& object, float to, float duration) { return Scale(object, Vec3{to, to, to}, duration); }
    static Tween ScaleX(Object& object, float to, float duration);
    static Tween ScaleY(Object& object, float to, float duration);
    /// Local degrees, by the way of the numbers: 0 to 720 turns twice.
    static Tween Rotate(Object& object, float toDegrees, float duration);
    static Tween Fade(Renderer& renderer, float toAlpha, float duration);
    static Tween Tint(Renderer& renderer, Color to, float duration);
    /// A fading jitter around the place, that ends where it began.
    static Tween Shake(Object& object, float duration, Vec3 strength, int vibrato = 10);
    /// Grows and swings back, and ends where it began.
    static Tween PunchScale(Object& object, Vec3 push, float duration, int vibrato = 10, float elasticity = 1);

    /// Any value of a component or object, read and written by functions without captures.
    template <class T, class Value>
    static Tween To(T& target, Value (*get)(T&), void (*set)(T&, Value), std::type_identity_t<Value> to,
                    float duration);
    /// A number handed to a function. The function holds `Ref`s, never plain pointers.
    static Tween Number(float from, float to, float duration, std::function<void(float)> apply,
                        Managed* target = nullptr);
    /// Calls the function after seconds of game time.
    static Tween After(float seconds, std::function<void()> callback, Managed* target = nullptr);

    // How it runs; set before it begins.
    Tween& SetEase(Ease ease, float overshoot = DefaultOvershoot);
    Tween& SetEase(std::function<float(float)> curve);
    Tween& SetDelay(float seconds);
    /// -1: for ever.
    Tween& SetLoops(int count, Loop loop = Loop::Restart);
    /// The target value counts from the start value.
    Tween& SetRelative();
    /// Starts at the given value, which is applied at once, and goes to the current one.
    Tween& From();
    Tween& SetTimeScale(float scale);
    /// Follows real frame time even when the game's time is scaled.
    Tween& SetUnscaled();
    /// Who it belongs to: it ends with them, and is found by them. The target is the owner where none is set.
    Tween& SetOwner(Managed& owner);

    Tween& OnComplete(std::function<void()> callback);
    /// At its end, whether complete or killed.
    Tween& OnKill(std::function<void()> callback);

    /// Goes on from a time in seconds, without the delay; callbacks on the way do not fire.
    void Goto(float seconds);
    void Kill(bool complete = false);

    /// False once it has ended or was killed, and for an empty handle.
    bool IsActive() const;
    /// Of all rounds; infinite for endless ones.
    float Duration() const;
    explicit operator bool() const { return IsActive(); }

    /// Done when it completes or is killed.
    CompletionRef Ended() const;

    /// All tweens whose target or owner this is.
    static void KillAll(Managed& targetOrOwner, bool complete = false);

protected:
    friend class Sequence;
    std::shared_ptr<TweenNode> node;
};

/// Tweens and callbacks on one time line. Callbacks of its own fire on the way forward only.
class Sequence : public Tween {
public:
    Sequence();
    /// Belongs to that component or object and ends with it.
    explicit Sequence(Managed& owner);

    /// After everything so far.
    Sequence& Append(Tween tween);
    /// Together with the last one appended.
    Sequence& Join(Tween tween);
    Sequence& Insert(float seconds, Tween tween);
    Sequence& AppendInterval(float seconds);
    Sequence& Call(std::function<void()> callback);
    Sequence& Call(float atSeconds, std::function<void()> callback);
};

}  // namespace engine

#include "engine/tween/TweenNode.h"
