#pragma once
#include <functional>
#include <string>
#include <vector>

#include "engine/core/Vector.h"
#include "engine/scene/Component.h"
#include "engine/scene/Roster.h"

namespace engine {

/// A box that touches can hit, in local units around the object's place.
class Collider : public Component {
public:
    explicit Collider(Vec2 size = {1, 1}, Vec2 offset = {});

    Vec2 size, offset;

    bool Contains(Vec2 world) const;

    /// The front-most one at a world point, whatever its tag: by the drawing order of the nearest renderer on or above
    /// its object, then by depth, then the later one. Null if there is none.
    static Collider* At(Vec2 world);

    void Enabled() override;
    void Disabled() override;

private:
    friend class Roster<Collider>;
    const unsigned creation;
    int rosterPlace = -1;
};

/// The first touch (or the mouse).
struct Touch {
    enum class Phase { Began, Moved, Stationary, Ended, Cancelled };
    Phase phase = Phase::Began;
    /// Screen pixels from the top left.
    Vec2 position;
    /// Since the last frame.
    Vec2 delta;
};

class Input {
public:
    /// The touch of this frame, at most one phase a frame; null when nothing touches.
    static const Touch* GetTouch();
    /// While off nobody sees touches, and one that began then is never seen. The back key still works.
    static void SetTouchEnabled(bool on);
    /// The back key went down in this frame.
    static bool BackPressed();

    // For the window and for scripts.
    static void Press(Vec2 pixels);
    static void MoveTo(Vec2 pixels);
    static void Release(Vec2 pixels);
    static void Cancel();
    static void PressBack();
    /// The input phase: decides what this frame sees.
    static void NextFrame();
    static void Reset();
};

/// A text that the player can edit, with the device's keyboard. Shown by the `TextRenderer` on the same object.
class TextInput : public Component {
public:
    std::string text;
    std::string placeholder;
    /// Counted in characters; 0 is no limit.
    int maximumLength = 0;
    bool multiline = false;
    std::function<void(const std::string&)> onChanged, onSubmitted, onEnded;

    void Focus();
    void Blur();
    bool HasFocus() const;
    /// Null when no field has the keyboard.
    static TextInput* Focused();
    /// From the keyboard or a script: text to insert, "\b" deletes, "\n" submits.
    void Type(const std::string& typed);

    void Created() override;
    void Disabled() override;
    void LateUpdate() override;
};

}  // namespace engine
