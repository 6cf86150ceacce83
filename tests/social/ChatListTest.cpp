/*
 * Checks how the chat list scrolls when rows come, go or lose room. The fixture fills a window of
 * height 6 with twenty rows of height 2, which lie 2.16 apart, so that fewer than three fit in.
 * Each test moves the list, changes its rows and compares positions after the movement has had
 * time to end.
 */
#include "engine/device/Device.h"
#include "engine/drawing/Camera.h"
#include "engine/input/Collider.h"
#include "game/shell/lists/ListWindow.h"
#include "game/social/chat/ChatScrollController.h"
#include "tests/Player.h"

using namespace game;

namespace {

struct Row : ChatEntry {
    float GetHeight() const override { return 2; }
};

struct ChatListTest : tests::Player {
    ChatListTest()
    {
        Object::Create("Camera").Add<Camera>();
        MakeListWindow(list, {5, 6}, Layer::UI);
        for (int i = 0; i < 20; ++i)
            list.AddContent(Make<Row>(), true);
        list.UpdateScroll(true);
        Frames(2);
    }
    float Scrolled() const { return list.GetScrollPosition(0); }

    ChatScrollController& list = Make<ChatScrollController>();
};

TEST_F(ChatListTest, WhoReadsTheEndStaysThereWhoReadsAboveIsntDisturbed)
{
    const float end = Scrolled();
    list.AddContent(Make<Row>(), false);
    Seconds(2);
    // One row more moves the end by its height of 2 and the gap of 0.16.
    EXPECT_NEAR(Scrolled(), end + 2.16f, 0.05f);
    EXPECT_TRUE(list.IsAtEnd());

    list.SetLocalPos(10);
    const float above = Scrolled();
    list.AddContent(Make<Row>(), false);
    Seconds(2);
    EXPECT_NEAR(Scrolled(), above, 0.01f);

    // The keyboard takes half of the room, and gives it back.
    list.ScrollToBottom();
    ResizeListWindow(list, {5, 3});
    list.UpdateScroll(true);
    EXPECT_TRUE(list.IsAtEnd());
}

TEST_F(ChatListTest, WhatGoesAboveIsntNoticed)
{
    list.SetLocalPos(20);
    Frames(2);
    // Stays valid below because just the first four entries are removed, not this one.
    const Object& read = list.GetEntries()[9]->GetObject();
    ASSERT_TRUE(read.IsActive());
    const float place = read.Position().y;
    // Each removal takes effect at once, so the front is another row each time. The content above
    // shrinks by 4 * 2.16 = 8.64, which the scrolling has to make up for.
    for (int i = 0; i < 4; ++i)
        list.RemoveContent(*list.GetEntries().front());
    Frames(1);
    EXPECT_NEAR(read.Position().y, place, 0.01f);
    Seconds(2);
    EXPECT_NEAR(read.Position().y, place, 0.01f);
}

TEST_F(ChatListTest, RowsCloseUpWhenOneIsGone)
{
    Row& last = dynamic_cast<Row&>(*list.GetEntries().back());
    const float place = last.GetObject().LocalPosition().y;
    // The later index goes first, as removing entry 3 would move entry 18 to 17.
    list.RemoveContent(*list.GetEntries()[18]);
    list.RemoveContent(*list.GetEntries()[3]);
    Seconds(2);
    EXPECT_EQ(list.GetEntries().size(), 18u);
    EXPECT_EQ(list.Count(), 18);
    EXPECT_NEAR(last.GetObject().LocalPosition().y, place + 2 * 2.16f, 0.01f);
    EXPECT_TRUE(list.IsAtEnd());
    EXPECT_FALSE(list.GetEntries().front()->GetObject().IsActive()) << "far above what is seen";
}

}  // namespace
