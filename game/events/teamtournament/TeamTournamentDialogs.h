#pragma once
#include "game/events/ranking/RankingDialog.h"

namespace game {

/// The teams and the player's own one, while the tournament runs.
class TeamTournamentInfoDialog : public RankingDialog {
public:
    static const Template Prefab;

protected:
    IRankedEvent* Event() const override;
};

/// The final ranking, and the player's share.
class TeamTournamentRewardsDialog : public TeamTournamentInfoDialog {
public:
    static const Template Prefab;
};

/// Says what it takes to take part.
class TeamTournamentAnnouncementDialog : public DefaultDialog {
public:
    static const Template Prefab;
    Ref<TextRenderer> AnnouncementInfo, ButtonText;
    /// Its button.
    void ShowTeamsIfNeeded();
    void DialogCreated() override;

private:
    bool needsTeam = false;
};

}  // namespace game
