#pragma once
#include <functional>
#include <string>

#include "engine/drawing/TextRenderer.h"
#include "game/shell/dialogs/DialogPage.h"
#include "game/shell/dialogs/SimpleDialog.h"

namespace game {

/// Music and sounds, what features add, the support and the link to another device.
class SettingsDialog : public DefaultDialog {
public:
    static const Template Prefab;

    /// A feature's own rows, below the switches. It adds them before the game starts; they are made with the dialog.
    using Part = void (*)(SettingsDialog&, DialogPage&);
    static void AddPart(Part part);

    /// A row with a sign, words and a switch.
    struct Switch {
        static Switch Add(DialogPage& page, const std::string& icon, const std::string& term,
                          std::function<void()> onClick);
        void Show(bool on) const;
        /// What is seen while it is on, and while it is off.
        Ref<Object> On, Off;
    };
    Switch Audio, Fx;
    Ref<Object> SupportNotificationIndicator;
    /// Build and user, for those who know how to ask for it: three quick taps.
    Ref<TextRenderer> InfoText;

    void AudioToggled();
    void FxToggled();
    void SendTicket();
    void LinkDevice();

    void DialogCreated() override;
    void Update() override;

private:
    void ProcessTouch();

    int infoBarTapCount = 0;
    double lastTapTime = -1;
};

}  // namespace game
