#pragma once
#include "game/events/ranking/RankingDialog.h"

namespace game {

/// The ranking while the star tournament runs. Who isn't in it for want of a name is asked for one.
class StarTournamentInfoDialog : public RankingDialog {
public:
    static const Template Prefab;
    void OnDialogClosed() override;

protected:
    IRankedEvent* Event() const override;
};

/// The final ranking, and the player's prize.
class StarTournamentRewardsDialog : public RankingDialog {
public:
    static const Template Prefab;
    /// The next one asks for all events first: the map hasn't heard yet what comes after this one.
    static inline PerStart<bool> ShouldCallGetEventsCommand = false;

protected:
    IRankedEvent* Event() const override;
    Question<bool> AskForRanking() const override;
};

struct StarTournamentAnnouncementDialog {
    static const Template Prefab;
};

}  // namespace game
