/*
 * Draws the house's own adverts: a full-screen card with a countdown, and a small one that just
 * stands in the scene. Open stores the format and the callback and then builds the scene and the
 * frame around it. Update runs the countdown, which ends in IsSeen; that reveals the ways out and,
 * for a video, reports the reward. Close does nothing before that moment and afterwards reports
 * Hidden, which lets the owner load the next advert. Tweens and countdown use unscaled time, so
 * they run on while the game behind stands still.
 */
#include "game/publisher/adverts/AdvertCard.h"

#include <algorithm>
#include <cmath>

#include "engine/audio/Speaker.h"
#include "engine/core/Clock.h"
#include "engine/core/Random.h"
#include "engine/files/Texts.h"
#include "engine/tween/Tween.h"
#include "game/core/PerStart.h"
#include "game/playscreen/animations/finale/Dancer.h"
#include "game/shell/cameras/CameraHelper.h"
#include "game/shell/images/PicturesAtHand.h"

namespace game {

namespace {

/// A shop of one of the characters. Its name, and two lines about it, are the terms `Name`, `Name`1 and `Name`2.
constexpr struct Shop {
    const char *Name, *Character, *Product;
    unsigned Color;
} Shops[] = {{"AdvertHoney", "rudno", "items/honey_jar", 0xF7A823},
             {"AdvertTours", "pemko", "items/ufo", 0x6A5BE2},
             {"AdvertSnow", "tazlo", "items/snow_globe", 0x2FA8E6},
             {"AdvertDucks", "pemko", "items/giant_duck", 0x2DB9A5}};

const Shop& NextShop()
{
    // Shared by full-screen and small adverts. Below 0 means that no start has been drawn yet;
    // after that the shops come in turn. A first draw of 2 shows shop 3, then 0, 1, 2, so no shop
    // follows itself.
    static PerStart<int> next = -1;
    if (next < 0) next = Random::Range(0, int(std::size(Shops)));
    next = (next + 1) % int(std::size(Shops));
    return Shops[next];
}

}  // namespace

AdvertCard& AdvertCard::Open(AdvertFormat format, std::function<void(AdvertEvent::Kind)> tell)
{
    auto& card = Cover::Open<AdvertCard>("Advert");
    card.format = format;
    card.tell = std::move(tell);
    // Format, callback and times are set before Build, because BuildFrame chooses the foot by
    // format and CountDown divides by `total`.
    card.total = card.left = format == AdvertFormat::Rewarded ? VideoSeconds : InterstitialSeconds;
    card.Build();
    return card;
}

Object& AdvertCard::AddSmall()
{
    constexpr Vec2 Size{3, 2.5f};
    const Shop& shop = NextShop();
    Screen card(Object::Create("SmallAdvert"), Layer::Dialogs, 1000);
    // Half the height below the top edge, so the card touches it: with the top at 6 the centre
    // lies at 4.75.
    card.GetObject().SetPosition({CameraHelper::Center.x, CameraHelper::TopY() - Size.y / 2, 0});
    card.At(0, 0).Picture("effects/pixel", Size).color = Color::Rgb(shop.Color);
    card.At(0, 0.25f).Picture(shop.Product, {1.5f, 1.5f});
    card.At(0, -0.9f).Text(shop.Name, "number", {2.7f, 0.5f});
    return card.GetObject();
}

void AdvertCard::Created()
{
    Cover::Created();
    GetObject().Add<PicturesAtHand>();
    // Paired with Destroyed, which turns the sound on again.
    Speaker::SetPaused(true);
}

void AdvertCard::Build()
{
    Screen screen(GetObject(), Layer::Dialogs);
    BuildScene(screen);
    BuildFrame();
    // Comes last: Fit moves label, corner and foot, and BuildFrame has to make them first.
    FitView();
}

void AdvertCard::BuildScene(Screen& screen)
{
    constexpr Vec2 Everywhere{40, 40};
    constexpr float Ground = -3.1f;
    const Shop& shop = NextShop();
    screen.At(0, 0).Picture("effects/pixel", Everywhere).color = Color::Rgb(shop.Color);
    auto& rays = screen.At(0, 0.9f).Picture("effects/sun_rays", {22, 22});
    rays.SetAlpha(0.35f);
    Tween::Rotate(rays.GetObject(), -360, 30).SetEase(Ease::Linear).SetLoops(-1, Loop::Incremental).SetUnscaled();
    constexpr Color Sand = Color::Rgb(0xFFF3D6);
    // Centred 10 below the ground and 20 high, so its upper edge lies exactly at Ground. The hill
    // on top reaches 0.01 below that edge, which leaves no gap between the two.
    screen.At(0, Ground - 10).Picture("effects/pixel", {40, 20}).color = Sand;
    screen.At(0, Ground + 0.49f).Picture("effects/hill", {14, 1}).color = Sand;

    auto& title = screen.At(0, 4.1f).Text(shop.Name, "banner", {6.6f, 1.3f});
    title.GetObject().SetLocalScale(0);
    Tween::Scale(title.GetObject(), 1, 0.5f).SetEase(Ease::OutBack).SetDelay(0.15f).SetUnscaled();
    line = screen.At(0, 2.9f).Text(std::string(shop.Name) + "1", "speech", {6.4f, 1.3f}, 2);
    line->color = White;
    // Looked up now because CountDown writes it straight into the text field, where a term would
    // appear as it is.
    secondLine = Texts::Get(std::string(shop.Name) + "2");

    Screen stage = screen.At(0, 0).Group({}, "Stage");
    stage.At(1.45f, 0).Picture("effects/glow", {5, 5}).SetAlpha(0.8f);
    auto& goods = stage.At(1.45f, -0.25f).Picture(shop.Product);
    product = goods.GetObject();
    Vec2 size = goods.DrawnSize();
    // Scales the longer side to 2.7 and keeps the proportions: a picture of 4 by 2 becomes 2.7 by
    // 1.35.
    goods.size = size * (2.7f / std::max(size.x, size.y));
    Tween::LocalMoveY(*product, 0.25f, 0.9f).SetEase(Ease::InOutSine).SetLoops(-1, Loop::BackAndForth).SetUnscaled();
    screen.At(0, 0).Area({7, 7}, Call(*this, &AdvertCard::Click));

    auto& character = Dancer::Add(stage.GetObject(), shop.Character, {-1.5f, Ground - 0.5f}, Layer::Dialogs, 500);
    character.DancesAlways = true;
    character.Dance(0.4f);
    // Product and character share the stage, so they appear together once the pictures of both are
    // ready.
    StartRoutine(Enter(stage.GetObject()));
}

Routine AdvertCard::Enter(Ref<Object> part)
{
    // Hidden by scale and not switched off while its pictures load. The Ref is taken by value, so
    // the routine keeps its own across the wait.
    part->SetLocalScale(0);
    co_await Until{[part] { return Sprites::AreReady(*part); }};
    Tween::Scale(*part, 1, 0.3f).SetEase(Ease::OutBack).SetUnscaled();
}

void AdvertCard::BuildFrame()
{
    Screen front(GetObject(), Layer::Dialogs, 600);  // of the character
    Screen name = front.At(0, 0).Group({}, "Label");
    label = name.GetObject();
    name.At(0, 0).Picture("ui/toast", {1.7f, 0.6f}).SetAlpha(0.6f);
    name.At(0, 0).Text("Advert", "hint", {1.4f, 0.45f});
    StartRoutine(Enter(name.GetObject()));

    Screen upper = front.At(0, 0).Group({}, "Countdown");
    corner = upper.GetObject();
    upper.At(0, 0).Picture("ui/round_blue", {1.1f, 1.1f});
    ring = upper.At(0, 0).Picture("effects/ring", {1.35f, 1.35f});
    count = upper.At(0, 0.02f).Value("", "number", {0.8f, 0.6f});
    auto& cross = upper.At(0, 0).PictureButton("ui/close", Call(*this, &AdvertCard::Close), {1.1f, 1.1f});
    cross.IsCloseButton = true;
    cross.GetObject().SetName("CloseAdvert");
    close = cross.GetObject();
    close->SetActive(false);

    Screen lower = front.At(0, 0).Group({}, "Foot");
    foot = lower.GetObject();
    const bool pays = format == AdvertFormat::Rewarded;
    note = lower.At(0, 0.25f).Text(pays ? "AdvertStay" : "AdvertOpen", "headline", {6.6f, 1.2f}, 2);
    // An interstitial has no button to collect with, so `collect` stays empty. IsSeen returns
    // before it would use it.
    if (!pays) return;
    auto& done = lower.At(0, -0.9f).Button("Continue", "wideGreen", Call(*this, &AdvertCard::Close));
    done.GetObject().SetName("FinishAdvert");
    collect = done.GetObject();
    collect->SetActive(false);
}

void AdvertCard::Fit(float side, float height)
{
    // Both values are measured from the centre. On narrow screens label and corner move down by
    // 0.6: with side 3.6 and height 7.8 the ratio is 0.46, which puts the label at (-2.4, 6.55)
    // and the corner at (2.7, 6.3). The foot is not affected.
    const float notch = side / height < 0.5f ? 0.6f : 0;
    label->SetLocalPosition({1.2f - side, height - 0.65f - notch});
    corner->SetLocalPosition({side - 0.9f, height - 0.9f - notch});
    foot->SetLocalPosition({0, 1.75f - height});
}

void AdvertCard::Update()
{
    if (std::exchange(resumed, false)) Speaker::SetPaused(true);  // the game's sounds came back with it
    CountDown();
    Cover::Update();
}

void AdvertCard::CountDown()
{
    // Once the time is up nothing more is counted, so IsSeen runs a single time.
    if (left <= 0) return;
    // It begins when all of the advert can be seen.
    if (left < total || Sprites::AreReady(GetObject())) left -= Clock::UnscaledDelta();
    if (left < total / 2) line->text = secondLine;
    // Rounded up, so 7.2 shows 8 and the number reaches 0 only at the very end. The ring shows the
    // exact share: 2 of 8 seconds leave a quarter.
    count->text = std::to_string(int(std::ceil(std::max(left, 0.f))));
    ring->effect.radialFill = std::max(left, 0.f) / total;
    if (left <= 0) IsSeen();
}

void AdvertCard::IsSeen()
{
    close->SetActive(true);
    for (Ref<Renderer> part : {Ref<Renderer>(ring), Ref<Renderer>(count)})
        part->GetObject().SetActive(false);
    if (format != AdvertFormat::Rewarded) return;
    note->text = Texts::Get("AdvertSeen");
    collect->SetActive(true);
    collect->SetLocalScale(0);
    Tween::Scale(*collect, 1, 0.35f).SetEase(Ease::OutBack).SetUnscaled();
    // The reward is earned here, when the countdown ends, and does not wait for the player to
    // press a button.
    tell(AdvertEvent::Rewarded);
}

void AdvertCard::Close()
{
    if (left > 0) return;
    Leave();
    // The callback is emptied as it is called, so closing twice reports Hidden once.
    if (tell) std::exchange(tell, nullptr)(AdvertEvent::Hidden);
}

void AdvertCard::Click()
{
    // A new bounce waits until the last one is over; the click is reported either way.
    if (!bounce.IsActive()) bounce = Tween::PunchScale(*product, {0.25f, 0.25f, 0}, 0.5f).SetUnscaled();
    tell(AdvertEvent::Clicked);
}

void AdvertCard::Paused(bool paused)
{
    // Only noted here and acted on in the next Update. A new pause clears the note.
    resumed = !paused;
}

void AdvertCard::Destroyed()
{
    Cover::Destroyed();
    Speaker::SetPaused(false);
}

}  // namespace game
