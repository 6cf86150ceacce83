#pragma once
#include <vector>

#include "game/events/live/AbstractEventManager.h"
#include "game/events/live/PlayerRecord.h"
#include "game/levelfile/tiles/ItemType.h"

namespace game {

/// Crown rush: each level that is won without a loss in between brings a crown, up to three. For each of them the next
/// levels start with a rocket and a bomb.
class CrownRushEventManager : public AbstractEventManager {
public:
    static constexpr EventType Type = EventType::CrownRush;
    static constexpr const char* KeyCrownRush = "CrownRush";
    /// Keeps the crowns while a level is played, for a game that doesn't live to see its end.
    static constexpr const char* KeyCrownRushBackup = "CrownRushBackup";
    static constexpr int MaxRushLevel = 3;
    /// So often a new crown makes the dialog open by itself.
    static constexpr int MaxRushLevelInfoPopup = 10;

    /// From 0, now and before it last changed.
    int CrownStage = 0, PreviousCrownStage = 0;
    /// There is something new to tell: the event itself, or another crown.
    bool ShouldShowInfoPopupAutomatically = false;

    /// Until it is over, the level counts as lost.
    void LevelStarted();
    void LevelWin();
    void LevelLost();
    /// That every level starts with.
    std::vector<ItemType> SpecialItems() const;
    /// The last run died in the middle of a level: it doesn't count.
    static void RestoreCrownStage();

    void ProcessData(const EventEntity& newEvent) override;
    void Reset() override;
    void ResetAfterLogout() override;

private:
    void ParseCrownStage();
    void ChangeTo(int stage);
    void Save(int stage) const { record.Write({EventId(), stage}); }

    PlayerRecord record;
};

}  // namespace game
