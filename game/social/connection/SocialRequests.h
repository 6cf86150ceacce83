#pragma once
#include <functional>
#include <string>
#include <vector>

#include "engine/routines/Question.h"
#include "game/Prelude.h"

namespace game {

struct SocialReply;

/// What the team's server has been asked and still has to answer. Answers carry the name of their response, and nothing
/// that tells whose they are.
class SocialRequests {
public:
    /// Ends with the response of that name, or without an answer.
    Question<SocialReply> Add(const std::string& response);
    /// The answer to the oldest one that waits for this response.
    void Answered(const std::string& response, const SocialReply& reply);
    /// Whether one waits for it, or has given up.
    bool IsAsked(const std::string& response) const;
    /// One of them was refused, nobody knows which. None waits any longer.
    void GiveUp();
    /// Those that take too long. True when one of them was still waited for.
    bool DropOverdue();
    void Clear() { waiting.clear(); }

private:
    struct Waiting {
        std::string response;
        double until;
        /// Empty once it has given up.
        std::function<void(SocialReply)> answer;
    };
    std::vector<Waiting> waiting;
};

}  // namespace game
