/*
 * Takes the game from one scene to another, one switch at a time. `Load` starts `Switch`, which
 * waits for its turn, runs the resets, covers the screen, goes through an empty scene to the new
 * one and waits in `Prepare` until that can be shown. Without a manager `LoadFast` loads directly,
 * with no cover and no waiting for pictures. `isInLoading` is the lock between switches, and
 * `currentScene` keeps the old scene until the end.
 */
#include "game/shell/scenes/MorvexSceneManager.h"

#include <array>
#include <vector>

#include "engine/core/Clock.h"
#include "engine/core/Guarded.h"
#include "engine/core/Interlude.h"
#include "engine/core/Random.h"
#include "engine/drawing/SpriteRenderer.h"
#include "engine/drawing/frame/Graphics.h"
#include "engine/resources/Resources.h"
#include "engine/scene/SceneManager.h"
#include "engine/scene/World.h"
#include "game/core/PerStart.h"
#include "game/core/logging/LogManager.h"
#include "game/shell/GameLinks.h"
#include "game/shell/audio/AudioManager.h"
#include "game/shell/dialogs/DialogManager.h"
#include "game/shell/loading/LoadingScreenDisplayer.h"

namespace game {

namespace {

constexpr const char* EmptySceneName = "EmptyScene";
/// The map's own entrance after the loading screen has begun to fade.
constexpr double MapEntranceSeconds = 0.5;

/// The tips of the first levels.
constexpr std::array PredefinedLoadingTypes{LoadingType::Rocket,      LoadingType::Rocket,     LoadingType::Bomb,
                                            LoadingType::Discoball,   LoadingType::RocketBomb, LoadingType::DoubleBomb,
                                            LoadingType::RandomRocket};
constexpr std::array LaterLoadingTypes{LoadingType::Bomb,       LoadingType::Discoball,  LoadingType::Rocket,
                                       LoadingType::DoubleBomb, LoadingType::RocketBomb, LoadingType::RandomRocket};

struct SwitchReset {
    MorvexSceneManager::Reset when;
    std::function<void()> reset;
};
PerStart<std::vector<SwitchReset>> resets;

// Runs those registered for this moment, in the order of registration.
void RunResets(MorvexSceneManager::Reset when)
{
    for (auto& [at, reset] : resets)
        if (at == when) Guarded("reset before a scene", reset);
}

bool IsSceneReady()
{
    bool all = true;
    World::Instance().VisitActive([&](Object& object) {
        if (const auto* renderer = object.Get<SpriteRenderer>()) all &= Sprites::IsReady(renderer->sprite);
    });
    return all;
}

/// What the new scene shows is read behind the loading screen.
Routine WaitForPictures(Scenes scene)
{
    if (!Graphics::IsLive()) co_return;
    // Pictures hold the switch up for ten seconds at most; after that it goes on without them.
    const double latest = Clock::RealTime() + 10;
    co_await EndOfFrame{};  // drawn for the first time
    co_await Until{[=] {
        // A board comes into view only after that.
        const bool all = Graphics::ShowsAll() && (scene != Scenes::GamePlay || IsSceneReady()) &&
                         !DialogManager::Instance().IsReadingPictures();
        return all || Clock::RealTime() > latest;
    }};
}

bool IsReady(Scenes scene)
{
    // A level that failed counts as ready too, so that `Switch` goes on and can lead back to the
    // map.
    if (scene == Scenes::GamePlay) return GameLinks::BackgroundAssetsLoaded || GameLinks::LevelFailedToLoad;
    return scene != Scenes::Map || GameLinks::IsMapReady();
}

}  // namespace

MorvexSceneManager& MorvexSceneManager::Make()
{
    // The older manager goes before the new one is made; the static state outlives it and is set
    // back by hand.
    if (auto* older = InstanceOrNull()) older->GetObject().DestroyNow();
    isInLoading = false;
    sceneToBeLoaded = Scenes::None;
    currentScene = Scenes::Start;
    Object& object = Object::Create("SceneManager");
    object.KeepAcrossScenes();
    return object.Add<MorvexSceneManager>();
}

void MorvexSceneManager::OnSwitch(Reset when, std::function<void()> reset)
{
    resets.push_back({when, std::move(reset)});
}

std::string MorvexSceneManager::GetSceneName(Scenes scene)
{
    switch (scene) {
        case Scenes::LevelLoader:
            return "LevelLoaderScene";
        case Scenes::GamePlay:
            return "GamePlayScene";
        case Scenes::Start:
            return "StartScene";
        case Scenes::Empty:
            return EmptySceneName;
        default:
            return "NewMapScene";
    }
}

void MorvexSceneManager::SetInLoading(bool on)
{
    isInLoading = on;
    LogManager::Debug(LogTags::MorvexSceneManager, "Scenele loading flag is: {0}", on);
}

void MorvexSceneManager::ShowLoading(LoadingType type)
{
    if (auto* screen = LoadingScreenDisplayer::InstanceOrNull()) screen->ShowLoading(type);
}

void MorvexSceneManager::HideLoading()
{
    if (auto* screen = LoadingScreenDisplayer::InstanceOrNull()) screen->StartFadeOut();
}

void MorvexSceneManager::Load(Scenes scene, const std::string& bottomLineKey)
{
    if (MorvexSceneManager* manager = InstanceOrNull())
        manager->StartRoutine(manager->Switch(scene, bottomLineKey));
    else
        LoadFast(scene);
}

void MorvexSceneManager::LoadFast(Scenes scene)
{
    ResetBeforeLoad(scene);
    LogManager::Debug(LogTags::MorvexSceneManager, "Fast loading scene {0}", scene);
    AudioManager::StopSong();
    SceneManager::Load(GetSceneName(scene));
    SetInLoading(false);
    sceneToBeLoaded = Scenes::None;
    currentScene = scene;
}

void MorvexSceneManager::ResetBeforeLoad(Scenes scene)
{
    LogManager::Debug(LogTags::MorvexSceneManager, "Resetting for scene {0}", scene);
    SetInLoading(true);
    RunResets(Reset::BeforeDialogs);
    DialogManager::Instance().ClearAll();
    RunResets(Reset::AfterDialogs);
    // Cleared before the scene loads: a flag left from the last level would end the wait on
    // `IsReady` at once.
    GameLinks::BackgroundAssetsLoaded = GameLinks::LevelFailedToLoad = false;
    sceneToBeLoaded = scene;
}

LoadingType MorvexSceneManager::ChooseLoading(Scenes scene)
{
    if (currentScene == Scenes::GamePlay && scene == Scenes::Map) return LoadingType::ToMap;
    // `currentScene` is still the scene being left, so leaving the start scene shows `Initial`
    // even when a level is next.
    if (currentScene == Scenes::Start) return LoadingType::Initial;
    if (scene != Scenes::GamePlay && currentScene != Scenes::GamePlay) return LoadingType::Default;
    // Reached only when a level is entered or left. Level 1 takes entry 0 and level 5 entry 4,
    // `RocketBomb`; from level 8 on, one of the six later tips is drawn.
    int level = GameLinks::CurrentLevelNo;
    if (level >= 1 && level <= int(PredefinedLoadingTypes.size()))
        return PredefinedLoadingTypes[std::size_t(level - 1)];
    return LaterLoadingTypes[std::size_t(Random::Range(0, int(LaterLoadingTypes.size())))];
}

/// Nothing in it begins before it can be seen.
Routine MorvexSceneManager::Prepare(Scenes scene)
{
    // Lives until the routine ends, across all the waits below.
    Interlude still;
    Resources::UnloadUnused();  // what only the old scene showed, before the new one's pictures are read
    double since = Clock::RealTime();
    co_await Until{[scene] { return IsReady(scene); }};
    co_await WaitForPictures(scene);
    LogManager::Debug(LogTags::MorvexSceneManager, "{0} loaded in {1} sec.", GetSceneName(scene),
                      Clock::RealTime() - since);
}

// Takes the key by value, as it is read after waits, when the caller's string may be gone.
Routine MorvexSceneManager::Switch(Scenes scene, std::string bottomLineKey)
{
    LogManager::Debug(LogTags::MorvexSceneManager, "Async loading scene {0}", scene);
    // Counted before the wait, so that the switch now running can tell that another follows.
    ++waitingAsyncLoads;
    // Nothing suspends between this wait and `ResetBeforeLoad` setting the flag, so two waiting
    // switches cannot both pass.
    co_await Until{[] { return !isInLoading; }};
    ResetBeforeLoad(scene);

    auto& screen = LoadingScreenDisplayer::Instance();
    co_await Until{[screen = Ref(screen)] { return !screen->IsFadingIn(); }};
    // A screen that already covers, such as one kept up by the switch before, is not faded in
    // again.
    if (!screen.IsCovering()) co_await screen.GetShowLoadingEnumerator(ChooseLoading(scene), {}, bottomLineKey);

    AudioManager::StopSong();
    // The empty scene between them lets everything of the old one go before the new one is built.
    co_await SceneManager::Load(EmptySceneName);
    DialogManager::Instance().ClearAll();  // those that were opened since; what the new scene opens stays
    co_await SceneManager::Load(GetSceneName(scene));
    co_await Prepare(scene);
    if (scene == Scenes::GamePlay && GameLinks::LevelFailedToLoad) {
        LogManager::Warning(LogTags::MorvexSceneManager, "The level could not be loaded; going back to the map");
        // The new switch cannot pass its wait until this one clears the flag at the end.
        Load(Scenes::Map);
    }
    // The screen stays up while another switch is counted, which then finds it covering.
    if (--waitingAsyncLoads == 0) LoadingScreenDisplayer::Instance().StartFadeOut();
    // The flag stays set during the map's entrance, so the next switch cannot begin in the middle
    // of it.
    if (scene == Scenes::Map) co_await Seconds{MapEntranceSeconds};
    // Set before the flag is cleared, because the next switch chooses its loading screen by
    // `currentScene`.
    currentScene = sceneToBeLoaded;
    sceneToBeLoaded = Scenes::None;
    SetInLoading(false);
    LogManager::Debug(LogTags::MorvexSceneManager, "Loading logic completed for scene {0}", scene);
}

}  // namespace game
