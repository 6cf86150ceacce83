#pragma once
#include "game/social/chat/rows/ChatEntry.h"
#include "game/social/members/KickButton.h"

namespace game {

/// What somebody has written, in a bubble that is as large as it needs to be. What is too long ends after `MostLines`.
class DynamicChatEntry : public ChatEntry {
public:
    static constexpr int MostLines = 17;
    static const Template Own, TeamMate;

    void Prepare(const ChatMessage& message) override;
    float GetHeight() const override { return float(lines) * 0.45f + 1.4f; }

    void Update() override;

private:
    static void Build(Object& row, bool isOwn);
    void TellAge();
    void SendReport();

    Ref<SpriteRenderer> chatBox;
    Ref<TextRenderer> sender, text, timeLeftText;
    /// Null in the player's own.
    Ref<Avatar> avatar;
    Ref<KickButton> reportButton;
    Ref<Collider> touched;
    int lines = 1;
    double ageTold = 0;
};

}  // namespace game
