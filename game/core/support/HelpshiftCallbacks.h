#pragma once
#include <string>

#include "engine/scene/Component.h"
#include "game/Prelude.h"

namespace game {

/// Takes the support service's answers, which it calls by name.
class HelpshiftCallbacks : public Component {
public:
    void helpshiftSessionBegan();
    void helpshiftSessionEnded();
    void didReceiveUnreadMessagesCount(const std::string& count);
    void newConversationStarted(const std::string& message);
    /// "true": there is one that still lacks the player's log.
    void didCheckIfConversationActive(const std::string& active);

    static void UpdateMapSettingsDisplay(int count);
    static void OnLogsCompressed(bool status, const std::string& path);
};

}  // namespace game
