/*
 * Makes the moves counter beat like a heart when few moves are left. Update asks AreLeft every
 * frame, switches the look only on a change and then advances the beat. The field heart is the
 * part of the current beat that has passed, from 0 to 1.
 */
#include "game/playscreen/panel/top/LastMoves.h"

#include <cmath>

#include "engine/core/Clock.h"
#include "game/board/level/LevelBuilder.h"
#include "game/playscreen/effects/QuietSounds.h"
#include "game/shell/dialogs/DialogManager.h"
#include "game/shell/screens/Theme.h"

namespace game {

namespace {

constexpr float Fastest = 0.75f, SlowerByMove = 0.1f;  // seconds from beat to beat
constexpr float SecondStroke = 0.2f;                   // after the first, as in the sound

/// How hard the heart strikes, some time after the beat began.
float StrokeAfter(float seconds)
{
    auto stroke = [](float since) { return since < 0 ? 0 : std::exp(-since * 11) * std::min(1.f, since * 30); };
    return 1.4f * stroke(seconds) + 0.8f * stroke(seconds - SecondStroke);
}

}  // namespace

bool LastMoves::AreLeft()
{
    const Level* level = LevelBuilder::ActiveLevel();
    return level && level->MovesLeft() <= Few && !level->IsWon();
}

void LastMoves::Update()
{
    const bool few = AreLeft();
    if (few != isShown) Show(few);
    if (few) Beat();
}

void LastMoves::Show(bool on)
{
    isShown = on;
    // A full beat, so the first stroke and its sound come at once.
    heart = 1;
    Theme::Text(on ? "lastMoves" : "moves").ApplyTo(*Number);
    Number->GetObject().SetLocalScale(1);
    Glow->GetObject().SetActive(on);
}

void LastMoves::Beat()
{
    // Beats quicken as moves run out: 1.05 seconds with 3 left, 0.75 with none. The level is not
    // tested because Update calls this only after AreLeft found one.
    const float length = Fastest + SlowerByMove * float(std::max(0, LevelBuilder::ActiveLevel()->MovesLeft()));
    heart += Clock::Delta() / length;
    if (heart >= 1) {
        heart = std::fmod(heart, 1.f);
        if (!DialogManager::Instance().AreThereActiveDialogs()) QuietSounds::Heartbeat();
    }
    const float stroke = StrokeAfter(heart * length);
    Number->GetObject().SetLocalScale(1 + 0.22f * stroke);
    Glow->SetAlpha(0.35f + 0.65f * stroke);
    Glow->GetObject().SetLocalScale(1 + 0.12f * stroke);
}

}  // namespace game
