/*
 * Queues scene loads by name and carries them out one after another in `SceneLoads::Run`. `Load`
 * only adds a request and returns its completion; `Run` clears the old scene, builds the new one
 * and then finishes that completion. Builders, requests and the current name are shared state that
 * lasts until `Reset`.
 */
#include "engine/scene/SceneManager.h"

#include <deque>
#include <map>

#include "engine/core/Guarded.h"
#include "engine/scene/SceneLoads.h"
#include "engine/scene/World.h"

namespace engine {

namespace {

struct Request {
    std::string name;
    CompletionRef loaded;
};

std::map<std::string, std::function<void()>, std::less<>>& Builders()
{
    static std::map<std::string, std::function<void()>, std::less<>> builders;
    return builders;
}
std::deque<Request> requests;
std::string current;

}  // namespace

void SceneManager::Register(std::string name, std::function<void()> build)
{
    Builders()[std::move(name)] = std::move(build);
}

bool SceneManager::IsRegistered(const std::string& name)
{
    return Builders().contains(name);
}

CompletionRef SceneManager::Load(std::string name)
{
    requests.push_back({std::move(name), MakeCompletion()});
    return requests.back().loaded;
}

const std::string& SceneManager::Current()
{
    return current;
}

void SceneLoads::Run()
{
    while (!requests.empty()) {
        // Taken off the queue before any hook or builder runs; a `Load` they ask for is appended
        // and handled by this same loop.
        Request request = std::move(requests.front());
        requests.pop_front();
        World::Instance().ClearScene();
        current = request.name;
        auto builder = Builders().find(request.name);
        if (builder == Builders().end())
            Log::Error("no scene is called " + request.name);
        else
            Guarded("scene", [&] { World::Instance().Build(builder->second); });
        // Finished for an unknown name too, so that whoever waits for it can go on.
        request.loaded->Finish();
        RoutineRunner::Instance().StepWoken();
    }
}

void SceneLoads::Reset()
{
    Builders().clear();
    requests.clear();
    current.clear();
}

}  // namespace engine
