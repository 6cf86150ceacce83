#pragma once
#include <array>

#include "game/social/chat/rows/ChatEntry.h"

namespace game {

/// Somebody asks for lives: how many he has got, and a button that gives one.
class HelpEntry : public ChatEntry {
public:
    static const Template Prefab;

    void Prepare(const ChatMessage& message) override;
    float GetHeight() const override { return 2; }

private:
    void HelpClicked();
    void DisabledHelpClick();
    Routine Help(std::int64_t userId);
    void ShowButton(bool canHelp);

    Ref<Avatar> avatar;
    Ref<TextRenderer> sender, text, helpCountsText;
    Ref<SpriteRenderer> card;
    Ref<Object> lifeBar, helpButtonActive, helpButtonDisabled;
    std::array<Ref<SpriteRenderer>, LifeRequest::MostHelps> barSegments;
};

}  // namespace game
