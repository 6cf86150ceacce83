#pragma once
#include "game/social/chat/rows/ChatEntry.h"

namespace game {

/// For the leader of a closed team: a player asks to join, and gets a yes or a no.
class RequestToJoinEntry : public ChatEntry {
public:
    static const Template Prefab;

    std::int64_t FromUserId = 0;

    void Show(const JoinRequest& request);
    float GetHeight() const override { return 1.55f; }

private:
    Routine Decide(bool isWelcome);
    void Accepted() { StartRoutine(Decide(true)); }
    void Rejected() { StartRoutine(Decide(false)); }

    Ref<Avatar> avatar;
    Ref<TextRenderer> sender;
    Ref<EventBasedSpriteButton> yesButton, noButton;
};

}  // namespace game
