/*
 * Looks a name up among the values given at run time, then in settings.json, and falls back on the
 * caller's text. The file is read when `SettingsFile` is constructed.
 */
#include "game/core/identity/Settings.h"

#include <nlohmann/json.hpp>

#include "engine/core/Log.h"
#include "engine/files/Files.h"
#include "game/Prelude.h"
#include "game/core/Service.h"

namespace game {

namespace {

struct SettingsFile : Service<SettingsFile> {
    nlohmann::json values = nlohmann::json::object();

    SettingsFile()
    {
        auto text = Files::Read(Files::DataFolder() + "/settings.json");
        if (!text) return;
        // With `false` a broken text gives a discarded value instead of an exception, and
        // `is_object` turns that down too.
        auto read = nlohmann::json::parse(*text, nullptr, false);
        if (read.is_object())
            values = std::move(read);
        else
            Log::Error("settings.json holds no object of names and texts");
    }
};

}  // namespace

std::string Settings::Get(const std::string& name, const std::string& otherwise)
{
    if (auto value = given.find(name); value != given.end()) return value->second;
    const auto& values = SettingsFile::Instance().values;
    auto found = values.find(name);
    // A number or a boolean in the file counts as missing.
    return found != values.end() && found->is_string() ? found->get<std::string>() : otherwise;
}

}  // namespace game
