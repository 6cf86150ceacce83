/*
 * Finds texts by term, in the current language, then in English, and at last gives back the term
 * itself. Each language's table is read from the data folder when first asked for and then kept.
 * Get with values also fills numbered places and picks the form of a word that fits a number. The
 * shared state has no lock, and Find returns pointers into its tables, which hold only until the
 * data folder changes.
 */
#include "engine/files/Texts.h"

#include <algorithm>
#include <iterator>
#include <map>

#include "engine/core/Log.h"
#include "engine/files/Files.h"

namespace engine {

namespace {

constexpr const char* English = "en";

using Table = std::map<std::string, std::string, std::less<>>;

struct State {
    std::string folder, language;
    std::map<std::string, Table> tables;
};

State& Current()
{
    static auto* state = new State;
    // Another data folder drops the tables but keeps the language, which is copied before the old
    // state is overwritten.
    if (state->folder != Files::DataFolder()) *state = {Files::DataFolder(), state->language, {}};
    return *state;
}

std::string PathOf(const std::string& language)
{
    return Files::DataFolder() + "/texts/" + language + ".txt";
}

/// "\n" in the table is a line break, "\s" a blank (at the end of a line), "\\" a backslash.
std::string Unescape(std::string_view text)
{
    std::string plain;
    for (std::size_t i = 0; i < text.size(); ++i) {
        // A lone backslash at the end has nothing to escape and stays. Before other characters it
        // just disappears.
        bool escaped = text[i] == '\\' && i + 1 < text.size();
        if (escaped) ++i;
        plain += !escaped ? text[i] : text[i] == 'n' ? '\n' : text[i] == 's' ? ' ' : text[i];
    }
    return plain;
}

/// One "term = text" a line; empty lines and those that begin with "#" are left out.
Table ReadTable(const std::string& language)
{
    Table table;
    auto content = Files::Read(PathOf(language));
    if (!content) {
        Log::WarnOnce("there are no texts for the language " + language);
        return table;
    }
    std::string_view rest = *content;
    for (int number = 1; !rest.empty(); ++number) {
        std::string_view line = rest.substr(0, rest.find('\n'));
        // The last line may lack a line break, and then there is one character less to remove.
        rest.remove_prefix(std::min(rest.size(), line.size() + 1));
        // For files with Windows line ends.
        if (line.ends_with('\r')) line.remove_suffix(1);
        if (line.empty() || line.front() == '#') continue;
        // The first " = " divides the line: "a = b = c" is the term "a" with the text "b = c".
        // When a term comes twice, the later line wins.
        std::size_t equals = line.find(" = ");
        if (equals == line.npos)
            Log::Error(PathOf(language) + ":" + std::to_string(number) + ": \"term = text\" expected");
        else
            table[std::string(line.substr(0, equals))] = Unescape(line.substr(equals + 3));
    }
    return table;
}

const std::string* Find(const std::string& language, const std::string& term)
{
    auto [table, fresh] = Current().tables.try_emplace(language);
    // A language without a file leaves an empty table behind, so the disk is asked only once.
    if (fresh) table->second = ReadTable(language);
    auto found = table->second.find(term);
    return found == table->second.end() ? nullptr : &found->second;
}

const std::string* Find(const std::string& term)
{
    const std::string* text = Find(Texts::Language(), term);
    return text || Texts::Language() == English ? text : Find(English, term);
}

/// Which of the language's forms a number takes: one of something, many, and in Russian also a few.
std::size_t FormOf(long long number)
{
    const std::string main = Texts::Language().substr(0, 2);
    const long long last = number % 10, lastTwo = number % 100;
    // 1 and 21 take the first form, 2 and 24 the second, 5, 11, 12 and 25 the third.
    if (main == "ru") {
        if (last == 1 && lastTwo != 11) return 0;
        return last >= 2 && last <= 4 && (lastTwo < 12 || lastTwo > 14) ? 1 : 2;
    }
    // Here 0 goes with 1, while other languages put it with the many.
    if (main == "fr" || main == "pt") return number < 2 ? 0 : 1;
    return number == 1 ? 0 : 1;
}

/// `forms`: "star|stars". A language with one form for all numbers writes one.
std::string FormFor(const std::string& value, std::string_view forms)
{
    std::string digits;
    std::ranges::copy_if(value, std::back_inserter(digits), [](char c) { return c >= '0' && c <= '9'; });
    // 18 digits fit into a long long, 19 may not. 9 is more than there are forms, so the loop
    // below runs on to the last one.
    std::size_t form = digits.empty() || digits.size() > 18 ? 9 : FormOf(std::stoll(digits));
    // With "star|stars" and form 1, "star|" is cut off and "stars" remains. Where forms run out,
    // the last one is taken.
    for (std::size_t bar = forms.find('|'); form > 0 && bar != forms.npos; bar = forms.find('|'), --form)
        forms.remove_prefix(bar + 1);
    return std::string(forms.substr(0, forms.find('|')));
}

}  // namespace

std::string Texts::Get(const std::string& term)
{
    if (const std::string* text = Find(term)) return *text;
    if (!term.empty()) Log::WarnOnce("there is no text for " + term + " in texts/en.txt");
    return term;
}

std::string Texts::Get(const std::string& term, const std::vector<std::string>& values)
{
    std::string pattern = Get(term), text;
    for (std::size_t i = 0; i < pattern.size(); ++i) {
        const std::size_t end = pattern[i] == '{' ? pattern.find('}', i) : pattern.npos;
        const std::string inside = end == pattern.npos ? "" : pattern.substr(i + 1, end - i - 1);
        // Nothing but digits makes find_first_not_of return npos, which becomes the full length.
        const std::size_t digits = std::min(inside.find_first_not_of("0123456789"), inside.size());
        // "{0}" is a place for a value and "{0:star|stars}" one for a word: with the value "3",
        // "{0} {0:star|stars}" becomes "3 stars". At most two digits count, so stoul can't
        // overflow; it stops at the colon by itself.
        const bool isPlace = digits > 0 && digits < 3 && (digits == inside.size() || inside[digits] == ':');
        const std::size_t index = isPlace ? std::stoul(inside) : values.size();
        if (index < values.size()) {
            text += digits == inside.size() ? values[index] : FormFor(values[index], inside.substr(digits + 1));
            // Goes on after the closing brace. Braces inside an inserted value are therefore not
            // looked at again, and a place without a value stays in the text as written.
            i = end;
        } else {
            text += pattern[i];
        }
    }
    return text;
}

void Texts::SetLanguage(const std::string& code)
{
    // "pt-BR" gives "pt"; a code without a separator stays whole.
    std::string main = code.substr(0, code.find_first_of("-_"));
    auto known = [](const std::string& language) {
        // Inside returns the code unchanged only if it is a plain path below the folder, so "../x"
        // is not known, and neither is an empty code.
        return Files::Inside("", language) == language && Files::Exists(PathOf(language));
    };
    Current().language = known(code) ? code : known(main) ? main : English;
}

const std::string& Texts::Language()
{
    // SetLanguage falls back to English even without a file for it, so the language is never empty
    // afterwards.
    if (Current().language.empty()) SetLanguage(English);
    return Current().language;
}

std::vector<std::string> Texts::Languages()
{
    std::vector<std::string> languages;
    for (const std::string& name : Files::List(Files::DataFolder() + "/texts"))
        if (name.ends_with(".txt")) languages.push_back(name.substr(0, name.size() - 4));
    return languages;
}

}  // namespace engine
