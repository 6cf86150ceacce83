#pragma once
#include <string>

#include "engine/scene/Template.h"
#include "engine/tween/Tween.h"
#include "game/shell/screens/Screen.h"
#include "game/social/records/ChatMessage.h"

namespace game {

/// A row of the team's chat. Its object stands in the middle of the row's upper edge.
class ChatEntry : public Component {
public:
    static constexpr float Width = 8.1f;
    /// For whatever a row draws.
    static Screen Face(Object& row) { return Screen(row, Layer::UI, 100); }

    /// Shows the message, or what has become of it.
    virtual void Prepare(const ChatMessage& message) { CurrentChatMessage = message; }
    virtual float GetHeight() const = 0;

    ChatMessage CurrentChatMessage;
    /// To its place in the list.
    Tween Glide;

protected:
    /// What it has asked for also ends when it has been scrolled away.
    ChatEntry() { goesOnUnseen = true; }
};

/// Who somebody is, at a glance: a disc in a colour of his own with his initial.
class Avatar : public Component {
public:
    static Avatar& AddTo(Screen& screen, float size);
    void Show(std::int64_t userId, const std::string& nick);

private:
    Ref<SpriteRenderer> disc;
    Ref<TextRenderer> initial;
};

/// Tells who has come, gone or been sent away.
class TeamActionEntry : public ChatEntry {
public:
    static const Template Prefab;

    void Prepare(const ChatMessage& message) override;
    float GetHeight() const override { return 0.72f; }

private:
    Ref<SpriteRenderer> bar;
    Ref<TextRenderer> text;
};

}  // namespace game
