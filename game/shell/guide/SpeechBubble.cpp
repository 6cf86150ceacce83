#include "game/shell/guide/SpeechBubble.h"

#include <algorithm>

#include "game/shell/buttons/SpriteButtonListener.h"
#include "game/shell/cameras/CameraHelper.h"

namespace game {

namespace {

constexpr float Width = 7.9f, LeastHeight = 1.7f, Padding = 0.42f;
constexpr float WordsWidth = 5.3f, WordsX = 0.95f;
constexpr int MostLines = 3;
constexpr Vec2 SpeakerSize{2, 2.2f}, SpeakerPlace{0.9f, -0.1f};  // from the lower left corner
/// The button hangs over the lower edge.
constexpr float ButtonY = -0.1f, ButtonRoom = 0.4f, BelowEdge = 0.7f;
constexpr float ScreenMargin = 0.2f;

}  // namespace

SpeechBubble& SpeechBubble::Add(Screen& screen, std::function<void()> onContinue)
{
    Screen parts = screen.At(0, 0).Group({}, "Bubble");
    auto& bubble = parts.GetObject().Add<SpeechBubble>();
    bubble.body = parts.At(0, 0).Picture("ui/tooltip");
    bubble.speaker = parts.At(0, 0).Picture("characters/tazlo", SpeakerSize).GetObject();
    bubble.words = parts.At(WordsX, 0).Value("", "speech", {WordsWidth, 0}, MostLines);
    bubble.words->autoSize = false;
    bubble.button = parts.At(0, 0).Button("Continue", "green", std::move(onContinue)).GetObject();
    bubble.button->SetTag(SpriteButtonListener::SpriteButtonDialogTag);  // it is above whatever else is there
    parts.GetObject().SetActive(false);
    return bubble;
}

Tween SpeechBubble::Say(const std::string& text, float y, bool withButton)
{
    words->text = text;
    const float lines = float(words->LineCount()) * Theme::Text("speech").LineHeight();
    const float height = std::max(LeastHeight, lines + 2 * Padding) + (withButton ? ButtonRoom : 0);
    body->size = {Width, height};
    words->GetObject().SetLocalPosition({WordsX, withButton ? ButtonRoom / 2 : 0});
    speaker->SetLocalPosition(SpeakerPlace - Vec2{Width, height} / 2);
    button->SetLocalPosition({WordsX, ButtonY - height / 2});
    button->SetActive(withButton);

    Object& object = GetObject();
    const float outer = object.Parent()->WorldScale().x;
    const float fit = std::min(1.f, (CameraHelper::Width - 2 * ScreenMargin) / (Width * outer));
    const float scale = outer * fit, half = height / 2 * scale + ScreenMargin;
    const float below = withButton ? BelowEdge * scale : 0;
    object.SetPosition(
        {CameraHelper::Center.x, std::clamp(y, CameraHelper::BottomY() + half + below, CameraHelper::TopY() - half)});
    object.SetActive(true);
    object.SetLocalScale(0.6f * fit);
    return Tween::Scale(object, fit, 0.4f).SetEase(Ease::OutBack);
}

}  // namespace game
