#pragma once
#include <string>

#include "engine/drawing/TextRenderer.h"
#include "engine/files/Texts.h"
#include "game/Prelude.h"

namespace game {

/// Shows a term of the texts in the player's language.
class FastLocalize : public Component {
public:
    Ref<TextRenderer> TextToBeTranslated;
    std::string Term;

    void Created() override
    {
        if (TextToBeTranslated) TextToBeTranslated->text = Texts::Get(Term);
    }
};

}  // namespace game
