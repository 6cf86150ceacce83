/*
 * Answers what is on the screen and where, for scripts that print it or tap on it. Each question
 * walks the active objects anew, picks out the components it needs and turns world places into
 * screen pixels through a camera. To tap an object, a script goes from `FindActive` to `MiddleOf`
 * and on to `CameraAt`. World heights grow upwards and screen heights downwards, which decides how
 * corners are compared.
 */
#include "tools/drive/Sight.h"

#include <cxxabi.h>

#include <cmath>
#include <cstdlib>
#include <memory>
#include <nlohmann/json.hpp>

#include "engine/device/Device.h"
#include "engine/drawing/Camera.h"
#include "engine/drawing/Mask.h"
#include "engine/drawing/TextRenderer.h"
#include "engine/input/Collider.h"
#include "engine/scene/World.h"

namespace drive {

using namespace engine;
using Json = game::Inspection::Json;

namespace {

constexpr float FaintestAlpha = 0.05f;

// A snapshot of bare pointers, which own nothing. It serves one question and is not kept across
// frames.
std::vector<Object*> ActiveObjects()
{
    std::vector<Object*> objects;
    World::Instance().VisitActive([&](Object& object) { objects.push_back(&object); });
    return objects;
}

// The cast also finds classes derived from T. Components that are not running are left out, and
// the order of the objects is kept.
template <class T>
std::vector<T*> Running(const std::vector<Object*>& objects)
{
    std::vector<T*> found;
    for (Object* object : objects)
        for (Component* component : object->Components())
            if (T* match = dynamic_cast<T*>(component); match && match->IsRunning()) found.push_back(match);
    return found;
}

std::string ClassName(const Component& component)
{
    const char* mangled = typeid(component).name();
    // The demangled name comes from `malloc`, so it is released with `free`. It is null on
    // failure, and the mangled name then serves instead.
    std::unique_ptr<char, void (*)(void*)> name(abi::__cxa_demangle(mangled, nullptr, nullptr, nullptr), std::free);
    std::string full = name ? name.get() : mangled;
    // Cuts off the namespaces: `drive::ChatClock` becomes `ChatClock`.
    std::size_t colon = full.rfind(':');
    return colon == std::string::npos ? full : full.substr(colon + 1);
}

// Climbs to the root first, so the outermost parent stands first: C in B in A gives `A/B/C`.
std::string PathOf(const Object& object)
{
    return object.Parent() ? PathOf(*object.Parent()) + "/" + object.Name() : object.Name();
}

/// Whole pixels: nobody taps a half, and the JSON stays short.
void AddPlace(Json& json, Vec2 pixels)
{
    json["x"] = std::lround(pixels.x);
    json["y"] = std::lround(pixels.y);
}

// The first byte tells the length, and each further one carries six bits. U+00E9 takes two: 0xC0 |
// 3 is 0xC3, and 0x80 | 0x29 is 0xA9.
std::string ToUtf8(char32_t c)
{
    auto tail = [c](int shift) { return char(0x80 | (c >> shift & 0x3F)); };
    if (c < 0x80) return {char(c)};
    if (c < 0x800) return {char(0xC0 | c >> 6), tail(0)};
    if (c < 0x10000) return {char(0xE0 | c >> 12), tail(6), tail(0)};
    return {char(0xF0 | c >> 18), tail(12), tail(6), tail(0)};
}

/// As the player reads it: without markup, one space where a line breaks.
std::string ShownText(const TextRenderer& text)
{
    std::string shown;
    int line = 0;
    for (const TextRenderer::Glyph& glyph : text.Glyphs()) {
        // A wrapped line has no character of its own for the break, so the change of line adds the
        // space. After a written line break or a space there is one already, and no second is
        // added.
        if (glyph.line != line && !shown.empty() && shown.back() != ' ') shown += ' ';
        line = glyph.line;
        if (glyph.character == '\n')
            shown += ' ';
        else if (glyph.visible || glyph.character == ' ')
            shown += ToUtf8(glyph.character);
    }
    std::size_t first = shown.find_first_not_of(' ');
    // Text of nothing but spaces becomes empty, which `VisibleTexts` takes as not shown.
    return first == std::string::npos ? "" : shown.substr(first, shown.find_last_not_of(' ') - first + 1);
}

/// Whether masks leave the middle of it on the screen.
bool PassesMasks(const Renderer& renderer, const std::vector<Mask*>& masks)
{
    if (renderer.masking == Renderer::Masking::None) return true;
    Vec2 middle = renderer.Bounds().Center();
    bool inside = false;
    for (const Mask* mask : masks) {
        // A mask counts only for its own layer and for orders within its range, both ends
        // included.
        bool cuts = mask->layer == renderer.layer && renderer.order >= mask->lowestOrder &&
                    renderer.order <= mask->highestOrder;
        // A sprite's area lies around the mask's own origin, so the point is brought into the
        // mask's space before the test.
        Rect area = mask->sprite ? Rect::Around({}, mask->sprite->Size()) : mask->area;
        inside |= cuts && area.Contains(mask->GetObject().LocalPoint(middle));
    }
    // One mask around the middle is enough to be inside. Without a fitting mask, a renderer that
    // shows only inside is hidden, and one that shows outside is seen.
    return inside == (renderer.masking == Renderer::Masking::Inside);
}

}  // namespace

Json VisibleTexts()
{
    std::vector<Object*> objects = ActiveObjects();
    std::vector<Camera*> cameras = Running<Camera>(objects);
    std::vector<Mask*> masks = Running<Mask>(objects);
    Vec2 screen = Device::ScreenSize();
    Json texts = Json::array();
    for (const TextRenderer* text : Running<TextRenderer>(objects)) {
        if (text->Alpha() < FaintestAlpha || !PassesMasks(*text, masks)) continue;
        for (const Camera* camera : cameras) {
            // Skips cameras that draw into a target instead of the screen, and those whose bit for
            // the text's layer is not set.
            if (camera->target || !(camera->layers >> int(text->layer) & 1)) continue;
            Rect bounds = text->Bounds();
            Vec2 lower = camera->WorldToScreen(Vec2{bounds.x, bounds.y});
            Vec2 upper = camera->WorldToScreen(Vec2{bounds.x + bounds.width, bounds.y + bounds.height});
            // A text that is partly on the screen counts. `lower` is the lower corner in the world
            // and so has the larger y in pixels.
            bool onScreen = upper.x > 0 && lower.x < screen.x && lower.y > 0 && upper.y < screen.y;
            std::string shown = onScreen && upper.x - lower.x >= 1 ? ShownText(*text) : "";
            if (shown.empty()) continue;
            Json entry{{"text", shown}};
            AddPlace(entry, (lower + upper) / 2);
            entry["width"] = std::lround(upper.x - lower.x);
            entry["height"] = std::lround(lower.y - upper.y);
            // In percent, and only when it rounds to less than 100: 0.8 gives 80, while 0.996 is
            // left out.
            if (const float fit = text->Fit(); fit < 0.995f) entry["shrunkTo"] = std::lround(fit * 100);
            texts.push_back(std::move(entry));
            // One entry for each text, even when several cameras show it.
            break;
        }
    }
    return texts;
}

const Camera* CameraAt(Vec3 place)
{
    const Camera* front = nullptr;
    for (const Camera* camera : Roster<Camera>::All()) {
        Vec2 seen = camera->WorldToViewport(place);
        bool shows = !camera->target && Rect{0, 0, 1, 1}.Contains(seen);
        // The greatest depth is drawn last and so lies in front; of equal ones the first stays.
        if (shows && (!front || camera->depth > front->depth)) front = camera;
    }
    return front ? front : Camera::Main();
}

Json Objects(const std::optional<std::string>& name)
{
    Json list = Json::array();
    for (const Object* object : ActiveObjects()) {
        if (name && object->Name() != *name) continue;
        Json entry{{"name", object->Name()}, {"path", PathOf(*object)}};
        Vec3 place = MiddleOf(*object);
        // Without any camera the entry simply has no x and y.
        if (const Camera* camera = CameraAt(place)) AddPlace(entry, camera->WorldToScreen(place));
        entry["components"] = Json::array();
        for (const Component* component : object->Components())
            entry["components"].push_back(ClassName(*component));
        list.push_back(std::move(entry));
    }
    return list;
}

Object* FindActive(const std::string& name)
{
    Object* found = nullptr;
    for (Object* object : ActiveObjects()) {
        if (object->Name() != name) continue;
        // A collider wins at once. Otherwise the first match is remembered while the search goes
        // on, as a later object of the same name may have one.
        if (object->Get<Collider>()) return object;
        if (!found) found = object;
    }
    return found;
}

Vec3 MiddleOf(const Object& object)
{
    const Collider* collider = object.Get<Collider>();
    // The offset is in the object's own space, so its position, turn and scale all count.
    return object.WorldPoint(collider ? Vec3(collider->offset) : Vec3());
}

}  // namespace drive
