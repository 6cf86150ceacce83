#pragma once
#include <functional>

#include "engine/drawing/SpriteRenderer.h"
#include "engine/drawing/TextRenderer.h"
#include "game/Prelude.h"
#include "game/map/page/LevelButton.h"

namespace game {

class CameraSizer;

/// The map itself: the land of an episode with the button of the next level and the icons around it.
class NewMapPage : public Component {
public:
    /// Of a land, in world units.
    static constexpr float PictureWidth = 10.24f;

    /// World place from which coins fly to their display.
    static inline Vec3 CoinAnimationStartPosition;

    Ref<SpriteRenderer> BackgroundImage;
    Ref<CameraSizer> CurrentCameraSizer;
    Ref<class LevelButton> LevelButton;
    Ref<class CLStageButton> CLStageButton;
    Ref<Object> BottomContainer, TopContainer;
    Ref<TextRenderer> EpisodeTitle;
    Ref<class Scenery> Scenery;
    Ref<class MapDisplayController> Icons;

    /// Lays the page out for the next level. `scale`: of a land that is as wide as the view.
    void Prepare(int levelNo, float scale);
    /// Shows the land of an episode, 0 for that of the champions league.
    void LoadMapAsset(int episode, const std::function<void()>& completed = {});
    void PrepareMapDisplays(bool inLeague);
    void PrepareChampionsLeagueDisplay(bool inLeague);
    void PrepareCoinStartAnimationPosition();

    /// The one that is shown.
    class LevelButton& CurrentLevelButton() const;
    SpriteRef CurrentMapSprite() const { return BackgroundImage->sprite; }
    bool IsReady() const { return isReady; }

    void Paused(bool paused) override;

private:
    bool isReady = false;
};

}  // namespace game
