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
    return (hasTarget && !target->IsAlive()) || (hasOwner && !owner->IsAlive());
}

bool TweenNode::BelongsTo(const Managed& thing) const
{
    return target.Get() == &thing || owner.Get() == &thing;
}

double TweenNode::NextCallback(double after) const
{
    double next = Never;
    auto consider = [&](double at) {
        if (at > after + Tolerance) next = std::min(next, at);
    };
    if (onStart && !begun) consider(delay);
    if (onStep && duration > 0)
        consider(delay + duration * (std::floor((std::max(after - delay, 0.) + Tolerance) / duration) + 1));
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
        if (callbacks) Fire(onStart);
        if (killed) return;
    }
    double length = duration * (loops < 0 ? 1 : loops), active = std::max(0., to - delay);
    bool atEnd = loops >= 0 && active + Tolerance >= length;
    auto roundAt = [&](double at) {
        if (duration <= 0) return loops < 0 ? 0 : loops - 1;
        int round = int((at + Tolerance) / duration);
        return loops < 0 ? round : std::min(round, loops - 1);
    };
    int round = roundAt(active), before = roundAt(std::max(0., from - delay));
    double inRound = duration <= 0 || atEnd ? duration : std::max(0., active - round * duration);
    for (; before < round; ++before) {
        Apply(loopKind == Loop::BackAndForth && before % 2 ? 0 : 1, before, callbacks);
        if (callbacks) Fire(onStep);
        if (killed) return;
        NextRound();
    }
    float fraction = duration <= 0 ? 1 : float(std::min(1., inRound / duration));
    if (loopKind == Loop::BackAndForth && round % 2) fraction = 1 - fraction;
    Apply(curve ? curve(fraction) : Evaluate(ease, fraction, overshoot), round, callbacks);
    if (killed) return;
    if (callbacks) Fire(onUpdate);
    if (atEnd && !complete && !killed) {
        complete = true;
        if (callbacks) {
            Fire(onStep);
            Fire(onComplete);
        }
    } else if (!atEnd) {
        complete = false;
    }
}

void TweenNode::Rewind()
{
    if (begun && !TargetGone()) PutBack();
    begun = complete = false;
    time = 0;
}

TweenRunner& TweenRunner::Instance()
{
    static auto* runner = new TweenRunner;
    return *runner;
}

std::shared_ptr<TweenNode> TweenRunner::Add(std::shared_ptr<TweenNode> node, Managed* target, float duration)
{
    node->duration = std::max(0.f, duration);
    node->createdIn = Clock::Frame();
    node->listed = true;
    if (target) {
        node->target = target;
        node->hasTarget = true;
    }
    nodes.push_back(node);
    return node;
}

void TweenRunner::Update(float delta, float unscaledDelta)
{
    int frame = Clock::Frame();
    for (std::size_t i = 0, count = nodes.size(); i < count; ++i) {
        auto node = nodes[i];
        if (node->nested || node->killed) continue;
        if (node->TargetGone()) {
            End(*node, false);
            continue;
        }
        if (node->paused || (node->complete && node->keepWhenDone)) continue;
        double step = node->createdIn == frame ? 0 : (node->unscaled ? unscaledDelta : delta) * node->timeScale;
        if (!Guarded("tween", [&] { node->Advance(node->time + step); })) End(*node, false);
        if (node->complete && !node->keepWhenDone && !node->killed) End(*node, false);
    }
    std::erase_if(nodes, [](const auto& node) {
        bool gone = node->nested || node->killed;
        if (gone) node->listed = false;
        return gone;
    });
}

void TweenRunner::End(TweenNode& node, bool complete)
{
    if (node.killed) return;
    if (complete && !node.complete && node.loops >= 0 && !node.TargetGone())
        Guarded("tween", [&] { node.Advance(node.Total()); });
    if (std::exchange(node.killed, true)) return;
    Fire(node.onKill);
    node.ended->Finish();
}

void TweenRunner::Reset()
{
    for (auto& node : std::exchange(nodes, {})) {
        node->onKill = nullptr;
        End(*node, false);
    }
}

}  // namespace engine
