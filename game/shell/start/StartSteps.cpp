/*
 * Holds a list of work for each start step, filled by Add and kept after Run, so running a step
 * twice repeats its work.
 */
#include "game/shell/start/StartSteps.h"

#include <map>
#include <vector>

#include "engine/core/Guarded.h"
#include "game/Prelude.h"
#include "game/core/PerStart.h"

namespace game {

namespace {

PerStart<std::map<StartStep, std::vector<std::function<void()>>>> steps;

}  // namespace

void StartSteps::Add(StartStep step, std::function<void()> work)
{
    steps[step].push_back(std::move(work));
}

void StartSteps::Run(StartStep step)
{
    // A step without work gets an empty list and does nothing. Work must not add to its own step,
    // as growing the list would invalidate this loop.
    for (auto& work : steps[step])
        Guarded("start of the game", work);
}

}  // namespace game
