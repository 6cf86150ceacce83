/*
 * Plays tweens and callbacks from one sorted list of steps. The Sequence methods fill the list and
 * lengthen the line; Apply turns the eased fraction into a place on it, and MoveTo brings the
 * steps there, stopping at each callback on the way forward. The field `at` remembers the last
 * place, which decides direction and which callbacks are due. Going back and rewinding visit the
 * steps last first, so that values changed by several steps return to the earliest start.
 */
#include <algorithm>
#include <cmath>

#include "engine/core/Guarded.h"
#include "engine/tween/TweenNode.h"

namespace engine {

/// A time line. Its steps are kept in the order of their start, so that each reads its start values after those before.
class SequenceNode : public TweenNode {
public:
    struct Step {
        double start;
        std::shared_ptr<TweenNode> tween;  // null for a callback
        std::function<void()> callback;
    };

    // The eased fraction times the duration is the place on the line, so another ease would play
    // all steps at uneven speed.
    SequenceNode() { ease = Ease::Linear; }

    /// On the line, with all rounds; an endless one counts once.
    static double Length(const TweenNode& tween)
    {
        return (tween.loops < 0 ? tween.delay + tween.duration : tween.Total()) / tween.timeScale;
    }

    // The length is measured here, so delay, loops and time scale of a tween must be set before it
    // is put in. It is also read before an endless count is replaced, or the line would last for
    // about a billion rounds.
    void Insert(double start, std::shared_ptr<TweenNode> tween, std::function<void()> callback = {})
    {
        double end = start;
        if (tween) {
            end += Length(*tween);
            if (tween->loops < 0) tween->loops = std::numeric_limits<int>::max() / 2;  // ends with the sequence
            tween->nested = true;
        }
        Step step{start, std::move(tween), std::move(callback)};
        // Steps with the same start stay in the order they were added.
        auto place = std::upper_bound(steps.begin(), steps.end(), start,
                                      [](double at, const Step& other) { return at < other.start; });
        steps.insert(place, std::move(step));
        duration = std::max(duration, end);
    }

    double NextCallback(double after) const override
    {
        double own = TweenNode::NextCallback(after);
        if (duration <= 0) return own;
        // Finds the round and the place in it: with delay 1, duration 2 and `after` 5.5, local is
        // 4.5, the round is 2 and the place 0.5. A callback at 1.5 is then reported as 6.5. The
        // small addend absorbs rounding just below a round's end.
        double local = after - delay, round = std::max(0., std::floor((local + 1e-6) / duration));
        double next = NextStepCallback(local - round * duration);
        return std::min(own, next == Never ? Never : delay + round * duration + next);
    }

    // Start of the last appended tween or interval, where Join puts its tween.
    double lastAppended = 0;

protected:
    void Apply(float eased, int, bool callbacks) override
    {
        double to = eased * duration;
        // Goes from callback to callback, so that each finds the other steps at its own time and
        // not at the end of a long frame. From 0.4 to 1 with a callback at 0.7, the line stops at
        // 0.7 first. A callback may kill the sequence, hence the checks.
        if (callbacks && to > at)
            for (double next; (next = NextStepCallback(at)) <= to && !killed;)
                MoveTo(next, true);
        if (!killed) MoveTo(to, callbacks);
    }
    void NextRound() override
    {
        // The way back moves the steps itself, so they keep their state and `at` its place.
        if (loopKind == Loop::BackAndForth) return;
        if (loopKind == Loop::Restart)
            for (auto step = steps.rbegin(); step != steps.rend(); ++step)
                if (step->tween) step->tween->Rewind();
        // Values are left where they are; the tweens only count as not begun, so each reads its
        // start value anew.
        if (loopKind == Loop::Incremental)
            for (Step& step : steps)
                if (step.tween) step.tween->begun = step.tween->complete = false, step.tween->time = 0;
        at = -1;
    }
    // Goes by index, since callbacks run on the way may change the list.
    void EndInner() override
    {
        for (std::size_t i = 0; i < steps.size(); ++i)
            if (steps[i].tween) TweenRunner::Instance().End(*steps[i].tween, false);
    }
    void Forget() override
    {
        TweenNode::Forget();
        // The list is emptied first, so nothing called from here finds the steps again. A callback
        // holding a handle to this sequence would otherwise keep its node alive.
        for (Step& step : std::exchange(steps, {}))
            if (step.tween) step.tween->Forget();
    }
    void PutBack() override
    {
        for (auto step = steps.rbegin(); step != steps.rend(); ++step)
            if (step->tween) step->tween->Rewind();
        at = -1;
    }

private:
    double NextStepCallback(double after) const
    {
        double next = Never;
        for (const Step& step : steps) {
            if (step.callback && step.start > after) next = std::min(next, step.start);
            if (step.tween && !step.tween->killed) {
                // Asks in the tween's own time: for a start of 2, time scale 2 and `after` 3 it
                // passes 2, and an answer of 3 becomes 3.5 on the line.
                double inside = step.tween->NextCallback((after - step.start) * step.tween->timeScale);
                if (inside != Never) next = std::min(next, step.start + inside / step.tween->timeScale);
            }
        }
        // Rounding on the way there and back may give `after` itself, which would hold the loop in
        // Apply at one place.
        return next > after ? next : Never;
    }

    void MoveTo(double to, bool callbacks)
    {
        // Set before any step moves, because MoveStep reads the new place from `at`.
        double from = std::exchange(at, to);
        if (to < from) {  // the last one first, so that the start values of the first one stand at the end
            for (auto step = steps.rbegin(); step != steps.rend() && !killed; ++step)
                if (step->tween && step->tween->begun && to < step->start + Length(*step->tween))
                    MoveStep(*step, callbacks);
            return;
        }
        for (std::size_t i = 0; i < steps.size() && !killed; ++i) {
            if (steps[i].tween) {
                if (to >= steps[i].start && !steps[i].tween->complete) MoveStep(steps[i], callbacks);
            } else if (callbacks && steps[i].start > from && steps[i].start <= to) {
                // A copy, because the callback may end the sequence and so empty the list that
                // holds it.
                auto callback = steps[i].callback;
                Guarded("sequence's callback", callback);
            }
        }
    }

    void MoveStep(Step& step, bool callbacks)
    {
        TweenNode& tween = *step.tween;
        tween.Advance(std::clamp((at - step.start) * tween.timeScale, 0., tween.Total()), callbacks);
    }

    std::vector<Step> steps;
    // Starts before the line, so that a callback at 0 still lies ahead.
    double at = -1;
};

namespace {

// The cast is unchecked: it relies on the constructor of Sequence having put a SequenceNode here.
// A moved-from Sequence has no node and must not be used.
SequenceNode& Line(const std::shared_ptr<TweenNode>& node)
{
    return static_cast<SequenceNode&>(*node);
}

}  // namespace

Sequence::Sequence() : Tween(TweenRunner::Instance().Add(std::make_shared<SequenceNode>(), nullptr, 0)) {}

Sequence::Sequence(Managed& owner) : Sequence()
{
    SetOwner(owner);
}

Sequence& Sequence::Append(Tween tween)
{
    if (!tween.node) return *this;
    SequenceNode& line = Line(node);
    // Noted before Insert moves the end. After tweens of 1 and 2 seconds it is 1, so a Join starts
    // with the second.
    line.lastAppended = line.duration;
    line.Insert(line.duration, tween.node);
    return *this;
}

Sequence& Sequence::Join(Tween tween)
{
    return Insert(float(Line(node).lastAppended), std::move(tween));
}

Sequence& Sequence::Insert(float seconds, Tween tween)
{
    if (tween.node) Line(node).Insert(seconds, tween.node);
    return *this;
}

Sequence& Sequence::AppendInterval(float seconds)
{
    SequenceNode& line = Line(node);
    // A Join after an interval therefore starts together with the pause, not behind it.
    line.lastAppended = line.duration;
    line.duration += seconds;
    return *this;
}

Sequence& Sequence::Call(std::function<void()> callback)
{
    // Leaves lastAppended alone, so a Join after it still goes with the last appended tween or
    // interval.
    return Call(float(node->duration), std::move(callback));
}

Sequence& Sequence::Call(float atSeconds, std::function<void()> callback)
{
    Line(node).Insert(atSeconds, nullptr, std::move(callback));
    return *this;
}

}  // namespace engine
