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
    /// Messages aren't checked.
    bool FreeChat = false;

private:
    struct JustWord {
        std::size_t length;
        Pattern lookAlike;
    };
    struct Language {
        std::vector<JustWord> justWord;
        std::vector<Pattern> regex;
        std::vector<std::string> wholeSentence, whitelist;

        bool IsValid(const std::string& text) const;
        bool IsInWhiteList(const std::string& text) const;
    };
    std::map<std::string, std::shared_ptr<Language>> languages;
};

struct RegexLib {
    /// Without what the game's fonts or the server don't know, and without gaps.
    static std::string GetAvailableCharacters(const std::string& text);
    /// How many plain letters and digits there are.
    static int CountLetters(const std::string& text);
};

}  // namespace game
