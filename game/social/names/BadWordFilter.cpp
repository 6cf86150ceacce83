/*
 * Judges names and messages by lists of bad words, one per language, and tidies text that players
 * write. Init fills the lists through LoadData, from the stored file or else from the bundled
 * resource, and the checks only read them afterwards; until a load has worked no language is known
 * and each word passes. A check first lowers capitals and strips marks, then asks the list of the
 * player's language and the default list, and a whitelist can overrule a hit. The RegexLib
 * functions at the end stand alone and use no lists.
 */
#include "game/social/names/BadWordFilter.h"

#include <algorithm>
#include <nlohmann/json.hpp>

#include "engine/core/Characters.h"
#include "engine/files/Files.h"
#include "engine/resources/Resources.h"
#include "game/Prelude.h"
#include "game/backend/calls/BackendSerializer.h"
#include "game/core/TextParts.h"
#include "game/core/logging/LogManager.h"

namespace game {

namespace {

using Json = nlohmann::json;
using Words = std::vector<std::string>;

// The list for languages without one of their own, which is also asked after the list of each
// other language.
constexpr const char* Default = "dflt";
/// Which list counts for a language.
constexpr std::pair<const char*, const char*> ListOf[] = {
    {"en", "en"}, {"tr", "tr"}, {"it", "it"},    {"fr", "fr"},    {"pt", "pt"},      {"pt-br", "pt"},
    {"de", "de"}, {"es", "es"}, {"ru", Default}, {"ja", Default}, {Default, Default}};

/// What a letter is written as by those who want to get past.
constexpr std::pair<char, const char*> LookAlikes[] = {{'a', "[a @]"},  {'b', "[b I3 l3]"}, {'c', "(?:[c (]|[k])"},
                                                       {'d', "[d]"},    {'e', "[e 3]"},     {'f', "(?:[f]|(ph))"},
                                                       {'g', "[g 6]"},  {'i', "[i I l 1]"}, {'k', "(?:[c ( q]|[k])"},
                                                       {'l', "[l 1]"},  {'o', "[o 0]"},     {'s', "[s $ 5]"},
                                                       {'t', "[t 7]"},  {'u', "[u v]"},     {'v', "[v u]"},
                                                       {'w', "[w vv]"}, {'z', "[z 2]"}};

// Builds an expression that fits at the start of a text, with a piece from the table for each
// letter. "to" becomes "^[t 7][o 0]", which fits "t0" and "70". There is no end mark, so IsValid
// has to limit the length. What isn't in the table goes in as it stands, byte by byte, which keeps
// longer UTF-8 letters whole.
Pattern LookAlikeOf(const std::string& word)
{
    std::string expression = "^";
    for (char letter : word) {
        if (letter == ' ') continue;
        auto found = std::ranges::find(LookAlikes, letter, &std::pair<char, const char*>::first);
        expression += found == std::end(LookAlikes) ? std::string(1, letter) : found->second;
    }
    return Pattern(expression);
}

// Works on single bytes, so the characters to remove have to be ASCII; others would tear UTF-8
// letters apart.
std::string Without(std::string text, std::string_view characters)
{
    std::erase_if(text, [&](char c) { return characters.find(c) != characters.npos; });
    return text;
}

/// Marks between the letters hide nothing.
std::string Cleaned(const std::string& word)
{
    static const Pattern Capitals("\\p{Lu}+");
    return Without(Capitals.Replace(word, "\\L$0"), "_+,-.!@#$%^&*();/|<>\"'");
}

/// A newer list than the one that the game came with; nothing when there is none.
std::optional<std::string> ReadStored()
{
    // Goes with the bundled badwords.json: a stored list counts from version 21 on. When the
    // bundled list is renewed this has to rise too, or older stored lists would win over it.
    constexpr int BuiltInVersion = 20;
    const std::string path = Files::HomeFolder() + "/badwords.dat";
    if (!Files::Exists(path)) return {};
    const std::string content = Files::Read(path).value_or("");
    std::string_view bytes = content;
    const auto stored = BackendSerializer::ReadWithLength<wire::RemoteConfigData>(bytes);
    if (!stored) LogManager::Error(LogTags::BadWordController, "The stored list of bad words is damaged");
    if (!stored || stored->version() <= BuiltInVersion) return {};
    return stored->jsondata();
}

}  // namespace

void BadWordFilter::Init()
{
    const auto newer = ReadStored();
    // A stored list that can't be loaded changes nothing, so the bundled one still gets its turn.
    if (!newer || !LoadData(*newer)) LoadData(Resources::GetText("badwords.json"));
}

bool BadWordFilter::LoadData(const std::string& text)
{
    try {
        Json lists = Json::parse(text);
        // Everything is built in local maps first. An exception on the way, from broken text or a
        // value of the wrong type, leaves the former lists in use.
        std::map<std::string, std::shared_ptr<Language>> read, loaded;
        for (auto& [name, node] : lists.items()) {
            // The freeChat flag stands beside the lists at the same level, and value() would throw
            // on such a plain entry.
            if (!node.is_object()) continue;
            auto language = std::make_shared<Language>();
            for (const std::string& word : node.value("justWord", Words()))
                language->justWord.push_back({word, LookAlikeOf(word)});
            for (const std::string& expression : node.value("regex", Words()))
                language->regex.emplace_back(expression);
            language->wholeSentence = node.value("wholeSentence", Words());
            language->whitelist = node.value("whitelist", Words());
            read[name] = std::move(language);
        }
        // Each code of the table gets an entry, an empty one if the text lacks its list, so
        // at(Default) can rely on finding one after a load. Codes with the same list, such as "pt"
        // and "pt-br", share one object.
        for (auto [code, list] : ListOf)
            loaded[code] = read.contains(list) ? read[list] : std::make_shared<Language>();
        FreeChat = lists.value("freeChat", false);
        languages = std::move(loaded);
        return true;
    } catch (const std::exception& error) {
        LogManager::Error(LogTags::BadWordController, "There is an error loading bad word filter data! {0}", error);
        return false;
    }
}

// Single words are compared part by part, but phrases and expressions are sought in the text
// without its spaces, so spreading a phrase over several parts doesn't hide it.
bool BadWordFilter::Language::IsValid(const std::string& text, Check check) const
{
    const bool isStrict = check == Check::Strict;
    auto isBad = [&](const std::string& part, const JustWord& bad) {
        // The part may be at most one character longer than the bad word. For "to", "t0" and "t0x"
        // are bad, while "t0xy" passes as a word that merely begins alike.
        return isStrict ? CountCharacters(part) < CountCharacters(bad.word) + 2 && bad.lookAlike.Fits(part)
                        : part == bad.word;
    };
    const std::string joined = Without(text, " ");
    for (const std::string& part : Split(text, ' '))
        for (const JustWord& word : justWord)
            if (isBad(part, word)) return false;
    auto contains = [&](const std::string& phrase) { return joined.find(phrase) != joined.npos; };
    // The added spaces let an expression ask for the start or end of the text: "a b" is tested as
    // " ab ". In a light check such expressions find no space to fit.
    auto fits = [&](const Pattern& pattern) { return pattern.Fits(isStrict ? " " + joined + " " : joined); };
    return std::ranges::none_of(wholeSentence, contains) && std::ranges::none_of(regex, fits);
}

bool BadWordFilter::Language::IsInWhiteList(const std::string& text) const
{
    const std::string joined = Without(text, " ");
    return std::ranges::any_of(whitelist, [&](const std::string& word) { return joined.find(word) != joined.npos; });
}

bool BadWordFilter::IsWordValid(const std::string& word, const std::string& languageCode) const
{
    auto own = languages.find(LowerCase(languageCode));
    if (own == languages.end()) return true;
    const std::string text = Cleaned(word);
    // When the language's own list objects, its own whitelist decides alone and the default list
    // isn't asked.
    if (!own->second->IsValid(text, Check::Strict)) return own->second->IsInWhiteList(text);
    const Language& all = *languages.at(Default);
    return all.IsValid(text, Check::Strict) || all.IsInWhiteList(text);
}

// Takes plain spellings only, and here just the default whitelist can overrule a hit, whichever
// list made it.
bool BadWordFilter::IsWordValidLight(const std::string& word, const std::string& languageCode) const
{
    auto own = languages.find(LowerCase(languageCode));
    if (own == languages.end()) return true;
    const std::string text = Cleaned(word);
    const Language& all = *languages.at(Default);
    return (own->second->IsValid(text, Check::Light) && all.IsValid(text, Check::Light)) || all.IsInWhiteList(text);
}

bool BadWordFilter::IsMessageValid(const std::string& message, const std::string& languageCode) const
{
    return std::ranges::all_of(Split(message, ' '), [&](const std::string& word) {
        return CountCharacters(word) <= 1 || IsWordValid(word, languageCode);
    });
}

std::string BadWordFilter::ReplaceWordsWithCharacters(const std::string& message, const std::string& languageCode) const
{
    static const Pattern NoDigit("\\D");
    std::string result;
    for (const std::string& word : Split(message, ' ')) {
        // The cleaned word is judged but the written one is starred, one star for each character
        // that isn't a digit: a bad "ab-c12" becomes "****12". Words of one or two characters stay
        // as they are.
        bool isFine = CountCharacters(word) <= 2 || IsWordValidLight(word, languageCode);
        result += (isFine ? word : NoDigit.Replace(word, "*")) + " ";
    }
    return result;
}

std::string RegexLib::GetAvailableCharacters(const std::string& text)
{
    // The order matters. Curly apostrophes become plain ones before the unavailable characters go,
    // or they would be lost with them. Gaps are closed last, because a character removed between
    // two spaces leaves both behind.
    static const Pattern OtherApostrophe("[\\x{2018}\\x{2019}]"), DoubleString("\\s{2,}"),
        Unavailable(
            "[^ A-Za-z0-9!$%&'()+,\\-./:;=?@\\\\_`~\\x{A1}\\x{C0}-\\x{C4}\\x{C7}-\\x{CF}\\x{D1}-\\x{D6}"
            "\\x{D9}-\\x{DC}\\x{DF}-\\x{E4}\\x{E7}-\\x{EF}\\x{F1}-\\x{F6}\\x{F9}-\\x{FC}\\x{FF}\\x{10D}"
            "\\x{11E}\\x{11F}\\x{130}\\x{131}\\x{152}\\x{153}\\x{15E}\\x{15F}\\x{178}\\x{20A9}\\x{20BD}]");
    return DoubleString.Replace(Unavailable.Replace(OtherApostrophe.Replace(text, "'"), ""), " ");
}

std::string RegexLib::RemoveMarkup(const std::string& text)
{
    // Takes "<b>" and "</b>" but leaves "<3" and "a < b", since a small letter has to follow the
    // bracket or its slash directly.
    static const Pattern Markup(R"(<\/?[a-z][a-z0-9]*[^<>]*>|<!--.*?-->)");
    return Markup.Replace(text, "");
}

// Counts bytes in the ASCII ranges, so "é1a" gives 2.
int RegexLib::CountLetters(const std::string& text)
{
    return int(std::ranges::count_if(
        text, [](char c) { return (c >= 'a' && c <= 'z') || (c >= 'A' && c <= 'Z') || (c >= '0' && c <= '9'); }));
}

}  // namespace game
