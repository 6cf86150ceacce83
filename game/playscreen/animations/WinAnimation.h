#pragma once
#include <functional>
#include <vector>

#include "engine/tween/Tween.h"
#include "game/board/level/Level.h"

namespace game {

class MorvexTopPanel;
class ParticlePlayer;

/// The win's finale: moves that are left become rockets, every special item fires, and what is still left is counted
/// off for points.
class WinAnimation : public Component {
public:
    static constexpr int PointsForMove = 2000;

    void StartMovesLeft(Level& level);
    /// Pays the moves that have not been paid yet.
    void SkipAnimations();

private:
    std::vector<Cell*> FindCandidateCells() const;
    void RayReached(Cell& cell, LifeRef<ParticlePlayer> ray);
    Routine WaitAndExplode(int transformationCount);

    Level* level = nullptr;
    Tween rays;
    Run explosions;
    int paidMoves = 0, arrivedRays = 0;
    bool skipped = false;
};

/// The flourish between the last goal and the finale.
class WinLogoAnimation : public Component {
public:
    void StartWinLogo(std::function<void()> onComplete, std::function<void()> onLoaded);
    void SkipAnimation();

private:
    Routine Play();
    std::function<void()> onComplete;
    Run run;
};

/// The celebration before the win dialog.
class WinCharsAnimation : public Component {
public:
    void StartWinChars(std::function<void()> onComplete);
    void SkipAnimation();

    Ref<Object> Characters, Particles, LevelCompletedTitle;
    /// The characters one by one.
    std::vector<Ref<Object>> Dancers;

private:
    Routine PlaySounds();
    Routine PlayPictures();
    void HideAll();
    std::function<void()> onComplete;
};

}  // namespace game
