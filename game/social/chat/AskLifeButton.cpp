#include "game/social/chat/AskLifeButton.h"

#include "engine/tween/Tween.h"
#include "game/shell/texts/StringFormatUtils.h"
#include "game/social/SocialHelper.h"

namespace game {

AskLifeButton& AskLifeButton::AddTo(Screen& screen)
{
    Screen place = screen.Group({}, "AskLife");
    auto& button = place.GetObject().Add<AskLifeButton>();
    auto& ask = place.At(0, 0).Button("AskForLives", "askLives", Call(button, &AskLifeButton::AskForLife));
    place.On(ask.GetObject()).At(-0.85f, 0.05f).Picture("ui/icon_heart", {0.75f, 0.75f});
    button.askLifeActiveButton = ask.GetObject();

    auto& wait = place.At(0, 0).Button("", "waitForLives", Call(button, &AskLifeButton::ShowAskLifeWaitWarning));
    wait.GetObject().SetName("WaitForLives");
    Screen face = place.On(wait.GetObject());
    face.At(-0.85f, 0.05f).Picture("ui/clock_face", {0.75f, 0.75f});
    button.clockHand = face.At(-0.85f, 0.01f).Picture("ui/clock_hand", {0.1f, 0.24f}).GetObject();
    button.askLifeTimeLeftText = face.At(0.36f, 0.06f).Value("", "button", {1.55f, 0.5f});
    button.askLifePassiveButton = wait.GetObject();
    return button;
}

void AskLifeButton::FirstFrame()
{
    Update();
}

void AskLifeButton::Update()
{
    const int seconds = SocialHelper::Instance().Chat().SecondsLeftForAskLife();
    if (seconds == shownSeconds) return;
    const bool ticks = shownSeconds > 0 && seconds > 0;
    shownSeconds = seconds;
    askLifeActiveButton->SetActive(seconds <= 0);
    askLifePassiveButton->SetActive(seconds > 0);
    askLifeTimeLeftText->text = StringFormatUtils::FormatTimeLeftString(seconds, false);
    const float degrees = 90 * float(seconds);
    if (ticks)
        Tween::Rotate(*clockHand, degrees, 0.2f).SetEase(Ease::OutBack);
    else
        clockHand->SetLocalRotation(degrees);
}

void AskLifeButton::AskForLife()
{
    SocialHelper::Instance().AskForLives();
}

void AskLifeButton::ShowAskLifeWaitWarning()
{
    SocialHelper::Say("Error_Wait");
}

}  // namespace game
