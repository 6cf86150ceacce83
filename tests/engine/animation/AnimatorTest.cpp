/*
 * Plays clips on an animator with a child named "lid" and checks what they move and which events
 * they tell. The fixture's clips lead into one another: "open" goes on to "shine", which loops,
 * and "empty" takes no time and follows itself. Listeners append to `events`.
 */
#include "engine/animation/Animator.h"
#include "tests/Engine.h"

using namespace engine;
using testing::ElementsAre;

namespace {

struct AnimatorTest : tests::Engine {
    Animator& animator = Make<Animator>();
    std::vector<std::string> events;

    AnimatorTest()
    {
        Object::Create("lid", &animator.GetObject());
        Clip open{.duration = 1, .next = "shine"};
        open.tracks = {{"lid", Clip::Property::Rotation, {{0, 0}, {0.5f, 90, Ease::Linear}}},
                       {"", Clip::Property::Scale, {{0.5f, 2}}}};
        // Listed out of order, yet they must be told by their times.
        open.events = {{1, "done"}, {0, "start"}, {0.5f, "middle"}};
        Clip shine{.duration = 0.25f, .loops = true};
        shine.events = {{0, "shine"}};
        animator.clips = {{"open", open}, {"shine", shine}, {"empty", {.duration = 0, .next = "empty"}}};
        animator.onEvent = [this](const std::string& name) { events.push_back(name); };
    }
};

TEST_F(AnimatorTest, MovesAndTells)
{
    const Object& lid = *animator.GetObject().FindChild("lid");
    animator.Play("open");
    // The one key for the scale lies at 0.5, and its value holds before that too.
    EXPECT_EQ(animator.GetObject().LocalScale().x, 2);
    Seconds(0.25);
    EXPECT_NEAR(lid.LocalRotation(), 45, 2);
    EXPECT_THAT(events, ElementsAre("start"));
    Seconds(0.5);
    EXPECT_EQ(lid.LocalRotation(), 90);
    EXPECT_THAT(events, ElementsAre("start", "middle"));
    Seconds(0.35);
    EXPECT_EQ(animator.Current(), "shine");
    EXPECT_THAT(events, ElementsAre("start", "middle", "done", "shine"));
    // "shine" is 0.1 s in; 0.3 s more passes its start at 0.25 once, which makes the fifth event.
    Frames(1, 0.3);  // one long frame: nothing is skipped
    EXPECT_EQ(events.size(), 5u);
}

TEST_F(AnimatorTest, ListenersMayStartSomethingElse)
{
    animator.onEvent = [this](const std::string& name) {
        events.push_back(name);
        // Switching clips while events are being told drops the rest of the old clip.
        if (name == "middle") animator.Play("shine");
    };
    animator.Play("open");
    Frames(4, 0.3);
    EXPECT_EQ(events[1], "middle");
    EXPECT_THAT(events, testing::Not(testing::Contains("done")));
    animator.Play("empty");
    Frames(2);  // comes back
    animator.Play("unknown");
    // An unknown name leaves the current clip alone and is logged once, however often it is asked
    // for.
    animator.Play("unknown");
    EXPECT_EQ(animator.Current(), "empty");
    EXPECT_THAT(TakeLog(), ElementsAre(testing::HasSubstr("unknown")));
}

}  // namespace
