#include "game/playscreen/tutorials/PrelevelTutorial.h"

#include "engine/files/Texts.h"
#include "engine/tween/Tween.h"
#include "game/shell/screens/Screen.h"

namespace game {

namespace {

constexpr int Order = 2000, AboveIt = 2100;
constexpr float Dark = 160 / 255.f, BubbleBelow = 3.6f;

}  // namespace

const Template PrelevelTutorial::Prefab("PrelevelTutorial", [](Object& object) {
    auto& tutorial = object.Add<PrelevelTutorial>();
    Screen screen(object, Layer::Dialogs, Order);
    auto& dark = screen.At(0, 0).Picture("effects/pixel", {60, 60});
    dark.color = {0, 0, 0, 0};
    tutorial.FadeImage = dark;
    Screen front(object, Layer::Dialogs, AboveIt + 200);
    tutorial.Bubble = SpeechBubble::Add(front, {});
    front.At(0, 0).Area({60, 60}, Call(tutorial, &PrelevelTutorial::Close));
});

void PrelevelTutorial::Init(PrelevelDialog& dialog)
{
    owner = dialog;
    RaiseBoosters(AboveIt);
    Tween::Fade(*FadeImage, Dark, 0.3f);
    const float below = GetObject().Position().y - BubbleBelow;
    Bubble->Say(Texts::Get("Tutorial_Prelevel"), below, false).OnComplete([self = Ref(this)] {
        self->isInteractable = true;
        if (self->owner) self->owner->EnableColliders();
    });
}

void PrelevelTutorial::RaiseBoosters(int by)
{
    if (!owner) return;
    for (const auto& booster : owner->Boosters)
        for (Renderer* part : booster->GetObject().GetAll<Renderer>())
            part->order += by;
}

void PrelevelTutorial::Close()
{
    if (!std::exchange(isInteractable, false)) return;
    RaiseBoosters(-AboveIt);
    GetObject().Destroy();
}

}  // namespace game
