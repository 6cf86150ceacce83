#pragma once
#include <optional>

#include "engine/core/Interlude.h"
#include "engine/drawing/Camera.h"
#include "engine/scene/Object.h"
#include "game/Prelude.h"

namespace game {

/// Base of what stands above the whole game without being part of it: an advert, the sheet of a store. The game waits
/// behind it, and only what is on the cover can be touched. It has a camera of its own; its tweens are unscaled.
class Cover : public Component {
public:
    /// In front of everything, for as long as its object lives.
    template <class T>
    static T& Open(const char* name)
    {
        Object& object = Object::Create(name);
        object.SetPosition(Place);
        object.KeepAcrossScenes();
        return object.Add<T>();
    }
    /// The game goes on.
    void Leave();

    void Created() override;
    void Update() override;
    void Destroyed() override { interlude.reset(); }

protected:
    /// World units that are always seen.
    static constexpr Vec2 Shown{7.2f, 12.4f};

    /// Puts everything in its place: once all is there, and whenever the screen changes.
    void FitView();
    /// The view reaches so far from its middle.
    virtual void Fit(float side, float height) = 0;
    virtual void GoBack() {}

private:
    /// Beside every scene, where only its own camera looks.
    static constexpr Vec3 Place{-400, 0, 0};

    void ReadTouch();

    std::optional<Interlude> interlude;
    Ref<Camera> view;
    Ref<class BaseButton> pressed;
};

}  // namespace game
