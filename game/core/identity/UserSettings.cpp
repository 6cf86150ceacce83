/*
 * Counts the game's starts, derives its language from the device's, and stores the sound switches
 * before `PlayerLink` is told of them.
 */
#include "game/core/identity/UserSettings.h"

#include "engine/device/Device.h"
#include "game/Prelude.h"
#include "game/core/Numbers.h"
#include "game/core/outward/PlayerLink.h"

namespace game {

int UserSettings::PlayCount()
{
    // After the first call the number grows again just when the stored counter is gone, and then
    // starts at 1.
    if (!counted || !startCounter.IsStored()) startCounter = SaturatedAdd(startCounter, 1);
    counted = true;
    return startCounter;
}

std::string UserSettings::GetLanguage() const
{
    std::string device = Device::Language();
    if (device.starts_with("zh")) {
        // Script or region decides: "zh-Hant" and "zh-HK" give "zh-TW", "zh-CN" gives "zh".
        for (const char* traditional : {"Hant", "TW", "HK", "MO"})
            if (device.find(traditional) != device.npos) return "zh-TW";
        return "zh";
    }
    // The region is dropped: "fr-CA" gives "fr", and a language not listed gives "en".
    std::string language = device.substr(0, 2);
    if (language == "pt") return "pt-BR";
    for (const char* known : {"fr", "de", "it", "ja", "ru", "es", "tr"})
        if (language == known) return language;
    return "en";
}

void UserSettings::SetMusicEnabled(bool on)
{
    music = on;
    PlayerLink::musicSwitched(on);
}

void UserSettings::SetFxEnabled(bool on)
{
    fx = on;
    PlayerLink::fxSwitched(on);
}

}  // namespace game
