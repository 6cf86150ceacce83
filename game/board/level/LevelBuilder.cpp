#include "game/board/level/LevelBuilder.h"

#include <array>

#include "engine/core/Random.h"
#include "engine/files/Resources.h"
#include "game/board/building/LevelLoader.h"
#include "game/board/building/LevelSetup.h"
#include "game/board/building/SpecialPlacement.h"
#include "game/board/falls/FallManager.h"
#include "game/core/identity/UserSettings.h"
#include "game/core/logging/LogManager.h"
#include "game/core/player/InventoryHelper.h"
#include "game/core/player/LevelHelper.h"
#include "game/core/player/LifeHackHelper.h"
#include "game/items/base/ItemResourcesManager.h"
#include "game/playscreen/animations/WinCharsAnimation.h"
#include "game/playscreen/animations/WinLogoAnimation.h"
#include "game/playscreen/collect/CollectAnimation.h"
#include "game/shell/audio/AudioManager.h"
#include "game/shell/pools/ObjectPool.h"
#include "game/shell/scenes/MorvexSceneManager.h"

namespace game {

namespace {

constexpr int TapToSkipHints = 30;
/// To the goals.
constexpr int FlightsAhead = 80;

}  // namespace

LevelBuilder::LevelBuilder() = default;
LevelBuilder::~LevelBuilder() = default;

Level* LevelBuilder::ActiveLevel()
{
    LevelBuilder* builder = InstanceOrNull();
    return builder ? builder->CurrentLevel.get() : nullptr;
}

void LevelBuilder::Reset()
{
    CurrentLevelNo = LevelHelper::Instance().GetHighestLevelUserWon();
    LastLevel = {};
}

void LevelBuilder::Created()
{
    UserPlayedALevel = true;
    IsLevelDataLoaded = false;
    InventoryHelper::Instance().DelayedCoins = 0;
    setup = std::make_unique<LevelSetup>(*this);
    ObjectPool::CreatePool(GenericCollectItem(), FlightsAhead);
}

void LevelBuilder::FirstFrame()
{
    if (!LevelLoader::Given && CurrentLevelNo == 0) return;  // waits to be told what to play
    if (LifeHackHelper::IsHacked())
        LeaveForMap();
    else
        StartRoutine(StartUp());
}

void LevelBuilder::LeaveForMap()
{
    GameLinks::LevelFailedToLoad = true;  // the switch that brought us here goes on to the map
}

Routine LevelBuilder::StartUp()
{
    IsLevelDataLoaded = false;
    isTrial = LevelLoader::Given.has_value();
    // Read and checked whole before a life is taken.
    auto data = LevelLoader::Load(CurrentLevelNo);
    if (!data) {
        LeaveForMap();
        co_return;
    }
    levelData = std::move(*data);
    try {
        setup->SceneReloadedSetups();
    } catch (...) {
        LeaveForMap();
        throw;
    }
    co_await NextFrame{};
    co_await NextFrame{};
    IsLevelDataLoaded = true;
    Resources::UnloadUnused();
    BackgroundAssetsLoaded = true;
}

void LevelBuilder::Destroyed()
{
    // The board's objects go with the scene; what they hold must not outlive their level.
    ItemResourcesManager::UnloadAll();
    AudioManager::StopSong();
}

void LevelBuilder::RetryLevel()
{
    if (retry.IsRunning()) return;
    LevelStartType = LevelStart_TryAgain;
    if (!FallManager::AreThereFallingItems() && !FallManager::AreFallsBlocked())
        setup->SceneReloadedSetups();
    else
        retry = StartRoutine(WaitForActiveAnimations());
}

Routine LevelBuilder::WaitForActiveAnimations()
{
    static constexpr std::array Screens{LoadingType::Bomb,       LoadingType::Discoball,  LoadingType::Rocket,
                                        LoadingType::DoubleBomb, LoadingType::RocketBomb, LoadingType::RandomRocket};
    MorvexSceneManager::ShowLoading(Screens[Random::Range(0, int(Screens.size()))]);
    AudioManager::SetFxEnabled(false);
    AudioManager::ForceStopAll();
    do
        co_await Seconds{0.1};
    while (FallManager::AreThereFallingItems() || FallManager::AreFallsBlocked());
    MorvexSceneManager::HideLoading();
    setup->SceneReloadedSetups();
    AudioManager::SetFxEnabled(UserSettings::Instance().IsFxEnabled());
}

Routine LevelBuilder::PlayIntroMusic()
{
    co_await Seconds{0.92 + 2.95};
    PlayMusic();
}

void LevelBuilder::PlayMusic()
{
    if (std::exchange(musicStarted, true)) return;
    AudioManager::IncreaseSongCounter();
    AudioManager::PlaySong();
}

void LevelBuilder::PopulateEgoItems()
{
    if (CurrentLevel) SpecialPlacement::PopulateEgoItems(*CurrentLevel);
}

void LevelBuilder::OfferTapToSkip(float delay)
{
    LogManager::Debug(LogTags::LevelBuilder, "InsertCallback");
    Tween::After(
        delay,
        [self = Ref<LevelBuilder>(this)] {
            if (!self || !self->TapToSkipCollider) return;
            LogManager::Debug(LogTags::LevelBuilder, "CurrentLevelBuilder.TapToSkipCollider.enabled = true");
            self->TapToSkipCollider->SetEnabled(true);
        },
        CurrentLevel->Attempt.Get());
    if (!TapToSkipText || GameLinks::TapToSkipCount >= TapToSkipHints) return;
    GameLinks::TapToSkipCount = GameLinks::TapToSkipCount + 1;
    Object& text = TapToSkipText->GetObject();
    text.SetActive(true);
    TapToSkipText->color = White.WithAlpha(0);
    Tween::Fade(*TapToSkipText, 1, 0.5f);
    text.SetLocalScale(1);
    Tween::Scale(text, 1.1f, 0.8f).SetEase(Ease::OutSine).SetLoops(-1, Loop::BackAndForth);
}

void LevelBuilder::FadeTapToSkipText()
{
    if (!TapToSkipText || !TapToSkipText->GetObject().IsActive()) return;
    Tween::Fade(*TapToSkipText, 0, 0.5f).SetDelay(1).OnComplete([self = Ref<LevelBuilder>(this)] {
        if (self) self->HideTapToSkipText();
    });
}

void LevelBuilder::FinishTapToSkip()
{
    if (TapToSkipCollider) TapToSkipCollider->SetEnabled(false);
    HideTapToSkipText();
}

void LevelBuilder::HideTapToSkipText()
{
    if (!TapToSkipText) return;
    Tween::KillAll(*TapToSkipText);
    Tween::KillAll(TapToSkipText->GetObject());
    TapToSkipText->GetObject().SetActive(false);
}

void LevelBuilder::TapToSkip()
{
    if (!CurrentLevel || !CurrentLevel->LevelWon || !CurrentLevel->CanBeSkipped || std::exchange(skipped, true)) return;
    CurrentLevel->SkipWinAnimations();
}

}  // namespace game
