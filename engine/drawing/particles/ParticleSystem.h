#pragma once
#include <cstdint>
#include <vector>

#include "engine/drawing/Renderer.h"
#include "engine/drawing/Sprite.h"

namespace engine {

/// A value drawn evenly between two ends, or a fixed one.
struct Spread {
    float low = 0, high = 0;
    constexpr Spread(float value = 0) : low(value), high(value) {}
    constexpr Spread(float low, float high) : low(low), high(high) {}
};

/// Many small pictures that fly and fade. Purely for the eye: nothing waits for it, and it draws its chance from a
/// source of its own, so that the game runs the same without it.
class ParticleSystem : public Renderer {
public:
    /// Each particle takes one of them.
    std::vector<SpriteRef> sprites;

    // Emission.
    float duration = 1;
    bool loops = false, playsOnCreation = true;
    float startDelay = 0;
    float perSecond = 0;
    struct Burst {
        float time;
        int count;
    };
    std::vector<Burst> bursts;
    int limit = 200;

    // Where they start: within a circle or a box around the object, flying away from its middle or in one direction.
    float radius = 0;
    Vec2 box;
    bool fromEdge = false;
    /// Degrees; the middle of the directions and how far they spread to each side. 180 is all round.
    float direction = 90, directionSpread = 180;

    // Each particle.
    Spread lifetime = 1, speed = 1, size = 0.3f, rotation = 0, spin = 0;  // seconds, units, degrees
    float gravity = 0;
    /// Part of the speed that is lost in a second.
    float drag = 0;
    bool facesFlight = false;
    /// Start colours: each particle takes one of them (white when empty).
    std::vector<Color> colors;
    /// Over the life, evenly spaced: factors of size and alpha.
    std::vector<float> sizeOverLife{1}, alphaOverLife{1, 1, 0};
    /// Particles stay where they are in the world when the object moves.
    bool inWorldSpace = true;
    /// Stretches along the flight by that many seconds of speed.
    float stretch = 0;
    /// Systems with the same one, other than 0, emit alike.
    uint32_t seed = 0;

    /// What starts at once is seen in the same frame.
    void Play();
    /// No new ones; `clear` removes those that fly.
    void Stop(bool clear = false);
    /// These two follow the clock, not what is seen: they say the same without a screen.
    bool IsPlaying() const;
    /// Playing, or with particles that still may be seen.
    bool IsAlive() const;
    /// How many fly, as far as they were drawn.
    int Count() const { return int(particles.size()); }

    /// Plays (`playsOnCreation`) whenever the object comes to life, from a pool as well.
    void Enabled() override;
    void Disabled() override;
    Rect LocalBounds() const override;
    void Draw(DrawList& list) const override;

    struct Particle {
        Vec2 position, velocity;
        float age, lifetime, size, rotation, spin;
        uint32_t color;
        unsigned char sprite;
    };
    const std::vector<Particle>& Particles() const { return particles; }

private:
    static constexpr double Never = 1e300;

    /// Particles move when they are drawn: up to this moment, however long the last time was ago.
    void MoveOn(double now) const;
    void Fly(float seconds) const;
    /// What should have started after `from` and until `to`.
    void EmitDue(double from, double to) const;
    void Emit(int count) const;

    double begins = Never, ends = -Never;  // in game time
    mutable double movedTo = 0;
    mutable bool isFresh = false;  // nothing was emitted since it began
    mutable float owed = 0;        // parts of particles not yet emitted
    mutable uint32_t chance = 0;   // where its own seed has got to
    mutable std::vector<Particle> particles;
};

}  // namespace engine
