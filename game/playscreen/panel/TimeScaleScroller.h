#pragma once
#include "engine/drawing/TextRenderer.h"
#include "engine/input/Collider.h"
#include "engine/scene/Template.h"
#include "game/Prelude.h"
#include "game/core/PerStart.h"

namespace game {

/// The developers' slider for the speed of the game. The top panel hides it.
class TimeScaleScroller : public Component {
public:
    static const Template Prefab;

    void FastForward();
    void ResetTime();
    void AdminClickModeSwitch();

    void FirstFrame() override;
    void Update() override;

    float MinVal = 0.01f, MaxVal = 1;
    /// The knob.
    Ref<Object> Content;
    /// Where a drag may begin, and the track.
    Ref<Collider> HitArea, ScrollArea;
    Ref<TextRenderer> ValueText;
    Ref<Object> AdminModeClickCheck;
    static inline PerStart<bool> AdminClickMode = false;

private:
    float Left() const;
    float Right() const;
    void Show(float value, const std::string& text);
    void DragTo(float x);

    enum class Drag { None, Touched, Dragging } drag = Drag::None;
    Vec2 touchStart;
    float dragPosition = 0;
};

}  // namespace game
