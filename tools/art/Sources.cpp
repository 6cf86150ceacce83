/*
 * Collects the SVG files of a folder and turns them into finished texts, one for each picture.
 * ReadSources passes each file to one Expander, whose Add multiplies it by the families in its
 * name and whose Fill then replaces the braces in the text with what Lookup finds. The results are
 * sorted, which also brings double names together so that they can be rejected.
 */
#include "Sources.h"

#include <algorithm>
#include <fstream>
#include <map>
#include <nlohmann/json.hpp>
#include <optional>
#include <sstream>
#include <stdexcept>

namespace art {
namespace {

namespace fs = std::filesystem;

std::string ReadFile(const fs::path& file)
{
    std::ifstream in(file, std::ios::binary);
    if (!in) throw std::runtime_error(file.string() + ": can't be read");
    std::ostringstream text;
    text << in.rdbuf();
    return text.str();
}

class Expander {
public:
    explicit Expander(const fs::path& folder) : folder(folder)
    {
        // The file is optional: without it families stays an empty object, and a name with braces
        // is an error. Parse errors are thrown anew because the library's own message doesn't name
        // the file.
        if (const fs::path file = folder / "families.json"; fs::exists(file)) {
            try {
                families = nlohmann::json::parse(ReadFile(file));
            } catch (const nlohmann::json::exception& error) {
                throw std::runtime_error(file.string() + ": " + error.what());
            }
        }
    }

    using Members = std::map<std::string, std::string>;  ///< The member chosen of each family.

    /// Adds a source for each combination of the families named in `name`.
    void Add(const fs::path& file, const std::string& name, const std::string& text, const Members& members,
             std::vector<Source>& out)
    {
        // Resolves the first brace of the name and calls itself for the rest; a name without
        // braces ends the recursion. With members red and yellow, "cube_{colour}" adds "cube_red"
        // and "cube_yellow".
        const size_t open = name.find('{');
        if (open == std::string::npos) {
            out.push_back({name, Fill(text, members, file), file});
            return;
        }
        const size_t close = name.find('}', open);
        const std::string family = name.substr(open + 1, close - open - 1);
        if (close == std::string::npos || !families.contains(family))
            throw std::runtime_error(file.string() + ": no family '" + family + "' in families.json");
        for (const auto& [member, fields] : families[family].items()) {
            // A copy for each member, so that choices made deeper in the recursion don't reach its
            // siblings.
            Members chosen = members;
            chosen[family] = member;
            Add(file, name.substr(0, open) + member + name.substr(close + 1), text, chosen, out);
        }
    }

private:
    /// Fills the innermost braces first, so that one may choose another: {parts/emblem_{colour}}.
    std::string Fill(std::string text, const Members& members, const fs::path& file)
    {
        size_t end = 0;
        while ((end = text.find('}', end)) != std::string::npos) {
            // The first closing brace and the last opening one before it enclose no other pair.
            // With yellow chosen, {parts/emblem_{colour}} first becomes {parts/emblem_yellow}, and
            // the next closing brace then completes that key.
            const size_t open = text.rfind('{', end);
            const std::string key = open == std::string::npos ? "" : text.substr(open + 1, end - open - 1);
            const bool isKey = !key.empty() && std::all_of(key.begin(), key.end(), [](unsigned char c) {
                return std::isalnum(c) || c == '_' || c == '.' || c == '/';
            });
            if (!isKey) {  // a style sheet's own braces
                ++end;
                continue;
            }
            const std::optional<std::string> value = Lookup(key, members);
            if (!value) throw std::runtime_error(file.string() + ": nothing to put for {" + key + "}");
            text.replace(open, end - open + 1, *value);
            // Goes on at the start of the inserted text, so braces within a part are filled in
            // too, with the members of this picture.
            end = open;
            // A part that brings back its own key along with more text would grow without end; the
            // limit turns that into an error.
            if (text.size() > 4'000'000) throw std::runtime_error(file.string() + ": {" + key + "} contains itself");
        }
        return text;
    }

    // A key with a slash is a file, one without a dot is the chosen member of a family, and one
    // with a dot is a field. Nothing found gives an empty optional, which Fill reports with the
    // file's name.
    std::optional<std::string> Lookup(const std::string& key, const Members& members)
    {
        if (key.find('/') != std::string::npos) {
            if (const auto known = parts.find(key); known != parts.end()) return known->second;
            fs::path part = folder / (key + ".xml");
            // The .xml file wins when both exist.
            if (!fs::exists(part)) part.replace_extension(".svg");
            if (!fs::exists(part)) return {};
            return parts[key] = ReadFile(part);
        }
        const size_t dot = key.find('.');
        const std::string owner = key.substr(0, dot);
        const auto chosen = members.find(owner);
        if (dot == std::string::npos) return chosen == members.end() ? std::nullopt : std::optional(chosen->second);
        const std::string field = key.substr(dot + 1);
        // With yellow chosen for colour, {colour.base} looks only in the family colour, at its row
        // yellow. In {yellow.base} the owner is no chosen family, so it is taken as a member
        // itself, and the first family with such a row and field answers.
        for (const auto& [family, rows] : families.items()) {
            const std::string& member = chosen == members.end() ? owner : chosen->second;
            if (chosen != members.end() && family != owner) continue;
            if (rows.contains(member) && rows[member].contains(field)) return rows[member][field].get<std::string>();
        }
        return {};
    }

    fs::path folder;
    nlohmann::ordered_json families = nlohmann::ordered_json::object();
    // Texts by key as they were read, with their braces unfilled, because each picture fills them
    // with its own members.
    std::map<std::string, std::string> parts;
};

}  // namespace

std::vector<Source> ReadSources(const fs::path& folder)
{
    Expander expander(folder);
    std::vector<Source> sources;
    for (const auto& entry : fs::recursive_directory_iterator(folder)) {
        if (entry.path().extension() != ".svg") continue;
        // Forward slashes on every platform, since the name is also compared and used as a key.
        const std::string name = entry.path().lexically_relative(folder).replace_extension().generic_string();
        expander.Add(entry.path(), name, ReadFile(entry.path()), {}, sources);
    }
    std::sort(sources.begin(), sources.end(), [](const Source& a, const Source& b) { return a.name < b.name; });
    // After sorting, equal names are neighbours. They arise when "cube_yellow.svg" lies beside
    // "cube_{colour}.svg" and yellow is a colour.
    for (size_t i = 1; i < sources.size(); ++i)
        if (sources[i].name == sources[i - 1].name)
            throw std::runtime_error(sources[i].file.string() + " and " + sources[i - 1].file.string() + " both make " +
                                     sources[i].name);
    return sources;
}

}  // namespace art
