#pragma once
#include <string>

#include "game/core/Service.h"

namespace game {

/// Tells the attribution service how far the players come whom an advert has brought.
class Engagement : public Service<Engagement> {
public:
    /// The lowest highest won level at which the service is started.
    int initSDKLevel = 0;
    /// The oldest version of the game that reports the later milestones.
    int engageVersionCode = 20240301;
    int tmpMove = 3;

    /// Once in a run of the game.
    void InitAppsFlyerSDK();
    /// At every won level, after what it brought is stored.
    void OnLevelPass();
    /// Both events of a milestone, each once for an installation. One that comes too early for its rule never comes.
    void PassMilestone(int level);
    void EventTrack(const std::string& eventName);
    /// Only remembers that it happened.
    void TenjinTrackEvent(const std::string& eventName, bool isOnlyOnce);

    // What the publisher switches on when he needs it.
    /// Replaces the values above by those of the publisher's server.
    void RemoteConfig();
    /// Three whole numbers with | between them, or none of it counts.
    void ReadConfig(const std::string& text);
    void SendEngageEvent();

private:
    /// For players of some campaigns.
    void Engage();
    bool IsEngaged() const;

    bool firebaseInitialized = false;
};

}  // namespace game
