/*
 * Builds the whole celebration in code and plays it. Add creates characters, title, confetti and
 * fireworks under one object and leaves them switched off; StartWinChars waits for the sprites,
 * starts the sounds as a routine of their own and switches the parts on in turn. Its end is the
 * signal that the characters are gone. SkipAnimation breaks it off and takes the confetti away
 * too.
 */
#include "game/playscreen/animations/finale/WinCharsAnimation.h"

#include "engine/drawing/particles/ParticleSystem.h"
#include "engine/tween/Tween.h"
#include "game/playscreen/animations/finale/Dancer.h"
#include "game/playscreen/animations/finale/WinLogoAnimation.h"
#include "game/playscreen/effects/Celebration.h"
#include "game/shell/audio/AudioManager.h"
#include "game/shell/dialogs/DialogLibrary.h"
#include "game/shell/effects/Emitter.h"
#include "game/shell/screens/Rays.h"
#include "game/shell/screens/Screen.h"

namespace game {

namespace {

// Shared by the building and the drop of the title, which must end where it was built.
constexpr Vec3 TitlePlace{0, 3.9f, 0};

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
    // The delays match the bangs in PlaySounds: 0.4 + 0.33 + 0.37 = 1.1 s, then 0.33 s more for
    // each. Change them together.
    for (const Firework& firework : Fireworks) {
        auto& sparks = AddEmitter(parent,
                                  {.Pictures = {"effects/glow", "effects/sparkle"},
                                   .Count = 90,
                                   .Delay = firework.time,
                                   .Duration = 0.1f,
                                   .Lifetime = {0.8f, 1.6f},
                                   .Speed = {3, 10},
                                   .Size = {0.2f, 0.45f},
                                   .Rotation = 0,
                                   .Gravity = 2.5f,
                                   .Drag = 2.8f,
                                   .Colors = {Color::Rgb(firework.color), Color::Rgb(firework.color), White},
                                   .SizeOverLife = {1, 0.8f, 0.3f},
                                   .Stretch = 0.08f,
                                   .FacesFlight = true},
                                  Layer::Dialogs, 19);
        // Places count from the celebration's centre, not from the parent, which is the confetti
        // high above it.
        sparks.GetObject().SetPosition(parent.Parent()->Position() + Vec3(firework.place));
        sparks.playsOnCreation = true;
    }
}

}  // namespace

WinCharsAnimation& WinCharsAnimation::Add(Object& center)
{
    Object& celebration = Object::Create("Celebration", &center);
    auto& chars = celebration.Add<WinCharsAnimation>();
    Object& characters = Object::Create("Characters", &celebration);
    auto& glow = Screen(characters, Layer::Dialogs, 20).At(0, 0).Picture("effects/glow", {15, 15});
    glow.color = Color::Rgb(0xFF9A1F);
    glow.effect.additive = 0.8f;
    Screen light(characters, Layer::Dialogs, 21);
    AddRays(light.At(0, 0), 18, Color::Rgb(0xFFD75A)).effect.additive = 0.6f;
    // The orders go up by two because each dancer uses its own and the next; the last one, in the
    // middle, covers the others.
    chars.Dancers = {Dancer::Add(characters, "rudno", {-2.6f, -2.6f}, Layer::Dialogs, 22),
                     Dancer::Add(characters, "tazlo", {2.6f, -2.6f}, Layer::Dialogs, 24),
                     Dancer::Add(characters, "pemko", {0, -2.9f}, Layer::Dialogs, 26)};
    chars.Characters = characters;
    Object& title = Object::Create("Title", &celebration);
    title.SetLocalPosition(TitlePlace);
    Screen(title, Layer::Dialogs, 50).Text("LevelCompleted", "shout", {8.8f, 1.6f});
    chars.LevelCompletedTitle = title;
    chars.Particles = AddConfetti(celebration, {0, 9.6f}, 45).GetObject();
    // As children of the confetti the fireworks go on and off with it.
    AddFireworks(*chars.Particles);
    // Everything stays hidden until StartWinChars, though the objects exist and their pictures can
    // be loaded ahead.
    for (const Ref<Object>& part : {chars.Characters, chars.LevelCompletedTitle, chars.Particles})
        part->SetActive(false);
    return chars;
}

Routine WinCharsAnimation::StartWinChars()
{
    // Nothing starts before the pictures are ready, otherwise the sounds would run ahead of them.
    co_await Until{[this] { return Sprites::AreReady(GetObject()); }};
    AudioManager::PlayStinger(Stingers::StingerCelebration, false);
    StartRoutine(PlaySounds());
    if (DialogLibrary* library = DialogLibrary::InstanceOrNull()) library->ShowDialogBackground(false, 0.5f);
    if (Particles) Particles->SetActive(true);
    if (Characters) {
        Characters->SetActive(true);
        Characters->SetLocalScale(0.4f);
        Tween::Scale(*Characters, 1, 0.5f).SetEase(Ease::OutBack);
        float delay = 0.1f;
        // The delay grows before each use, so the three start at 0.21, 0.32 and 0.43 s.
        for (const Ref<Dancer>& dancer : Dancers)
            dancer->Dance(delay += 0.11f);
    }
    // The title follows a second after the characters, and both vanish 2.2 s later, 3.2 s after
    // the sprites were ready.
    co_await Seconds{1};
    if (LevelCompletedTitle) {
        LevelCompletedTitle->SetActive(true);
        DropIn(*LevelCompletedTitle, TitlePlace);
    }
    co_await Seconds{2.2};
    HideCharacters();  // the confetti rains on behind the dialog
}

Routine WinCharsAnimation::PlaySounds()
{
    co_await Seconds{0.4};
    AudioManager::Play(AudioTag::FireworkUp1, PlayMode::Frame);
    co_await Seconds{0.33};
    AudioManager::Play(AudioTag::FireworkUp2, PlayMode::Frame);
    for (double wait : {0.37, 0.33, 0.33}) {
        co_await Seconds{wait};
        AudioManager::Play(AudioTag::FireworkExplode1, PlayMode::Frame);
    }
}

void WinCharsAnimation::HideCharacters()
{
    // The dancers are children of Characters, so they vanish with it.
    for (const Ref<Object>& part : {Characters, LevelCompletedTitle})
        if (part) part->SetActive(false);
}

void WinCharsAnimation::SkipAnimation()
{
    // PlaySounds runs apart from the pictures, so without this its bangs would still be heard
    // after the skip.
    StopRoutines();
    HideCharacters();
    if (Particles) Particles->SetActive(false);
}

}  // namespace game
