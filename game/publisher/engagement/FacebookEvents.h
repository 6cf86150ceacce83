#pragma once
#include "game/publisher/partners/Partners.h"

namespace game {

/// What the social network's own statistics hear. Without it, or before it has started, nothing is sent.
class FacebookEvents {
public:
    /// The player has joined a team.
    static void SendCompletedRegistration() { Send("fb_mobile_complete_registration", {}); }
    static void SendSpentCredits(int coins) { Send("fb_mobile_spent_credits", float(coins)); }

private:
    static void Send(const char* event, std::optional<float> value)
    {
        if (Partners::SocialEvents && Partners::SocialEvents->IsInitialized())
            Partners::SocialEvents->Log(event, value);
    }
};

}  // namespace game
