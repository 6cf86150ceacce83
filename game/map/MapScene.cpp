/*
 * Builds the scene of the map and, in RegisterMap, ties the map to the rest of the game.
 * Registering stores the builder under the scene's name, next to dialog prefabs, default pages and
 * callbacks. BuildScene goes from the outside in: camera and sizer, the two panels, the pages with
 * their tab bar, the map page inside one of them, and last the managers, which get references to
 * what was made before them. Callbacks that can outlive a scene look the map up anew on every
 * call, because there may be none at that moment.
 */
#include "game/map/MapScene.h"

#include "engine/scene/SceneManager.h"
#include "game/board/level/LevelLinks.h"
#include "game/core/PerStart.h"
#include "game/core/database/DatabaseManager.h"
#include "game/core/support/SupportHelper.h"
#include "game/map/MapListener.h"
#include "game/map/MapManager.h"
#include "game/map/NewMapAnimationController.h"
#include "game/map/dialogs/BoosterUnlockedDialog.h"
#include "game/map/dialogs/EpisodeNavigationDialog.h"
#include "game/map/dialogs/EpisodeUnlockedDialog.h"
#include "game/map/dialogs/MessageDialogs.h"
#include "game/map/dialogs/NewLevelsDialog.h"
#include "game/map/dialogs/RateUsDialog.h"
#include "game/map/dialogs/SettingsDialog.h"
#include "game/map/hud/FadingAndFloatingText.h"
#include "game/map/hud/InboxTab.h"
#include "game/map/hud/MapUIAnimationController.h"
#include "game/map/hud/TopPanel.h"
#include "game/map/hud/displays/MapSettingsDisplay.h"
#include "game/map/icons/MapDisplayController.h"
#include "game/map/page/NewMapPage.h"
#include "game/map/page/Scenery.h"
#include "game/map/pages/LivesPageController.h"
#include "game/map/pages/MapPageSizer.h"
#include "game/map/pages/PageParts.h"
#include "game/map/pages/SwipeManager.h"
#include "game/map/steps/OwnSteps.h"
#include "game/map/wheel/WheelPanel.h"
#include "game/shell/GameLinks.h"
#include "game/shell/buttons/SpriteButtonListener.h"
#include "game/shell/cameras/CameraSizer.h"
#include "game/shell/dialogs/DialogLibrary.h"
#include "game/shell/dialogs/DialogManager.h"
#include "game/shell/scenes/MorvexSceneManager.h"
#include "game/shell/screens/Covering.h"
#include "game/shell/screens/Screen.h"

namespace game {

namespace {

// World units.
constexpr float ViewWidth = 9.5f, TopPanelHeight = 1.65f;

// The parent may be null: the camera, the panels, the pages and the managers are made without one.
Object& AddObject(Object* parent, const char* name)
{
    return Object::Create(name, parent);
}

// The land gets no sprite here. Its renderer is handed to the page as BackgroundImage, and
// AddMapPage passes the same object on to the scenery.
void AddLand(NewMapPage& page, Camera& camera)
{
    Object& land = AddObject(&page.GetObject(), "Land");
    page.BackgroundImage = land.Add<SpriteRenderer>();
    land.Add<Covering>().camera = camera;
    // Tag, collider and button belong together: the tag is the one SpriteButtonListener names, the
    // collider gives the land an area to hit, and the button holds what a click does.
    land.SetTag(SpriteButtonListener::SpriteButtonTag);
    land.Add<Collider>();
    // The manager is looked up at the click and not captured, because BuildScene adds it only
    // after this page is complete.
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

// The order matters. The sign, the buttons and the icons hang from the two containers, and the
// scenery dereferences both BackgroundImage and BottomContainer, so these have to exist first.
NewMapPage& AddMapPage(Object& place, Camera& camera, CameraSizer& sizer)
{
    auto& page = AddObject(&place, "MapPage").Add<NewMapPage>();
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
    // Both buttons stand at the same place, so one has to be inactive; a new page starts with the
    // level button.
    page.CLStageButton->GetObject().SetActive(false);
    Object& edges = AddObject(page.TopContainer.Get(), "Icons");
    edges.SetLocalPosition({0, -1.3f});
    page.Icons = edges.Add<MapDisplayController>();
    page.Icons->AddIcons(*page.BottomContainer);
    // From here on the page makes room whenever the icons report a new arrangement; what AddIcons
    // may have reported before this line isn't heard.
    page.Icons->Arranged.Listen(page, &NewMapPage::MakeRoomForIcons);
    return page;
}

/// How many lives wait, on the tab that leads to them.
void AddInboxCount(TabBar& tabs)
{
    // Tabs are indexed by the value of MapPage, as the pages are, so both have to keep the order
    // of that enum.
    Object& button = *tabs.Tabs[std::size_t(MapPage::Lives)].Icon;
    auto& inbox = button.Add<InboxTab>();
    inbox.InboxButton = button;
    inbox.Badge = tabs.AddBadge(MapPage::Lives);
    inbox.LifeCollectParticle = AddHitSparkles(button, {});
}

// The page objects are made before the tab bar, which is given the finished container, and the
// inbox count comes last because it needs the tab of the lives.
ContainerManager& AddPages(Object& bottom)
{
    auto& pages = AddObject(nullptr, "Pages").Add<ContainerManager>();
    pages.Container = AddObject(&pages.GetObject(), "Strip");
    // The loop writes into the container's own array, so the size of Pages alone decides how many
    // pages there are.
    for (auto& page : pages.Pages)
        page = AddObject(pages.Container.Get(), "Page");
    Screen seams(*pages.Container, Layer::UI, 400);
    // All seams start at the same spot on the strip, and the container keeps the references
    // through which they can be moved.
    for (auto* shadows : {&pages.ShadowsRight, &pages.ShadowsLeft})
        for (auto& shadow : *shadows)
            shadow = seams.At(0, 0).Picture("map/seam");
    pages.TabBar = TabBar::Add(bottom, ViewWidth, pages);
    AddInboxCount(*pages.TabBar);
    return pages;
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
    // Taken from the tab bar itself, so that the room kept free at the bottom follows when the
    // bar's height changes.
    sizer.HeightOfBottomPanel = TabBar::Height;
    Object& top = AddObject(nullptr, "TopPanel");
    sizer.TopPanel = top;
    Object& bottom = AddObject(nullptr, "BottomPanel");
    sizer.BottomPanel = bottom;
    AddTopPanel(top, ViewWidth);

    ContainerManager& pages = AddPages(bottom);
    // The map page is a child of the strip's page with the index Map and therefore moves along
    // with it.
    NewMapPage& page = AddMapPage(*pages.Pages[std::size_t(MapPage::Map)], camera, sizer);
    Object& managers = AddObject(nullptr, "MapManager");
    auto& manager = managers.Add<MapManager>();
    // No flow can start during the wiring, because ShouldWaitForMapManager is true in a new
    // controller.
    auto& animations = managers.Add<NewMapAnimationController>();
    auto& fits = managers.Add<MapPageSizer>();
    fits.CurrentCameraSizer = sizer;
    auto& swipes = managers.Add<SwipeManager>();
    swipes.CurrentContainerManager = pages;
    auto& rewards = managers.Add<MapUIAnimationController>();
    // The path relies on the names that AddTopPanel has given its objects, so that call has to
    // come first, and renaming them there means changing this line too.
    rewards.CoinCollectPosition = top.FindChild("Coins/icon_coin");
    rewards.LifeCollectPosition = pages.TabBar->Tabs[std::size_t(MapPage::Lives)].Icon;
    // These references are set after the manager was added, so code that runs within Add can't use
    // them yet.
    manager.CurrentCamera = camera;
    manager.CurrentContainerManager = pages;
    manager.CurrentSwipeManager = swipes;
    manager.NewMapContent = page;
    manager.CurrentNewMapAnimationController = animations;
    manager.ErrorMessage = FadingAndFloatingText::Prefab.Instantiate<FadingAndFloatingText>();
}

/// Once in each run of the game.
struct SaveWarning : IMapListener {
    // The check is repeated after every flow until the warning was shown once. At 59 seconds
    // behind it returns and isTold stays false, so a later flow can still warn; from 60 seconds on
    // the dialog is shown and later calls return at once.
    void MapAnimationsCompleted() override
    {
        constexpr double Long = 60;  // seconds
        static PerStart<bool> isTold = false;
        if (isTold || DatabaseManager::Instance().SecondsBehind() < Long) return;
        isTold = true;
        DialogManager::Instance().ShowDialog(DialogLibrary::NotSavedDialog, {.showAfterActiveIsClosed = true});
    }
};

}  // namespace

void RegisterMap()
{
    SceneManager::Register(MorvexSceneManager::GetSceneName(Scenes::Map), BuildScene);
    RegisterMapSteps();
    // The templates are static because the pages are made from them long after this function has
    // returned.
    static const Template teams =
                              PageNotice("SocialPage", "characters/rudno", "MaintenanceBreak", "MaintenanceBreakDesc"),
                          ranking = PageNotice("LeaderboardPage", "characters/tazlo", "MaintenanceBreak",
                                               "MaintenanceBreakDesc");
    MapPages::SetDefault(MapPage::Lives, LivesPageController::Prefab);
    MapPages::SetDefault(MapPage::Social, teams);
    MapPages::SetDefault(MapPage::Leaderboard, ranking);
    DialogLibrary::SettingsDialog = &SettingsDialog::Prefab;
    DialogLibrary::NewLevelsDialog = &NewLevelsDialog::Prefab;
    DialogLibrary::EpisodeUnlockedDialog = &EpisodeUnlockedDialog::Prefab;
    DialogLibrary::EpisodeNavigationDialog = &EpisodeNavigationDialog::Prefab;
    RegisterMessageDialogs();
    RegisterWheel();
    // Static too, since the list of listeners goes on using it after the return.
    static SaveWarning saveWarning;
    MapListeners::All.Add(saveWarning);
    // Support may report a message while another scene is shown. Without a settings display the
    // call does nothing.
    SupportHelper::showOnMap = [](bool unread) {
        if (auto* settings = MapSettingsDisplay::InstanceOrNull()) settings->ActivateNotificationIndicator(unread);
    };
    LevelLinks::BackgroundOf = MapManager::GetBackgroundImagePathForLevel;
    LevelLinks::EnlivenBackground = MapManager::EnlivenBackground;
    // Without a map there is nothing to wait for, so the answer is true; otherwise the map itself
    // decides.
    GameLinks::IsMapReady = [] {
        MapManager* map = MapManager::InstanceOrNull();
        return !map || map->IsMapReady();
    };
    GameLinks::StartReadingMap = MapManager::StartReading;
    // This takes the route for a player who comes back, which may leave the start to an open
    // dialog. Without a map nothing happens.
    GameLinks::StartMapAnimations = [] {
        if (MapManager* map = MapManager::InstanceOrNull())
            map->CurrentNewMapAnimationController->StartAnimationFlowOnFocusIn();
    };
}

}  // namespace game
