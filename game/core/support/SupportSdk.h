#pragma once
#include <nlohmann/json.hpp>
#include <string>

namespace game {

/// An outside service in which players talk to the support staff. Its answers come through `HelpshiftCallbacks`.
class SupportSdk {
public:
    virtual ~SupportSdk() = default;
    virtual void Login(const std::string& identifier, const std::string& name) = 0;
    virtual void SetName(const std::string& name) = 0;
    virtual void RegisterDeviceToken(const std::string& token) = 0;
    virtual void RequestUnreadMessageCount() = 0;
    virtual void CheckIfConversationActive() = 0;
    virtual void ShowHelpCentre(const nlohmann::ordered_json& options) = 0;
    virtual void ShowConversation(const nlohmann::ordered_json& options) = 0;
    virtual void Quit() = 0;
};

}  // namespace game
