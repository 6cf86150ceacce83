#pragma once
#include <string>

#include "engine/core/Signal.h"
#include "game/backend/calls/Command.h"

namespace game {

/// The server knows the player by a new name: the chat has to connect anew.
inline engine::Signal<> NicknameAccepted;

/// Uses the player's one change of name. Gives 0 when it was accepted, else why not.
class ChangeNicknameCommand : public CommandFor<wire::ChangeNicknameMessage, wire::ChangeNicknameResponseMessage, int> {
public:
    static constexpr int NotChanged = 2;
    explicit ChangeNicknameCommand(std::string nickname)
        : CommandFor(wire::CHANGE_NICKNAME_MSG), nickname(std::move(nickname))
    {
    }

private:
    void Write(wire::ChangeNicknameMessage& message) override { message.set_nickname(nickname); }
    int Succeeded(const wire::ChangeNicknameResponseMessage& answer) override;
    int Failed(const Reply&) override { return NotChanged; }
    std::string nickname;
};

/// The player's first nickname. Gives 0 when it was accepted, else why not.
class CreateSocialUserCommand
    : public CommandFor<wire::CreateSocialUserMessage, wire::CreateSocialUserResponseMessage, int> {
public:
    static constexpr int NoAnswer = -1;
    explicit CreateSocialUserCommand(std::string nickname)
        : CommandFor(wire::CREATE_SOCIAL_USER_MSG), nickname(std::move(nickname))
    {
    }

private:
    void Write(wire::CreateSocialUserMessage& message) override { message.set_nickname(nickname); }
    int Succeeded(const wire::CreateSocialUserResponseMessage& answer) override { return answer.error(); }
    int Failed(const Reply&) override { return NoAnswer; }
    std::string nickname;
};

}  // namespace game
