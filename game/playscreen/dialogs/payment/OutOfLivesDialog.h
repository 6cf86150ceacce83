#pragma once
#include <functional>
#include <string>

#include "engine/drawing/SpriteRenderer.h"
#include "engine/drawing/TextRenderer.h"
#include "game/core/PerStart.h"
#include "game/shell/dialogs/SimpleDialog.h"

namespace game {

/// Lives left, the time to the next one, and a refill for coins.
class OutOfLivesDialog : public SimpleDialog {
public:
    static const Template Prefab;
    /// Where the player ran out of lives ("map", "play", "tryagain"), until the dialog is closed and the refill paid.
    static inline PerStart<std::string> RefillStatus;
    /// `closed` runs whatever the player does.
    static void CreateAndShowOutOfLivesDialog(std::string status, std::function<void()> closed);

    /// Leads to where friends can be asked for lives. Without it, and in a level, the dialog doesn't offer it.
    static inline Slot<void()> AskFriendsAction;
    void AskFriends();

    void Refill();
    void FirstFrame() override;
    void OnDialogClosed() override;

    Ref<TextRenderer> TitleText, LifeCountText, TimeLeftText;
    Ref<SpriteRenderer> Heart;
    std::function<void()> ActionToPerformOnClose;

private:
    Routine UpdateLife();
    static Routine SellRefill(std::string status, std::function<void()> closed);
    bool isWanted = false;
};

}  // namespace game
