/*
 * Moves a strip of pages until the chosen one fills the view. Each request for a slide ends in
 * MoveToCurrentTarget, which tells PageWillBeActive, stops whatever moved the strip and starts the
 * routine Slide. That one waits for pictures, moves the strip and tells PageOpened on arrival.
 * From the request on currentSlideNo is the goal, while the strip's own x says where it really is.
 * When the size changes, everything is laid out again and the strip jumps to its goal.
 */
#include "game/map/pages/ContainerManager.h"

#include <algorithm>
#include <cmath>

#include "engine/core/Guarded.h"
#include "engine/drawing/SpriteRenderer.h"
#include "game/map/pages/MapPageSizer.h"
#include "game/shell/cameras/CameraHelper.h"
#include "game/shell/images/PicturesAtHand.h"
#include "game/shell/lists/VerticalScrollController.h"
#include "game/shell/screens/Screen.h"

namespace game {

namespace {

constexpr float Seam = 0.23f;  // between two pages, world units
constexpr float SlideSeconds = 0.45f;

/// Whether all pictures of a page can be seen at once, without what is hidden on it. Those that can't are hurried.
bool IsReady(const Object& page)
{
    const auto* renderer = page.Get<SpriteRenderer>();
    // Joined with &= instead of &&, so the walk goes on after a picture that isn't ready and the
    // remaining ones are asked for too.
    bool all = !renderer || Sprites::IsReady(renderer->sprite);
    for (const Object* part : page.Children())
        if (part->IsActiveSelf()) all &= IsReady(*part);
    return all;
}

}  // namespace

MapPage ContainerManager::AsMapPage(int slideNo)
{
    // -2 gives 0, the shop, and 2 gives 4, the leaderboard. Numbers beyond them fall back to the
    // map.
    return std::abs(slideNo) > LastSlide ? MapPage::Map : MapPage(slideNo + LastSlide);
}

float ContainerManager::Pitch() const
{
    return CameraHelper::Width + Seam;
}

void ContainerManager::FirstFrame()
{
    LayOut();
    AddContents();
    MoveToCurrentTarget();
    MapPageSizer::Instance().OnResize.Listen(*this, [self = Ref(this)](float) {
        self->LayOut();
        // Has to be read before KillTweens, which ends both.
        const bool isMoving = self->move.IsRunning() || self->slide.IsActive();
        self->KillTweens();
        // The covers are made for one size of the view, so they are taken away and built anew.
        if (self->panelCovers) {
            self->FocusSocial(false);
            self->FocusSocial(true);
        }
        self->Container->SetLocalPosition({-self->Pitch() * float(self->currentSlideNo), 0});
        if (isMoving) self->move = self->StartRoutine(self->Slide(self->GetActivePage()));  // who waits for it is told
    });
}

void ContainerManager::LayOut()
{
    for (int i = 0; i < MapPages::Count; ++i) {
        Pages[std::size_t(i)]->SetLocalPosition({Pitch() * float(i - LastSlide), 0});
        if (MapPages::Of(MapPage(i)))
            for (Object* page : Pages[std::size_t(i)]->Children())
                MapPageSizer::Instance().Place(*page);
    }
    constexpr float FromEdge = 0.175f, Width = 0.4f;
    for (std::size_t i = 0; i < ShadowsRight.size(); ++i) {
        // With a view 10 wide the right shadows stand at 5.175 and 15.405, the left ones mirrored.
        const float x = CameraHelper::Width / 2 + FromEdge + Pitch() * float(i);
        ShadowsRight[i]->GetObject().SetLocalPosition({x, 0});
        ShadowsLeft[i]->GetObject().SetLocalPosition({-x, 0});
        ShadowsRight[i]->size = ShadowsLeft[i]->size = {Width, CameraHelper::Height};
    }
}

void ContainerManager::AddContents()
{
    MapPageSizer& sizer = MapPageSizer::Instance();
    for (int i = 0; i < MapPages::Count; ++i)
        if (const Template* content = MapPages::Of(MapPage(i)))
            Guarded("map page", [&] {
                Object& page = content->Instantiate(Pages[std::size_t(i)].Get());
                page.GetOrAdd<SortingGroup>().layer = Layer::UI;
                sizer.Place(page);
            });
}

void ContainerManager::SlideToPosition(int slideNo)
{
    // At an end the goal stays the same, yet the move is still made and told: one to the left of
    // -2 is -2 again.
    currentSlideNo = std::clamp(slideNo, -LastSlide, LastSlide);
    MoveToCurrentTarget();
}

void ContainerManager::SlideToNext(float velocity)
{
    SlideToPosition(currentSlideNo + (velocity > 0 ? -1 : 1));
}

void ContainerManager::SlideToNearest()
{
    // The strip moves against the slide numbers: with a pitch of 10.23, x = -14 gives -1.37,
    // rounded to -1, which is slide 1.
    SlideToPosition(-int(std::lround(Container->LocalPosition().x / Pitch())));
}

void ContainerManager::KillTweens()
{
    // A routine that still waits for pictures would start its tween later, so killing the tweens
    // alone isn't enough.
    move.Stop();
    slide.Kill();
    Tween::KillAll(*Container);
}

void ContainerManager::FocusSocial(bool focus)
{
    // Asking for the same state twice changes nothing, so there is one set of covers and one hold
    // at most.
    if (focus == bool(panelCovers)) return;
    if (!focus) {
        panelCovers->Destroy();
        panelCovers = nullptr;
        swipesWait.Release();
        return;
    }
    constexpr float Dark = 0.6f;
    const MapPageSizer& sizer = MapPageSizer::Instance();
    panelCovers = Object::Create("PanelCovers", &GetObject());
    swipesWait = SidewaysPager::Instance().BlockSwipes();
    Screen covers(*panelCovers, Layer::UI, 2000);
    const float edge = CameraHelper::Height / 2;
    auto cover = [&](Rect place) {
        auto& dark =
            covers.At(place.Center().x, place.Center().y).Picture("effects/pixel", {place.width, place.height});
        dark.color = {0, 0, 0, Dark};
        dark.GetObject().Add<Collider>(dark.size);
    };
    const float width = CameraHelper::Width, left = -width / 2, tabs = sizer.BottomPanelHeight;
    cover({left, edge - sizer.TopPanelHeight, width, sizer.TopPanelHeight});
    // The tab of the teams stays as it is.
    const auto [begin, end] = TabBar::PlaceOfSelected(MapPage::Social);
    // Begin and end are fractions of the width: with 0.6 and 0.8 on a view 10 wide, the two covers
    // are 6 and 2 wide and leave 2 free between them.
    cover({left, -edge, begin * width, tabs});
    cover({left + end * width, -edge, (1 - end) * width, tabs});
}

void ContainerManager::MoveToCurrentTarget()
{
    MapPage page = GetActivePage();
    // Told while oldSlideNo is still unchanged, because PreviousMapPage is worked out from it.
    PageWillBeActive(page);
    KillTweens();
    move = StartRoutine(Slide(page));
    TabBar->Select(page, SlideSeconds, oldSlideNo != currentSlideNo);
    oldSlideNo = currentSlideNo;
}

bool ContainerManager::AreReady(int firstSlide, int lastSlide) const
{
    bool all = true;
    for (int i = std::max(firstSlide, -LastSlide); i <= std::min(lastSlide, LastSlide); ++i)
        all &= IsReady(*Pages[std::size_t(AsMapPage(i))]);
    return all;
}

Routine ContainerManager::Slide(MapPage page)
{
    // The page that is left moves on until all can be seen that passes.
    const int from = -int(std::lround(Container->LocalPosition().x / Pitch()));
    co_await Until{[this, from] {
        // The map's land is wider than its page.
        const int withLand = std::abs(currentSlideNo) == 1 ? 0 : currentSlideNo;
        // From 2 to 1 this asks for slides 0 to 2, as the map's land reaches into the page beside
        // it. From 0 to 2 the page in between counts as well, since it passes through the view.
        return AreReady(std::min({from, currentSlideNo, withLand}), std::max({from, currentSlideNo, withLand}));
    }};
    // Switched after the wait, so that the page being left keeps its own enabled until the strip
    // sets off.
    for (int i = 0; i < MapPages::Count; ++i)
        Pages[std::size_t(i)]->GetOrAdd<PicturesAtHand>().SetEnabled(MapPage(i) == page);
    slide = Tween::LocalMoveX(*Container, -Pitch() * float(currentSlideNo), SlideSeconds).SetEase(Ease::OutExpo);
    slide.OnComplete([self = Ref(this), page] {
        // The answer is dropped on purpose: asking is what hurries the pictures of the other
        // pages.
        self->AreReady(-LastSlide, LastSlide);  // a tap or a finger may bring them at any time
        self->PageOpened(page);
    });
}

}  // namespace game
