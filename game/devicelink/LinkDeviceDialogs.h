#pragma once
#include <optional>
#include <string>

#include "engine/drawing/TextRenderer.h"
#include "engine/input/TextInput.h"
#include "game/shell/dialogs/SimpleDialog.h"

namespace game {

// A player goes on with a new device: the old one shows a ticket, which is typed on the new one.

/// Asks which of the two devices this is.
class LinkDeviceDialog : public SimpleDialog {
public:
    static const Template Prefab;
    void OldDevice();
    void NewDevice();
    void OnDialogClosed() override;

private:
    Routine GenerateTicket();
    enum class Next { Nothing, ShowTicket, EnterTicket, Failed } next = Next::Nothing;
    std::string ticket;
};

/// The ticket, for ten minutes.
class LinkDeviceShowPinDialog : public SimpleDialog {
public:
    static const Template Prefab;
    Ref<TextRenderer> TicketText, TimeLeftText;

    void ShowTicket(const std::string& ticket);
    /// "09:59"; empty when the time is up.
    static std::string FormatSeconds(int seconds);
    void Update() override;

private:
    double start = 0;  // UTC
};

/// Takes the ticket on the new device.
class LinkDeviceEnterPinDialog : public SimpleDialog {
public:
    static const Template Prefab;
    Ref<TextInput> PinField;

    void LinkWithEnteredDevice();
    void PlayedIn() override { PinField->Focus(); }
    void OnDialogClosed() override;

private:
    Routine LogIn(std::string ticket);
    bool activated = false;
    /// Nothing until it was tried.
    std::optional<bool> linked;
};

/// How it went.
class LinkDeviceResultDialog : public DefaultDialog {
public:
    static const Template Prefab;
    static void Show(const std::string& message, std::function<void()> closed = {});
    Ref<TextRenderer> MessageText;
};

}  // namespace game
