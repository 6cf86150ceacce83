/*
 * Moves tweens through their delay, rounds and end, and steps the list of them with the frame.
 * Update notes what each node owes for the frame; in a long frame MoveToCallbacks first spends
 * part of that callback by callback, then each node is moved by the rest. Callbacks may add or end
 * tweens on the way, so End only marks a node as killed, and the sweep at the end of Update takes
 * it out of the list.
 */
#include "engine/tween/TweenNode.h"

#include <algorithm>
#include <cmath>

#include "engine/core/Clock.h"
#include "engine/core/Guarded.h"

namespace engine {

namespace {

void Fire(const std::function<void()>& callback)
{
    if (!callback) return;
    auto copy = callback;  // the callback may replace or end its own tween
    Guarded("tween's callback", copy);
}

constexpr double Tolerance = 1e-6;

}  // namespace

bool TweenNode::TargetGone() const
{
    // An activity number other than the one noted by SetTarget or SetOwner counts as gone, even
    // while the thing is alive. A target or owner that was not set does not count.
    auto gone = [](const Kept<Managed>& thing, unsigned activity) {
        return thing && (!thing->IsAlive() || thing->Activity() != activity);
    };
    return gone(target, targetActivity) || gone(owner, ownerActivity);
}

void TweenNode::SetTarget(Managed& thing)
{
    target = thing;
    targetActivity = thing.Activity();
}

void TweenNode::SetOwner(Managed& thing)
{
    owner = thing;
    ownerActivity = thing.Activity();
}

bool TweenNode::BelongsTo(const Managed& thing) const
{
    return target.Get() == &thing || owner.Get() == &thing;
}

double TweenNode::NextCallback(double after) const
{
    double next = Never;
    auto consider = [&](double at) {
        // A callback at `after` itself has been reached and isn't found again. For a tween not yet
        // begun MoveToCallbacks passes -1, so that one at time 0 still counts.
        if (at > after + Tolerance) next = std::min(next, at);
    };
    if (onComplete && !complete) consider(Total());
    return next;
}

void TweenNode::Advance(double to, bool callbacks)
{
    if (killed || TargetGone()) return;
    double from = time;
    time = to;
    if (to + Tolerance < delay) {
        if (begun) Rewind();
        return;
    }
    if (!begun) {
        begun = true;
        Begin();
    }
    double length = duration * (loops < 0 ? 1 : loops), active = std::max(0., to - delay);
    bool atEnd = loops >= 0 && active + Tolerance >= length;
    // With a duration of 2 and 3 loops, 6 seconds would give round 3; the limit keeps it in round
    // 2, the last.
    auto roundAt = [&](double at) {
        if (duration <= 0) return loops < 0 ? 0 : loops - 1;
        int round = int((at + Tolerance) / duration);
        return loops < 0 ? round : std::min(round, loops - 1);
    };
    int round = roundAt(active), before = roundAt(std::max(0., from - delay));
    double inRound = duration <= 0 || atEnd ? duration : std::max(0., active - round * duration);
    // Rounds left behind in one step are each shown at their end: from 0.5 to 2.5 with a duration
    // of 1, rounds 0 and 1 are finished before round 2 is shown at 0.5. When going back and forth,
    // an odd round ends at 0.
    for (; before < round; ++before) {
        Apply(loopKind == Loop::BackAndForth && before % 2 ? 0 : 1, before, callbacks);
        if (killed) return;
        NextRound();
    }
    float fraction = duration <= 0 ? 1 : float(std::min(1., inRound / duration));
    if (loopKind == Loop::BackAndForth && round % 2) fraction = 1 - fraction;
    Apply(curve ? curve(fraction) : Evaluate(ease, fraction, overshoot), round, callbacks);
    if (atEnd && !complete && !killed) {
        // Set before the callback, so that a call of Complete from there returns at once.
        complete = true;
        if (callbacks) Fire(onComplete);
        ended->Finish();
    } else if (!atEnd) {
        complete = false;
    }
}

void TweenNode::Complete()
{
    if (complete || completing || killed || loops < 0 || TargetGone()) return;
    completing = true;
    Guarded("tween", [&] { Advance(Total()); });
    completing = false;
}

void TweenNode::Rewind()
{
    if (begun && !TargetGone()) PutBack();
    begun = complete = false;
    time = 0;
    if (ended->IsDone()) ended = MakeCompletion();
}

void TweenNode::Forget()
{
    target = owner = nullptr;
    curve = nullptr;
    onComplete = onKill = nullptr;
}

TweenRunner& TweenRunner::Instance()
{
    static auto* runner = [] {
        auto* first = new TweenRunner;
        Object::activityEnded.Listen([first] { first->EndGone(); });
        return first;
    }();
    return *runner;
}

std::shared_ptr<TweenNode> TweenRunner::Add(std::shared_ptr<TweenNode> node, Managed* target, float duration)
{
    node->duration = std::max(0.f, duration);
    node->createdIn = Clock::Frame();
    if (target) node->SetTarget(*target);
    nodes.push_back(node);
    return node;
}

void TweenRunner::Move(TweenNode& node, double by)
{
    node.owed -= by;
    if (!Guarded("tween", [&] { node.Advance(node.time + by); })) End(node, false);
    if (node.complete) End(node, false);
}

/// Brings every tween to the last callback before the end of the frame, in the order in which they are due.
void TweenRunner::MoveToCallbacks(std::size_t count)
{
    for (;;) {
        std::shared_ptr<TweenNode> first;
        double earliest = 1, by = 0;  // in parts of the frame; in the tween's own seconds
        for (std::size_t i = 0; i < count; ++i) {
            TweenNode& node = *nodes[i];
            if (!node.Moves() || node.owed <= 0 || node.TargetGone()) continue;
            double wait = node.NextCallback(node.begun ? node.time : -1) - node.time;
            // With a step of 0.1, all of it owed, and a wait of 0.025, this is 1 - 0.075 / 0.1 =
            // 0.25, a quarter into the frame. As parts of the frame, tweens of different time
            // scales can be compared. A callback at or after the frame's end, or none at all,
            // gives 1 or more and is passed over.
            double at = 1 - (node.owed - wait) / node.step;
            if (at >= earliest) continue;
            first = nodes[i];
            earliest = at;
            by = wait;
        }
        if (!first) return;
        Move(*first, by);
    }
}

void TweenRunner::Update(float delta, float unscaledDelta)
{
    constexpr float LongFrame = 1 / 50.f;
    // Tweens added by callbacks lie beyond this count and wait for the next Update.
    std::size_t count = nodes.size();
    for (std::size_t i = 0; i < count; ++i) {
        TweenNode& node = *nodes[i];
        node.step = node.createdIn == Clock::Frame() ? 0 : (node.unscaled ? unscaledDelta : delta) * node.timeScale;
        node.owed = node.step;
    }
    if (std::max(delta, unscaledDelta) > LongFrame) MoveToCallbacks(count);
    for (std::size_t i = 0; i < count; ++i) {
        // A copy, as a callback that adds a tween can make the vector move its elements.
        auto node = nodes[i];
        if (!node->nested && !node->killed && node->TargetGone()) End(*node, false);
        if (node->Moves()) Move(*node, node->owed);
    }
    std::erase_if(nodes, [](const auto& node) {
        if (node->killed) node->Forget();
        return node->nested || node->killed;
    });
}

void TweenRunner::End(TweenNode& node, bool complete)
{
    if (node.killed) return;
    if (complete && node.completing) return;  // asked again by a callback on the way
    if (complete) node.Complete();
    // Complete runs callbacks that may have ended the node already; onKill must not fire a second
    // time then.
    if (std::exchange(node.killed, true)) return;
    node.EndInner();
    Fire(node.onKill);
    node.ended->Finish();
}

void TweenRunner::EndGone()
{
    for (std::size_t i = 0; i < nodes.size(); ++i)
        if (auto node = nodes[i]; !node->nested && !node->killed && node->TargetGone()) End(*node, false);
}

void TweenRunner::Reset()
{
    // The list is emptied first, so what is added meanwhile goes into the new one.
    for (auto& node : std::exchange(nodes, {})) {
        node->onKill = nullptr;
        End(*node, false);
        node->Forget();
    }
}

}  // namespace engine
