#pragma once
#include <functional>

#include "game/core/PerStart.h"
#include "game/playscreen/dialogs/FriendsStrip.h"
#include "game/playscreen/dialogs/start/BoosterSelectDialog.h"
#include "game/playscreen/dialogs/start/GoalRow.h"

namespace game {

class DialogPage;
class PrelevelDialog;

/// Explains the boosters, once. It stands on the dialog, whose buttons rest until they can be read about.
struct IPrelevelTutorial {
    virtual ~IPrelevelTutorial() = default;
    virtual void Init(PrelevelDialog& dialog) = 0;
};

/// Before a level from the map: its number, the boosters to take along, and the button that plays it.
class PrelevelDialog : public BoosterSelectDialog {
public:
    static const Template Prefab;
    static void Build(PrelevelDialog& dialog, DialogPage& page);
    /// The level of the open dialog, -1 when none is.
    static inline PerStart<int> ChosenLevel = -1;
    static inline const Template* TutorialTemplate = nullptr;
    /// Comes with its goals. `number`: the level's, or the stage's in the champions league.
    static void Show(const Template* dialog, int number);
    /// The boosters were explained.
    static void TutorialSeen();

    virtual void SetContent(int levelNo, std::function<void()> onComplete = {});
    void OnPlayClick();

    void DialogCreated() override;
    float RoomBelow() const override { return FriendsStrip::Room(); }
    void PlayedIn() override;
    void OnDialogClosed() override;

    Ref<TextRenderer> TitleLabel, BoostersLabel;
    Ref<Object> Crowns;
    Ref<GoalRow> Goals;

private:
    bool ShouldDisplayTutorial() const;

    int levelNo = 0;
    std::function<void()> onComplete;
};

}  // namespace game
