/*
 * Measures parts and lines them up along one axis. Arrange forgets parts whose objects are gone,
 * measures those switched on, and places them in a second pass, because centring needs the total
 * length first. A nested stack without a fixed size is arranged while it is measured, so one call
 * on the outer stack settles it too.
 */
#include "game/shell/screens/Stack.h"

#include <algorithm>

#include "engine/drawing/SpriteRenderer.h"
#include "engine/drawing/TextRenderer.h"
#include "game/shell/screens/Theme.h"

namespace game {

namespace {

Vec2 SizeOf(Object& part)
{
    if (auto* stack = part.Get<Stack>()) {
        // Size only tells the result of the last Arrange, so that has to run first.
        stack->Arrange();
        return stack->Size();
    }
    if (auto* text = part.Get<TextRenderer>()) {
        if (text->box == Vec2{}) return text->PreferredSize();
        // No room for lines that aren't there. Without words yet, it keeps what it may need.
        const float height = text->fontSize * TextStyle::UnitsPerPoint * float(text->LineCount());
        // At font size 40 two lines need 2 * 0.48 = 0.96, so a wrapped text in a box 1.44 high
        // takes 0.96.
        return {text->box.x, text->wrap && !text->text.empty() ? std::min(text->box.y, height) : text->box.y};
    }
    if (auto* picture = part.Get<SpriteRenderer>()) return picture->DrawnSize();
    return {};
}

/// From the middle of a part to its place: pictures may stand on an edge.
Vec2 PlaceIn(Object& part, Vec2 size)
{
    auto* picture = part.Get<SpriteRenderer>();
    if (!picture || !picture->sprite) return {};
    // A picture 2 high with its pivot on the lower edge, (0.5, 0), gives (0, -1): its object
    // stands one unit below the middle.
    return (picture->sprite->pivot - Vec2{0.5f, 0.5f}) * size;
}

}  // namespace

void Stack::Add(Object& part, Vec2 size)
{
    parts.push_back({part, size});
}

std::vector<Object*> Stack::Shown() const
{
    std::vector<Object*> shown;
    for (const Part& part : parts)
        if (part.object && part.object->IsActiveSelf()) shown.push_back(part.object.Get());
    return shown;
}

void Stack::Arrange()
{
    // Has to come before the loop, which uses each object without asking whether it still exists.
    std::erase_if(parts, [](const Part& part) { return !part.object; });
    bool right = direction == Direction::Right;
    auto along = [&](Vec2 size) { return right ? size.x : size.y; };
    auto across = [&](Vec2 size) { return right ? size.y : size.x; };

    struct Placed {
        Object* object;
        Vec2 size;
    };
    std::vector<Placed> shown;
    float length = 0, breadth = 0;
    for (Part& part : parts) {
        if (!part.object->IsActiveSelf()) continue;
        Vec2 size = part.size == Vec2{} ? SizeOf(*part.object) : part.size;
        length += along(size) + (shown.empty() ? 0 : gap);
        breadth = std::max(breadth, across(size));
        shown.push_back({part.object.Get(), size});
    }
    total = right ? Vec2{length, breadth} : Vec2{breadth, length};

    // Sizes 1 and 3 with a gap of 0.2 make a length of 4.2: from -2.1 the middles fall at -1.6 and
    // 0.6, and downwards these signs are turned.
    float at = fromStart ? 0 : -length / 2;
    for (auto& [object, size] : shown) {
        float middle = at + along(size) / 2;
        // For Side::Start a part of 1 in a breadth of 3 gives -1, which puts it at the top of a
        // row or the left of a column.
        float aside = side == Side::Middle ? 0 : (across(size) - breadth) / 2;
        Vec2 place = (right ? Vec2{middle, -aside} : Vec2{aside, -middle}) + PlaceIn(*object, size);
        object->SetLocalPosition({place, object->LocalPosition().z});
        at += along(size) + gap;
    }
}

}  // namespace game
