/*
 * Builds a chest out of separate pictures and gives it an Animator with the clips for falling,
 * idling and opening. The small functions each make one movement as a set of keyed tracks, and
 * With joins them into a larger clip. Tracks find their part by the object names that AddTo hands
 * out ("Lid", "OpenLid", "Light"), while an empty name moves the chest as a whole. A name changed
 * in one place has to be changed in the other.
 */
#include "game/events/chests/ChestModel.h"

namespace game {

namespace {

using enum Clip::Property;

std::string PictureOf(ChestKind kind, const char* part)
{
    // Indexed by the enum's value, so the order has to follow ChestKind. Star and "lid" give
    // "chests/star_lid".
    static constexpr const char* Names[] = {"level", "star", "team"};
    return std::string("chests/") + Names[int(kind)] + "_" + part;
}

/// It is pressed flat and stretches, and keeps its volume.
std::vector<Clip::Track> Squash(const std::vector<Clip::Key>& heights)
{
    Clip::Track up{"", ScaleY, heights}, across{"", ScaleX, heights};
    // The width goes the other way, by 0.7 of the change in height: a height of 0.76 gives 1.168,
    // and 1.12 gives 0.916. Times and easing stay those of the heights.
    for (Clip::Key& key : across.keys)
        key.value = 1 + (1 - key.value) * 0.7f;
    return {up, across};
}

// The duration and events remain those of `clip`, so the added tracks should end within its time.
Clip With(Clip clip, std::vector<Clip::Track> more)
{
    clip.tracks.insert(clip.tracks.end(), more.begin(), more.end());
    return clip;
}

Clip Fall()
{
    // The first landing also times the "ChestFall" event, the end of the tilt and the start of the
    // squash to 0.76. The chest then bounces up by 0.5, its lid jumping with it, and lands again
    // at 0.74.
    constexpr float Lands = 0.42f, LandsAgain = 0.74f;
    return With(
        {.duration = 0.95f,
         .tracks = {{"",
                     Y,
                     {{0, 11}, {Lands, 0, Ease::InQuad}, {0.58f, 0.5f, Ease::OutQuad}, {LandsAgain, 0, Ease::InQuad}}},
                    {"", Rotation, {{0, -14}, {Lands, 0}, {0.58f, 3}, {LandsAgain, 0}}},
                    {"Lid",
                     Y,
                     {{0, ChestModel::MouthHeight},
                      {Lands, ChestModel::MouthHeight},
                      {0.55f, ChestModel::MouthHeight + 0.3f},
                      {0.7f, ChestModel::MouthHeight}}}},
         .events = {{Lands, "ChestFall"}}},
        Squash(
            {{0, 1.12f}, {Lands, 1.12f}, {0.48f, 0.76f}, {0.6f, 1.06f}, {LandsAgain, 1}, {0.8f, 0.92f}, {0.92f, 1}}));
}

Clip Wobble(float degrees)
{
    // The swings die down: 4 degrees give -4, 4, -2.8, 1.6 and then 0, so the chest ends upright.
    return {.duration = 0.6f,
            .tracks = {{"",
                        Rotation,
                        {{0, 0},
                         {0.08f, -degrees},
                         {0.2f, degrees},
                         {0.32f, -degrees * 0.7f},
                         {0.44f, degrees * 0.4f},
                         {0.56f, 0}}}}};
}

Clip Hop(float height)
{
    // It ducks until 0.12 before it leaves the ground, is highest at 0.28 and lands at 0.44, and
    // the squash to 0.88 follows the landing.
    return With({.duration = 0.65f,
                 .tracks = {{"", Y, {{0, 0}, {0.12f, 0}, {0.28f, height, Ease::OutQuad}, {0.44f, 0, Ease::InQuad}}}}},
                Squash({{0, 1}, {0.12f, 0.84f}, {0.22f, 1.1f}, {0.44f, 1.02f}, {0.5f, 0.88f}, {0.64f, 1}}));
}

/// Something inside pushes against the lid.
Clip Rattle()
{
    // The second push lifts the lid by 0.3 instead of 0.2 and tilts it the other way. The body
    // stretches with both.
    constexpr float Shut = ChestModel::MouthHeight, Up = Shut + 0.2f;
    return With({.duration = 0.7f,
                 .tracks = {{"Lid", Y, {{0, Shut}, {0.1f, Up}, {0.2f, Shut}, {0.32f, Up + 0.1f}, {0.46f, Shut}}},
                            {"Lid", Rotation, {{0, 0}, {0.1f, 4}, {0.2f, 0}, {0.32f, -5}, {0.46f, 0}}}}},
                Squash({{0, 1}, {0.1f, 1.04f}, {0.2f, 0.95f}, {0.32f, 1.05f}, {0.46f, 0.94f}, {0.6f, 1}}));
}

/// Gathers itself and lets something out, `push` as hard. An open one stretches less: cards hang above it.
Clip Burst(float push, float stretch)
{
    // The moment of the "ChestBurst" event, between the deepest squash at 0.18 and the full
    // stretch at 0.3. A push of 1 presses the chest down to 0.76, one of 0.7 to 0.832.
    constexpr float Out = 0.25f;
    return With({.duration = 0.75f,
                 .tracks = {{"Light", Scale, {{0, 1}, {0.18f, 0.7f}, {Out + 0.08f, 1.5f, Ease::OutQuad}, {0.7f, 1}}}},
                 .events = {{Out, "ChestBurst"}}},
                Squash({{0, 1},
                        {0.18f, 1 - 0.24f * push},
                        {Out + 0.05f, 1 + stretch, Ease::OutQuad},
                        {0.48f, 0.95f},
                        {0.65f, 1}}));
}

/// The lid swings back until that moment, and is open from then on.
Clip OpensAt(float seconds, Clip clip)
{
    // With 0 the chest is open from the first frame, and no swing is needed. A larger value has to
    // exceed Swing, or the lid's second key would fall before the start. For 0.25 the closed lid
    // lifts from 0.17 on, and the open one settles by 0.49.
    if (seconds > 0) {
        constexpr float Shut = ChestModel::MouthHeight, Swing = 0.08f;
        clip = With(std::move(clip),
                    {{"Lid", Y, {{0, Shut}, {seconds - Swing, Shut}, {seconds, Shut + 1.1f, Ease::InSine}}},
                     {"Lid", ScaleY, {{0, 1}, {seconds - Swing, 1}, {seconds, 0.3f, Ease::InSine}}},
                     {"OpenLid",
                      ScaleY,
                      {{0, 0.35f},
                       {seconds, 0.35f},
                       {seconds + Swing, 1.12f, Ease::OutSine},
                       {seconds + 2 * Swing, 0.94f},
                       {seconds + 3 * Swing, 1}}}});
    }
    auto turns = [&](float before) {
        // Two keys 0.01 apart make a switch instead of a slow change. For 0.25 and `before` 1, the
        // value is 1 until 0.24 and 0 from 0.25 on.
        return seconds > 0 ? std::vector<Clip::Key>{{0, before}, {seconds - 0.01f, before}, {seconds, 1 - before}}
                           : std::vector<Clip::Key>{{0, 1 - before}};
    };
    return With(std::move(clip),
                {{"Lid", Active, turns(1)}, {"OpenLid", Active, turns(0)}, {"Light", Active, turns(0)}});
}

}  // namespace

Animator& ChestModel::AddTo(Screen& screen, ChestKind kind)
{
    Screen chest = screen.Group({}, "Chest");
    // The name set here is what the clips' tracks look for.
    auto part = [&](Vec2 place, const char* name, const char* picture) -> SpriteRenderer& {
        auto& added = chest.At(place.x, place.y).Picture(picture);
        added.GetObject().SetName(name);
        return added;
    };
    auto ownPart = [&](Vec2 place, const char* name, const char* picture) -> Object& {
        return part(place, name, PictureOf(kind, picture).c_str()).GetObject();
    };
    part({0, 0.02f}, "Shadow", "map/crown_shadow").size = {4.6f, 0.5f};
    // The chest starts closed: the open lid and the light stay hidden until the Active tracks of
    // an opening clip swap them with the closed lid.
    ownPart({0, MouthHeight - 0.15f}, "OpenLid", "lid_open").SetActive(false);
    auto& light = part({0, MouthHeight}, "Light", "effects/glow");
    light.size = {5.2f, 3};
    light.color = Color::Rgb(0xFFE27A);
    light.effect.additive = 0.6f;
    light.GetObject().SetActive(false);
    ownPart({0, 1.1f}, "Body", "body");
    ownPart({0, MouthHeight}, "Lid", "lid");

    auto& animator = chest.GetObject().Add<Animator>();
    // 0.25 is also when Burst sends its event, so the lid gives way just as the chest lets
    // something out.
    Clip open = OpensAt(0.25f, Burst(1, 0.12f));
    open.next = "open_idle";
    Clip further = Burst(0.7f, 0.05f);
    further.next = "open_idle";
    // "open2" has no tracks that show or hide the lids, so it suits a chest that "open" has opened
    // before, while "open_last" sets the open state itself. In Idles[3] the rattle's keys end at
    // 0.6, just within the wobble's duration, and the two turn different objects, the lid and the
    // whole chest.
    animator.clips = {
        {"fall", Fall()},
        {Idles[0], Wobble(4)},
        {Idles[1], Hop(0.6f)},
        {Idles[2], Rattle()},
        {Idles[3], With(Wobble(3), Rattle().tracks)},
        {Idles[4], Hop(0.3f)},
        {"open", open},
        {"open2", further},
        {"open_last", OpensAt(0, Burst(1.2f, 0.05f))},
        {"open_idle", {.duration = 1.2f, .loops = true, .tracks = Squash({{0, 1}, {0.6f, 1.025f}, {1.2f, 1}})}}};
    return animator;
}

}  // namespace game
