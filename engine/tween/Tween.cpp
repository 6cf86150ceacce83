/*
 * Makes tweens and gives them their settings. Most factories pass a getter and a setter to To;
 * paths, shakes, punches and plain numbers have nodes of their own, which Start hands to the
 * shared TweenRunner. The handle only points to its node, so a setting made through one copy holds
 * for all. Settings on an empty handle do nothing, which lets calls be chained without a check.
 * Ending a tween goes through the runner.
 */
#include "engine/tween/Tween.h"

#include <algorithm>
#include <cmath>
#include <numbers>

#include "engine/core/Clock.h"
#include "engine/core/Guarded.h"
#include "engine/drawing/Renderer.h"
#include "engine/tween/TweenNode.h"

namespace engine {

namespace {

// The target may be null, as for a plain Number; such a tween is bound to nobody until SetOwner is
// called.
Tween Start(std::shared_ptr<TweenNode> node, Managed* target, float duration)
{
    return Tween(TweenRunner::Instance().Add(std::move(node), target, duration));
}

class NumberNode : public TweenNode {
public:
    NumberNode(float from, float to, std::function<void(float)> apply) : from(from), to(to), apply(std::move(apply)) {}

protected:
    void Apply(float eased, int round, bool) override
    {
        // Incremental rounds add whole spans: round 1 at eased 0.5 gives the fraction 1.5, half a
        // span beyond `to`. The function may be empty, as After passes none, and calling an empty
        // one would throw.
        if (apply) apply(Lerp(from, to, loopKind == Loop::Incremental ? eased + float(round) : eased));
    }
    void Forget() override
    {
        TweenNode::Forget();
        // Lets go of what the function captured, which may include a handle to this very tween.
        apply = nullptr;
    }

private:
    float from, to;
    std::function<void(float)> apply;
};

// Runs a smooth curve that passes through each point. Each stretch between two points takes the
// same share of the eased time, however long it is, so unevenly spaced points change the speed.
class PathNode : public TweenNode {
public:
    PathNode(Object& object, std::vector<Vec3> way) : object(&object), points(std::move(way))
    {
        points.insert(points.begin(), Vec3());  // for the object's own place
    }

protected:
    // Read only now, so that a path later in a sequence starts from where the steps before it left
    // the object.
    void Begin() override { points.front() = object->Position(); }
    void Apply(float eased, int, bool) override
    {
        int last = int(points.size()) - 1;
        float place = eased * float(last);
        // Three given points make three stretches; eased 0.5 is place 1.5, the middle of the
        // second. The upper bound keeps eased 1 on the last stretch with t = 1, exactly at its
        // end, and an ease that overshoots runs on past it. The inner max keeps the bounds in
        // order when no points were given.
        int i = std::clamp(int(std::floor(place)), 0, std::max(0, last - 1));
        float t = place - float(i);
        // Beyond either end the end point is used again, as the curve needs a neighbour on both
        // sides.
        auto at = [&](int index) { return points[std::clamp(index, 0, last)]; };
        Vec3 a = at(i - 1), b = at(i), c = at(i + 1), d = at(i + 2);
        object->SetPosition(
            (b * 2 + (c - a) * t + (a * 2 - b * 5 + c * 4 - d) * (t * t) + (b * 3 - a - c * 3 + d) * (t * t * t)) *
            0.5f);
    }

private:
    Object* object;
    std::vector<Vec3> points;
};

/// Moves away from where the object stands and ends there again: x and y of the place, the scale, or the rotation (x).
class OffsetNode : public TweenNode {
public:
    enum class Of { Place, Scale };
    OffsetNode(Object& object, Of what, std::function<Vec3(float)> offset)
        : object(&object), what(what), offset(std::move(offset))
    {
        // The offsets fade out by themselves, so time has to reach them unbent.
        ease = Ease::Linear;
    }

protected:
    void Begin() override { rest = what == Of::Place ? object->LocalPosition() : object->LocalScale(); }
    void Apply(float eased, int, bool) override
    {
        // The end sets the remembered value itself, so no rounding is left over after many shakes.
        Vec3 now = eased >= 1 ? rest : rest + offset(eased);
        what == Of::Place ? object->SetLocalPosition(now) : object->SetLocalScale(now);
    }

private:
    Object* object;
    Of what;
    std::function<Vec3(float)> offset;
    Vec3 rest;
};

// The way leads straight from corner to corner, and the corners follow from their index alone, so
// equal arguments give the same shake. `vibrato` is corners per second: 10 over 0.5 seconds makes
// 5 steps, and t = 0.5 lies halfway between corners 2 and 3 at half strength. Corner 0 is zero, so
// it starts without a jump. The z of the strength is not used.
std::function<Vec3(float)> Jitter(Vec3 strength, float duration, int vibrato)
{
    return [=](float t) {
        constexpr float GoldenAngle = 2.39996f;
        float steps = std::max(1.f, vibrato * std::max(duration, 0.1f)), place = t * steps;
        auto corner = [&](float index) {
            float angle = index * GoldenAngle + (int(index) % 2 ? std::numbers::pi_v<float> : 0);
            return index <= 0 ? Vec3{} : Vec3{strength.x * std::cos(angle), strength.y * std::sin(angle), 0};
        };
        float index = std::floor(place);
        return Lerp(corner(index), corner(index + 1), place - index) * (1 - t);
    };
}

// `vibrato` counts half waves per second: 10 over 0.3 seconds gives three, which go out, back and
// out again while fading. The elasticity scales only the swings against the push, so 0 leaves them
// out.
std::function<Vec3(float)> Spring(Vec3 push, float duration, int vibrato, float elasticity)
{
    return [=](float t) {
        float swings = std::max(1.f, vibrato * std::max(duration, 0.1f));
        float wave = std::sin(t * swings * std::numbers::pi_v<float>);
        return push * (wave * (wave < 0 ? elasticity : 1) * (1 - t));
    };
}

}  // namespace

Tween Tween::Move(Object& object, Vec3 to, float duration)
{
    return To<Object, Vec3>(
        object, [](Object& o) { return o.Position(); }, [](Object& o, Vec3 v) { o.SetPosition(v); }, to, duration);
}

// The setter reads the other coordinates anew at each step, so MoveX and MoveY can run on one
// object together. The same holds for the local moves and the scales by axis.
Tween Tween::MoveX(Object& object, float to, float duration)
{
    return To<Object, float>(
        object, [](Object& o) { return o.Position().x; },
        [](Object& o, float x) { o.SetPosition({x, o.Position().y, o.Position().z}); }, to, duration);
}

Tween Tween::MoveY(Object& object, float to, float duration)
{
    return To<Object, float>(
        object, [](Object& o) { return o.Position().y; },
        [](Object& o, float y) { o.SetPosition({o.Position().x, y, o.Position().z}); }, to, duration);
}

Tween Tween::LocalMove(Object& object, Vec3 to, float duration)
{
    return To<Object, Vec3>(
        object, [](Object& o) { return o.LocalPosition(); }, [](Object& o, Vec3 v) { o.SetLocalPosition(v); }, to,
        duration);
}

Tween Tween::LocalMoveX(Object& object, float to, float duration)
{
    return To<Object, float>(
        object, [](Object& o) { return o.LocalPosition().x; },
        [](Object& o, float x) { o.SetLocalPosition({x, o.LocalPosition().y, o.LocalPosition().z}); }, to, duration);
}

Tween Tween::LocalMoveY(Object& object, float to, float duration)
{
    return To<Object, float>(
        object, [](Object& o) { return o.LocalPosition().y; },
        [](Object& o, float y) { o.SetLocalPosition({o.LocalPosition().x, y, o.LocalPosition().z}); }, to, duration);
}

Tween Tween::Path(Object& object, std::vector<Vec3> points, float duration)
{
    return Start(std::make_shared<PathNode>(object, std::move(points)), &object, duration);
}

Tween Tween::Scale(Object& object, Vec3 to, float duration)
{
    return To<Object, Vec3>(
        object, [](Object& o) { return o.LocalScale(); }, [](Object& o, Vec3 v) { o.SetLocalScale(v); }, to, duration);
}

Tween Tween::ScaleX(Object& object, float to, float duration)
{
    return To<Object, float>(
        object, [](Object& o) { return o.LocalScale().x; },
        [](Object& o, float x) { o.SetLocalScale({x, o.LocalScale().y, o.LocalScale().z}); }, to, duration);
}

Tween Tween::ScaleY(Object& object, float to, float duration)
{
    return To<Object, float>(
        object, [](Object& o) { return o.LocalScale().y; },
        [](Object& o, float y) { o.SetLocalScale({o.LocalScale().x, y, o.LocalScale().z}); }, to, duration);
}

// Going from 350 to 10 turns back by 340 degrees, not on by 20.
Tween Tween::Rotate(Object& object, float toDegrees, float duration)
{
    return To<Object, float>(
        object, [](Object& o) { return o.LocalRotation(); }, [](Object& o, float r) { o.SetLocalRotation(r); },
        toDegrees, duration);
}

Tween Tween::Fade(Renderer& renderer, float toAlpha, float duration)
{
    return To<Renderer, float>(
        renderer, [](Renderer& r) { return r.color.a; }, [](Renderer& r, float a) { r.color.a = a; }, toAlpha,
        duration);
}

// Writes all four channels, alpha included, so beside a Fade on the same renderer the later write
// of a frame wins.
Tween Tween::Tint(Renderer& renderer, Color to, float duration)
{
    // Stands in for Color as the value type of To and brings a sum and a product by a number.
    // Neither clamps.
    struct Rgba : Color {
        Rgba operator+(Rgba o) const { return {{r + o.r, g + o.g, b + o.b, a + o.a}}; }
        Rgba operator*(float f) const { return {{r * f, g * f, b * f, a * f}}; }
    };
    return To<Renderer, Rgba>(
        renderer, [](Renderer& r) { return Rgba{r.color}; }, [](Renderer& r, Rgba c) { r.color = c; }, Rgba{to},
        duration);
}

Tween Tween::Shake(Object& object, float duration, Vec3 strength, int vibrato)
{
    // The duration goes in twice: Jitter needs it for the number of corners, the runner for the
    // time. PunchScale does the same.
    return Start(std::make_shared<OffsetNode>(object, OffsetNode::Of::Place, Jitter(strength, duration, vibrato)),
                 &object, duration);
}

Tween Tween::PunchScale(Object& object, Vec3 push, float duration, int vibrato, float elasticity)
{
    return Start(
        std::make_shared<OffsetNode>(object, OffsetNode::Of::Scale, Spring(push, duration, vibrato, elasticity)),
        &object, duration);
}

Tween Tween::Number(float from, float to, float duration, std::function<void(float)> apply, Managed* target)
{
    return Start(std::make_shared<NumberNode>(from, to, std::move(apply)), target, duration);
}

// A Number without a function, used only for its time. The callback takes the place of OnComplete,
// so calling OnComplete on the result replaces it.
Tween Tween::After(float seconds, std::function<void()> callback, Managed* target)
{
    return Number(0, 1, seconds, {}, target).OnComplete(std::move(callback));
}

Tween& Tween::SetEase(Ease ease, float overshoot)
{
    if (node) {
        node->ease = ease;
        node->overshoot = overshoot;
        // The other SetEase leaves the named ease in place, so an earlier curve is dropped here to
        // let this call count.
        node->curve = nullptr;
    }
    return *this;
}

Tween& Tween::SetEase(std::function<float(float)> curve)
{
    if (node) node->curve = std::move(curve);
    return *this;
}

Tween& Tween::SetDelay(float seconds)
{
    if (node) node->delay = std::max(0.f, seconds);
    return *this;
}

Tween& Tween::SetLoops(int count, Loop loop)
{
    if (node) {
        // A count of 0 plays once. Sequences treat any negative count as endless, not just -1.
        node->loops = count == 0 ? 1 : count;
        node->loopKind = loop;
    }
    return *this;
}

Tween& Tween::SetRelative()
{
    if (node) node->relative = true;
    return *this;
}

Tween& Tween::From()
{
    // Acts at once and not when the tween begins, so the target must still exist.
    if (node && !node->TargetGone()) node->ApplyFrom();
    return *this;
}

Tween& Tween::SetTimeScale(float scale)
{
    // Must not be 0 for a tween in a sequence, which divides by it to get the length on its line.
    if (node) node->timeScale = scale;
    return *this;
}

Tween& Tween::SetUnscaled()
{
    if (node) node->unscaled = true;
    return *this;
}

Tween& Tween::SetOwner(Managed& owner)
{
    if (node) node->SetOwner(owner);
    return *this;
}

Tween& Tween::OnComplete(std::function<void()> callback)
{
    // There is one slot, so a second call replaces the first; OnKill works alike.
    if (node) node->onComplete = std::move(callback);
    return *this;
}

Tween& Tween::OnKill(std::function<void()> callback)
{
    if (node) node->onKill = std::move(callback);
    return *this;
}

void Tween::Goto(float seconds)
{
    if (!node || node->killed) return;
    // With a delay of 1, Goto(2) means 3 on the node's own clock, which includes the delay. A time
    // past the end stops at the end.
    Guarded("tween", [&] { node->Advance(std::min(node->delay + seconds, node->Total()), false); });
}

void Tween::Kill(bool complete)
{
    if (node) TweenRunner::Instance().End(*node, complete);
}

bool Tween::IsActive() const
{
    // The target can be gone before the runner has ended the tween, so both are asked.
    return node && !node->killed && !node->TargetGone();
}

float Tween::Duration() const
{
    // In the tween's own seconds, without the time scale: a delay of 1 and two rounds of 2 give 4.
    return node ? float(node->Total() - (node->loops < 0 ? 0 : node->delay)) : 0;
}

CompletionRef Tween::Ended() const
{
    return node ? node->ended : nullptr;
}

void Tween::KillAll(Managed& thing, bool complete)
{
    auto& nodes = TweenRunner::Instance().nodes;
    // The count is taken once, so tweens that callbacks add during the loop are spared; the second
    // test covers a list that shrinks. Nested tweens are passed over, as a sequence ends its own.
    // The copied pointer keeps the node alive while End runs, even if the list moves.
    for (std::size_t i = 0, count = nodes.size(); i < count && i < nodes.size(); ++i)
        if (!nodes[i]->nested && !nodes[i]->killed && nodes[i]->BelongsTo(thing)) {
            auto node = nodes[i];  // callbacks may add others
            TweenRunner::Instance().End(*node, complete);
        }
}

}  // namespace engine
