/*
 * Chooses the picture of the face in each frame and makes it hop for joy. Update compares the
 * number of special items with that of the frame before, and a change during play sets the cheer
 * going. CurrentMood then picks one face from the times kept in cheersUntil and blinksAt and from
 * the state of the active level.
 */
#include "game/playscreen/panel/top/PanelGuest.h"

#include <cmath>

#include "engine/core/Clock.h"
#include "game/board/level/LevelBuilder.h"
#include "game/playscreen/panel/top/LastMoves.h"

namespace game {

namespace {

constexpr double CheerSeconds = 1.3, BlinkSeconds = 0.13;

/// Uneven, and without touching the board's own chance.
double UntilNextBlink(double now)
{
    // Between 0 and 1, and the same for the same time. Above 0.85 a second blink follows after 0.3
    // seconds; otherwise the wait is 1.8 to 4.35 seconds.
    const double uneven = std::fabs(std::sin(now * 12.9898));
    return uneven > 0.85 ? 0.3 : 1.8 + 3 * uneven;
}

int CountSpecials(const Level& level)
{
    int count = 0;
    for (ItemType type : {ItemType::Rocket, ItemType::Bomb, ItemType::DiscoBall})
        count += level.ItemCounts[int(type)];
    return count;
}

}  // namespace

void PanelGuest::Created()
{
    // In the order of Mood, which is the index into faces.
    constexpr std::array<const char*, MoodCount> Names{"panel/guest", "panel/guest_blink", "panel/guest_happy",
                                                       "panel/guest_sad", "panel/guest_pleading"};
    for (int mood = 0; mood < MoodCount; ++mood)
        faces[mood] = Sprites::Get(Names[mood]);
}

void PanelGuest::Update()
{
    const double now = Clock::Time();
    if (Level* level = LevelBuilder::ActiveLevel()) {
        // The exchange has to come first in the condition: it notes the items of the start while
        // no move is made yet. Otherwise the first move would find them new and cheer.
        const int count = CountSpecials(*level);
        // Each that forms or fires is worth a cheer; those of the start were there before the first move.
        if (std::exchange(specials, count) != count && level->MovesMade() > 0) Cheer();
    }
    // The blink lasts from blinksAt for BlinkSeconds; only when it is over is the next one timed.
    if (now > blinksAt + BlinkSeconds) blinksAt = now + UntilNextBlink(now);
    GetObject().Get<SpriteRenderer>()->sprite = faces[CurrentMood()];
}

PanelGuest::Mood PanelGuest::CurrentMood() const
{
    const double now = Clock::Time();
    const Level* level = LevelBuilder::ActiveLevel();
    // The order is the rank: joy hides worry, and worry hides blinking.
    if (now < cheersUntil || (level && level->IsWon())) return Happy;
    if (LastMoves::AreLeft()) return level->MovesLeft() > 0 ? Sad : Pleading;
    return now >= blinksAt ? Blinking : Calm;
}

void PanelGuest::Cheer()
{
    // Each cheer prolongs the happy face, but a hop that is set isn't started again. The hop takes
    // 4 * 0.11 + 0.12 = 0.56 seconds and ends at scale 1.
    cheersUntil = Clock::Time() + CheerSeconds;
    if (hop) return;
    Object& object = GetObject();
    Sequence hops(object);
    for (int i = 0; i < 2; ++i)
        hops.Append(Tween::Scale(object, {0.96f, 1.07f, 1}, 0.11f).SetEase(Ease::OutQuad))
            .Append(Tween::Scale(object, {1.05f, 0.94f, 1}, 0.11f).SetEase(Ease::InOutQuad));
    hops.Append(Tween::Scale(object, 1, 0.12f).SetEase(Ease::OutQuad));
    hop = hops;
}

}  // namespace game
