#pragma once
#include "engine/drawing/SpriteRenderer.h"
#include "game/playscreen/dialogs/start/PrelevelDialog.h"
#include "game/shell/guide/SpeechBubble.h"

namespace game {

/// Explains the boosters of the dialog before a level: they alone stay bright, and a card says what they are for.
class PrelevelTutorial : public Component, public IPrelevelTutorial {
public:
    static const Template Prefab;

    Ref<SpriteRenderer> FadeImage;
    Ref<SpeechBubble> Bubble;
    Ref<Object> TapArea;

    void Init(PrelevelDialog& dialog) override;
    /// By a tap anywhere, also on a booster. Not before it can be read.
    void Close();

private:
    Routine Explain();
    void RaiseBoosters(int by);

    Ref<PrelevelDialog> owner;
    bool isInteractable = false;
};

}  // namespace game
