/*
 * Reads theme.json into named styles and serves them through static getters. Each getter goes
 * through Get, which reads the file again whenever the data folder differs from the one seen last,
 * and the styles are then looked up by Find. Fields that the file leaves out keep the defaults of
 * their struct. A reload replaces the maps, so a reference to a style found there must not be held
 * across it.
 */
#include "game/shell/screens/Theme.h"

#include <nlohmann/json.hpp>
#include <utility>

#include "engine/core/Log.h"
#include "engine/files/Files.h"
#include "engine/resources/Resources.h"

namespace game {

namespace {

using Json = nlohmann::json;

/// "#RRGGBB" or "#RRGGBBAA".
Color ReadColor(const Json& json)
{
    std::string text = json.get<std::string>();
    // "#FFD23E80" reads as 0xFFD23E80: shifting by 8 leaves the colour 0xFFD23E, and the low byte,
    // 128 / 255, gives an alpha of about 0.5. Text that is no hexadecimal number throws, which
    // Theme::Read catches.
    uint32_t value = uint32_t(std::stoul(text.substr(1), nullptr, 16));
    return text.size() > 7 ? Color::Rgb(value >> 8, float(value & 255) / 255) : Color::Rgb(value);
}

Vec2 ReadPair(const Json& json)
{
    // Fewer than two entries throw; further ones are ignored.
    return {json.at(0), json.at(1)};
}

/// Reads a field if it is there.
template <class T, class Read>
void Field(const Json& json, const char* name, T& into, Read read)
{
    // A missing field leaves `into` untouched, while one of the wrong type throws out of the whole
    // read.
    if (auto field = json.find(name); field != json.end()) into = read(*field);
}
template <class T>
void Field(const Json& json, const char* name, T& into)
{
    Field(json, name, into, [](const Json& field) { return field.get<T>(); });
}

void ReadStyle(const Json& json, TextStyle& style)
{
    Field(json, "font", style.font);
    Field(json, "size", style.size);
    Field(json, "color", style.color, ReadColor);
    Field(json, "lowerColor", style.lowerColor, ReadColor);
    Field(json, "outline", style.outline);
    Field(json, "outlineColor", style.outlineColor, ReadColor);
    Field(json, "shadow", style.shadow, ReadPair);
    Field(json, "shadowColor", style.shadowColor, ReadColor);
}

void ReadStyle(const Json& json, ButtonStyle& style)
{
    Field(json, "sprite", style.sprite);
    Field(json, "text", style.text);
    Field(json, "size", style.size, ReadPair);
    Field(json, "textOffset", style.textOffset, ReadPair);
}

void ReadStyle(const Json& json, FrameStyle& style)
{
    Field(json, "sprite", style.sprite);
    Field(json, "title", style.title);
    Field(json, "left", style.left);
    Field(json, "top", style.top);
    Field(json, "bottom", style.bottom);
    Field(json, "ribbon", style.ribbon, ReadPair);
    Field(json, "close", style.close, ReadPair);
}

template <class Style>
void ReadStyles(const Json& json, std::map<std::string, Style>& into)
{
    // Indexing creates the style with its defaults before the fields are read over them.
    for (auto& [name, style] : json.items())
        ReadStyle(style, into[name]);
}

template <class Style>
const Style& Find(const std::map<std::string, Style>& styles, const std::string& name)
{
    // Static, so that the reference handed out outlives the call; there is one for each type of
    // style.
    static const Style plain{};
    auto found = styles.find(name);
    if (found != styles.end()) return found->second;
    Log::WarnOnce("the theme has no style " + name);
    return plain;
}

}  // namespace

void TextStyle::ApplyTo(TextRenderer& text) const
{
    text.font = font;
    text.fontSize = size;
    text.color = color;
    text.lowerColor = lowerColor;
    text.outline = outline;
    text.outlineColor = outlineColor;
    text.shadow = shadow;
    text.shadowColor = shadowColor;
}

const Theme& Theme::Get()
{
    static std::string folder;
    static Theme theme;
    // The exchange returns the old folder, and the comparison runs after the new one is stored, so
    // it is old against new.
    if (std::exchange(folder, Files::DataFolder()) != folder) {
        // Cleared first, or styles that only the previous folder had would live on.
        theme = {};
        theme.Read(Resources::GetText("theme.json"));
    }
    return theme;
}

void Theme::Read(const std::string& text)
{
    // Without a text the theme stays empty: every lookup gives the plain style, and the gap is
    // 0.2.
    if (text.empty()) return;
    try {
        // The last two arguments let the parser throw on bad input and skip comments in the file.
        Json json = Json::parse(text, nullptr, true, true);
        Field(json, "gap", gap);
        // `at` throws if the section is missing, so colours, texts, buttons and frames must all be
        // present, while the gap may be left out.
        for (auto& [name, color] : json.at("colors").items())
            colors[name] = ReadColor(color);
        ReadStyles(json.at("texts"), texts);
        ReadStyles(json.at("buttons"), buttons);
        ReadStyles(json.at("frames"), frames);
    } catch (const std::exception& fault) {
        // What was read before the fault is kept; names not reached give plain styles.
        Log::Error(std::string("theme.json: ") + fault.what());
    }
}

const TextStyle& Theme::Text(const std::string& name)
{
    return Find(Get().texts, name);
}

const ButtonStyle& Theme::Button(const std::string& name)
{
    return Find(Get().buttons, name);
}

const FrameStyle& Theme::Frame(const std::string& name)
{
    return Find(Get().frames, name);
}

Color Theme::GetColor(const std::string& name)
{
    return Find(Get().colors, name);
}

float Theme::Gap()
{
    return Get().gap;
}

}  // namespace game
