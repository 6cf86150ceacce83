#pragma once
#include "game/Prelude.h"
#include "game/core/SceneSingleton.h"

namespace game {

/// The settings button at the top of the map, with a dot while the support staff has answered.
class MapSettingsDisplay : public SceneSingleton<MapSettingsDisplay> {
public:
    /// The dot.
    Ref<Object> NotificationIndicator;

    void ActivateNotificationIndicator(bool activate);

    void Created() override;
    void FirstFrame() override;

private:
    Routine AskForAnswers();
};

}  // namespace game
