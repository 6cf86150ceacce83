#pragma once
#include "game/core/outward/NativeDialogs.h"
#include "game/shell/dialogs/SimpleDialog.h"

namespace game {

/// Asks the player to agree to the terms and the use of data. Only agreeing closes it.
class ConsentDialog : public CloseBlockedDialog {
public:
    static const Template Prefab;
    /// From now on the core's consent is asked for with this dialog.
    static void Register();

    static void Show(const ConsentTexts& texts);
    void Accept();

    std::string TermsUrl, PrivacyUrl;

private:
    void Open(const std::string& url);
};

}  // namespace game
