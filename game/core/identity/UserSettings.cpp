#include "game/core/identity/UserSettings.h"

#include "engine/device/Device.h"
#include "game/Prelude.h"
#include "game/core/Numbers.h"
#include "game/core/outward/PlayerLink.h"
#include "game/core/stores/SimpleDbPropertyDao.h"

namespace game {

namespace {

bool IsOn(const char* key)
{
    return SimpleDbPropertyDao::Instance().FindValueByKey(key) == "t";
}

void Store(const char* key, bool on)
{
    SimpleDbPropertyDao::Instance().UpdateOrCreateValueByKey(key, on ? "t" : "f");
}

}  // namespace

int UserSettings::PlayCount()
{
    if (!playCount.Has()) {
        SimpleDbPropertyDao& store = SimpleDbPropertyDao::Instance();
        int count = ParseInt(store.FindValueByKey(KeyCounter).value_or(""));
        if (count == 0 || !counted) {
            count = SaturatedAdd(count, 1);
            store.UpdateOrCreateValueByKey(KeyCounter, std::to_string(count));
        }
        counted = true;
        playCount.Set(count);
    }
    return playCount.Get();
}

std::string UserSettings::GetLanguage() const
{
    std::string device = Device::Language();
    if (device.starts_with("zh")) {
        for (const char* traditional : {"Hant", "TW", "HK", "MO"})
            if (device.find(traditional) != device.npos) return "zh-TW";
        return "zh";
    }
    std::string language = device.substr(0, 2);
    if (language == "pt") return "pt-BR";
    for (const char* known : {"fr", "de", "it", "ja", "ru", "es", "tr"})
        if (language == known) return language;
    return "en";
}

void UserSettings::SetLanguage(const std::string& code)
{
    SimpleDbPropertyDao::Instance().UpdateOrCreateValueByKey(KeyLang, code);
}

bool UserSettings::IsChatEnabled()
{
    return SimpleDbPropertyDao::Instance().FindValueByKey(KeyChatEnabled, "t") == "t";
}

void UserSettings::SetChatEnabled(bool on)
{
    Store(KeyChatEnabled, on);
}

bool UserSettings::IsMusicEnabled() const
{
    return IsOn(KeyMusic);
}

void UserSettings::SetMusicEnabled(bool on)
{
    Store(KeyMusic, on);
    PlayerLink::musicSwitched(on);
}

bool UserSettings::IsFxEnabled() const
{
    return IsOn(KeyFx);
}

void UserSettings::SetFxEnabled(bool on)
{
    Store(KeyFx, on);
    PlayerLink::fxSwitched(on);
}

}  // namespace game
