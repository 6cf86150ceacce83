#pragma once
#include "game/publisher/partners/Partners.h"

namespace game {

/// Stands in for all of them: the development server keeps what they are sent, and shows it on its page.
class DevelopmentPartners : public IAttribution, public ICloudStorage, public ISocialEvents {
public:
    /// Makes it the game's partners.
    static void Register();

    void Start(const std::string&, const std::string&) override {}
    void Send(const std::string& event, const std::string& value) override;
    void Start(const std::string&, const std::string&, const std::string&) override {}
    void Save(const std::string& recordClass, const nlohmann::json& fields) override;
    bool IsInitialized() const override { return true; }
    void Log(const std::string& event, std::optional<float> value) override;
};

}  // namespace game
