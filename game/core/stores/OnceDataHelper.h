/*
 * Keeps whole numbers by text key and reads them in two ways: as flags, where exactly 1 means
 * done, and as counters. The inline methods are shorthands over `FindValue`, `SetValue` and
 * `IncreaseKeyBy`, so an absent key acts as 0 in the completion checks. The constants hold the
 * text that a value is stored under, so changing a text leaves values saved under the old one
 * unread.
 */
#pragma once
#include <string>

#include "game/core/Service.h"

namespace game {

/// One-time flags and counters by key.
class OnceDataHelper : public Service<OnceDataHelper> {
public:
    static constexpr const char* KeyTutorial10 = "Tutorial10";
    static constexpr const char* KeyTutorial13 = "Tutorial13";
    static constexpr const char* KeyTutorial17 = "Tutorial17";
    static constexpr const char* KeyTutorial20 = "Tutorial20";
    static constexpr const char* KeyTutorialPrelevel = "TutorialPrelevel";
    static constexpr const char* KeyAnvilUnlocked = "AnvilUnlocked";
    static constexpr const char* KeyBoxingGloveUnlocked = "BoxingGloveUnlocked";
    static constexpr const char* KeyHammerUnlocked = "HammerUnlocked";
    static constexpr const char* KeyShuffle = "ShuffleUnlocked";
    static constexpr const char* KeyUserEnteredMap = "UserEnteredMap";
    static constexpr const char* KeySocialTutorialCompleted = "TutorialSocialCompleted";
    static constexpr const char* KeyInboxFacebookConnectHasShown = "KeyInboxFacebookConnectHasShown";

    /// 0 when the key is absent.
    int FindValue(const std::string& key) const;
    void SetValue(const std::string& key, int value);
    void IncreaseKeyBy(const std::string& key, int count);
    void IncreaseKey(const std::string& key) { IncreaseKeyBy(key, 1); }
    bool KeyExists(const std::string& key) const;
    /// Exactly 1.
    bool IsCompleted(const std::string& key) const { return FindValue(key) == 1; }
    // For counters: a count of 3 passes with `atLeast` 2, while the form without `atLeast` is
    // false for 3. With `atLeast` 0 an absent key passes too.
    bool IsCompleted(const std::string& key, int atLeast) const { return FindValue(key) >= atLeast; }
    // Overwrites a counter: 3 becomes 1.
    void CompleteKey(const std::string& key) { SetValue(key, 1); }
    void Remove(const std::string& key);
    /// `_` in the prefix stands for any character, and case does not matter.
    void RemoveAllStartingWith(const std::string& prefix);
    /// Removes all keys but the permanent ones.
    void Reset();

    bool IsPermanentCompleted(const std::string& key) const;
    void PermanentCompleteKey(const std::string& key);
};

}  // namespace game
