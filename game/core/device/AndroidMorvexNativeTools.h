#pragma once
#include "engine/scene/Component.h"
#include "game/core/device/NativeToolsSupport.h"

namespace game {

/// On a phone. The plug-in that would reach its system isn't part of the game, so all of that is left out.
class AndroidMorvexNativeTools : public NativeToolsSupport {};

/// Takes the answers of the phone's system, which calls these by name.
class AndroidMorvexNativeToolsCallbacks : public Component {
public:
    std::function<void(const std::string&)> OnRead;

    void OnBackupRestore(const std::string& data);
    void OnAcceptConsentPopup(const std::string& message);
    void OnTapConsentPopup(const std::string& message);
};

}  // namespace game
