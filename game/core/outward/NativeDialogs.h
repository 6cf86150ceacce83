#pragma once
#include <functional>
#include <string>

#include "game/core/PerStart.h"

namespace game {

struct ConsentTexts {
    std::string title, content, accept, terms, privacy, privacyUrl, termsUrl;
};

/// Messages that the core needs shown. The shell sets the calls; without them nothing is shown.
class NativeDialogs {
public:
    /// Ends in `ConsentHelper::OnAcceptConsentPopup` on the accept button and `OnTapConsentPopup` on a link. Showing it
    /// twice is showing it once.
    static inline Slot<void(const ConsentTexts&)> showConsent;
    /// Asks for an update of the game, and stays until it is hidden.
    static inline Slot<void()> showForceUpdate;
    static inline Slot<void()> hideForceUpdate;
};

}  // namespace game
