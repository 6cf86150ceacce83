#pragma once
#include <map>
#include <memory>
#include <string>
#include <vector>

#include "game/core/Service.h"
#include "game/social/names/Pattern.h"

namespace game {

/// Keeps words that hurt out of what players write for others.
class BadWordFilter : public Service<BadWordFilter> {
public:
    /// At the start of the program.
    void Init();
    /// Replaces all lists; false, and nothing changes, when the text makes no sense.
    bool LoadData(const std::string& json);
    /// For a name. Letters that are written as something else are seen through. Without a list for the language
    /// everything is fine.
    bool IsWordValid(const std::string& word, const std::string& languageCode) const;
    /// Every word of it.
    bool IsMessageValid(const std::string& message, const std::string& languageCode) const;
    /// With stars in place of bad words, for who reads it. Only plain ones are found, and digits stay. Ends with a
    /// space.
    std::string ReplaceWordsWithCharacters(const std::string& message, const std::string& languageCode) const;
    /// Messages aren't checked.
    bool FreeChat = false;

private:
    enum class Check { Strict, Light };
    struct JustWord {
        std::string word;
        Pattern lookAlike;
    };
    struct Language {
        std::vector<JustWord> justWord;
        std::vector<Pattern> regex;
        std::vector<std::string> wholeSentence, whitelist;

        bool IsValid(const std::string& text, Check check) const;
        bool IsInWhiteList(const std::string& text) const;
    };
    bool IsWordValidLight(const std::string& word, const std::string& languageCode) const;

    std::map<std::string, std::shared_ptr<Language>> languages;
};

struct RegexLib {
    /// Without what the game's fonts or the server don't know, and without gaps.
    static std::string GetAvailableCharacters(const std::string& text);
    static std::string RemoveMarkup(const std::string& text);
    /// How many plain letters and digits there are.
    static int CountLetters(const std::string& text);
};

}  // namespace game
