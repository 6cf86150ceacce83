/*
 * Moves the pages of the map with a simulated finger and with direct calls, and checks where they
 * come to rest. The fixture opens a map, and its helpers turn world units into pixels and let
 * frames go by after each touch so that the slide can follow. The swiping tests then read the
 * active page, the events or the shift of the container. The last two tests check tabs built by
 * hand and what fits on screens of several shapes.
 */
#include "game/map/pages/MapPageSizer.h"
#include "game/map/pages/PageParts.h"
#include "game/map/pages/SwipeManager.h"
#include "game/shell/cameras/CameraHelper.h"
#include "game/shell/dialogs/DialogLibrary.h"
#include "game/shell/dialogs/messages/QuitDialog.h"
#include "tests/map/MapScreen.h"

using namespace game;
using testing::ElementsAre;

namespace {

/// Pages are swiped on a screen that is `CameraHelper::Width` units wide.
struct PagesTest : tests::MapScreen {
    MapManager& map = Open();
    ContainerManager& pages = *map.CurrentContainerManager;

    // The origin is the middle of a screen of 720 by 1280 pixels, and y is turned over because
    // pixels count downwards. Thus {0, 0} becomes {360, 640}.
    static Vec2 Pixels(Vec2 at)
    {
        float unit = 720 / CameraHelper::Width;
        return {360 + at.x * unit, 640 - at.y * unit};
    }
    /// Moves a finger that is down already.
    static void MoveTo(float from, float to, int frames, float y = 0)
    {
        // Starts at 1, as the finger is at `from` already, and ends exactly at `to`: from 0 to -2
        // in 4 frames it goes by -0.5, -1, -1.5 and -2.
        for (int i = 1; i <= frames; ++i) {
            Input::MoveTo(Pixels({std::lerp(from, to, float(i) / float(frames)), y}));
            Frames();
        }
    }
    static void Press(Vec2 at)
    {
        Input::Press(Pixels(at));
        Frames(2);
    }
    static void Swipe(float from, float to, int frames, float y = 0)
    {
        Press({from, y});
        MoveTo(from, to, frames, y);
        Input::Release(Pixels({to, y}));
        Seconds(1);
    }
    float Shift() const { return pages.Container->LocalPosition().x; }
};

TEST_F(PagesTest, SlideOneByOneAndStayWithinTheirEnds)
{
    std::vector<MapPage> told, opened;
    pages.PageWillBeActive.Listen([&](MapPage page) { told.push_back(page); });
    pages.PageOpened.Listen([&](MapPage page) { opened.push_back(page); });
    pages.SlideToPosition(9);
    Seconds(1);
    pages.SlideToRight();
    Seconds(1);
    pages.SlideTo(MapPage::Lives);
    pages.ShowMap();  // before it has arrived
    Seconds(1);
    // Leaderboard stands twice because sliding right from the last page tells of it and opens it
    // again. Lives is told of but not opened, as ShowMap turned the slide round before it arrived.
    EXPECT_THAT(told, ElementsAre(MapPage::Leaderboard, MapPage::Leaderboard, MapPage::Lives, MapPage::Map));
    EXPECT_THAT(opened, ElementsAre(MapPage::Leaderboard, MapPage::Leaderboard, MapPage::Map));
    pages.SlideTo(MapPage::Lives);
    Frames(5);
    Device::SetScreenSize({960, 1280});  // before it has arrived
    Seconds(1);
    EXPECT_EQ(opened.back(), MapPage::Lives);
}

TEST_F(PagesTest, FollowTheFingerAndSettleOnOne)
{
    // Each row goes on from the page where the last one ended, so their order matters. A finger
    // that moves to the left brings the page on the right. A fast swipe changes the page after 2
    // units, while a slow one does not after 3 but does after 6.
    const struct {
        const char* what;
        float from, to;
        int frames;
        float y;
        MapPage page;
    } swipes[] = {
        {"no further than a tap", 0, 0.39f, 4, 0, MapPage::Map},
        {"a short fling", 0, -2, 4, 0, MapPage::Social},
        {"the other way", 0, 2, 4, 0, MapPage::Map},
        {"slowly, less than half", 0, 3, 120, 0, MapPage::Map},
        {"slowly, more than half", -3, 3, 120, 0, MapPage::Lives},
        {"never more than one", -4, 4, 3, 0, MapPage::Shop},
        {"past the end", -4, 4, 10, 0, MapPage::Shop},
        {"from the tabs", 3, -3, 4, -CameraHelper::Height / 2 + 0.5f, MapPage::Shop},
    };
    for (auto& [what, from, to, frames, y, page] : swipes) {
        Swipe(from, to, frames, y);
        EXPECT_EQ(pages.GetActivePage(), page) << what;
        if (OpenDialog().empty()) continue;
        CloseDialog();  // it was a tap on the land
        Seconds(0.3);
    }
    pages.ShowMap();
    Seconds(1);
    Press({0, 0});
    MoveTo(0, -3, 30);
    Frames(10);
    // The finger has gone 3 units but the pages only about 2.5, because the way before the drag
    // began is not made up. The finger is still down, so nothing has settled yet.
    EXPECT_NEAR(Shift(), -2.5f, 0.1f) << "from where it began to drag";
}

TEST_F(PagesTest, StayOnOneWhateverEndsADrag)
{
    DialogLibrary::QuitDialog = &QuitDialog::Prefab;
    auto dialog = [] { DialogManager::Instance().ShowDialog(DialogLibrary::QuitDialog); };
    // Declared outside the loop, so that the block lasts until it is released below and not just
    // until `end` returns.
    Hold hold;
    const std::pair<const char*, std::function<void()>> ends[] = {
        {"a dialog", dialog},
        {"a cancelled touch", [] { Input::Cancel(); }},
        {"somebody who blocks swipes", [&] { hold = map.CurrentSwipeManager->BlockSwipes(); }}};
    for (auto& [what, end] : ends) {
        SCOPED_TRACE(what);
        Press({0, 0});
        MoveTo(0, -3, 20);
        EXPECT_TRUE(SpriteButtonListener::Instance().AreClicksBlocked());
        end();
        Seconds(1);
        EXPECT_FLOAT_EQ(Shift(), 0);
        EXPECT_FALSE(SpriteButtonListener::Instance().AreClicksBlocked());
        // The finger is lifted only now, after the pages have settled, so it was not the release
        // that ended the drag.
        Input::Release({360, 640});
        if (!OpenDialog().empty()) CloseDialog();
        hold.Release();
        Frames(3);
        Swipe(0, -2, 4);
        EXPECT_EQ(pages.GetActivePage(), MapPage::Social) << "the next one works";
        pages.ShowMap();
        Seconds(1);
    }
}

TEST_F(PagesTest, OneOfSeveralViewsIsShown)
{
    auto& tabs = Make<SubTabs>();
    for (int i = 0; i < 3; ++i) {
        auto& button = Make<TabButton>();
        button.SelectedContainer = Object::Create("on");
        button.NotSelectedContainer = Object::Create("off");
        tabs.TabButtons.push_back(button);
        tabs.TabPages.push_back(Make<TabPage>());
    }
    // Two characters for each tab: P if its page is active, B if its button shows the selected
    // look, and a dot where not. `PB....` is the first of three.
    auto shown = [&] {
        std::string text;
        for (std::size_t i = 0; i < 3; ++i) {
            text += tabs.TabPages[i]->GetObject().IsActive() ? 'P' : '.';
            text += tabs.TabButtons[i]->SelectedContainer->IsActive() ? 'B' : '.';
        }
        return text;
    };
    tabs.InitTabs(0);
    EXPECT_EQ(shown(), "PB....");
    tabs.SelectTab(2);
    tabs.SelectTab(2);
    EXPECT_EQ(shown(), "....PB");
}

TEST_F(PagesTest, WhatStandsOnThemUsesScreensOfAllShapes)
{
    constexpr float CardHeight = 10.8f;
    const Template view("view", [](Object& object) { object.Add<TabPage>(); });
    Object& page = Object::Create("page");
    Object& tabs = AddSubTabs(Object::Create("tabs", &page), {{"Teams", &view}}).GetObject();
    AddPageCard(page, "LivesTab", {7.8f, CardHeight});
    const Object& card = *page.FindChild("Card");
    for (Vec2 screen : {Vec2{720, 1680}, {720, 1280}, {768, 1024}, {1000, 1000}}) {
        SCOPED_TRACE(screen.x / screen.y);
        Device::SetScreenSize(screen);
        Frames(2);
        const MapPageSizer& sizer = MapPageSizer::Instance();
        sizer.Place(page);
        const float upper = CameraHelper::Height / 2 - sizer.TopPanelHeight, lower = upper - sizer.CenterPanelHeight;
        const float end = MapPageSizer::ContentWidth / 2;
        const float used = (tabs.WorldPoint({end, 0}).x - tabs.WorldPoint({-end, 0}).x) / CameraHelper::Width;
        EXPECT_GT(used, screen.x < screen.y ? 0.75f : 0.5f);
        EXPECT_LT(used, 1);
        // The tabs hang down from their origin, so their height and the room below them must end
        // at `lower`. The card is centred on its origin and reaches 5.4 up and down, which has to
        // stay between both edges.
        EXPECT_NEAR(tabs.WorldPoint({0, -SubTabsHeight - RoomBelowSubTabs()}).y, lower, 0.01f);
        EXPECT_LT(card.WorldPoint({0, CardHeight / 2}).y, upper);
        EXPECT_GT(card.WorldPoint({0, -CardHeight / 2}).y, lower);
    }
}

}  // namespace
