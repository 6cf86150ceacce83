/*
 * Shows the cached coins less those in flight, and lifts the purse in front of dialogs as long as
 * some are flying. The lift is checked on each update, the number only when SlowCheckTime lets it
 * through.
 */
#include "game/map/hud/displays/MapCoinsDisplay.h"

#include "engine/core/Clock.h"
#include "game/core/lifecycle/SlowCheckTime.h"
#include "game/core/player/InventoryHelper.h"
#include "game/map/MapManager.h"
#include "game/map/hud/Hit.h"
#include "game/map/pages/ContainerManager.h"

namespace game {

void MapCoinsDisplay::Update()
{
    LightUp();
    if (!SlowCheckTime::ShouldPass()) Refresh();
}

void MapCoinsDisplay::LightUp()
{
    constexpr double SeenAfterLanding = 0.8;
    const double now = Clock::Time();
    // Pushed on as long as coins are delayed: if the last one lands at 10.0, the purse stays
    // lifted until about 10.8.
    if (InventoryHelper::Instance().DelayedCoins > 0) litUntil = now + SeenAfterLanding;
    if (InFront->IsEnabled() != now < litUntil) InFront->SetEnabled(now < litUntil);
}

void MapCoinsDisplay::Refresh()
{
    InventoryHelper& inventory = InventoryHelper::Instance();
    int shown = inventory.CachedCoin() - inventory.DelayedCoins;
    if (shown == current) return;
    current = shown;
    CoinText->text = std::to_string(shown);
}

void MapCoinsDisplay::PlayHitAnimation()
{
    if (!IsNewHit(lastFrame)) return;
    hit.Kill();
    Sequence steps(*this);
    // A killed animation may leave the glow half lit, so it starts from nothing again.
    Glow->color = White.WithAlpha(0);
    steps.Append(GiveWay(GetObject()))
        .Insert(0, Tween::Fade(*Glow, 0.3f, 0.1f))
        .Insert(0.1f, Tween::Fade(*Glow, 0, 0.2f));
    hit = steps;
    CoinCollectParticle->Play();
}

void MapCoinsDisplay::OpenShop()
{
    ContainerManager& pages = *MapManager::Instance().CurrentContainerManager;
    pages.SlideTo(MapPage::Shop);
}

}  // namespace game
