#pragma once
#include <functional>

#include "engine/scene/Template.h"
#include "game/core/PerStart.h"
#include "game/core/SceneSingleton.h"
#include "game/map/hud/InboxTab.h"
#include "game/map/pages/MapPages.h"
#include "game/shell/buttons/BaseButton.h"

namespace game {

/// The page of the lives that others have sent: a list of them, or how to get some.
class LivesPageController : public SceneSingleton<LivesPageController> {
public:
    static const Template Prefab;
    /// Completed when the player creates or joins a team.
    static constexpr const char* JoinTeamOnceKey = "JoinTeam";
    /// The list of lives that wait, by the feature that owns it.
    static void SetLivesInbox(const Template& list) { livesInbox = &list; }
    /// There are teams to join: from then on lives can be asked for. `show` leads to them.
    static void OfferTeams(std::function<void()> show);

    enum class PageState { Connected = 0, NotConnected = 1, Inbox = 2 };
    Ref<Object> ConnectedLivesContainer, NotConnectedLivesContainer, LivesInboxContainer;

    /// Chooses what is shown.
    void Show();
    void UpdatePageState(PageState state);
    void UpdateInboxCount();
    /// The card that invites the player to a team, and its button. None while there are lives to take.
    Object* Invitation() const;
    SpriteButton* JoinButton() const;
    void OnJoinClick();

    void FirstFrame() override;

private:
    static inline const Template* livesInbox = nullptr;
    static inline Slot<void()> showTeams;
    static PageState ChooseState();
    void OnPage(MapPage page);
};

}  // namespace game
