#pragma once
#include <optional>
#include <string>

#include "game/core/Service.h"

namespace game {

/// What the A/B tests that the player is in have set. It stays when the account changes.
class AbDataHelper : public Service<AbDataHelper> {
public:
    static constexpr const char* KeyFreeEgo = "KeyAB_FreeEgo";
    static constexpr const char* KeyFreeEgoInterval = "KeyAB_FreeEgo_Interval";
    static constexpr const char* KeyMoveCount = "KeyAB_MoveCount";
    static constexpr const char* KeySocialTutorial = "KeyAB_SocialTutorial";
    /// First level and interval, with a comma between them.
    static constexpr const char* KeyLevelMove = "KeyAB_LevelMove";
    static constexpr const char* KeyBundle = "KeyAB_Bundle";
    static constexpr const char* KeyWaitingABList = "KeyAB_WaitingABList";
    static constexpr int DefaultEgoABInterval = 20;

    std::optional<std::string> ReadValue(const std::string& key) const;
    void WriteValue(const std::string& key, const std::string& value);
    void DeleteValue(const std::string& key);

    /// Whether extra moves are offered for free now and then.
    bool IsFreeEgoABAvailable() const { return ReadNumber(KeyFreeEgo) == 1; }
    bool IsSocialTutorialABAvailable() const { return ReadNumber(KeySocialTutorial) == 1; }
    int GetMoveCountAccordingToAB() const { return ReadNumber(KeyMoveCount); }
    /// How many offers from one free offer to the next.
    int FreeEgoInterval() const { return ReadNumber(KeyFreeEgoInterval, DefaultEgoABInterval); }

    /// Forgets tests of earlier builds.
    void RemoveUnusedEntries();

private:
    int ReadNumber(const char* key, int whenAbsent = 0) const;
};

}  // namespace game
