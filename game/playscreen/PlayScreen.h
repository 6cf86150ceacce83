#pragma once
#include "engine/drawing/SpriteRenderer.h"
#include "engine/drawing/TextRenderer.h"
#include "engine/input/Collider.h"
#include "game/board/level/LevelResult.h"
#include "game/board/level/LevelScreen.h"

namespace game {

class Level;
class MorvexTopPanel;
class WinCharsAnimation;
class WinLogoAnimation;

/// How a level begins and ends for the eye: goals, finale, celebration, dialogs, music.
class PlayScreen : public LevelScreen {
public:
    Ref<MorvexTopPanel> TopPanel;
    /// Lies over the board when the moves are out.
    Ref<SpriteRenderer> Shade;
    Ref<WinLogoAnimation> WinLogo;
    Ref<WinCharsAnimation> WinChars;
    Ref<TextRenderer> TapToSkipText;
    Ref<Collider> TapToSkipCollider;

    /// For a new attempt.
    void SceneReloadedSetups(Level& level);
    /// Ends the finale, or the celebration after it.
    void TapToSkip();
    /// Who quits during the finale gets its points and stars all the same.
    void Quit() override;

    Routine ShowGoals() override;
    std::vector<Cell*> CellsOfLesson() const override;
    Routine ShowWinLogo() override;
    Vec3 MovesPlace() const override;
    void ShowWin(const LevelResult& result) override;
    void ShowOutOfMoves() override;
    bool OfferMoves(int offer) override;
    void ShowLoss() override;
    void Leave() override;

private:
    static constexpr float TapToSkipDelay = 1;
    bool IsTapToSkipEnabled() const;
    Routine OfferTapToSkip();
    Routine PlayIntroMusic();
    void PlayMusic();
    void Dim(float alpha);
    /// The pictures of the dialog that comes next, so that nobody waits for them in the dark. Null: of none.
    void ReadAhead(const Template* dialog);
    Routine Celebrate(LevelResult result);
    void ShowWinDialog(LevelResult result);

    Level* level = nullptr;  // begins and ends with the attempt that it shows
    Run intro, skipOffer, celebration;
    Ref<Object> ahead;  // a copy that is never shown
    bool musicStarted = false, skipped = false;
};

}  // namespace game
