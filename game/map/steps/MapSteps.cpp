/*
 * Keeps one step for each place and lists those of a flow. The steps aren't owned here and must
 * outlive their entry.
 */
#include "game/map/steps/MapSteps.h"

#include <map>

#include "game/core/PerStart.h"

namespace game {

namespace {

constexpr unsigned LivesClock = unsigned(MapFlow::LivesClock), FocusIn = unsigned(MapFlow::FocusIn),
                   AfterLevel = unsigned(MapFlow::AfterLevel), FirstEntry = unsigned(MapFlow::FirstEntry);

// Made from the same list as MapStep, so a place is also its index here. The flows are bits: 2 | 4
// puts a step into FocusIn and AfterLevel.
constexpr unsigned FlowsOf[] = {
#define STEP(name, flows) flows,
#include "game/map/steps/MapSteps.inc"
#undef STEP
};

PerStart<std::map<MapStep, MapAnimation*>> steps;

}  // namespace

void MapSteps::Set(MapStep place, MapAnimation& step)
{
    steps[place] = &step;
}

void MapSteps::Clear(MapStep place)
{
    steps.erase(place);
}

std::vector<MapAnimation*> MapSteps::Of(MapFlow flow)
{
    std::vector<MapAnimation*> found;
    for (auto [place, step] : steps)
        if (FlowsOf[std::size_t(place)] & unsigned(flow)) found.push_back(step);
    return found;
}

}  // namespace game
