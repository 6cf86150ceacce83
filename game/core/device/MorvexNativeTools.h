#pragma once
#include <memory>

#include "game/core/device/IMorvexNativeTools.h"

namespace game {

/// The one implementation of the device's services.
class MorvexNativeTools {
public:
    /// Made on first use: the phone's on a phone, the developer's elsewhere.
    static IMorvexNativeTools& Instance();
    static void Set(std::unique_ptr<IMorvexNativeTools> tools);
};

}  // namespace game
