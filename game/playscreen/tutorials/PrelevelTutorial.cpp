/*
 * Darkens the dialog, raises its boosters in front of the dark and says in a bubble what they are
 * for. Init keeps the dialog and starts Explain, which locks the dialog's colliders until the
 * words are out. Only then does Close take a tap, from the dark area or from a booster, and put
 * everything back. `isInteractable` is the gate between the two.
 */
#include "game/playscreen/tutorials/PrelevelTutorial.h"

#include "engine/files/Texts.h"
#include "engine/tween/Tween.h"
#include "game/shell/buttons/BaseButton.h"
#include "game/shell/screens/Screen.h"
#include "game/shell/screens/Veil.h"

namespace game {

namespace {

// `AboveIt` is added to the order a picture already has: one at 5 comes to 2105, in front of the
// dark at 2000 and behind the bubble at 2300.
constexpr int Order = 2000, AboveIt = 2100;
constexpr float Shade = 160 / 255.f, FadeSeconds = 0.3f, BubbleBelow = 3.6f;

}  // namespace

const Template PrelevelTutorial::Prefab("PrelevelTutorial", [](Object& object) {
    auto& tutorial = object.Add<PrelevelTutorial>();
    Screen screen(object, Layer::Dialogs, Order);
    auto& dark = screen.At(0, 0).Picture("effects/pixel", {60, 60});
    dark.color = Veil.WithAlpha(0);
    tutorial.FadeImage = dark;
    Screen front(object, Layer::Dialogs, AboveIt + 200);
    tutorial.Bubble = SpeechBubble::Add(front, {});
    // As high as the dark: a tap on the card or beside it reaches nothing below, and the boosters still get theirs.
    tutorial.TapArea = screen.On(dark.GetObject()).Area({60, 60}, Call(tutorial, &PrelevelTutorial::Close)).GetObject();
    tutorial.TapArea->SetActive(false);
});

void PrelevelTutorial::Init(PrelevelDialog& dialog)
{
    owner = dialog;
    StartRoutine(Explain());
}

Routine PrelevelTutorial::Explain()
{
    co_await Until{[this] { return Sprites::AreReady(GetObject()); }};
    owner->DisableColliders();
    TapArea->SetActive(true);
    RaiseBoosters(AboveIt);
    for (const auto& booster : owner->Boosters) {
        auto& button = *booster->GetObject().Get<BaseButton>();
        // The booster's own action is kept and runs first. This handler stays on the button when
        // the tutorial is gone, hence the check of `self`.
        button.OnClick = [self = Ref(this), choose = button.OnClick] {
            choose();
            if (self) self->Close();
        };
    }
    Tween::Fade(*FadeImage, Shade, FadeSeconds);
    const float below = GetObject().Position().y - BubbleBelow;
    Bubble->Say(Texts::Get("Tutorial_Prelevel"), below, false).OnComplete([self = Ref(this)] {
        self->isInteractable = true;
        PrelevelDialog::TutorialSeen();
        if (self->owner) self->owner->EnableColliders();
    });
}

void PrelevelTutorial::RaiseBoosters(int by)
{
    if (!owner) return;
    // Adding the same number to each part keeps their order among themselves, and the negative
    // number later restores it exactly.
    for (const auto& booster : owner->Boosters)
        for (Renderer* part : booster->GetObject().GetAll<Renderer>())
            part->order += by;
}

void PrelevelTutorial::Close()
{
    // Taps before the words are out, and further ones during the fade, find false here and do
    // nothing.
    if (!std::exchange(isInteractable, false)) return;
    TapArea->SetActive(false);
    Bubble->Leave();
    Tween::Fade(*FadeImage, 0, FadeSeconds).OnComplete([self = Ref(this)] {
        // Lowered only when the dark is gone; any sooner, the boosters would drop behind it while
        // it can still be seen.
        self->RaiseBoosters(-AboveIt);
        self->GetObject().Destroy();
    });
}

}  // namespace game
