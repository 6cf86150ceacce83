/*
 * Checks the order in which renderers are drawn and that touches follow the same order from the
 * front. Names() lists the current drawing order from back to front, and Collider::At returns the
 * foremost collider at a point. Groups take part as one entry with their own layer and order, and
 * what is in them is sorted among itself.
 */
#include "engine/drawing/SpriteRenderer.h"
#include "engine/drawing/frame/DrawingOrder.h"
#include "engine/input/Collider.h"
#include "tests/Engine.h"

using namespace engine;
using testing::ElementsAre;

namespace {

struct OrderTest : tests::Engine {
    static Object& Add(std::string name, Layer layer, int order, float z = 0, Object* parent = nullptr)
    {
        Object& object = Object::Create(std::move(name), parent);
        object.SetLocalPosition({0, 0, z});
        // No picture is needed here: a renderer without one still has its place in the order.
        object.Add<SpriteRenderer>(nullptr, layer, order);
        return object;
    }
    static Object& AddGroup(std::string name, Layer layer, int order, Object* parent = nullptr)
    {
        Object& object = Object::Create(std::move(name), parent);
        auto& group = object.Add<SortingGroup>();
        group.layer = layer;
        group.order = order;
        return object;
    }
    static std::vector<std::string> Names()
    {
        std::vector<std::string> names;
        for (const auto& entry : DrawingOrder::Current())
            names.push_back(entry.renderer->GetObject().Name());
        return names;
    }
};

// Each rule counts only where the ones before it are equal. "low" comes first in spite of its
// nearness, and "dialog" last in spite of its order of -100. A greater z is farther away and drawn
// earlier.
TEST_F(OrderTest, LayerThenOrderThenDepthThenCreation)
{
    Add("dialog", Layer::Dialogs, -100);
    Add("second", Layer::Default, 0);
    Add("third", Layer::Default, 0);
    Add("near", Layer::Default, 0, -0.5f);
    Add("far", Layer::Default, 0, 3);
    Add("low", Layer::Default, -1, -9);
    Add("high", Layer::Default, 1, 9);
    const auto expected = ElementsAre("low", "far", "second", "third", "near", "high", "dialog");
    EXPECT_THAT(Names(), expected);
    EXPECT_THAT(Names(), expected) << "the order of equals must not change from frame to frame";
}

TEST_F(OrderTest, GroupsCountAsOne)
{
    Add("behind", Layer::Default, 0);
    Add("front", Layer::Default, 10);
    Object& group = AddGroup("group", Layer::Default, 5);
    Object& inner = AddGroup("inner", Layer::Default, 1, &group);
    // Its high layer and order count within "inner" alone, so "top" and "front" still cover it.
    Add("inner high", Layer::Dialogs, 99, 0, &inner);
    Add("top", Layer::Default, 2, 0, &group);
    Add("bottom", Layer::Default, 0, 0, &group);
    EXPECT_THAT(Names(), ElementsAre("behind", "bottom", "inner high", "top", "front"));

    // Moving in and out of groups and switching them off is seen at once.
    Find("front")->SetParent(&group);
    Find("top")->SetParent(nullptr);
    EXPECT_THAT(Names(), ElementsAre("behind", "top", "bottom", "inner high", "front"));
    // Without its group, "inner high" is sorted by its own layer in the outer group and moves in
    // front of "front".
    inner.Get<SortingGroup>()->SetEnabled(false);
    EXPECT_THAT(Names(), ElementsAre("behind", "top", "bottom", "front", "inner high"));
    group.Get<SortingGroup>()->order = -5;
    EXPECT_THAT(Names(), ElementsAre("bottom", "front", "inner high", "behind", "top"));
    group.SetActive(false);
    EXPECT_THAT(Names(), ElementsAre("behind", "top"));
    // Destroyed at once, its renderers must not linger in the order.
    group.DestroyNow();
    EXPECT_THAT(Names(), ElementsAre("behind", "top"));
}

TEST_F(OrderTest, TouchesHitWhatIsInFront)
{
    auto hit = [](Vec2 at) {
        Collider* collider = Collider::At(at);
        return collider ? collider->GetObject().Name() : "";
    };
    Add("board", Layer::Mechanics, 3).Add<Collider>(Vec2{4, 4});
    // One unit wide and moved by 1, it reaches from 0.5 to 1.5, so 0.7 hits it and 0 doesn't.
    Add("button", Layer::UI, 0).Add<Collider>(Vec2{1, 1}, Vec2{1, 0});
    // Without a picture of its own it stands where the one above it stands.
    Object::Create("part of the button", Find("button")).Add<Collider>(Vec2{0.2f, 0.2f}, Vec2{1, 0});
    EXPECT_EQ(hit({0, 0}), "board");
    EXPECT_EQ(hit({0.7f, 0}), "button");
    EXPECT_EQ(hit({1, 0}), "part of the button");
    EXPECT_EQ(hit({3, 0}), "");

    // A dialog blocks everything with an invisible area in its group.
    Object& dialog = AddGroup("dialog", Layer::Dialogs, 0);
    Object& close = Add("close", Layer::Default, 1, 0, &dialog);
    close.Add<Collider>();
    // Covers the screen but stands behind "close", which has an order of 1 in the same group.
    Object::Create("blocker", &dialog).Add<Collider>(Vec2{100, 100});
    EXPECT_EQ(hit({1, 0}), "blocker");
    EXPECT_EQ(hit({0, 0}), "close");
    close.SetLocalRotation(45);
    // Turned by 45 degrees, the square's corners lie on the axes at about 0.71 and its sides are
    // 0.5 from the centre. The point (0.45, 0.45) is 0.64 away across a side and now outside;
    // (0.6, 0) is now inside.
    EXPECT_EQ(hit({0.45f, 0.45f}), "blocker");
    EXPECT_EQ(hit({0.6f, 0}), "close");
    // Scaled to nothing, it has no area to hit, not even at its centre.
    close.SetLocalScale(0);
    EXPECT_EQ(hit({0, 0}), "blocker");
    dialog.SetActive(false);
    EXPECT_EQ(hit({0, 0}), "board");
}

}  // namespace
