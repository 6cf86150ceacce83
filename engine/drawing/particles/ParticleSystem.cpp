/*
 * Simulates particles at the moment they are drawn and hands them on as quads. Draw first calls
 * MoveOn, which catches up from movedTo to the clock in short steps; in each, Fly moves the old
 * particles and EmitDue works out how many new ones Emit has to add. Play and Stop set the times
 * from which IsPlaying and IsAlive answer without looking at the particles. Draw is const, so what
 * it moves on is mutable. One chance generator serves all systems, and a seeded system swaps its
 * own state in while it emits.
 */
#include "engine/drawing/particles/ParticleSystem.h"

#include <algorithm>
#include <cmath>
#include <numbers>
#include <utility>

#include "engine/core/Clock.h"
#include "engine/drawing/frame/DrawList.h"
#include "engine/scene/Object.h"

namespace engine {

namespace {

constexpr float Degree = std::numbers::pi_v<float> / 180;
constexpr float LongestStep = 1 / 30.f;

/// Small and quick, and apart from the game's own chance.
uint32_t state = 0x9E3779B9;

// Xorshift: a state other than zero doesn't become zero, while zero would stay zero. The top 24
// bits fit a float exactly, so the result is at least 0 and below 1, and indices made from it stay
// inside their lists.
float Chance()
{
    state ^= state << 13;
    state ^= state >> 17;
    state ^= state << 5;
    return float(state >> 8) * (1.f / 16777216);
}

float Draw(Spread spread)
{
    return spread.low == spread.high ? spread.low : Lerp(spread.low, spread.high, Chance());
}

// For {1, 1, 0} and part 0.75, place is 1.5: halfway between the second and third value, 0.5. At
// part 1 the index is held at the last pair, which gives the last value.
float At(const std::vector<float>& curve, float part)
{
    if (curve.size() < 2) return curve.empty() ? 1 : curve[0];
    const float place = part * float(curve.size() - 1);
    const size_t index = std::min(size_t(place), curve.size() - 2);
    return Lerp(curve[index], curve[index + 1], place - float(index));
}

}  // namespace

void ParticleSystem::Play()
{
    begins = movedTo = Clock::Time();
    isFresh = true;
    ends = loops ? Never : begins + startDelay + duration;
    owed = 0;
    // The odd factor keeps a seed other than 0 from becoming 0, and 0 tells Emit to use the shared
    // state.
    chance = seed * 0x9E3779B9;
}

void ParticleSystem::Stop(bool clear)
{
    ends = std::min(ends, Clock::Time());
    if (clear) {
        particles.clear();
        ends = -Never;
    }
}

bool ParticleSystem::IsPlaying() const
{
    return Clock::Time() < ends;
}

bool ParticleSystem::IsAlive() const
{
    return Clock::Time() < ends + std::max(lifetime.low, lifetime.high);
}

void ParticleSystem::Enabled()
{
    Renderer::Enabled();
    if (playsOnCreation) Play();
}

void ParticleSystem::Disabled()
{
    Renderer::Disabled();
    Stop(true);
}

void ParticleSystem::Emit(int count) const
{
    const Matrix& place = GetObject().ToWorld();
    // World particles get the object's scale in their size here. For the others Draw sends the
    // corners through the object's matrix, so a factor here would count twice.
    const float scale = inWorldSpace ? Vec2{place.yx, place.yy}.Length() : 1;
    // Until the swap back, chance holds the shared state, which isn't zero either, so the second
    // swap is made as well.
    if (chance) std::swap(state, chance);
    for (count = std::min(count, limit - int(particles.size())); count > 0; --count) {
        Particle& particle = particles.emplace_back();
        const float turn = Chance() * 2 * std::numbers::pi_v<float>;
        const Vec2 outwards{std::cos(turn), std::sin(turn)};
        Vec2 start = outwards * (radius * (fromEdge ? 1 : std::sqrt(Chance())));
        if (box != Vec2{}) {
            Vec2 part{Chance() - 0.5f, Chance() - 0.5f};
            // Picks a side by its length: in a box of 3 by 1, part.y goes to an edge in three of
            // four cases and part.x in the fourth.
            if (fromEdge) (Chance() * (box.x + box.y) < box.x ? part.y : part.x) = Chance() < 0.5f ? -0.5f : 0.5f;
            start = part * box;
        }
        Vec2 flight = outwards;
        if (directionSpread < 180 || radius <= 0) {
            const float angle = (direction + (Chance() * 2 - 1) * directionSpread) * Degree;
            flight = {std::cos(angle), std::sin(angle)};
        }
        const float fast = engine::Draw(speed);
        particle.position = inWorldSpace ? Vec2(place.Apply(start)) : start;
        particle.velocity = inWorldSpace ? place.Turn(flight * fast) : flight * fast;
        particle.age = 0;
        particle.lifetime = std::max(0.001f, engine::Draw(lifetime));
        particle.size = engine::Draw(size) * scale;
        particle.rotation = engine::Draw(rotation) * Degree;
        particle.spin = engine::Draw(spin) * Degree;
        particle.color = Pack(colors.empty() ? White : colors[size_t(Chance() * float(colors.size()))]);
        particle.sprite = (unsigned char)(Chance() * float(sprites.size()));
    }
    if (chance) std::swap(state, chance);
}

void ParticleSystem::Fly(float seconds) const
{
    const float slower = drag > 0 ? std::exp(-drag * seconds) : 1;
    for (size_t i = 0; i < particles.size();) {
        Particle& particle = particles[i];
        if ((particle.age += seconds) >= particle.lifetime) {
            // The last one fills the gap, and i stays to look at it next. Their order isn't kept.
            particle = particles.back();
            particles.pop_back();
            continue;
        }
        particle.velocity.y -= gravity * seconds;
        particle.velocity = particle.velocity * slower;
        particle.position += particle.velocity * seconds;
        particle.rotation += particle.spin * seconds;
        ++i;
    }
}

void ParticleSystem::EmitDue(double from, double to) const
{
    const double start = begins + startDelay;
    to = std::min(to, ends);
    if (to < start) return;
    // Parts of particles are carried over: 20 a second make 0.67 in a step of 1/30 s, so the first
    // step emits none, and the second emits one and keeps 0.33.
    owed += perSecond * float(std::max(0., to - std::max(from, start)));
    int count = int(owed);
    owed -= float(count);
    for (const Burst& burst : bursts) {
        // How often the burst has come by then. Looping with a duration of 2 and a burst at 0.5,
        // it is 3 at 4.6 seconds: at 0.5, 2.5 and 4.5. The difference leaves out a burst exactly
        // at `from`, which the step before has counted.
        auto dueUntil = [&](double time) {
            const double rounds = (time - start - burst.time) / std::max(duration, 0.001f);
            return rounds < 0 ? 0 : loops ? int(rounds) + 1 : 1;
        };
        count += burst.count * (dueUntil(to) - dueUntil(from));
    }
    Emit(count);
}

void ParticleSystem::MoveOn(double now) const
{
    if (begins == Never) return;
    // Asked from -Never, since a burst at the very start would count as past if it were asked from
    // begins.
    if (std::exchange(isFresh, false)) EmitDue(-Never, begins);
    if (now <= movedTo) return;
    // Nothing of what flew before can still be seen.
    const double memory = std::max(lifetime.low, lifetime.high);
    // With a lifetime of 2 seconds and a minute unseen, about 60 steps are made instead of 1800.
    if (movedTo < now - memory && begins + startDelay < now - memory) {
        particles.clear();
        movedTo = now - memory;
    }
    while (movedTo < now) {
        const float step = std::min(LongestStep, float(now - movedTo));
        // The last step lands on now itself, so that rounding leaves no tiny rest to go through.
        const double next = now - movedTo <= LongestStep ? now : movedTo + step;
        Fly(step);
        EmitDue(movedTo, next);
        movedTo = next;
    }
}

Rect ParticleSystem::LocalBounds() const
{
    if (particles.empty()) return {-radius, -radius, 2 * radius, 2 * radius};
    Vec2 low{1e9f, 1e9f}, high{-1e9f, -1e9f};
    const Matrix back = inWorldSpace ? GetObject().ToWorld().Inverse() : Matrix{};
    for (const Particle& particle : particles) {
        const Vec2 at = back.Apply(particle.position);
        const float reach = particle.size;
        low = {std::min(low.x, at.x - reach), std::min(low.y, at.y - reach)};
        high = {std::max(high.x, at.x + reach), std::max(high.y, at.y + reach)};
    }
    return {low.x, low.y, high.x - low.x, high.y - low.y};
}

void ParticleSystem::Draw(DrawList& list) const
{
    MoveOn(Clock::Time());
    if (particles.empty() || sprites.empty() || color.a <= 0) return;
    const Matrix place = inWorldSpace ? Matrix{} : GetObject().ToWorld();
    list.SetBrush(color, effect);
    for (const Particle& particle : particles) {
        const Sprite* picture = sprites[std::min<size_t>(particle.sprite, sprites.size() - 1)].get();
        if (!picture || !picture->texture) continue;
        const float part = particle.age / particle.lifetime;
        const float alpha = At(alphaOverLife, part) * color.a, half = particle.size * At(sizeOverLife, part) / 2;
        if (alpha <= 0.002f || half <= 0) continue;

        Vec2 right{1, 0};
        float length = half;
        if (facesFlight || stretch > 0) {
            const float fast = particle.velocity.Length();
            if (fast > 0) right = particle.velocity / fast;
            length += stretch * fast / 2;
        } else if (particle.rotation != 0) {
            right = {std::cos(particle.rotation), std::sin(particle.rotation)};
        }
        // The longer side gets the full size: a picture of 2 by 1 has narrow 0.5 and wide 1.
        const float narrow = picture->width > 0 ? std::min(1.f, picture->height / picture->width) : 1;
        const float wide = picture->height > 0 ? std::min(1.f, picture->width / picture->height) : 1;
        const Vec2 up = Vec2{-right.y, right.x} * (half * narrow);
        right = right * (length * wide);
        const Vec2 at = particle.position;
        Corners corners{at - right - up, at + right - up, at + right + up, at - right + up};
        if (!inWorldSpace)
            for (Vec2& corner : corners)
                corner = place.Apply(corner);
        if (!list.Sees(corners)) continue;

        // The system's own color.a is in alpha already, so it isn't multiplied in again below.
        const uint32_t own = particle.color;
        const uint32_t packed = Pack({color.r * float(own & 255) / 255, color.g * float(own >> 8 & 255) / 255,
                                      color.b * float(own >> 16 & 255) / 255, alpha * float(own >> 24) / 255});
        list.Quad(*picture->texture, corners,
                  {ToWhole(picture->u0), ToWhole(picture->v0), ToWhole(picture->u1), ToWhole(picture->v1)}, {}, packed,
                  packed);
    }
}

}  // namespace engine
