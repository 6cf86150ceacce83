/*
 * Lays out a speech bubble around its words and finds a place for it in the view. Say sizes the
 * parts, then FindPlace sets the position and gives the scale to grow to; StandAnew repeats only
 * that last step. wantedY holds the height asked for and is set only while the bubble speaks, so
 * Leave clears it.
 */
#include "game/shell/guide/SpeechBubble.h"

#include <algorithm>
#include <cmath>

#include "game/shell/buttons/SpriteButtonListener.h"
#include "game/shell/cameras/CameraHelper.h"

namespace game {

namespace {

constexpr float Width = 7.9f, LeastHeight = 1.7f, Padding = 0.42f;
constexpr float WordsWidth = 5.3f, WordsX = 0.95f;
constexpr int MostLines = 3;
constexpr Vec2 SpeakerSize{2.7f, 2.97f}, SpeakerPlace{0.75f, -0.15f};  // from the lower left corner
/// As wide is what looks out over the bubble.
constexpr float HeadWidth = 2;
/// The button hangs over the lower edge.
constexpr float ButtonY = -0.1f, ButtonRoom = 0.4f, BelowEdge = 0.7f;
constexpr float ScreenMargin = 0.2f;
constexpr float AppearSeconds = 0.4f, VanishSeconds = 0.15f;
/// It goes so much further to cover a whole square unit less.
constexpr float WorthTheWay = 20, Step = 0.1f;

// Gives the shared area. Sides below zero count as none, since rectangles apart both ways would
// otherwise give two negative sides and a positive product.
float Overlap(const Rect& one, const Rect& other)
{
    const float width = std::min(one.x + one.width, other.x + other.width) - std::max(one.x, other.x);
    const float height = std::min(one.y + one.height, other.y + other.height) - std::max(one.y, other.y);
    return std::max(0.f, width) * std::max(0.f, height);
}

/// How far to move the bubble and the head above it up, within these limits, so that they cover little and stay near.
float FindRoom(const Rect& bubble, const Rect& head, float lowest, float highest, const std::vector<Rect>& keepFree)
{
    // Moving 2 units costs 2 / 20 = 0.1, so it is worth it to uncover more than 0.1 square units.
    auto cost = [&](float way) {
        float covered = 0;
        for (const Rect& place : keepFree)
            for (const Rect& part : {bubble, head})
                covered += Overlap(place, {part.x, part.y + way, part.width, part.height});
        return covered + std::abs(way) / WorthTheWay;
    };
    // Starts at the allowed place nearest to the wish; only a strictly cheaper one replaces it.
    float best = std::clamp(0.f, lowest, highest);
    for (float way = lowest; way <= highest; way += Step)
        if (cost(way) < cost(best)) best = way;
    return best;
}

}  // namespace

SpeechBubble& SpeechBubble::Add(Screen& screen, std::function<void()> onContinue)
{
    Screen parts = screen.At(0, 0).Group({}, "Bubble");
    auto& bubble = parts.GetObject().Add<SpeechBubble>();
    bubble.body = parts.At(0, 0).Picture("ui/tooltip");
    bubble.speaker = parts.At(0, 0).Picture("characters/tazlo", SpeakerSize).GetObject();
    bubble.words = parts.At(WordsX, 0).Value("", "speech", {WordsWidth, 0}, MostLines);
    // Long text makes the bubble higher instead of the letters smaller.
    bubble.words->autoSize = false;
    bubble.button = parts.At(0, 0).Button("Continue", "green", std::move(onContinue)).GetObject();
    bubble.button->SetTag(SpriteButtonListener::SpriteButtonDialogTag);  // it is above whatever else is there
    parts.GetObject().SetActive(false);
    return bubble;
}

Tween SpeechBubble::Say(const std::string& text, float y, bool withButton, const std::vector<Rect>& keepFree)
{
    words->text = text;
    const float lines = float(words->LineCount()) * Theme::Text("speech").LineHeight();
    const float height = std::max(LeastHeight, lines + 2 * Padding) + (withButton ? ButtonRoom : 0);
    body->size = {Width, height};
    words->GetObject().SetLocalPosition({WordsX, withButton ? ButtonRoom / 2 : 0});
    speaker->SetLocalPosition(SpeakerPlace - Vec2{Width, height} / 2);
    button->SetLocalPosition({WordsX, ButtonY - height / 2});
    button->SetActive(withButton);

    wantedY = y;
    Object& object = GetObject();
    // Reads the body's size, the button's state and wantedY, so all of them must be set by now.
    const float fit = FindPlace(keepFree);
    object.SetActive(true);
    object.SetLocalScale(0.6f * fit);
    // Leave's shrinking, if still under way, would hide the bubble again at its end.
    motion.Kill();
    return motion = Tween::Scale(object, fit, AppearSeconds).SetEase(Ease::OutBack);
}

void SpeechBubble::StandAnew(const std::vector<Rect>& keepFree)
{
    if (!wantedY) return;
    // The growth may aim at a scale that no longer fits, so it ends here and the new scale holds
    // at once.
    motion.Kill();
    GetObject().SetLocalScale(FindPlace(keepFree));
}

float SpeechBubble::FindPlace(const std::vector<Rect>& keepFree)
{
    Object& object = GetObject();
    const float y = *wantedY, height = body->size.y;
    const float outer = object.Parent()->WorldScale().x;
    // In world units: a view 6 wide leaves 5.6, so with an outer scale of 1 the bubble shrinks to
    // 5.6 / 7.9, about 0.71. It is not enlarged beyond 1.
    const float fit = std::min(1.f, (CameraHelper::Width - 2 * ScreenMargin) / (Width * outer));
    const float scale = outer * fit, half = height / 2 * scale, below = button->IsActiveSelf() ? BelowEdge * scale : 0;
    const float lowest = CameraHelper::BottomY() + ScreenMargin + half + below;
    // What of the speaker rises above the bubble: 2.97 - 0.15 - 1.7 = 1.12 for the lowest bubble
    // at scale 1.
    const float headHeight = (SpeakerSize.y + SpeakerPlace.y - height) * scale;
    const float highest = CameraHelper::TopY() - ScreenMargin - half - headHeight;
    const float width = Width * scale;
    const Rect bubble{CameraHelper::Center.x - width / 2, y - half - below, width, 2 * half + below};
    const Rect head{bubble.x, y + half, HeadWidth * scale, headHeight};
    object.SetPosition({CameraHelper::Center.x, y + FindRoom(bubble, head, lowest - y, highest - y, keepFree)});
    return fit;
}

void SpeechBubble::Leave()
{
    // Cleared first, so that StandAnew leaves the shrinking bubble alone.
    wantedY.reset();
    motion.Kill();
    motion = Tween::Scale(GetObject(), 0, VanishSeconds).SetEase(Ease::InQuad).OnComplete([self = Ref(this)] {
        self->GetObject().SetActive(false);
    });
}

}  // namespace game
