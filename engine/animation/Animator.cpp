/*
 * Moves an object and its children along the keyed tracks of a clip and reports the clip's events.
 * Play looks up the children once and shows the first frame; each Update then spends the frame's
 * time, applying the tracks, running the events passed, and looping or going on to the next clip
 * with what is left. An event handler may call Play itself, which the count in `plays` reveals and
 * which ends that Update.
 */
#include "engine/animation/Animator.h"

#include <algorithm>

#include "engine/core/Clock.h"
#include "engine/core/Guarded.h"
#include "engine/drawing/Renderer.h"

namespace engine {

namespace {

// Needs at least one key, which Apply checks, and keys in order of time. Before the first key its
// value holds, after the last key that one's.
float ValueAt(const std::vector<Clip::Key>& keys, float time)
{
    auto after = std::find_if(keys.begin(), keys.end(), [&](const Clip::Key& key) { return key.time > time; });
    if (after == keys.begin()) return after->value;
    const Clip::Key& before = after[-1];
    if (after == keys.end()) return before.value;
    // Keys at 1 and 3 seconds give a share of 0.25 at 1.5, shaped by the later key's ease. The
    // divisor is above zero, because before.time <= time < after->time.
    return Lerp(before.value, after->value, Evaluate(after->ease, (time - before.time) / (after->time - before.time)));
}

void Set(Object& object, Clip::Property property, float value)
{
    // The setters take all three parts, so those that a track doesn't move are written back as
    // they are.
    Vec3 place = object.LocalPosition(), scale = object.LocalScale();
    switch (property) {
        case Clip::Property::X:
            return object.SetLocalPosition({value, place.y, place.z});
        case Clip::Property::Y:
            return object.SetLocalPosition({place.x, value, place.z});
        case Clip::Property::Rotation:
            return object.SetLocalRotation(value);
        case Clip::Property::Scale:
            return object.SetLocalScale(value);
        case Clip::Property::ScaleX:
            return object.SetLocalScale({value, scale.y, scale.z});
        case Clip::Property::ScaleY:
            return object.SetLocalScale({scale.x, value, scale.z});
        case Clip::Property::Active:
            // A value eased from 0 to 1 switches the object on once it passes one half; exactly
            // 0.5 is still off.
            return object.SetActive(value > 0.5f);
        case Clip::Property::Alpha:
            if (auto* renderer = object.Get<Renderer>()) renderer->SetAlpha(value);
    }
}

}  // namespace

void Animator::Play(const std::string& name)
{
    auto found = clips.find(name);
    if (found == clips.end()) {
        Log::WarnOnce(GetObject().Name() + " has no animation " + name);
        return;
    }
    // Shows a RunEvents that is still under way that its clip was replaced, even by the same one,
    // where the name would tell nothing.
    ++plays;
    current = found->first;
    const Clip& clip = found->second;
    moved.clear();
    for (const Clip::Track& track : clip.tracks) {
        Object* child = track.child.empty() ? &GetObject() : GetObject().FindChild(track.child);
        if (!child) Log::WarnOnce("animation " + name + ": " + GetObject().Name() + " has no child " + track.child);
        // A missing child is kept as null, so that moved[i] still belongs to tracks[i]; Apply
        // passes over it.
        moved.push_back(child);
    }
    time = 0;
    playing = true;
    // Events at 0 don't run here but in the next Update that has time to spend, whose range begins
    // at 0.
    Apply(clip, 0);
}

void Animator::Apply(const Clip& shown, float seconds)
{
    for (size_t i = 0; i < shown.tracks.size() && i < moved.size(); ++i)
        if (Object* object = moved[i].Get(); object && !shown.tracks[i].keys.empty())
            Set(*object, shown.tracks[i].property, ValueAt(shown.tracks[i].keys, seconds));
}

bool Animator::RunEvents(const Clip& of, float from, float to)
{
    const int play = plays;
    std::vector<const Clip::Event*> due;
    // Steps from 0 to 0.5 and 0.5 to 1 share a border: an event at 0.5 runs in the second only.
    // One at 1 runs there too if the clip lasts 1 second, as no later step would reach it.
    for (const Clip::Event& event : of.events)
        if (event.time >= from && (event.time < to || (event.time == to && to >= of.duration))) due.push_back(&event);
    // std::sort may swap equals, so the address decides between events of the same time, which
    // keeps their order in the list.
    std::sort(due.begin(), due.end(),
              [](const auto* a, const auto* b) { return std::pair(a->time, a) < std::pair(b->time, b); });
    for (const Clip::Event* event : due) {
        if (onEvent)
            Guarded("animation event", [&] {
                // A copy, because the handler may replace onEvent, which would destroy the
                // function while it runs.
                auto call = onEvent;
                call(event->name);
            });
        if (play != plays || !IsRunning()) return false;
    }
    return true;
}

void Animator::Enabled()
{
    if (!first.empty()) Play(first);
}

void Animator::Update()
{
    // A speed of zero or less leaves nothing to spend, so the clip stands still.
    float left = playing ? (unscaled ? Clock::UnscaledDelta() : Clock::Delta()) * speed : 0;
    // A ring of clips without length must not hang the game.
    for (int clipsLeft = 20; left > 0 && playing && clipsLeft > 0; --clipsLeft) {
        auto found = clips.find(current);
        if (found == clips.end()) return;
        const Clip& clip = found->second;
        // At 0.9 of a looping 1 second clip with 0.25 to spend, this round goes to 1 and the next
        // from 0 to 0.15.
        const float from = time, to = std::min(time + left, clip.duration);
        left -= to - from;
        time = to;
        Apply(clip, to);
        if (!RunEvents(clip, from, to) || to < clip.duration) return;
        if (clip.loops) {
            time = 0;
            // With no time left the last frame stays in view until the next Update.
            if (left > 0) Apply(clip, 0);
        } else {
            // Cleared before Play, which sets it again. If `next` is unknown, the animator stays
            // stopped at the last frame.
            playing = false;
            if (!clip.next.empty()) Play(clip.next);
        }
    }
}

}  // namespace engine
