/*
 * Plays the game from outside, through Input, with routines that suspend between press, move and
 * release so that the game sees them in separate frames. Before a touch, the helpers look up
 * objects in the active scene and turn their middles into screen pixels, leaving out those that
 * lie off the screen or under something else. The larger routines are loops over Tap and Drag that
 * look at the game's state anew in each round, because a touch can change the scene, open a dialog
 * or end the level.
 */
#include "tools/bench/phone/Visitor.h"

#include <algorithm>
#include <cstdio>
#include <random>

#include "engine/core/Clock.h"
#include "engine/core/Interlude.h"
#include "engine/device/Device.h"
#include "engine/input/Collider.h"
#include "engine/input/Input.h"
#include "engine/scene/World.h"
#include "game/board/falls/FallManager.h"
#include "game/board/grid/MorvexGrid.h"
#include "game/board/input/TapListener.h"
#include "game/board/level/LevelBuilder.h"
#include "game/core/Inspection.h"
#include "game/shell/buttons/BaseButton.h"
#include "tools/drive/Sight.h"

namespace bench {

using namespace engine;
using game::Inspection;

namespace {

/// Buttons that end the visit.
constexpr const char* LeftAlone[] = {"Quit", "QuitGame", "Exit"};

// Never seeded, so it starts from the generator's default and gives the same row of numbers in
// each run. `count` must be above zero.
int Chance(int count)
{
    static std::mt19937 random;  // the game's own chance isn't touched
    return int(random() % unsigned(count));
}

// An object that no camera shows gets (-1, -1), which CanBeTouched rejects as off the screen.
Vec2 PlaceOf(const Object& object)
{
    const Vec3 middle = drive::MiddleOf(object);
    const Camera* camera = drive::CameraAt(middle);
    return camera ? camera->WorldToScreen(middle) : Vec2{-1, -1};
}

// The last condition asks which collider a touch at the middle would meet. If another one lies
// above, such as a dialog's, the object doesn't count as touchable.
bool CanBeTouched(const Object& object)
{
    const Vec2 place = PlaceOf(object), screen = Device::ScreenSize();
    const Collider* collider = object.Get<Collider>();
    return collider && collider->IsRunning() && place.x > 0 && place.y > 0 && place.x < screen.x &&
           place.y < screen.y && Collider::At(drive::MiddleOf(object)) == collider;
}

std::vector<Vec2> Buttons()
{
    std::vector<Vec2> places;
    World::Instance().VisitActive([&](Object& object) {
        if (object.Get<game::BaseButton>() && CanBeTouched(object) &&
            std::ranges::find(LeftAlone, object.Name()) == std::end(LeftAlone))
            places.push_back(PlaceOf(object));
    });
    return places;
}

bool IsDialogOpen()
{
    return !Inspection::openDialogs().empty();
}

/// Where the largest group of the board lies.
std::optional<Vec2> BestMove()
{
    game::Level* level = game::LevelBuilder::ActiveLevel();
    // No move while the level is over, cells still fall or taps are blocked. The callers try again
    // later.
    if (!level || level->IsOver() || !game::FallManager::IsAtRest() || game::TapListener::Instance()->IsBlocked())
        return {};
    std::vector<game::MatchGroup> groups;
    level->CurrentGrid->PopulateAllMatchesIntoList(groups);
    std::erase_if(groups, [](const game::MatchGroup& group) { return !group.CanMatchExplode; });
    if (groups.empty()) return {};
    // The list isn't empty here, so there is a largest group to dereference. Of several equally
    // large ones, max_element takes the first.
    const game::Cell& cell = *std::ranges::max_element(groups, {}, &game::MatchGroup::Size)->ClickedCell;
    const Vec3 place = cell.GetFrozenPosition();
    return drive::CameraAt(place)->WorldToScreen(place);
}

}  // namespace

Routine Visitor::Tap(Vec2 pixels)
{
    Input::Press(pixels);
    co_await RealSeconds{0.08};
    Input::Release(pixels);
    co_await NextFrame{};
}

Routine Visitor::Drag(Vec2 from, Vec2 to, double seconds)
{
    Input::Press(from);
    // Follows the clock, not a number of frames: 0.1 s into a drag of 0.3 s the finger is a third
    // of the way. `part` is capped at 1, so the last move lands exactly on `to`.
    for (double start = Clock::RealTime(), part = 0; part < 1;) {
        co_await NextFrame{};
        part = std::min(1., (Clock::RealTime() - start) / seconds);
        Input::MoveTo(Lerp(from, to, float(part)));
    }
    Input::Release(to);
    co_await NextFrame{};
}

// The name is taken by value because the routine outlives the call, and the lambda keeps a copy of
// its own.
Routine Visitor::TapObject(std::string name)
{
    const double latest = Clock::RealTime() + 10;
    co_await Until{[=] {
        const Object* object = drive::FindActive(name);
        return (object && CanBeTouched(*object)) || Clock::RealTime() > latest;
    }};
    if (Clock::RealTime() > latest)
        std::fprintf(stderr, "there is no %s to touch\n", name.c_str());
    else
        co_await Tap(PlaceOf(*drive::FindActive(name)));
}

// An advert can hold up the loading, so its close button is tapped as soon as it can be touched.
Routine Visitor::Arrive()
{
    while (Inspection::isLoading()) {
        co_await NextFrame{};
        const Object* close = Interlude::IsOn() ? drive::FindActive("CloseAdvert") : nullptr;
        if (close && CanBeTouched(*close)) co_await Tap(PlaceOf(*close));
    }
}

Routine Visitor::CloseDialogs()
{
    // Dialogs may follow one another. Each one seen starts the 1.5 s anew, so this returns only
    // after that long without any.
    for (double quietSince = Clock::RealTime(); Clock::RealTime() - quietSince < 1.5;) {
        co_await RealSeconds{0.25};
        if (!IsDialogOpen()) continue;
        quietSince = Clock::RealTime();
        const std::vector<Vec2> buttons = Buttons();
        if (!buttons.empty()) co_await Tap(buttons.back());
    }
}

Routine Visitor::PlayLevel()
{
    while (game::LevelBuilder::ActiveLevel() && !game::LevelBuilder::ActiveLevel()->IsOver() && !IsDialogOpen()) {
        if (auto move = BestMove()) co_await Tap(*move);
        co_await RealSeconds{0.3};
    }
}

Routine Visitor::TapSomething()
{
    const std::vector<Vec2> places = Buttons();
    const Vec2 screen = Device::ScreenSize();
    // With a dialog open, one time in 6 goes back, a quarter of the other 5 in 6 drags, which is 5
    // in 24, and the remaining 15 in 24 tap a button, if there is one.
    if (IsDialogOpen() && Chance(6) == 0)
        Input::PressBack();
    else if (IsDialogOpen() && Chance(4) == 0)
        co_await Drag({screen.x / 2, screen.y * 0.7f}, {screen.x / 2, screen.y * 0.3f}, 0.2);
    else if (!places.empty())
        co_await Tap(places[size_t(Chance(int(places.size())))]);
}

Routine Visitor::Wander(double seconds)
{
    for (const double end = Clock::RealTime() + seconds; Clock::RealTime() < end;) {
        co_await RealSeconds{0.2 + 0.1 * Chance(8)};
        co_await Arrive();
        // In an open level 24 rounds of 25 look for a move, and the odd one taps any button.
        // Without a move the round passes, and the next begins after 0.2 to 0.9 s.
        const bool plays = game::LevelBuilder::ActiveLevel() && !IsDialogOpen() && Chance(25) > 0;
        if (!plays)
            co_await TapSomething();
        else if (auto move = BestMove())
            co_await Tap(*move);
    }
}

}  // namespace bench
