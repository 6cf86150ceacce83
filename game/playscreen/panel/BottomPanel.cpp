/*
 * Builds the bar below the board and answers the back key. The template puts the bar's picture,
 * SettingsPanel and BoosterManager on a single object, then fills the Refs of both components with
 * the buttons made here. Clicks go straight to those components. GoBack looks them up as
 * singletons instead, together with the active level, and so needs no bar passed to it.
 */
#include "game/playscreen/panel/BottomPanel.h"

#include "game/board/boosters/BoosterManager.h"
#include "game/board/level/LevelBuilder.h"
#include "game/playscreen/dialogs/end/QuitLevelDialog.h"
#include "game/playscreen/panel/SettingsPanel.h"
#include "game/shell/dialogs/DialogManager.h"
#include "game/shell/effects/Emitter.h"
#include "game/shell/images/PicturesAtHand.h"
#include "game/shell/screens/Screen.h"

namespace game {

namespace {

constexpr float ColumnX = -4.05f;
/// From left to right as the player gets them: hammer, boxing glove, anvil, dice.
constexpr float BoosterX[BoosterButtons::Count] = {-2.18f, 1.38f, -0.4f, 3.16f};
// Shares its index with BoosterX, and the same index goes to BoosterManager::ButtonClicked. It is
// not the order on screen: index 1, the anvil, stands at 1.38, to the right of index 2, the glove,
// at -0.4. Reorder these together or pictures and clicks part ways.
constexpr const char* BoosterIcons[] = {"boosters/hammer_icon", "boosters/anvil_icon", "boosters/boxing_glove_icon",
                                        "boosters/dice_icon"};
// From the lower edge of the screen to the middle of the bar.
constexpr float HalfHeight = 0.88f;

// If off is given, a grey copy of the face is laid over the button as a group of its own and
// handed back through off. SettingsPanel then shows the switched-off state by activating that
// group, without exchanging sprites. The quit button has no such state and passes null.
Ref<Object> AddColumnButton(Screen& column, float y, const char* icon, std::function<void()> click, Ref<Object>* off)
{
    auto& button = column.At(0, y).PictureButton("ui/round_blue", std::move(click));
    Screen face(button.GetObject(), Layer::UI, 225);
    face.At(0, 0.06f).Picture(icon, {0.7f, 0.7f});
    if (off) {
        Screen mark = face.At(0, 0).Group({}, "Off");
        mark.At(0, 0).Picture("ui/round_grey");
        mark.At(0, 0.06f).Picture(std::string(icon) + "_off", {0.7f, 0.7f});
        *off = mark.GetObject();
    }
    return button.GetObject();
}

void AddSettings(Object& bar)
{
    auto& settings = bar.Add<SettingsPanel>();
    // In front of the dimmed screen: it closes the column too.
    Screen screen(bar, Layer::UI, 205);
    // Heights here count from the lower edge, while the bar's picture is centred at -HalfHeight:
    // 0.66 - 0.88 puts the gear at -0.22.
    auto& gear = screen.At(ColumnX, 0.66f - HalfHeight)
                     .PictureButton("ui/round_blue", Call(settings, &SettingsPanel::SettingsClicked));
    screen.On(gear.GetObject()).At(0, 0.06f).Picture("ui/icon_gear", {0.72f, 0.72f});
    settings.SettingButton = gear.GetObject();

    // The anchor keeps the column's resting place. SettingsPanel moves the holder inside it and
    // slides it back to local x 0, so the column can be placed elsewhere without touching the
    // animation.
    Object& anchor = Object::Create("SettingsAnchor", &bar);
    anchor.SetLocalPosition({ColumnX, 3.1f});
    anchor.Add<PicturesAtHand>();
    Object& holder = Object::Create("Settings", &anchor);
    settings.SettingsButtonsHolder = holder;
    Screen column(holder, Layer::UI, 210);
    column.At(0, 0).Picture("ui/settings_column", {1.6f, 4.4f});
    settings.SettingsButton1 =
        AddColumnButton(column, 1.35f, "ui/icon_sound", Call(settings, &SettingsPanel::SoundButtonClicked),
                        &settings.DisabledImageSound);
    settings.SettingsButton2 = AddColumnButton(
        column, 0, "ui/icon_music", Call(settings, &SettingsPanel::MusicButtonClicked), &settings.DisabledImageMusic);
    settings.SettingsButton3 =
        AddColumnButton(column, -1.35f, "ui/icon_quit", Call(settings, &SettingsPanel::QuitButtonClicked), nullptr);
    // SettingsPanel::Open activates the column, so it must start inactive.
    holder.SetActive(false);
}

void AddBoosters(Object& bar)
{
    auto& manager = bar.Add<BoosterManager>();
    for (int i = 0; i < BoosterButtons::Count; ++i) {
        BoosterButtons::Button& button = manager.Buttons.All[i];
        Screen screen(bar, Layer::UI, 20);
        auto& control = screen.At(BoosterX[i], 0)
                            .PictureButton("ui/booster_slot", Call(manager, &BoosterManager::ButtonClicked, i));
        button.Control = control;
        button.Face = control.GetObject().Get<SpriteRenderer>();
        button.Area = control.GetObject().Get<Collider>();
        Screen face = screen.On(control.GetObject());
        button.Icon = face.At(0, 0.06f).Picture(BoosterIcons[i], {1.05f, 1.05f});
        button.Lock = face.At(0, 0.2f).Picture("ui/icon_lock", {0.7f, 0.7f});
        button.UnlockLevel = face.At(0, -0.36f).Value("", "number", {1.05f, 0.4f});
        button.Badge = face.At(0.52f, -0.44f).Picture("ui/badge_green", {0.6f, 0.62f});
        button.Amount = face.At(0.52f, -0.43f).Value("", "number", {0.55f, 0.5f});
    }
    static const Emitter Sparks{.Pictures = {"effects/sparkle"},
                                .PerSecond = 16,
                                .Loops = true,
                                .Lifetime = {0.4f, 0.8f},
                                .Speed = {0.2f, 0.7f},
                                .Size = {0.12f, 0.3f},
                                .Rotation = 0,
                                .Radius = 0.7f,
                                .Colors = {Color::Rgb(0xFFE27A), White}};
    manager.Buttons.Sparks = AddEmitter(bar, Sparks, Layer::UI, 306);
}

}  // namespace

const Template& BottomPanel::Prefab()
{
    // Built on the first call and shared by the later ones.
    static const Template panel("BottomPanel", [](Object& object) {
        Screen(object, Layer::UI, 10).At(0, -HalfHeight).Picture("panel/bottom");
        AddSettings(object);
        AddBoosters(object);
    });
    return panel;
}

bool BottomPanel::GoBack()
{
    Level* level = LevelBuilder::ActiveLevel();
    if (!level) return false;
    SettingsPanel* settings = SettingsPanel::InstanceOrNull();
    if (!settings) return false;
    // Closing the settings does not end the key press: the booster and the quit question below
    // still get their turn.
    if (settings->Showing()) settings->SettingsClicked();
    BoosterManager* boosters = BoosterManager::InstanceOrNull();
    // A booster that was disarmed uses up the key press, so the quit dialog needs another one.
    if (boosters && boosters->ShouldCancellSelectedItem()) return true;
    // Asks only while the attempt is undecided. With no moves left, for instance, no dialog comes,
    // yet the key still counts as handled.
    if (!level->IsGoalsCompleted() && !level->IsLost() && level->MovesLeft() > 0)
        DialogManager::Instance().ShowDialog(QuitLevelDialog::Prefab);
    return true;
}

}  // namespace game
