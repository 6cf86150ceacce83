/*
 * Builds the scene in which a level is played and makes it known to the rest of the game.
 * RegisterLevel hands out dialog templates, callbacks and BuildScene itself, which the scene
 * manager gets as the builder of the GamePlay scene. BuildScene first makes the camera and the
 * panels, then the rules through AddLevelRules, then the PlayScreen, and ties them together
 * through the events of LevelBuilder and BoosterManager. The rules do not depend on the panels:
 * what a screen adds is set afterwards on the builder that AddLevelRules returns.
 */
#include "game/playscreen/GamePlayScene.h"

#include "engine/device/Device.h"
#include "engine/drawing/Camera.h"
#include "engine/files/Files.h"
#include "engine/scene/SceneManager.h"
#include "game/board/boosters/BoosterManager.h"
#include "game/board/building/LevelLoader.h"
#include "game/board/level/LevelBuilder.h"
#include "game/board/level/LevelLinks.h"
#include "game/board/watch/HintManager.h"
#include "game/board/watch/LevelReport.h"
#include "game/core/abtest/BrelmAB.h"
#include "game/core/developer/FPSMeter.h"
#include "game/core/logging/LogManager.h"
#include "game/core/outward/PlayerListener.h"
#include "game/items/base/ItemResourcesManager.h"
#include "game/levelfile/tiles/TiledToItemType.h"
#include "game/playscreen/PlayScreen.h"
#include "game/playscreen/animations/finale/WinCharsAnimation.h"
#include "game/playscreen/animations/finale/WinLogoAnimation.h"
#include "game/playscreen/collect/CollectAnimation.h"
#include "game/playscreen/collect/CollectManager.h"
#include "game/playscreen/dialogs/PaintBrushDialog.h"
#include "game/playscreen/dialogs/end/EgoDialog.h"
#include "game/playscreen/dialogs/end/LostDialog.h"
#include "game/playscreen/dialogs/end/WinDialog.h"
#include "game/playscreen/dialogs/payment/BuyResourcesDialog.h"
#include "game/playscreen/dialogs/start/GoalsBannerDialog.h"
#include "game/playscreen/dialogs/start/PrelevelDialog.h"
#include "game/playscreen/effects/ParticlePool.h"
#include "game/playscreen/effects/light/GroupShine.h"
#include "game/playscreen/panel/BlackPanel.h"
#include "game/playscreen/panel/BoosterUseBackgroundPanel.h"
#include "game/playscreen/panel/BottomPanel.h"
#include "game/playscreen/panel/SettingsPanel.h"
#include "game/playscreen/panel/top/MorvexTopPanel.h"
#include "game/playscreen/tutorials/PrelevelTutorial.h"
#include "game/playscreen/tutorials/TutorialManager.h"
#include "game/shell/buttons/SpriteButtonListener.h"
#include "game/shell/cameras/CameraSizer.h"
#include "game/shell/dialogs/DialogLibrary.h"
#include "game/shell/levelloader/LevelLoaderController.h"
#include "game/shell/pools/ObjectPool.h"
#include "game/shell/scenes/MorvexSceneManager.h"
#include "game/shell/screens/Covering.h"
#include "game/shell/screens/Screen.h"
#include "game/shell/start/StartSteps.h"

namespace game {

namespace {

// World units.
constexpr float BoardWidth = 9.5f, TopPanelHeight = 2.9f, BottomPanelHeight = 1.76f;
/// So far below the upper edge of the screen a cube is still behind the panel.
constexpr float HiddenByTopPanel = 1;
/// To the goals.
constexpr int FlightsAhead = 80;

Object& AddObject(Object* parent, const char* name)
{
    return Object::Create(name, parent);
}

// The marketing picture needs both the flag and the file; if either is missing, the level's own
// background is taken.
SpriteRef FindBackground()
{
    std::string marketing = Files::HomeFolder() + LevelLoaderController::MarketingBackgroundImagePath;
    if (LevelLoaderController::IsMarketingLevel && Files::Exists(marketing)) return Sprites::FromFile(marketing);
    return Sprites::Get(LevelLinks::BackgroundOf(LevelBuilder::CurrentLevelNo));
}

// Background and sky stand at the root of the scene, outside the builder's ShakePanels, so a
// shaken board moves in front of a still picture.
void AddBackground(LevelBuilder& builder, Camera& camera)
{
    Object& background = AddObject(nullptr, "Background");
    auto& renderer = background.Add<SpriteRenderer>(FindBackground());
    renderer.color = Color::Rgb(0xDCDCDC);
    background.Add<Covering>().camera = camera;
    builder.NewMapBackgroundImage = renderer;
    Device::SetSurroundings(LevelLinks::BackgroundOf(LevelBuilder::CurrentLevelNo));
    LevelLinks::EnlivenBackground(AddObject(nullptr, "Sky"), LevelBuilder::CurrentLevelNo);
}

/// The panel with its red 0 stays bright.
void AddShade(PlayScreen& screen, Object& center)
{
    constexpr int AboveBoard = 5000;
    auto& shade = Screen(center, Layer::Mechanics, AboveBoard).At(0, 0).Picture("effects/pixel", {40, 40});
    shade.color = Color::Rgb(0x0E1640).WithAlpha(0);
    // Off as long as it is fully transparent. PlayScreen::Dim switches it on for a fade and off
    // again when the fade ends at zero.
    shade.SetEnabled(false);
    screen.Shade = shade;
}

void AddFinale(PlayScreen& screen, Object& center)
{
    Object& logo = AddObject(&center, "WinLogo");
    screen.WinLogo = WinLogoAnimation::Add(logo);
    // Hidden only after the animation has been added to it and stored for PlayScreen.
    logo.SetActive(false);
    screen.WinChars = WinCharsAnimation::Add(center);
}

// Makes two separate things: a text that only tells of the skipping, and an area without a picture
// that takes the tap. PlayScreen may offer the second without the first, once the hint has been
// shown often enough.
void AddTapToSkip(PlayScreen& screen, Object& center, Object& bottom)
{
    auto& text = Screen(bottom, Layer::Dialogs, 60).At(0, 1.35f).Text("TapToSkip", "banner", {7, 1});
    text.GetObject().SetActive(false);
    screen.TapToSkipText = text;
    Object& area = AddObject(&center, "TapToSkipArea");
    area.SetTag(SpriteButtonListener::SpriteButtonTag);
    auto& button = area.Add<EventBasedButton>();
    button.OnClick = Call(screen, &PlayScreen::TapToSkip);
    // Far wider than the 9.5 units of the board, so the tap need not hit anything in particular.
    auto& collider = area.Add<Collider>(Vec2{30, 30});
    // Must start disabled, or the area would catch the taps meant for the board.
    // PlayScreen::OfferTapToSkip enables it after a delay, and ShowWinDialog disables it again.
    collider.SetEnabled(false);
    // One below the 60 of the hint text, so the text stays in front.
    area.Add<SpriteRenderer>().SetOrder(Layer::Dialogs, 59);  // its place in front of the board
    screen.TapToSkipCollider = collider;
}

/// Each attempt is measured by itself.
void AddFrameMeter(LevelBuilder& builder)
{
    auto& meter = AddObject(nullptr, "FPSMeter").Add<FPSMeter>();
    builder.FrameMeter = meter;
    builder.LevelBuilt.Listen(meter, [&meter](Level&) { meter.Reset(); });
}

/// The bars hang from the edges of the screen, the board fills what they leave.
CameraSizer& AddSizer(Camera& camera, Object& top, Object& center, Object& bottom)
{
    auto& sizer = camera.GetObject().Add<CameraSizer>();
    sizer.CurrentMainCamera = camera;
    sizer.DesiredWidth = BoardWidth;
    sizer.HeightOfTopPanel = TopPanelHeight;
    sizer.HeightOfBottomPanel = BottomPanelHeight;
    sizer.TopPanel = top;
    sizer.CenterPanel = center;
    sizer.BottomPanel = bottom;
    return sizer;
}

/// The panels follow the level and the boosters.
void Connect(LevelBuilder& builder, PlayScreen& screen, BoosterUseBackgroundPanel& boosterUse)
{
    // The top panel is dereferenced below, so BuildScene has to set screen.TopPanel before it
    // calls this.
    BoosterManager& boosters = BoosterManager::Instance();
    SettingsPanel& settings = SettingsPanel::Instance();
    builder.LevelBuilt.Listen(*screen.TopPanel, &MorvexTopPanel::SceneReloadedSetups);
    builder.LevelBuilt.Listen(boosters, &BoosterManager::SceneReloadedSetups);
    builder.LevelBuilt.Listen(settings, &SettingsPanel::SceneReloadedSetups);
    builder.LevelBuilt.Listen(screen, &PlayScreen::SceneReloadedSetups);
    boosters.Armed.Listen(boosterUse, &BoosterUseBackgroundPanel::Show);
    boosters.PutDown.Listen(boosterUse, &BoosterUseBackgroundPanel::Hide);
    // The settings are locked together with the showing of the booster panel but come back later
    // than it may hide: they wait for PlayGoesOn, not for PutDown.
    boosters.Armed.Listen(settings, [&settings](InventoryItemType) { settings.DisableSettings(); });
    boosters.PlayGoesOn.Listen(settings, &SettingsPanel::EnableSettings);
}

void BuildScene()
{
    Object& view = AddObject(nullptr, "Camera");
    auto& camera = view.Add<Camera>();
    view.Add<SpriteButtonListener>();
    DialogLibrary::AddToScene();

    // Two nested objects for the board: the sizer places CenterPanel while a shake moves
    // ShakePanel around it, so neither overwrites the position set by the other.
    Object& shaken = AddObject(nullptr, "ShakePanel");
    Object& center = AddObject(&shaken, "CenterPanel");
    Object& topHolder = AddObject(nullptr, "TopPanelHolder");
    // The holder's origin is the middle of the bar, so 2.9 / 2 = 1.45 above it is the upper edge
    // of the screen, from which the panel hangs.
    Object& top = MorvexTopPanel::Prefab.Instantiate(&topHolder, {0, TopPanelHeight / 2});
    // Over the goals, where it hides nothing of the board on any screen.
    auto& boosterUse = BoosterUseBackgroundPanel::Prefab.Instantiate<BoosterUseBackgroundPanel>(&topHolder, {0, 0.15f});
    Object& bottomHolder = AddObject(nullptr, "BottomPanelHolder");
    BottomPanel::Prefab().Instantiate(&bottomHolder);
    BlackPanel::Prefab.Instantiate();
    // The sizer gets the holders and not the panels, which keep their own offsets inside them.
    boosterUse.CurrentCameraSizer = AddSizer(camera, topHolder, center, bottomHolder);

    LevelBuilder& builder = AddLevelRules(center);
    auto& screen = AddObject(nullptr, "PlayScreen").Add<PlayScreen>();
    builder.SetScreen(screen);
    // Builder and screen share the one top panel; both must have it before Connect.
    builder.CurrentTopPanel = screen.TopPanel = top.Get<MorvexTopPanel>();
    Connect(builder, screen, boosterUse);
    // Replaces the single entry from AddLevelRules: here the top bar shakes along, and the board
    // is shaken through the object above its center.
    builder.ShakePanels = {topHolder, shaken};
    Object& fallReference = AddObject(&topHolder, "FallReference");
    // At 1.45 - 1 = 0.45 above the middle of the bar, one unit below the screen's edge. As a child
    // of the holder the point moves with the bar when the sizer places it.
    fallReference.SetLocalPosition({0, TopPanelHeight / 2 - HiddenByTopPanel});
    builder.FallReference = fallReference;
    AddBackground(builder, camera);
    AddShade(screen, center);
    AddFinale(screen, center);
    AddTapToSkip(screen, center, bottomHolder);
    AddFrameMeter(builder);
}

}  // namespace

// Leaves the builder without a screen, a top panel or a background, which is enough to run a
// level. A caller that has them sets them on the returned builder, as BuildScene does.
LevelBuilder& AddLevelRules(Object& parent)
{
    Object& managers = AddObject(nullptr, "Managers");
    managers.Add<ParticlePool>();
    managers.Add<CollectManager>();
    // Makes the flying items in advance, so that a large collection does not have to create them
    // in the middle of play.
    ObjectPool::CreatePool(GenericCollectItem(), FlightsAhead);
    if (ParticlePool::ShowsEffects) managers.Add<GroupShine>();
    auto& builder = AddObject(nullptr, "LevelBuilder").Add<LevelBuilder>();
    builder.CellContainer = AddObject(&parent, "CellContainer");
    // With no scene around it, the board's parent is the only thing to shake.
    builder.ShakePanels = {parent};
    return builder;
}

// Fills in links that other parts call later. The level may not exist when they do, so each
// callback looks for the active level at the time of the call and keeps no pointer to one.
void RegisterLevel()
{
    RegisterItems();
    DialogLibrary::PrelevelDialog = &PrelevelDialog::Prefab;
    PrelevelDialog::TutorialTemplate = &PrelevelTutorial::Prefab;
    DialogLibrary::GoalsBannerDialog = &GoalsBannerDialog::Prefab;
    // Both names get the same template, so the choice PlayScreen makes by IsClLevel currently
    // leads to the same dialog, as it does for the lost one below.
    DialogLibrary::WinDialog = DialogLibrary::CLWinDialog = &WinDialog::Prefab;
    DialogLibrary::LostDialog = DialogLibrary::CLLostDialog = &LostDialog::Prefab;
    DialogLibrary::PaintBrushDialog = &PaintBrushDialog::Prefab;
    DialogLibrary::BuyResourcesDialog = &BuyResourcesDialog::Prefab;
    // One entry for each of the five offers that PlayScreen::OfferMoves tells apart; with fewer,
    // it returns false for the later ones.
    DialogLibrary::EgoDialogs.assign(5, &EgoDialog::Prefab);
    SceneManager::Register(MorvexSceneManager::GetSceneName(Scenes::GamePlay), BuildScene);
    GameLinks::AreGoalsCompleted = [] {
        Level* level = LevelBuilder::ActiveLevel();
        // Without an active level the answer is false, and the same holds for IsLevelOver.
        return level && level->IsGoalsCompleted();
    };
    GameLinks::IsTutorialActive = []() -> bool { return TutorialManager::TutorialActive; };
    GameLinks::IsLevelOver = [] {
        Level* level = LevelBuilder::ActiveLevel();
        // A level is also over with no moves left, even if the player may still be offered more.
        return level && (level->IsWon() || level->MovesLeft() <= 0);
    };
    GameLinks::GoBackInLevel = BottomPanel::GoBack;
    LevelReport::Register();

    // The line goes in as an argument and not as the format, so braces in it are not taken for
    // placeholders.
    TiledToItemType::Report = [](const std::string& line) { LogManager::Error(LogTags::TiledToItemType, "{0}", line); };
    // Static, because the list of listeners goes on using it after this function has returned.
    static struct : IPlayerListener {
        void PlayerReset() override { LevelBuilder::Reset(); }
    } level;
    PlayerListeners.Add(level);
    BrelmAB::indexLevels = LevelLoader::HashABLevels;
    // Wrapped in a lambda so that the home folder is asked for when the step runs, not while
    // registering.
    StartSteps::Add(StartStep::LevelHashes, [] { LevelLoader::HashABLevels(Files::HomeFolder()); });
    MorvexSceneManager::OnSwitch(MorvexSceneManager::Reset::BeforeDialogs, [] {
        // A switch may also start from a scene without a HintManager, so its absence is no error.
        if (HintManager* hints = HintManager::InstanceOrNull()) hints->DisableHints();
    });
}

}  // namespace game
