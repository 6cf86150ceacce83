#include "game/map/MapScene.h"

#include "engine/scene/SceneManager.h"
#include "game/board/level/LevelLinks.h"
#include "game/core/support/SupportHelper.h"
#include "game/map/MapManager.h"
#include "game/map/NewMapAnimationController.h"
#include "game/map/dialogs/NewLevelsDialog.h"
#include "game/map/dialogs/SettingsDialog.h"
#include "game/map/hud/FadingAndFloatingText.h"
#include "game/map/hud/MapCoinsDisplay.h"
#include "game/map/hud/MapLivesDisplay.h"
#include "game/map/hud/MapSettingsDisplay.h"
#include "game/map/icons/MapDisplayController.h"
#include "game/map/page/NewMapPage.h"
#include "game/map/page/Scenery.h"
#include "game/map/steps/UnlockSteps.h"
#include "game/shell/GameLinks.h"
#include "game/shell/buttons/SpriteButtonListener.h"
#include "game/shell/cameras/CameraSizer.h"
#include "game/shell/dialogs/DialogLibrary.h"
#include "game/shell/scenes/MorvexSceneManager.h"
#include "game/shell/screens/Covering.h"
#include "game/shell/screens/Screen.h"

namespace game {

namespace {

// World units.
constexpr float ViewWidth = 9.5f, TopPanelHeight = 1.65f, BottomPanelHeight = 0.5f;

Object& AddObject(Object* parent, const char* name)
{
    return Object::Create(name, parent);
}

void AddLand(NewMapPage& page, Camera& camera)
{
    Object& land = AddObject(&page.GetObject(), "Land");
    page.BackgroundImage = land.Add<SpriteRenderer>();
    land.Add<Covering>().camera = camera;
    land.SetTag(SpriteButtonListener::SpriteButtonTag);
    land.Add<Collider>();
    land.Add<EventBasedButton>().OnClick = [] { MapManager::Instance().OnMapTouch(); };
}

/// The episode's name on a board that hangs from the top panel.
void AddSign(NewMapPage& page)
{
    Object& ropes = AddObject(page.TopContainer.Get(), "Sign");
    Screen sign(ropes, Layer::UI);
    sign.At(0, -0.75f).Picture("map/sign");
    page.EpisodeTitle = sign.At(0, -0.95f).Value("", "sign", {4.2f, 0.8f});
    Sway(ropes);
}

NewMapPage& AddPage(Camera& camera, CameraSizer& sizer)
{
    auto& page = AddObject(nullptr, "MapPage").Add<NewMapPage>();
    Object* root = &page.GetObject();
    page.CurrentCameraSizer = sizer;
    AddLand(page, camera);
    page.TopContainer = AddObject(root, "TopContainer");
    page.BottomContainer = AddObject(root, "BottomContainer");
    AddSign(page);
    page.Scenery = Scenery::Add(*root, page.BackgroundImage->GetObject(), *page.BottomContainer);
    constexpr Vec2 ButtonPlace{0, 1};
    page.LevelButton = LevelButton::Prefab.Instantiate<LevelButton>(page.BottomContainer.Get(), ButtonPlace);
    page.CLStageButton = CLStageButton::Prefab.Instantiate<CLStageButton>(page.BottomContainer.Get(), ButtonPlace);
    page.CLStageButton->GetObject().SetActive(false);
    Object& edges = AddObject(page.TopContainer.Get(), "Icons");
    edges.SetLocalPosition({0, -1.3f});
    page.Icons = edges.Add<MapDisplayController>();
    page.Icons->AddIcons(*page.BottomContainer);
    return page;
}

/// A dark pill with an icon at its left end and a plus at its right one.
Screen AddCapsule(Screen& panel, float x, const char* name, std::function<void()> onClick)
{
    constexpr float Width = 2.9f, Height = 0.76f;
    auto& plate = panel.At(x, 0).PictureButton("map/capsule", std::move(onClick), {Width, Height});
    plate.GetObject().SetName(name);
    plate.GetObject().Get<Collider>()->size = {Width + 0.4f, 1.2f};
    return panel.On(plate.GetObject());
}

Object& AddPlus(Screen& capsule)
{
    auto& plus = capsule.At(1.25f, 0).Picture("ui/round_green", {0.66f, 0.7f});
    capsule.On(plus.GetObject()).At(0, 0.04f).Picture("ui/icon_plus", {0.42f, 0.42f});
    return plus.GetObject();
}

void AddTopPanel(Object& top)
{
    Screen panel(top, Layer::UI, 20);
    panel.At(0, TopPanelHeight / 2).Picture("map/top_bar", {3 * ViewWidth, TopPanelHeight});

    auto& coins = AddObject(&top, "Coins").Add<MapCoinsDisplay>();
    Screen purse = AddCapsule(panel, -2.85f, "CoinsButton", Call(coins, &MapCoinsDisplay::OpenShop));
    purse.At(-1.3f, 0).Picture("ui/icon_coin", {0.95f, 0.95f});
    coins.CoinText = purse.At(0.05f, 0.02f).Value("", "counter", {1.7f, 0.6f});
    AddPlus(purse);

    auto& lives = AddObject(&top, "Lives").Add<MapLivesDisplay>();
    lives.CurrentMapCoinsDisplay = coins;
    Screen hearts = AddCapsule(panel, 0.85f, "LivesButton", Call(lives, &MapLivesDisplay::AddLifes));
    hearts.At(-1.3f, 0).Picture("ui/icon_heart", {1, 1});
    lives.LivesCount = hearts.At(-1.3f, 0.04f).Value("", "counter", {0.7f, 0.6f});
    auto& unlimited = hearts.At(-1.3f, 0).Picture("ui/icon_heart_infinite", {1, 1});
    lives.UnlimitedLifeImage = unlimited.GetObject();
    lives.LivesTimer = hearts.At(0.05f, 0.02f).Value("", "counter", {1.7f, 0.6f});
    lives.AddLivesButton = AddPlus(hearts);

    auto& settings = panel.At(3.95f, 0).PictureButton("ui/round_blue", [] { MapManager::Instance().OnSettingsClick(); },
                                                      {1.08f, 1.15f});
    settings.GetObject().SetName("SettingsButton");
    Screen face = panel.On(settings.GetObject());
    face.At(0, 0.05f).Picture("ui/icon_gear", {0.72f, 0.72f});
    auto& answers = settings.GetObject().Add<MapSettingsDisplay>();
    answers.NotificationIndicator = face.At(0.4f, 0.42f).Picture("ui/badge", {0.42f, 0.42f}).GetObject();
}

void BuildScene()
{
    Object& view = AddObject(nullptr, "Camera");
    auto& camera = view.Add<Camera>();
    view.Add<SpriteButtonListener>();
    DialogLibrary::AddToScene();

    auto& sizer = view.Add<CameraSizer>();
    sizer.CurrentMainCamera = camera;
    sizer.DesiredWidth = ViewWidth;
    sizer.HeightOfTopPanel = TopPanelHeight;
    sizer.HeightOfBottomPanel = BottomPanelHeight;
    Object& top = AddObject(nullptr, "TopPanel");
    sizer.TopPanel = top;
    AddTopPanel(top);

    NewMapPage& page = AddPage(camera, sizer);
    Object& managers = AddObject(nullptr, "MapManager");
    auto& manager = managers.Add<MapManager>();
    auto& animations = managers.Add<NewMapAnimationController>();
    manager.CurrentCamera = camera;
    manager.NewMapContent = page;
    manager.CurrentNewMapAnimationController = animations;
    manager.ErrorMessage = FadingAndFloatingText::Prefab.Instantiate<FadingAndFloatingText>();
}

}  // namespace

void RegisterMap()
{
    SceneManager::Register(MorvexSceneManager::GetSceneName(Scenes::Map), BuildScene);
    RegisterMapSteps();
    DialogLibrary::SettingsDialog = &SettingsDialog::Prefab;
    DialogLibrary::NewLevelsDialog = &NewLevelsDialog::Prefab;
    DialogLibrary::MoreLevelsDialog = &MoreLevelsDialog::Prefab;
    SupportHelper::showOnMap = [](bool unread) {
        if (auto* settings = MapSettingsDisplay::InstanceOrNull()) settings->ActivateNotificationIndicator(unread);
    };
    LevelLinks::BackgroundOf = MapManager::GetBackgroundImagePathForLevel;
    GameLinks::IsMapReady = [] {
        MapManager* map = MapManager::InstanceOrNull();
        return !map || map->IsMapReady();
    };
    GameLinks::StartMapAnimations = [] {
        if (MapManager* map = MapManager::InstanceOrNull())
            map->CurrentNewMapAnimationController->StartAnimationFlowOnFocusIn();
    };
}

}  // namespace game
