/*
 * Builds the bar at the upper edge out of pictures and buttons and connects them to the displays
 * that run them. The coins and lives capsules share one shape, and each display gets references to
 * the parts it changes. The coins come before the lives, whose display keeps a reference to the
 * coin display so that it can refresh it. Orders in the dialogs' layer rise from the lifted purse
 * at 1800 over the sparkles at 1900 to the flying prizes at 2000.
 */
#include "game/map/hud/TopPanel.h"

#include "engine/input/Collider.h"
#include "game/map/MapManager.h"
#include "game/map/hud/displays/MapCoinsDisplay.h"
#include "game/map/hud/displays/MapLivesDisplay.h"
#include "game/map/hud/displays/MapSettingsDisplay.h"
#include "game/shell/effects/Emitter.h"
#include "game/shell/screens/Screen.h"

namespace game {

// Only builds the emitter. The display keeps the reference and calls Play on it when something
// lands.
ParticleSystem& AddHitSparkles(Object& parent, Vec2 place)
{
    return AddEmitter(parent,
                      {.Pictures = {"effects/sparkle"},
                       .Place = place,
                       .Count = 6,
                       .Lifetime = {0.3f, 0.6f},
                       .Speed = {1, 3},
                       .Size = {0.25f, 0.5f},
                       .Rotation = 0,
                       .Radius = 0.35f,
                       .SizeOverLife = {1, 0.3f}},
                      Layer::Dialogs, 1900);
}

namespace {

/// A dark pill with an icon at its left end and a plus at its right one.
Screen AddCapsule(Screen& panel, float x, const char* name)
{
    constexpr float Width = 2.9f, Height = 0.76f;
    // The click action stays empty here, because the display it calls is added to this very object
    // afterwards; AddCoins and AddLives fill it in.
    auto& plate = panel.At(x, 0).PictureButton("map/capsule", {}, {Width, Height});
    plate.GetObject().SetName(name);
    // Reaches beyond the picture, 3.3 by 1.2 against 2.9 by 0.76, so that a tap slightly off still
    // counts.
    plate.GetObject().Get<Collider>()->size = {Width + 0.4f, 1.2f};
    return panel.On(plate.GetObject());
}

// Just pictures without a button of their own; the capsule takes the tap. Returns the round plate,
// which the lives display hides while lives are unlimited.
Object& AddPlus(Screen& capsule)
{
    auto& plus = capsule.At(1.25f, 0).Picture("ui/round_green", {0.66f, 0.7f});
    capsule.On(plus.GetObject()).At(0, 0.04f).Picture("ui/icon_plus", {0.42f, 0.42f});
    return plus.GetObject();
}

MapCoinsDisplay& AddCoins(Screen& panel)
{
    Screen purse = AddCapsule(panel, -2.85f, "Coins");
    auto& coins = purse.GetObject().Add<MapCoinsDisplay>();
    purse.GetObject().Get<BaseButton>()->OnClick = Call(coins, &MapCoinsDisplay::OpenShop);
    auto& glow = purse.At(-0.5f, 0).Picture("effects/glow", {3.4f, 2});
    // Invisible until PlayHitAnimation fades it in and out again.
    glow.color = White.WithAlpha(0);
    glow.effect.additive = 1;
    coins.Glow = glow;
    purse.At(-1.3f, 0).Picture("ui/icon_coin", {0.95f, 0.95f});
    coins.CoinText = purse.At(0.05f, 0.02f).Value("", "counter", {1.7f, 0.6f});
    AddPlus(purse);
    auto& front = purse.GetObject().Add<SortingGroup>();
    front.layer = Layer::Dialogs;
    front.order = 1800;
    // Off by default, so the purse is drawn with the rest of the bar. LightUp switches it on while
    // coins are in flight.
    front.SetEnabled(false);
    coins.InFront = front;
    coins.CoinCollectParticle = AddHitSparkles(purse.GetObject(), {-1.3f, 0});
    return coins;
}

MapLivesDisplay& AddLives(Screen& panel)
{
    Screen hearts = AddCapsule(panel, 0.85f, "Lives");
    auto& lives = hearts.GetObject().Add<MapLivesDisplay>();
    hearts.GetObject().Get<BaseButton>()->OnClick = Call(lives, &MapLivesDisplay::AddLifes);
    hearts.At(-1.3f, 0).Picture("ui/icon_heart", {1, 1});
    lives.LivesCount = hearts.At(-1.3f, 0.04f).Value("", "counter", {0.7f, 0.6f});
    // Shares the place of the plain heart and its count. UpdateLives shows either this one or the
    // count, while the plain heart itself stays as it is.
    auto& unlimited = hearts.At(-1.3f, 0).Picture("ui/icon_heart_infinite", {1, 1});
    lives.UnlimitedLifeImage = unlimited.GetObject();
    lives.LivesTimer = hearts.At(0.05f, 0.02f).Value("", "counter", {1.7f, 0.6f});
    lives.AddLivesButton = AddPlus(hearts);
    return lives;
}

void AddSettingsButton(Screen& panel)
{
    auto& settings = panel.At(3.95f, 0).PictureButton("ui/round_blue", [] { MapManager::Instance().OnSettingsClick(); },
                                                      {1.08f, 1.15f});
    settings.GetObject().SetName("SettingsButton");
    Screen face = panel.On(settings.GetObject());
    face.At(0, 0.05f).Picture("ui/icon_gear", {0.72f, 0.72f});
    auto& answers = settings.GetObject().Add<MapSettingsDisplay>();
    // Must be set before Created runs, which switches the dot off through this reference.
    answers.NotificationIndicator = face.At(0.4f, 0.42f).Picture("ui/badge", {0.42f, 0.42f}).GetObject();
}

}  // namespace

void AddTopPanel(Object& top, float width)
{
    constexpr float Height = 1.65f;
    Screen panel(top, Layer::UI, 500);
    auto& bar = panel.At(0, Height / 2).Picture("map/top_bar", {3 * width, Height});
    // The picture spans 0 to 1.65, but the collider is moved down by half of that, to -0.825 up to
    // 0.825, around the line on which the buttons sit.
    bar.GetObject().Add<Collider>(bar.size, Vec2{0, -Height / 2});  // what scrolls behind it can't be tapped
    // Goes on beside a notch.
    panel.At(0, Height / 2 + 0.47f).Picture("effects/pixel", {3 * width, 1}).color = Color::Rgb(0xFFD391);

    auto& coins = AddCoins(panel);
    // Lets the lives display refresh the coins when its dialog closes.
    AddLives(panel).CurrentMapCoinsDisplay = coins;
    AddSettingsButton(panel);
}

}  // namespace game
