#pragma once
#include "game/events/chests/opening/ZiboChestDialog.h"
#include "game/events/ranking/RankedList.h"
#include "game/events/teamchest/TeamChestEventManager.h"
#include "game/events/timers/Countdown.h"

namespace game {

/// How far the team is, who has given how much, and the way to a full chest.
class TeamChestInfoDialog : public OnCloseCallbackDialog {
public:
    static const Template Prefab;

    Ref<Countdown> TimeLeft;
    Ref<SpriteRenderer> BadgeIcon, StarBar;
    Ref<TextRenderer> TeamName, StarBarCount, StateInfo;
    Ref<Object> ClaimButton;
    Ref<RankedList> Members;

    void ClaimTeamChest();
    /// Explains the bar.
    void OnTeamChestProgress();

    void DialogCreated() override;
    void PlayedIn() override;
    void OnDialogClosed() override;

private:
    void ShowState();
    /// One of them may have opened the chest. Nobody waits for the answer: who is quicker opens his.
    Routine AskForOtherDevices();
    void PrepareStarBar(int stars);

    bool shouldDisplayClaimDialog = false;
    int lastStars = 0, stars = 0, target = 0;
    std::string progressText;
};

class TeamChestDialog : public ZiboChestDialog {
public:
    static const Template Prefab;

protected:
    std::optional<OpenedChest> ExecuteOpenChest() override;
    bool CountsUp() const override { return true; }
    bool CanBeDoubled() const override { return false; }
};

struct TeamChestJoinTeamDialog {
    static const Template Prefab;
};

}  // namespace game
