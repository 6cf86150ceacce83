#pragma once
#include <string>

#include "engine/routines/Routine.h"
#include "game/Prelude.h"
#include "game/core/account/CloudUser.h"

namespace game {

/// Keeps the player's account in the device's cloud, so that a reinstalled game finds it again. Until the first answer,
/// or some seconds without one, nothing is sent to the backend. Belongs to the native tools.
class CloudService {
public:
    static constexpr const char* CloudUserKey = "CloudUser";

    CloudService();
    ~CloudService();
    CloudService(const CloudService&) = delete;

    /// Whether commands may be sent to the backend.
    bool IsCloudServiceReady() const { return ready; }
    /// What the login sends along.
    const CloudUser& ActiveCloudUser() const { return fbActive ? fbUser : guestUser; }
    /// How long the first answer may take.
    static Seconds GetCloudWaitForSeconds();

    void OnCloudDataReceived(const std::string& data);
    void ParseCloudData(const std::string& data);
    /// For every change of the user id.
    void UpdateCloudData();
    /// Empty when there is nothing to write.
    std::string PrepareCloudData() const;
    /// The player returns to the guest account.
    void SwitchCloudUsers() { fbActive = !fbActive; }
    static void ClearCloudData();
    /// The accounts of a record by their ids, for developers; empty when it isn't one.
    static std::string Describe(const std::string& data);

private:
    static Routine CheckCloudService();
    void CloudServiceIsReady();

    bool ready = false, fbActive = false;
    CloudUser guestUser, fbUser;
    Run checker;
};

}  // namespace game
