#pragma once
#include <type_traits>

#include "engine/core/Ref.h"
#include "engine/routines/Routine.h"

namespace engine {

class Object;

/// Something that an object can do. Made by `Object::Add`. Hooks are overridden publicly: the engine only calls those
/// that a class has.
class Component : public Managed {
public:
    /// Runs when the template's builder or the scene has set the fields, before anything else; for an object made
    /// inactive, inside its first activation.
    virtual void Created() {}
    virtual void Enabled() {}
    virtual void Disabled() {}
    /// Once, at the start of the next frame.
    virtual void FirstFrame() {}
    virtual void Update() {}
    /// After routines and tweens, in the order of `LateOrder`.
    virtual void LateUpdate() {}
    /// The application goes to the background (true) or comes back.
    virtual void Paused(bool) {}
    virtual void Quit() {}
    virtual void Destroyed() {}

    /// Hidden by classes whose `LateUpdate` must come earlier (lower) or later.
    static constexpr int LateOrder = 0;

    /// Stays valid for as long as the component is remembered.
    Object& GetObject() const { return *object; }
    bool IsEnabled() const { return enabled; }
    void SetEnabled(bool on);
    /// Alive, enabled, and on an object that is active with all its parents.
    bool IsRunning() const;

    /// The routine's first step runs inside the call. It ends with the component, or when its object is deactivated,
    /// unless `goesOnUnseen`. Otherwise nothing starts, and the returned run has already ended.
    Run StartRoutine(Routine routine);
    void StopRoutines();

    /// Removes only this component, at the end of the frame.
    void Destroy();

protected:
    Component() = default;
    ~Component() override;

    /// Its routines go on while its object is inactive.
    bool goesOnUnseen = false;

private:
    friend class Object;
    friend class World;
    friend class RoutineRunner;
    Object* object = nullptr;
    int lateOrder = 0;
    int routines = 0;
    int serial = 0;
    unsigned char hooks = 0;
    bool enabled = true;
    bool created = false;
    bool started = false;
    bool running = false;
    bool doomed = false;
    bool destroyed = false;  // the hook has run
};

/// The per-frame hooks that a class has, found out when it is compiled.
enum HookSet : unsigned char { HasFirstFrame = 1, HasUpdate = 2, HasLateUpdate = 4 };

template <class T>
constexpr unsigned char HooksOf()
{
    using None = void (Component::*)();
    return (std::is_same_v<decltype(&T::FirstFrame), None> ? 0 : HasFirstFrame) |
           (std::is_same_v<decltype(&T::Update), None> ? 0 : HasUpdate) |
           (std::is_same_v<decltype(&T::LateUpdate), None> ? 0 : HasLateUpdate);
}

}  // namespace engine
