#pragma once
#include <limits>
#include <vector>

#include "engine/tween/Tween.h"

namespace engine {

/// What a tween does, behind its handle. Derived nodes say how a fraction of a round is applied.
class TweenNode {
public:
    virtual ~TweenNode() = default;

    static constexpr double Never = std::numeric_limits<double>::infinity();

    /// Moves to a time counted from its start, delay included. Callbacks that lie between fire in time order.
    void Advance(double to, bool callbacks = true);
    /// The earliest time after `after` at which a callback is due.
    virtual double NextCallback(double after) const;
    /// To its end, with the callbacks on the way.
    void Complete();
    /// Back before its beginning, with what it changed put back.
    void Rewind();
    double Total() const { return loops < 0 ? Never : delay + duration * loops; }
    /// True as well when what the target or the owner did was ended since.
    bool TargetGone() const;
    void SetTarget(Managed& thing);
    void SetOwner(Managed& thing);
    bool BelongsTo(const Managed& thing) const;
    /// By itself, with the frame.
    bool Moves() const { return !nested && !killed; }

    double duration = 0, delay = 0, time = 0;
    double step = 0, owed = 0;  // by how much this frame moves it, and what of that is still to come
    double timeScale = 1;
    int loops = 1;
    Loop loopKind = Loop::Restart;
    Ease ease = DefaultEase;
    float overshoot = DefaultOvershoot;
    std::function<float(float)> curve;
    std::function<void()> onComplete, onKill;
    Kept<Managed> target, owner;
    unsigned targetActivity = 0, ownerActivity = 0;
    CompletionRef ended = MakeCompletion();
    int createdIn = 0;  // frame
    bool begun = false, complete = false, completing = false, killed = false, unscaled = false, nested = false,
         relative = false, fromGiven = false;

protected:
    friend class Tween;
    friend class TweenRunner;
    friend class SequenceNode;
    /// Reads the start values.
    virtual void Begin() {}
    /// Shows the place in a round: the eased fraction, which round, and the times between which callbacks fire.
    virtual void Apply(float eased, int round, bool callbacks) = 0;
    /// A new round of a time line starts from its beginning.
    virtual void NextRound() {}
    virtual void PutBack() { Apply(0, 0, false); }
    virtual void ApplyFrom() {}
    /// It has ended: so do those inside it.
    virtual void EndInner() {}
    /// Lets go of all that it remembers, which may itself remember this tween.
    virtual void Forget();
};

/// Changes one value of a target.
template <class T, class Value>
class ValueNode : public TweenNode {
public:
    ValueNode(T& target, Value (*get)(T&), void (*set)(T&, Value), Value to) : on(&target), get(get), set(set), to(to)
    {
    }

protected:
    void Begin() override
    {
        if (fromGiven) return;
        start = get(*on);
        change = relative ? to : to + start * -1.f;
    }
    void Apply(float eased, int round, bool) override
    {
        set(*on, start + change * (loopKind == Loop::Incremental ? eased + float(round) : eased));
    }
    void ApplyFrom() override
    {
        Value current = get(*on);
        start = relative ? current + to : to;
        change = current + start * -1.f;
        fromGiven = true;
        set(*on, start);
    }

private:
    T* on;  // alive as long as `target` says so
    Value (*get)(T&);
    void (*set)(T&, Value);
    Value to, start{}, change{};
};

/// Runs all tweens. The frame loop calls it.
class TweenRunner {
public:
    static TweenRunner& Instance();

    std::shared_ptr<TweenNode> Add(std::shared_ptr<TweenNode> node, Managed* target, float duration);
    void Update(float delta, float unscaledDelta);
    void End(TweenNode& node, bool complete);
    /// Ends those whose target or owner is gone.
    void EndGone();
    int Count() const { return int(nodes.size()); }
    void Reset();

private:
    friend class Tween;
    void MoveToCallbacks(std::size_t count);
    void Move(TweenNode& node, double by);
    std::vector<std::shared_ptr<TweenNode>> nodes;
};

template <class T, class Value>
Tween Tween::To(T& target, Value (*get)(T&), void (*set)(T&, Value), std::type_identity_t<Value> to, float duration)
{
    return Tween(
        TweenRunner::Instance().Add(std::make_shared<ValueNode<T, Value>>(target, get, set, to), &target, duration));
}

}  // namespace engine
