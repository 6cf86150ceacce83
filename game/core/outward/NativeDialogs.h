#pragma once
#include <functional>
#include <string>

namespace game {

struct ConsentTexts {
    std::string title, content, accept, terms, privacy, privacyUrl, termsUrl;
};

/// Messages that the core needs shown. The shell sets the calls; without them nothing is shown.
class NativeDialogs {
public:
    /// Ends in `ConsentHelper::OnAcceptConsentPopup` on the accept button and `OnTapConsentPopup` on a link. Showing it
    /// twice is showing it once.
    static inline std::function<void(const ConsentTexts&)> showConsent;
    /// Asks for an update of the game, and stays until it is hidden.
    static inline std::function<void()> showForceUpdate;
    static inline std::function<void()> hideForceUpdate;
};

}  // namespace game
