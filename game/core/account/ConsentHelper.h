#pragma once
#include <cstdint>
#include <functional>
#include <set>
#include <string>
#include <vector>

#include "engine/routines/Routine.h"
#include "game/Prelude.h"
#include "game/core/Service.h"

namespace game {

/// A backend user who has to be told to the backend as consenting.
struct ConsentData {
    std::int64_t UserId = 0;
    /// Of the consent, in Unix milliseconds; empty before there is one.
    std::string Timestamp;
    /// The backend has confirmed it.
    bool Sent = false;

    /// "42:1700000000000:1"
    std::string ToString() const;
    static ConsentData Parse(const std::string& text);
};

/// The player's consent to the use of data: whether this device still has to ask, and which accounts the backend still
/// has to be told about.
class ConsentHelper : public Service<ConsentHelper> {
public:
    /// `onAccept` runs once, after the next consent.
    void Init(std::function<void()> onAccept) { onAcceptCallback = std::move(onAccept); }
    void AddConsentAcceptCallback(std::function<void()> onAccept) { onAcceptCallback = std::move(onAccept); }

    bool ShouldShowConsentPopup() const;
    void MarkShowConsent();
    bool IsInitialConsentAccepted() const;
    void AcceptInitialConsent();
    void ShowConsentPopup();

    /// The backend says that this user has not consented: it will be told with the next consent. 0 is nobody.
    void AddConsentUser(std::int64_t userId);
    /// Gives the last consent's time to the users that have none.
    void UpdateConsentUserTimestamps();
    /// The backend has confirmed it.
    void ConsumeConsentUser(std::int64_t userId);
    /// Tells the backend what it doesn't know yet: once, as long as that doesn't fail.
    void SendConsentData();
    /// The same some seconds after it has failed, and each time later than the last one.
    void TrySendCommandsAgain();

    // The player has tapped a button of the popup, or a link in it.
    static void OnAcceptConsentPopup();
    static void OnTapConsentPopup();

private:
    static std::vector<ConsentData> Load();
    static void Save(const std::vector<ConsentData>& users);
    static void AddConsentData(const ConsentData& data);
    Routine WaitAndSendConsentData();

    std::function<void()> onAcceptCallback;
    Run sendAgain;
    int failures = 0;
    /// Users of whom the backend has been told, until it fails.
    std::set<std::int64_t> told;
};

}  // namespace game
