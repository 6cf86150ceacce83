#pragma once
#include <string>

#include "game/core/Service.h"
#include "game/core/database/DatabaseManager.h"

namespace game {

/// The player's choices on this device.
class UserSettings : public Service<UserSettings> {
public:
    static constexpr const char* KeyMusic = "MusicEnabled";
    static constexpr const char* KeyFx = "FxEnabled";
    static constexpr const char* KeyChatEnabled = "ChatEnabled";
    static constexpr const char* KeyLang = "SelectedLang";
    static constexpr const char* KeyCounter = "StartCounter";
    static constexpr const char* KeyBadWordFilter = "BadWordFilter";

    UserSettings() { PlayCount(); }

    /// The number of this start, 1 for the first. Counted once, and again after a wipe.
    int PlayCount();

    /// The code of the game's language that fits the device's: "en", "pt-BR"...
    std::string GetLanguage() const;
    void SetLanguage(const std::string& code);
    bool IsChatEnabled();
    void SetChatEnabled(bool on);
    bool IsMusicEnabled() const;
    void SetMusicEnabled(bool on);
    bool IsFxEnabled() const;
    void SetFxEnabled(bool on);
    /// Settings belong to the device: they stay.
    void Reset() {}

private:
    Remembered<int> playCount;
    bool counted = false;
};

}  // namespace game
