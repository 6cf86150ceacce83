#pragma once
#include <string>

#include "game/core/Service.h"
#include "game/core/stores/Stored.h"

namespace game {

/// The player's choices on this device. They stay when the account changes.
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
    void SetLanguage(const std::string& code) { language = code; }
    bool IsChatEnabled() const { return chat; }
    void SetChatEnabled(bool on) { chat = on; }
    bool IsMusicEnabled() const { return music; }
    void SetMusicEnabled(bool on);
    bool IsFxEnabled() const { return fx; }
    void SetFxEnabled(bool on);

private:
    using Switch = Stored<bool, SwitchForm>;
    static inline Switch music{KeyMusic}, fx{KeyFx}, chat{KeyChatEnabled, true};
    static inline Stored<std::string> language{KeyLang};
    static inline Stored<int> startCounter{KeyCounter};
    bool counted = false;
};

}  // namespace game
