#include "game/shell/start/StartSteps.h"

#include <map>
#include <vector>

#include "engine/core/Guarded.h"
#include "game/Prelude.h"

namespace game {

namespace {

std::map<StartStep, std::vector<std::function<void()>>>& Steps()
{
    static auto* steps = new std::map<StartStep, std::vector<std::function<void()>>>;
    return *steps;
}

}  // namespace

void StartSteps::Add(StartStep step, std::function<void()> work)
{
    Steps()[step].push_back(std::move(work));
}

void StartSteps::Run(StartStep step)
{
    for (auto& work : Steps()[step])
        Guarded("start of the game", work);
}

}  // namespace game
