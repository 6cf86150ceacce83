#pragma once
#include <string>
#include <string_view>

#include "engine/core/Vector.h"
#include "engine/scene/Component.h"
#include "engine/scene/Roster.h"

namespace engine {

/// From back to front.
enum class Layer : unsigned char { Default, Map, Mechanics, UI, Dialogs };

/// How sprites are coloured beyond their tint, all in one shader so that everything stays in one batch.
struct Effect {
    /// Turned round the colour circle, in degrees.
    float hue = 0;
    /// Factors; 1 changes nothing.
    float saturation = 1, value = 1;
    /// A bright band that crosses the picture from left (0) to right (1); off below 0.
    float shine = -1;
    /// Part of the full circle that is shown, clockwise from the top: 1 shows all.
    float radialFill = 1;
    /// Adds its light to what is behind it, from 0 (covers) to 1.
    float additive = 0;

    bool operator==(const Effect&) const = default;
};

class DrawList;
class Object;

/// Base of everything that draws. Order on the screen: layer, then order, then depth (nearer last), then creation;
/// everything below an object with a `SortingGroup` counts as one.
class Renderer : public Component {
public:
    Color color;
    Layer layer = Layer::Default;
    int order = 0;
    Effect effect;
    /// Only inside or only outside the `Mask`s that share its layer.
    enum class Masking : unsigned char { None, Inside, Outside } masking = Masking::None;
    /// Moves for the eye alone: while nothing else does, a phone may draw it half as often.
    bool decorates = false;
    /// The same for all on the object and below it.
    static void MarkDecoration(const Object& moving);

    float Alpha() const { return color.a; }
    void SetAlpha(float alpha) { color.a = alpha; }
    void SetOrder(Layer newLayer, int newOrder)
    {
        layer = newLayer;
        order = newOrder;
    }

    /// What it covers in its own space, before the object's transform.
    virtual Rect LocalBounds() const = 0;
    /// On the screen, as an upright rectangle in world units.
    Rect Bounds() const;

    /// Adds what it shows to the list. Called in the order of drawing for each camera that sees its layer.
    virtual void Draw(DrawList& list) const = 0;

    // A class that has these hooks itself calls these as well.
    void Enabled() override;
    void Disabled() override;

protected:
    Renderer();

private:
    friend class DrawingOrder;
    friend class Roster<Renderer>;
    const unsigned creation;
    int rosterPlace = -1;
};

/// Draws everything below its object as one, in place of the group in the outer order.
class SortingGroup final : public Component {
public:
    Layer layer = Layer::Default;
    int order = 0;
    /// Takes its place among all that is drawn, not within the group around it.
    bool standsOut = false;

    /// The nearest enabled one on the object or above it; null if there is none.
    static SortingGroup* Of(const Object& object);
    /// The one around this one, in which it has its place.
    SortingGroup* Outer() const;

    SortingGroup();
    void Enabled() override;
    void Disabled() override;

private:
    friend class DrawingOrder;
    const unsigned creation;
    bool active = false;
    int members = -1;  // its list in the order that is being built
};

}  // namespace engine
