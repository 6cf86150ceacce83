#pragma once
#include "game/shell/dialogs/SimpleDialog.h"

namespace game {

/// Music and sounds, on or off.
class SettingsDialog : public SimpleDialog {
public:
    static const Template Prefab;

    /// What is shown while a switch is on, and while it is off.
    struct Switch {
        Ref<Object> On, Off;
        void Show(bool on) const;
    };
    Switch Audio, Fx;

    void AudioToggled();
    void FxToggled();

    void DialogCreated() override;
};

}  // namespace game
