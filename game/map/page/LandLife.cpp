#include "game/map/page/LandLife.h"

#include <algorithm>

#include "game/map/Episodes.h"

namespace game {

namespace {

const std::vector<float> Twinkling{0, 1, 0.2f, 1, 0.3f, 1, 0};
const Weather Snow{"map/flake", {White}, 13, {0.1f, 0.3f}, {0.4f, 0.9f}, 262};
const Weather Blossom{"map/petal", {Color::Rgb(0xFFC4DC), Color::Rgb(0xFFE3EE)}, 4.5f, {0.2f, 0.36f}, {0.5f, 1}, 240};
const Weather Leaves{
    "map/petal", {Color::Rgb(0xFF8A2E), Color::Rgb(0xFFC23A), Color::Rgb(0xE8502E)}, 3, {0.26f, 0.42f}, {0.5f, 1}, 300};
const Weather Fireflies{"effects/glow", {Color::Rgb(0xFFF08A)}, 4, {0.3f, 0.55f}, {0.1f, 0.35f}, 80, Twinkling};
const Weather Glitter{"effects/sparkle", {White, Color::Rgb(0xC8F0FF)}, 2.5f, {0.2f, 0.45f}, {0, 0.1f}, 90, Twinkling};
const Weather Confetti{"map/petal",
                       {Color::Rgb(0xFFC928), Color::Rgb(0xFF8FB8), Color::Rgb(0x7CE8DC), Color::Rgb(0xFF8A1F)},
                       4,
                       {0.14f, 0.26f},
                       {0.5f, 1.1f},
                       270};

constexpr Color Day = White, Gold = Color::Rgb(0xFFEFD2), Rose = Color::Rgb(0xFFE6F0), Dusk = Color::Rgb(0xC4A0EA),
                Night = Color::Rgb(0x7C90E4), None = White.WithAlpha(0);

const char *const Butterfly = "butterfly", *const Bee = "bee", *const Bluebird = "bluebird", *const Parrot = "parrot",
                  *const Gull = "gull", *const Lantern = "paper_lantern";

const LandLife Lives[] = {
    {Dusk, &Confetti},              // the champions league
    {Day, nullptr, Butterfly},      // Sunny Meadow
    {Day, nullptr, Gull},           // Lighthouse Bay
    {Day, &Snow},                   // Winter Castle
    {Gold, &Leaves},                // Maple Farm
    {Day, &Glitter, Gull},          // Coral Lagoon
    {Day, &Snow},                   // Snowy Pass
    {Day, nullptr, Butterfly},      // Windmill Hill
    {Day, nullptr, Parrot},         // Palm Island
    {Day, &Snow},                   // Frozen Lake
    {Rose, &Blossom},               // Cherry Hill
    {Day, nullptr, Gull},           // Pebble Beach
    {Day, &Snow},                   // Ski Lodge
    {Day, nullptr, Butterfly},      // Butterfly Valley
    {Gold, nullptr, Gull},          // Old Harbour
    {Day, &Snow},                   // Penguin Peak
    {Day, nullptr, Bee},            // Daisy Fields
    {Day, nullptr, Gull},           // Sandcastle Cove
    {Dusk, &Glitter},               // Icicle Palace
    {Day, nullptr, Bluebird},       // River Bend
    {Gold, nullptr, Parrot},        // Coconut Coast
    {Day, nullptr, Bluebird},       // Misty Mountain
    {None, &Fireflies, Butterfly},  // Mushroom Glade
    {Day, &Glitter, Gull},          // Turtle Bay
    {Night, &Snow},                 // Starry Slopes
    {Gold, nullptr, Bee},           // Honey Grove
    {Rose, nullptr, Gull},          // Sunset Pier
    {Dusk, &Snow},                  // Snowflake Village
    {Day, nullptr, Butterfly},      // Clover Castle
    {Day, nullptr, Parrot},         // Parrot Island
    {None, &Snow},                  // Northern Lights
    {Day, nullptr, Butterfly},      // Toy Village
    {Gold},                         // Golden Dunes
    {Night, &Fireflies},            // Moonlight Ridge
    {Day, nullptr, Bluebird},       // Balloon Field
    {Day, &Glitter, Gull},          // Dolphin Point
    {Rose, &Snow},                  // Polar Station
    {Day, nullptr, Bluebird},       // Bluebird Wood
    {Rose, &Glitter, Gull},         // Seashell Shore
    {None, &Glitter},               // Crystal Cave
    {Day, nullptr, Butterfly},      // Rainbow Hill
    {Night, &Fireflies, Lantern},   // Lantern Beach
};
static_assert(std::size(Lives) == Episodes::Count + 1);

}  // namespace

const LandLife& LandLife::Of(int episode)
{
    return Lives[std::clamp(episode, 0, Episodes::Count)];
}

}  // namespace game
