/*
 * Keeps the map page in step with the player's progress and the screen. Prepare gives the level
 * button its number and lays the page out, and LayOut runs again whenever the view changes.
 * PrepareMapDisplays readies the icons and chooses between level and stage button, also on return
 * from a pause. LoadMapAsset works beside them as a routine that waits for the pictures, swaps the
 * land and then sets the page ready.
 */
#include "game/map/page/NewMapPage.h"

#include <algorithm>

#include "engine/device/Device.h"
#include "engine/input/Collider.h"
#include "engine/resources/Resources.h"
#include "game/board/level/LevelBuilder.h"
#include "game/board/level/LevelLinks.h"
#include "game/core/player/LifeHackHelper.h"
#include "game/map/MapLinks.h"
#include "game/map/MapManager.h"
#include "game/map/NewMapAnimationController.h"
#include "game/map/icons/MapDisplayController.h"
#include "game/map/page/Scenery.h"
#include "game/shell/cameras/CameraHelper.h"
#include "game/shell/cameras/CameraSizer.h"
#include "game/shell/screens/Covering.h"

namespace game {

namespace {

/// After a win the button first shows the level that was won.
bool ShowsNewLevel()
{
    return !NewMapPage::IsNextLevelNew() || LifeHackHelper::IsHacked();
}

}  // namespace

bool NewMapPage::IsNextLevelNew()
{
    const LastLevel& last = LevelBuilder::LastLevel;
    // The kinds must match in both directions: a level won before a league began doesn't animate
    // the stage button either.
    return last.MovedToNextLevel && last.IsClLevel == LevelLinks::IsLeagueOn();
}

void NewMapPage::Prepare(int levelNo)
{
    LevelButton->PrepareButton(levelNo);
    // In a league this button is hidden and the stage button does the animation, so it can show
    // its true level at once.
    LevelButton->UpdateLevelButton(LevelLinks::IsLeagueOn() || ShowsNewLevel());
    LayOut();
    CameraHelper::ViewChanged.Listen(*this, &NewMapPage::LayOut);
}

void NewMapPage::LayOut()
{
    float scale = CameraHelper::Width / PictureWidth;  // of a land that is as wide as the view
    float half = CameraHelper::OrtographicSize;
    float bottom = CurrentCameraSizer->HeightOfBottomPanel, top = CurrentCameraSizer->HeightOfTopPanel;
    for (auto& container : {BottomContainer, TopContainer})
        container->SetLocalScale(scale);
    // The labels of the chests end below its middle. On a screen that is nearly square the panel grows up to them.
    const float panel = bottom * CameraHelper::Width / CurrentCameraSizer->DesiredWidth;
    // Measured up from the lower edge of the view, which is at -half. With scale 1, half 8 and
    // bottom 2, a view of the desired width gives 2.72 - 8 = -5.28. At twice the desired width the
    // panel counts as 4, which gives 4.36 - 8 = -3.64.
    BottomContainer->SetLocalPosition({0, std::max(bottom + 0.72f, panel + 0.36f * scale) - half});
    TopContainer->SetLocalPosition({0, half - top + (CameraHelper::IsIpad ? -0.1f : 0.1f)});

    // Chests stand beside the level button, and visitors above them, who leave where there is no room for them.
    constexpr float Chest = 2.05f, Visitor = 2.9f, VisitorFurtherDown = 1.75f;
    // In world units; dividing by the scale below turns it into the containers' own units, in
    // which the chests and visitors are measured.
    const float between = TopContainer->LocalPosition().y - BottomContainer->LocalPosition().y;
    const float aboveChests = between / scale + Icons->GetObject().LocalPosition().y - Chest;
    aboveVisitors = aboveChests - (CameraHelper::IsIpad ? VisitorFurtherDown : Visitor);
    // On an iPad icons may reach down to the chests and so cover a visitor, who is then hidden by
    // MakeRoomForIcons. Elsewhere they have room only down to the visitors.
    Icons->Room = CameraHelper::IsIpad ? aboveChests : aboveVisitors;
    Icons->OnMapDisplaysChange();

    if (auto* touched = BackgroundImage->GetObject().Get<Collider>()) {
        touched->size = {PictureWidth, CameraHelper::Height / scale - (top - bottom) - 9};
        touched->offset = {0, 0.4f};
    }
    // Comes last, as it reads the world position of the button after the containers have been
    // placed.
    PrepareCoinStartAnimationPosition();
}

void NewMapPage::MakeRoomForIcons()
{
    // Keeps a rounding error from hiding a visitor when the icons end exactly at the limit.
    constexpr float Almost = 0.01f;
    if (!Scenery) return;  // the scene ends
    // The side is also the index of the visitor in Scenery, where the left one comes first.
    for (MapSide side : {MapSide::Left, MapSide::Right})
        Scenery->MakeRoom(std::size_t(side), Icons->IsBesideButton(side),
                          Icons->DepthOf(side) > aboveVisitors + Almost);
}

void NewMapPage::PrepareCoinStartAnimationPosition()
{
    CoinAnimationStartPosition = LevelButton->GetObject().Position() + Vec3{0, 2.5f};
}

void NewMapPage::LoadMapAsset(int episode)
{
    isReady = false;
    // Ends a visit that still waits, so that an earlier request can't replace the land of a later
    // one.
    load.Stop();
    load = StartRoutine(Visit(episode));
}

Routine NewMapPage::Visit(int episode)
{
    co_await Until{[episode] { return Scenery::IsReady(episode); }};  // the last one is seen until then
    SpriteRef land = Sprites::Get(Episodes::Picture(episode));
    // For the same picture the scenery is left alone, so that its weather and flyers don't start
    // over.
    if (BackgroundImage->sprite != land) {
        BackgroundImage->sprite = land;
        BackgroundImage->GetObject().Get<Covering>()->Fit();
        Scenery->Visit(episode);
    }
    Device::SetSurroundings(Episodes::BoardBackground(episode));
    EpisodeTitle->text = Episodes::Title(episode);
    isReady = true;
}

void NewMapPage::PrepareMapDisplays()
{
    Icons->PrepareAll();
    LayOut();
    // A running animation changes the button itself. An update here could set it back to the level
    // that was won.
    if (!MapManager::Instance().CurrentNewMapAnimationController->AnimationFlowInProgress())
        PrepareChampionsLeagueDisplay();
}

void NewMapPage::PrepareChampionsLeagueDisplay()
{
    const bool inLeague = LevelLinks::IsLeagueOn();
    LevelButton->GetObject().SetActive(!inLeague);
    CLStageButton->GetObject().SetActive(inLeague);
    if (inLeague) CLStageButton->PrepareButton(MapLinks::NextStage());
    // Only after the two buttons are switched, because CurrentLevelButton goes by which one is
    // active.
    CurrentLevelButton().UpdateLevelButton(ShowsNewLevel());
}

LevelButton& NewMapPage::CurrentLevelButton() const
{
    return CLStageButton->GetObject().IsActive() ? *CLStageButton : *LevelButton;
}

void NewMapPage::Paused(bool paused)
{
    if (!paused) PrepareMapDisplays();
}

}  // namespace game
