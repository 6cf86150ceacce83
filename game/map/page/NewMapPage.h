#pragma once
#include "engine/drawing/SpriteRenderer.h"
#include "engine/drawing/TextRenderer.h"
#include "game/Prelude.h"
#include "game/core/PerStart.h"
#include "game/map/page/LevelButton.h"

namespace game {

class CameraSizer;

/// The map itself: the land of an episode with the button of the next level and the icons around it.
class NewMapPage : public Component {
public:
    /// Of a land, in world units.
    static constexpr float PictureWidth = 10.24f;

    /// World place from which coins fly to their display.
    static inline PerStart<Vec3> CoinAnimationStartPosition;

    Ref<SpriteRenderer> BackgroundImage;
    Ref<CameraSizer> CurrentCameraSizer;
    Ref<class LevelButton> LevelButton;
    Ref<class CLStageButton> CLStageButton;
    Ref<Object> BottomContainer, TopContainer;
    Ref<TextRenderer> EpisodeTitle;
    Ref<class Scenery> Scenery;
    Ref<class MapDisplayController> Icons;

    /// Readies the page for the next level.
    void Prepare(int levelNo);
    /// Shows the land of an episode, 0 for that of the champions league, as soon as it is read. The last one asked for
    /// counts: who needs it waits until the page `IsReady`.
    void LoadMapAsset(int episode);
    void PrepareMapDisplays();
    void PrepareChampionsLeagueDisplay();
    void PrepareCoinStartAnimationPosition();
    /// Who visits the land stands clear of them, or leaves.
    void MakeRoomForIcons();

    /// The last level has led on to it. A stage leads nowhere once its league is over.
    static bool IsNextLevelNew();
    /// The one that is shown.
    class LevelButton& CurrentLevelButton() const;
    SpriteRef CurrentMapSprite() const { return BackgroundImage->sprite; }
    bool IsReady() const { return isReady; }

    void Paused(bool paused) override;

private:
    void LayOut();
    Routine Visit(int episode);

    Run load;
    bool isReady = false;
    float aboveVisitors = 100;  // from the middle of the first icon, in map units
};

}  // namespace game
