#pragma once
#include <array>
#include <vector>

#include "engine/core/Signal.h"
#include "game/core/Hold.h"
#include "game/map/pages/MapPages.h"
#include "game/map/pages/TabBar.h"

namespace game {

/// The map's five pages, side by side on a strip, and the tabs below them. Slides count from the map in the middle: -2
/// is the shop, 2 the leaderboard.
class ContainerManager : public Component {
public:
    static constexpr int LastSlide = 2;

    /// Holds the pages and moves.
    Ref<Object> Container;
    std::array<Ref<Object>, MapPages::Count> Pages;
    Ref<class TabBar> TabBar;
    /// On the seams between the pages, from the map outwards.
    std::array<Ref<SpriteRenderer>, LastSlide> ShadowsRight, ShadowsLeft;

    int CurrentSlideNo() const { return currentSlideNo; }
    MapPage GetActivePage() const { return AsMapPage(currentSlideNo); }
    /// While `PageWillBeActive` is told: the one that is left.
    MapPage PreviousMapPage() const { return AsMapPage(oldSlideNo); }
    static MapPage AsMapPage(int slideNo);

    void SlideToPosition(int slideNo);
    void SlideTo(MapPage page) { SlideToPosition(int(page) - LastSlide); }
    void SlideToLeft() { SlideToPosition(currentSlideNo - 1); }
    void SlideToRight() { SlideToPosition(currentSlideNo + 1); }
    void ShowMap() { SlideToPosition(0); }
    /// After a drag: one page on, against the finger's way, or the one that is nearest.
    void SlideToNext(float velocity);
    void SlideToNearest();
    /// Somebody else moves the strip now.
    void KillTweens();
    /// Nothing but the page of teams can be reached.
    void FocusSocial(bool focus);

    /// The strip begins to move there, or was told to stay. And: it has arrived.
    Signal<MapPage> PageWillBeActive, PageOpened;

    void FirstFrame() override;

private:
    float Pitch() const;
    void LayOut();
    void AddContents();
    void MoveToCurrentTarget();
    Routine Slide(MapPage page);
    /// Whether all pictures of these slides can be seen at once; those that can't are hurried.
    bool AreReady(int firstSlide, int lastSlide) const;

    int currentSlideNo = 0, oldSlideNo = -1;
    Run move;
    Tween slide;
    /// On the panels, while the teams are in focus.
    Ref<Object> panelCovers;
    Hold swipesWait;
};

}  // namespace game
