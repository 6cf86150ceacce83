#pragma once
#include <array>
#include <vector>

#include "engine/drawing/SpriteRenderer.h"
#include "engine/drawing/TextRenderer.h"
#include "engine/drawing/particles/ParticleSystem.h"
#include "engine/scene/Template.h"
#include "engine/tween/Tween.h"
#include "game/Prelude.h"
#include "game/board/level/Goal.h"
#include "game/levelfile/tiles/ItemType.h"

namespace game {

class Level;
class ScoreBarStar;
class TopPanelGoalUI;

/// The panel above the board: moves left, up to four goals, and the score bar with its three stars.
class MorvexTopPanel : public Component {
public:
    static const Template Prefab;
    static constexpr int GoalSlots = 4;

    /// Shows a new attempt from now on.
    void SceneReloadedSetups(Level& level);
    void UpdateMovesLeft(int moves);
    void UpdateScoreBar(int score);

    // Goal slots, by the index of the goal in the level.
    /// 0 when no goal has the type.
    int FindGoalIndex(ItemType type) const;
    void UpdateGoalCount(int slot);
    void PlayGoalCollectHit(int slot);
    /// The goals are on their way from the banner: their places stay empty until each arrives.
    void EmptyGoals();
    void ReceiveGoal(int slot);
    Vec3 GoalPosition(int slot) const;
    float GoalImageScale(int slot) const;

    std::array<ItemType, GoalSlots> GoalTypes{};
    std::array<Ref<TopPanelGoalUI>, GoalSlots> GoalUIList;
    std::array<Ref<ScoreBarStar>, 3> Stars;
    Ref<TextRenderer> MovesLeftText;
    Ref<ParticleSystem> MovesParticle;
    Ref<Object> StarFillLayer;
    Ref<Object> GoalLabelContainer;
    /// While it is enabled, the face in the window is in front of the dark of a lesson.
    Ref<SortingGroup> GuestInFront;
    Ref<Object> TimeScaler;  ///< for developers: hidden

private:
    /// Further moves are counted while the player watches.
    void ChangeMovesLeft(int moves);
    void InitStars(const std::vector<int>& starScores);
    void PlaceGoals(const std::vector<Goal>& goals);
    void OnScoreBarUpdate(float value);
    bool LightNextStar();
    void LightDueStars();

    const Level* level = nullptr;  // only its own signals lead to it
    std::vector<int> starScores;
    int currentStarIndex = 0;
    float currentStarScore = 0;
    Tween starFill;
    int movesShown = 0;
    Tween movesRise;
};

}  // namespace game
