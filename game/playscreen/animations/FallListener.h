#pragma once
#include "engine/core/Vector.h"
#include "engine/tween/Tween.h"
#include "game/Prelude.h"

namespace game {

/// Deforms an item as it falls and lands.
class FallListener : public Component {
public:
    virtual void StartFall() = 0;
    /// A negative speed: another item has landed on this one.
    virtual void EndFall(float crashSpeed) = 0;
};

/// Stretches while falling, squashes and hops on landing.
class SquashAndStrechOnFall : public FallListener {
public:
    virtual float GetHeight() const { return 1.21f; }
    virtual void DoHitAnimations(float crashSpeed);

    void StartFall() override;
    void EndFall(float crashSpeed) override;

protected:
    void Squash(float heightScale, float seconds, float jump, Ease ease);
    Sequence deform;
};

class BalloonSquashAndStretchOnFall : public SquashAndStrechOnFall {
public:
    void DoHitAnimations(float crashSpeed) override;
};

class GiftSquashAndStretchOnFall : public SquashAndStrechOnFall {
public:
    void DoHitAnimations(float crashSpeed) override;
};

/// Of toys: soft, and glad once they are rescued.
class ToySquashOnFall : public SquashAndStrechOnFall {
public:
    float GetHeight() const override { return 1; }
    void DoHitAnimations(float crashSpeed) override;
    void BeGlad();
};

/// Bounces twice, without changing its shape.
class BounceOnFall : public FallListener {
public:
    void StartFall() override;
    void EndFall(float crashSpeed) override;

private:
    Tween bounce;
};

}  // namespace game
