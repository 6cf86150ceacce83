#pragma once
#include <functional>
#include <string>
#include <vector>

namespace game {

/// Test levels and test media that developers download from the backend's administration. Its addresses and the
/// marketing picture's account come from the settings.
class OnlineLevels {
public:
    /// A level of the downloaded set, as its desc.json tells.
    struct JsonDescriptionData {
        std::string fileName, description;
        bool IsMarketing() const { return description.find("Marketing") != std::string::npos; }
        /// Listed before the numbered levels.
        bool IsUnnumbered() const { return IsMarketing() || description.find("Community") != std::string::npos; }
    };

    static std::string Folder();
    /// Sorted by description. Empty when nothing was downloaded or the list cannot be read.
    static std::vector<JsonDescriptionData> Read();
    /// Empty for a name that leads out of the folder.
    static std::string PathOf(const JsonDescriptionData& level);

    /// Called on the main thread with a line for the developer.
    using Done = std::function<void(const std::string& message)>;
    /// Replaces the whole set.
    static void Download(Done done);
    /// Sounds that `AudioManager` keeps for developers.
    static void DownloadAudioFiles(Done done);
    static void DownloadMarketingBackgroundImage(Done done);
};

}  // namespace game
