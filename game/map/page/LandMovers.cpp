/*
 * Reads a land's movers from a JSON file and gives each its own sprite object in endless motion.
 * AddLandMovers reads and places them, and Start turns the motion text into tweens. The order of
 * the list counts: the index picks the sprite, the drawing order and the delay.
 */
#include "game/map/page/LandMovers.h"

#include <nlohmann/json.hpp>
#include <sstream>

#include "engine/drawing/SpriteRenderer.h"
#include "engine/files/Files.h"
#include "engine/tween/Tween.h"
#include "game/map/Episodes.h"

namespace game {

namespace {

/// Of a land's picture.
constexpr Vec2 Middle{512, 911};
constexpr float PixelsPerUnit = 100;
constexpr int BehindClouds = -100;

void Start(Object& object, const std::string& motion, float delay)
{
    const auto backAndForth = [delay](Tween tween) {
        tween.SetEase(Ease::InOutSine).SetDelay(delay).SetLoops(-1, Loop::BackAndForth);
    };
    std::istringstream words(motion);
    std::string kind;
    // Stays 10 when the motion is a single word, such as "turn".
    float seconds = 10;
    words >> kind >> seconds;
    if (kind == "turn") {
        Tween::Rotate(object, -360, seconds).SetEase(Ease::Linear).SetLoops(-1);
    } else if (kind == "wave") {
        object.SetLocalRotation(-4);
        backAndForth(Tween::Rotate(object, 5, 0.9f));
        backAndForth(Tween::ScaleX(object, 0.84f, 0.65f));
    } else if (kind == "rock") {
        object.SetLocalRotation(-2.5f);
        backAndForth(Tween::Rotate(object, 2.5f, 1.8f));
    } else if (kind == "float") {
        backAndForth(Tween::LocalMoveY(object, object.LocalPosition().y + 0.18f, 2.4f));
    }
}

}  // namespace

void AddLandMovers(Object& land, int episode)
{
    const std::string name = Episodes::Movers(episode);
    const auto text = Files::Read(Files::DataFolder() + "/art/" + name + ".json");
    // A file that can't be read becomes empty text, which doesn't parse. With exceptions off that
    // gives a discarded value, and the land gets no movers.
    const auto list = nlohmann::json::parse(text.value_or(""), nullptr, false);
    if (list.is_discarded()) return;
    int count = 0;
    for (const auto& mover : list["movers"]) {
        Object& object = Object::Create("Mover", &land);
        const Vec2 foot{mover["foot"][0].get<float>(), mover["foot"][1].get<float>()};
        // Pixels count down from the top, units count up from the middle: a foot at (612, 811)
        // comes to (1, 1).
        object.SetLocalPosition(Vec2{foot.x - Middle.x, Middle.y - foot.y} / PixelsPerUnit);
        object.Add<SpriteRenderer>(Sprites::Get(name + "_" + std::to_string(count)), Layer::Map, BehindClouds + count);
        Start(object, mover["motion"], 0.37f * float(count));
        ++count;
    }
}

}  // namespace game
