#pragma once

namespace game {

/// Going on with the same player on another device.
void RegisterDeviceLink();

}  // namespace game
