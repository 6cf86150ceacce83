#pragma once
#include <string>
#include <vector>

namespace engine {

/// The game's texts in the player's language: one table a language in texts/, English where one is missing.
class Texts {
public:
    /// The text of a term. An unknown term is shown itself, with one warning.
    static std::string Get(const std::string& term);
    /// With {0}, {1}... replaced. {0:star|stars} chooses the word for that number, in the order of the language's
    /// forms.
    static std::string Get(const std::string& term, const std::vector<std::string>& values);
    /// "en", "de"...; an unknown one falls back to its main language and then to English, which it is until told.
    static void SetLanguage(const std::string& code);
    static const std::string& Language();
    static std::vector<std::string> Languages();
};

}  // namespace engine
