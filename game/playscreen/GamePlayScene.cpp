#include "game/playscreen/GamePlayScene.h"

#include "engine/drawing/Camera.h"
#include "engine/files/Files.h"
#include "engine/scene/SceneManager.h"
#include "game/board/boosters/BoosterTapListener.h"
#include "game/board/building/LevelLoader.h"
#include "game/board/building/LevelSetup.h"
#include "game/board/falls/FallManager.h"
#include "game/board/input/TapListener.h"
#include "game/board/level/LevelBuilder.h"
#include "game/board/level/LevelLinks.h"
#include "game/board/level/LevelReport.h"
#include "game/board/watch/HintManager.h"
#include "game/core/abtest/BrelmAB.h"
#include "game/core/developer/FPSMeter.h"
#include "game/core/logging/LogManager.h"
#include "game/core/outward/PlayerListener.h"
#include "game/items/base/ItemResourcesManager.h"
#include "game/levelfile/TiledToItemType.h"
#include "game/playscreen/animations/WinCharsAnimation.h"
#include "game/playscreen/animations/WinLogoAnimation.h"
#include "game/playscreen/collect/CollectManager.h"
#include "game/playscreen/dialogs/BuyResourcesDialog.h"
#include "game/playscreen/dialogs/EgoDialog.h"
#include "game/playscreen/dialogs/GoalsBannerDialog.h"
#include "game/playscreen/dialogs/LostDialog.h"
#include "game/playscreen/dialogs/PaintBrushDialog.h"
#include "game/playscreen/dialogs/PrelevelDialog.h"
#include "game/playscreen/dialogs/WinDialog.h"
#include "game/playscreen/effects/GroupShine.h"
#include "game/playscreen/effects/ParticlePool.h"
#include "game/playscreen/panel/BlackPanel.h"
#include "game/playscreen/panel/BoosterUseBackgroundPanel.h"
#include "game/playscreen/panel/BottomPanel.h"
#include "game/playscreen/panel/MorvexTopPanel.h"
#include "game/playscreen/panel/ScoreManager.h"
#include "game/playscreen/tutorials/PrelevelTutorial.h"
#include "game/playscreen/tutorials/TutorialManager.h"
#include "game/shell/buttons/SpriteButtonListener.h"
#include "game/shell/cameras/CameraSizer.h"
#include "game/shell/dialogs/DialogLibrary.h"
#include "game/shell/levelloader/LevelLoaderController.h"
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

Object& AddObject(Object* parent, const char* name)
{
    return Object::Create(name, parent);
}

SpriteRef FindBackground()
{
    std::string marketing = Files::HomeFolder() + LevelLoaderController::MarketingBackgroundImagePath;
    if (LevelLoaderController::IsMarketingLevel && Files::Exists(marketing)) return Sprites::FromFile(marketing);
    return Sprites::Get(LevelLinks::BackgroundOf(LevelBuilder::CurrentLevelNo));
}

void AddBackground(LevelBuilder& builder, Camera& camera)
{
    Object& background = AddObject(nullptr, "Background");
    auto& renderer = background.Add<SpriteRenderer>(FindBackground());
    renderer.color = Color::Rgb(0xDCDCDC);
    background.Add<Covering>().camera = camera;
    builder.NewMapBackgroundImage = renderer;
}

/// Bursts in the sky above the characters, each with a sound of the celebration.
void AddFireworks(Object& parent)
{
    struct Firework {
        float time;
        Vec2 place;
        std::uint32_t color;
    };
    constexpr Firework Fireworks[] = {
        {1.1f, {-2.7f, 5}, 0xFFD84A}, {1.43f, {2.8f, 5.4f}, 0xFF7BC8}, {1.76f, {-0.2f, 5.8f}, 0x7BE3FF}};
    for (const Firework& firework : Fireworks) {
        Object& object = AddObject(&parent, "Firework");
        object.SetPosition(parent.Parent()->Position() + Vec3(firework.place));
        auto& sparks = object.Add<ParticleSystem>();
        sparks.sprites = {Sprites::Get("effects/glow"), Sprites::Get("effects/sparkle")};
        sparks.colors = {Color::Rgb(firework.color), Color::Rgb(firework.color), White};
        sparks.startDelay = firework.time;
        sparks.duration = 0.1f;
        sparks.bursts = {{0, 90}};
        sparks.lifetime = {0.8f, 1.6f};
        sparks.speed = {3, 10};
        sparks.drag = 2.8f;
        sparks.gravity = 2.5f;
        sparks.size = {0.2f, 0.45f};
        sparks.sizeOverLife = {1, 0.8f, 0.3f};
        sparks.facesFlight = true;
        sparks.stretch = 0.08f;
        sparks.SetOrder(Layer::Dialogs, 19);
    }
}

void AddFinale(LevelBuilder& builder, Object& center)
{
    Object& logo = AddObject(&center, "WinLogo");
    Screen(logo, Layer::Dialogs, 10).Text("LevelWon", "shout", {8.6f, 1.6f});
    builder.WinLogo = logo.Add<WinLogoAnimation>();
    logo.SetActive(false);

    Object& celebration = AddObject(&center, "Celebration");
    auto& chars = celebration.Add<WinCharsAnimation>();
    builder.WinChars = chars;
    Object& characters = AddObject(&celebration, "Characters");
    Screen art(characters, Layer::Dialogs, 20);
    art.At(0, 0).Picture("effects/sun_rays", {11, 11});
    chars.Dancers = {art.At(-2.6f, -2.6f).Picture("characters/rudno").GetObject(),
                     art.At(2.6f, -2.6f).Picture("characters/tazlo").GetObject(),
                     art.At(0, -2.9f).Picture("characters/pemko").GetObject()};
    chars.Characters = characters;
    Object& title = AddObject(&celebration, "Title");
    title.SetLocalPosition({0, 3.3f});
    Screen(title, Layer::Dialogs, 50).Text("LevelCompleted", "shout", {8.8f, 1.6f});
    chars.LevelCompletedTitle = title;

    Object& confetti = AddObject(&celebration, "Confetti");
    confetti.SetLocalPosition({0, 9.6f});
    auto& rain = confetti.Add<ParticleSystem>();
    rain.sprites = {Sprites::Get("effects/confetti_1"), Sprites::Get("effects/confetti_2"),
                    Sprites::Get("effects/confetti_3"), Sprites::Get("effects/confetti_4")};
    rain.colors = {Color::Rgb(0xFFC928), Color::Rgb(0xFF4B4B), Color::Rgb(0x2F9BFF),
                   Color::Rgb(0x45C93A), Color::Rgb(0xA04DFF), Color::Rgb(0xFF8A1F)};
    rain.box = {10, 0.5f};
    rain.duration = 3;
    rain.perSecond = 50;
    rain.bursts = {{0, 40}};
    rain.lifetime = {3, 4.5f};
    rain.speed = {2, 7};
    rain.direction = 270;
    rain.directionSpread = 30;
    rain.gravity = 4;
    rain.drag = 0.9f;
    rain.size = {0.18f, 0.34f};
    rain.rotation = {0, 360};
    rain.spin = {-240, 240};
    rain.alphaOverLife = {1, 1, 1, 0};
    rain.SetOrder(Layer::Dialogs, 45);
    AddFireworks(confetti);
    chars.Particles = confetti;
    for (Object* part : {&characters, &title, &confetti})
        part->SetActive(false);
}

void AddTapToSkip(LevelBuilder& builder, Object& center, Object& bottom)
{
    auto& text = Screen(bottom, Layer::Dialogs, 60).At(0, 1.35f).Text("TapToSkip", "banner", {7, 1});
    text.GetObject().SetActive(false);
    builder.TapToSkipText = text;
    Object& area = AddObject(&center, "TapToSkipArea");
    area.SetTag(SpriteButtonListener::SpriteButtonTag);
    auto& button = area.Add<EventBasedButton>();
    button.OnClick = Call(builder, &LevelBuilder::TapToSkip);
    auto& collider = area.Add<Collider>(Vec2{30, 30});
    collider.SetEnabled(false);
    area.Add<SpriteRenderer>().SetOrder(Layer::Dialogs, 59);  // its place in front of the board
    builder.TapToSkipCollider = collider;
}

void BuildScene()
{
    Object& view = AddObject(nullptr, "Camera");
    auto& camera = view.Add<Camera>();
    view.Add<SpriteButtonListener>();
    DialogLibrary::AddToScene();

    Object& shaken = AddObject(nullptr, "ShakePanel");
    Object& center = AddObject(&shaken, "CenterPanel");
    Object& topHolder = AddObject(nullptr, "TopPanelHolder");
    Object& top = MorvexTopPanel::Prefab.Instantiate(&topHolder, {0, TopPanelHeight / 2});
    // Over the goals, where it hides nothing of the board on any screen.
    auto& boosterUse = BoosterUseBackgroundPanel::Prefab.Instantiate<BoosterUseBackgroundPanel>(&topHolder, {0, 0.15f});
    Object& bottomHolder = AddObject(nullptr, "BottomPanelHolder");
    BottomPanel::Prefab().Instantiate(&bottomHolder);
    BlackPanel::Prefab.Instantiate();

    auto& sizer = view.Add<CameraSizer>();
    sizer.CurrentMainCamera = camera;
    sizer.DesiredWidth = BoardWidth;
    sizer.HeightOfTopPanel = TopPanelHeight;
    sizer.HeightOfBottomPanel = BottomPanelHeight;
    sizer.TopPanel = topHolder;
    sizer.CenterPanel = center;
    sizer.BottomPanel = bottomHolder;
    boosterUse.CurrentCameraSizer = sizer;

    LevelBuilder& builder = AddLevelRules(center);
    builder.CurrentTopPanel = ScoreManager::Instance().CurrentTopPanel = top.Get<MorvexTopPanel>();
    builder.ShakePanels = {topHolder, shaken};
    Object& fallReference = AddObject(&topHolder, "FallReference");
    fallReference.SetLocalPosition({0, TopPanelHeight / 2 - HiddenByTopPanel});
    FallManager::Instance().FallReference = fallReference;
    AddBackground(builder, camera);
    AddFinale(builder, center);
    AddTapToSkip(builder, center, bottomHolder);
}

}  // namespace

LevelBuilder& AddLevelRules(Object& parent)
{
    Object& managers = AddObject(nullptr, "Managers");
    managers.Add<ParticlePool>();
    managers.Add<FallManager>();
    managers.Add<HintManager>();
    managers.Add<CollectManager>();
    if (ParticlePool::ShowsEffects) managers.Add<GroupShine>();
    managers.Add<ScoreManager>();
    AddObject(&managers, "Taps").Add<TapListener>();
    AddObject(&managers, "BoosterTaps").Add<BoosterTapListener>();
    auto& builder = AddObject(nullptr, "LevelBuilder").Add<LevelBuilder>();
    builder.CellContainer = AddObject(&parent, "CellContainer");
    builder.ShakePanels = {parent};
    return builder;
}

void RegisterLevel()
{
    RegisterItems();
    DialogLibrary::PrelevelDialog = &PrelevelDialog::Prefab;
    PrelevelDialog::TutorialTemplate = &PrelevelTutorial::Prefab;
    DialogLibrary::GoalsBannerDialog = &GoalsBannerDialog::Prefab;
    DialogLibrary::WinDialog = DialogLibrary::CLWinDialog = &WinDialog::Prefab;
    DialogLibrary::LostDialog = DialogLibrary::CLLostDialog = &LostDialog::Prefab;
    DialogLibrary::PaintBrushDialog = &PaintBrushDialog::Prefab;
    DialogLibrary::BuyResourcesDialog = &BuyResourcesDialog::Prefab;
    DialogLibrary::EgoDialogs.assign(5, &EgoDialog::Prefab);
    SceneManager::Register(MorvexSceneManager::GetSceneName(Scenes::GamePlay), BuildScene);
    GameLinks::AreGoalsCompleted = [] {
        Level* level = LevelBuilder::ActiveLevel();
        return level && level->IsGoalsCompleted();
    };
    GameLinks::IsTutorialActive = [] { return TutorialManager::TutorialActive; };
    GameLinks::IsLevelOver = [] {
        Level* level = LevelBuilder::ActiveLevel();
        return level && (level->LevelWon || level->MovesLeft() <= 0);
    };
    GameLinks::GoBackInLevel = BottomPanel::GoBack;
    LevelReport::Register();

    TiledToItemType::Report = [](const std::string& line) { LogManager::Error(LogTags::TiledToItemType, "{0}", line); };
    static struct : IPlayerListener {
        void PlayerReset() override { LevelBuilder::Reset(); }
    } level;
    PlayerListeners.Add(level);
    BrelmAB::indexLevels = LevelLoader::HashABLevels;
    StartSteps::Add(StartStep::LevelHashes, [] { LevelLoader::HashABLevels(Files::HomeFolder()); });
    MorvexSceneManager::OnSwitch(MorvexSceneManager::Reset::BeforeDialogs, LevelSetup::LeaveBoard);
}

}  // namespace game
