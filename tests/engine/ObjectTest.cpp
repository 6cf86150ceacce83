/*
 * Runs objects and their components through simulated frames and compares a trace of their hooks
 * with an expected string, so that both the hooks and their order are checked. The components note
 * into one shared trace; TakeTrace hands it over and empties it, which is why many tests call it
 * once just to drop what the setup has noted. A callback inside the hooks lets tests throw,
 * destroy or move objects in the middle of a step. Where routines and tweens join in, use counts
 * and notes that must not appear show that they have ended.
 */
#include "engine/scene/SceneManager.h"
#include "engine/scene/Template.h"
#include "engine/scene/World.h"
#include "engine/tween/Tween.h"
#include "tests/Engine.h"
#include "tests/engine/Trace.h"

using namespace engine;
using testing::ElementsAre;

namespace {

/// Notes its hooks, after its name.
struct Hooks : Component {
    explicit Hooks(std::string name = "") : name(std::move(name)) {}
    std::string name;
    // Runs after the note, so a hook that throws or destroys its object in here still shows in the
    // trace.
    std::function<void(const std::string& hook)> inHook;

    void Say(const char* hook)
    {
        Note(name + hook);
        if (inHook) inHook(hook);
    }
    void Created() override { Say("created"); }
    void Enabled() override { Say("enabled"); }
    void Disabled() override { Say("disabled"); }
    void FirstFrame() override { Say("first"); }
    void Update() override { Say("update"); }
    void LateUpdate() override { Say("late"); }
    void Paused(bool on) override { Say(on ? "paused" : "resumed"); }
    void Quit() override { Say("quit"); }
    void Destroyed() override { Say("destroyed"); }
};

struct Early : Hooks {
    using Hooks::Hooks;
    // Puts the late hooks of this type before those of a plain Hooks; the order of updates is not
    // affected.
    static constexpr int LateOrder = -5;
};

struct ObjectTest : tests::Engine {
    ObjectTest() { trace.clear(); }
};

TEST_F(ObjectTest, HooksOfALife)
{
    auto& hooks = Make<Hooks>();
    EXPECT_EQ(TakeTrace(), "created|enabled|");
    Frames();
    EXPECT_EQ(TakeTrace(), "first|update|late|");
    hooks.GetObject().SetActive(false);
    Frames();
    hooks.GetObject().SetActive(true);
    EXPECT_EQ(TakeTrace(), "disabled|enabled|");
    hooks.SetEnabled(false);
    Frames();
    EXPECT_EQ(TakeTrace(), "disabled|");
    hooks.SetEnabled(true);
    FrameLoop::SetPaused(true);
    FrameLoop::SetPaused(false);
    World::Instance().SendQuit();
    EXPECT_EQ(TakeTrace(), "enabled|paused|resumed|quit|");
    // Destroy waits for the end of the frame: the call itself notes nothing, and the next frame
    // still updates before it disables and destroys.
    hooks.GetObject().Destroy();
    EXPECT_EQ(TakeTrace(), "");
    Frames();
    EXPECT_EQ(TakeTrace(), "update|late|disabled|destroyed|");
    Frames();
    EXPECT_EQ(TakeTrace(), "");
}

TEST_F(ObjectTest, FirstFrameWaitsUntilItIsEnabled)
{
    auto& hooks = Make<Hooks>();
    // Disabled before a frame has run, so FirstFrame is still owed, and the frame in between must
    // not use it up.
    hooks.SetEnabled(false);
    Frames();
    hooks.SetEnabled(true);
    TakeTrace();
    Frames();
    EXPECT_EQ(TakeTrace(), "first|update|late|");
}

TEST_F(ObjectTest, LateHooksFollowTheirOrder)
{
    Make<Hooks>("a ");
    Make<Early>("b ");
    Make<Hooks>("c ");
    Make<Early>("d ");
    Frames();
    TakeTrace();
    Frames();
    // Updates follow the order of creation. Late hooks go by LateOrder first, so b and d with -5
    // precede a and c, and equals keep their order of creation.
    EXPECT_EQ(TakeTrace(), "a update|b update|c update|d update|b late|d late|a late|c late|");
}

TEST_F(ObjectTest, HooksRunInTheOrderInWhichLivesBegan)
{
    auto& first = Make<Hooks>("first ");
    Make<Hooks>("second ");
    Frames();
    first.GetObject().SetActive(false);
    // A new life puts the object behind those whose lives began earlier, so "second" now runs
    // before "first". FirstFrame is not repeated for it.
    first.GetObject().BeginNewLife();
    first.GetObject().SetActive(true);
    TakeTrace();
    Frames();
    EXPECT_EQ(TakeTrace(), "second update|first update|second late|first late|");
}

TEST_F(ObjectTest, AnExceptionEndsOnlyItsHook)
{
    auto& bad = Make<Hooks>("bad ");
    Make<Hooks>("good ");
    Frames();
    TakeTrace();
    bad.inHook = [](const std::string& hook) {
        if (hook == "update") throw std::runtime_error("broken");
    };
    Frames();
    EXPECT_EQ(TakeTrace(), "bad update|good update|bad late|good late|");
    EXPECT_THAT(TakeErrors(), ElementsAre(testing::HasSubstr("broken")));
}

TEST_F(ObjectTest, CreatedSeesWhatTheBuilderHasSet)
{
    struct Reads : Component {
        int value = 0;
        void Created() override
        {
            Note("value " + std::to_string(value));
            Note("child " + std::to_string(GetObject().FindChild("child")->Get<Hooks>() != nullptr));
        }
    };
    Template what("thing", [](Object& object) {
        auto& reads = object.Add<Reads>();
        Object::Create("child", &object).Add<Hooks>();
        // Set after Add, yet Created reads 7, because hooks wait until the builder has returned.
        reads.value = 7;
        Note("built");
    });
    Object& made = what.Instantiate();
    EXPECT_EQ(TakeTrace(), "built|value 7|child 1|created|enabled|");
    EXPECT_EQ(made.Name(), "thing");

    Object& inactive = what.Instantiate(nullptr, {}, false);
    EXPECT_EQ(TakeTrace(), "built|");
    inactive.SetActive(true);
    EXPECT_EQ(TakeTrace(), "value 7|child 1|created|enabled|");
}

TEST_F(ObjectTest, ABuilderMaySwitchOthersOnAndOff)
{
    Object& off = Object::Create("off");
    off.SetActive(false);
    off.Add<Hooks>("off ");
    auto& on = Make<Hooks>("on ");
    TakeTrace();
    Template("switch", [&](Object&) {
        off.SetActive(true);
        // The other object was switched on before this one is switched off, yet "on disabled"
        // comes first in the trace: created and enabled wait for the end of the builder.
        on.GetObject().SetActive(false);
    }).Instantiate();
    EXPECT_TRUE(off.IsActive());
    EXPECT_FALSE(on.IsRunning());
    EXPECT_EQ(TakeTrace(), "on disabled|off created|off enabled|");
}

TEST_F(ObjectTest, ABuilderThatThrowsLeavesNothing)
{
    Template broken("broken", [](Object& object) {
        object.Add<Hooks>();
        Object::Create("child", &object);
        throw std::runtime_error("no picture");
    });
    // The exception reaches the caller and the half-built object is removed. Created had not run
    // yet, so neither disabled nor destroyed is called.
    EXPECT_THROW(broken.Instantiate(), std::runtime_error);
    EXPECT_EQ(Find("broken"), nullptr);
    EXPECT_EQ(TakeTrace(), "");
    EXPECT_THROW(Template("empty", [](Object&) {}).Instantiate<Hooks>(), std::logic_error);
}

TEST_F(ObjectTest, ActivityFollowsTheParents)
{
    Object& top = Object::Create("top");
    Object& child = Object::Create("child", &top);
    child.Add<Hooks>();
    TakeTrace();
    top.SetActive(false);
    EXPECT_TRUE(child.IsActiveSelf());
    EXPECT_FALSE(child.IsActive());
    // A move counts like a switch: leaving the inactive parent enables, returning to it disables,
    // and activating the parent enables again.
    child.SetParent(nullptr);
    EXPECT_TRUE(child.IsActive());
    child.SetParent(&top);
    top.SetActive(true);
    EXPECT_EQ(TakeTrace(), "disabled|enabled|disabled|enabled|");
}

TEST_F(ObjectTest, DestroyTakesEffectAtTheEndOfTheFrame)
{
    Object& top = Object::Create("top");
    Ref<Object> stays = Object::Create("stays", &top), goes = Object::Create("goes", &top);
    Ref<Object> late = Object::Create("late");
    top.Destroy();
    EXPECT_TRUE(top.IsAlive() && top.IsActive());
    EXPECT_EQ(Find("top"), &top);
    // The parents at the end of the frame decide what goes: "stays" has left the tree by then and
    // survives, "late" has joined it and goes too.
    stays->SetParent(nullptr);
    late->SetParent(&top);
    Frames();
    EXPECT_TRUE(stays);
    EXPECT_FALSE(goes);
    EXPECT_FALSE(late);
    EXPECT_EQ(Find("top"), nullptr);
}

TEST_F(ObjectTest, HooksMayDestroyAndMoveWhatIsGoing)
{
    Object& top = Object::Create("top");
    Object& child = Object::Create("child", &top);
    Object& other = Object::Create("other");
    Ref<Object> added;
    auto& hooks = top.Add<Hooks>();
    child.Add<Hooks>("child ");
    hooks.inHook = [&](const std::string& hook) {
        if (hook != "destroyed") return;
        top.DestroyNow();
        child.DestroyNow();
        child.SetParent(&other);
        added = Object::Create("added", &top);
    };
    TakeTrace();
    top.DestroyNow();
    // The whole tree is disabled before the first destroyed hook, parents before children, and the
    // nested calls cause no hook to run twice.
    EXPECT_EQ(TakeTrace(), "disabled|child disabled|destroyed|child destroyed|");
    EXPECT_FALSE(added);
    EXPECT_TRUE(other.Children().empty());
    Frames();
}

TEST_F(ObjectTest, AnObjectMayGoInsideAnyOfItsHooks)
{
    for (const char* during : {"created", "enabled", "first", "update", "late", "disabled", "paused"}) {
        Object& object = Object::Create("object");
        Ref<Object> alive = object;
        Template("copy", [&](Object& copy) {
            copy.SetParent(&object);
            // Holds a Ref by value, since the object may be gone when a later hook asks. The
            // callback is set after Add but still in time for "created", which waits for the
            // builder.
            copy.Add<Hooks>().inHook = [alive, during](const std::string& hook) {
                if (hook == during && alive) alive->DestroyNow();
            };
            copy.Add<Hooks>();
        }).Instantiate();
        Frames(2);
        FrameLoop::SetPaused(true);
        FrameLoop::SetPaused(false);
        // Only the "disabled" case arrives here alive; in the others an earlier hook has already
        // removed the object.
        if (alive) alive->SetActive(false);
        EXPECT_FALSE(alive) << during;
    }
}

TEST_F(ObjectTest, OneComponentCanGoAlone)
{
    auto& hooks = Make<Hooks>("one ");
    hooks.GetObject().Add<Hooks>("two ");
    Ref<Hooks> one = hooks;
    TakeTrace();
    hooks.Destroy();
    Frames();
    TakeTrace();
    EXPECT_FALSE(one);
    Frames();
    EXPECT_EQ(TakeTrace(), "two update|two late|");
}

TEST_F(ObjectTest, WhatIsRememberedOfTheDead)
{
    struct Piece : Component {
        int score = 0;
    };
    auto& piece = Make<Piece>();
    piece.score = 250;
    Ref<Piece> ref = piece;
    LifeRef<Piece> life = piece;
    Kept<Piece> kept = piece;

    piece.GetObject().BeginNewLife();
    // A Ref lasts until the object is destroyed, a LifeRef just until the next life begins, and a
    // Kept leaves the memory readable even after the end.
    EXPECT_TRUE(ref);
    EXPECT_FALSE(life);
    EXPECT_THROW((void)life->score, Gone);

    piece.GetObject().Destroy();
    EXPECT_TRUE(ref);
    Frames();
    EXPECT_FALSE(ref);
    EXPECT_THROW((void)ref->score, Gone);
    EXPECT_EQ(kept->score, 250);
    // Calls on a dead object have no effect; even the Hooks added to it notes nothing.
    kept->GetObject().SetActive(true);
    kept->GetObject().Add<Hooks>();
    kept->GetObject().Destroy();
    kept->SetEnabled(false);
    Frames();
    EXPECT_EQ(TakeTrace(), "");
}

TEST_F(ObjectTest, PlaceScaleAndRotationFollowTheParent)
{
    auto near = [](Vec3 a, Vec3 b) { return (a - b).Length() < 1e-4f; };
    Object& parent = Object::Create("parent");
    Object& child = Object::Create("child", &parent);
    parent.SetLocalPosition({10, 0});
    parent.SetLocalRotation(90);
    parent.SetLocalScale(2);
    child.SetLocalPosition({1, 0});
    // Scaling by 2 gives (2, 0), turning by 90 degrees (0, 2), and adding the parent's place (10,
    // 2).
    EXPECT_TRUE(near(child.Position(), {10, 2}));
    EXPECT_TRUE(near(parent.LocalPoint({10, 2}), {1, 0}));
    child.SetPosition({0, 0});
    // The way back: (0, 0) less (10, 0) is (-10, 0), turned by -90 degrees (0, 10), and halved (0,
    // 5).
    EXPECT_TRUE(near(child.LocalPosition(), {0, 5}));
    child.SetParent(nullptr);
    EXPECT_TRUE(near(child.Position(), {0, 0}));
    EXPECT_TRUE(near(child.LocalScale(), {2, 2, 2}));
    EXPECT_NEAR(child.Rotation(), 90, 1e-4);
}

TEST_F(ObjectTest, FindsByNameAndPath)
{
    Object& panel = Object::Create("Panel");
    Object& buttons = Object::Create("Buttons", &panel);
    Object& close = Object::Create("Close", &buttons);
    EXPECT_EQ(panel.FindChild("Buttons/Close"), &close);
    EXPECT_EQ(panel.FindChild("Close"), &close);
    EXPECT_EQ(panel.FindChild("Close/Buttons"), nullptr);
    EXPECT_EQ(Find("Close"), &close);
    EXPECT_EQ(close.GetInParents<Hooks>(), nullptr);
    auto& hooks = panel.Add<Hooks>();
    EXPECT_EQ(close.GetInParents<Hooks>(), &hooks);
}

Routine Load(std::string scene)
{
    co_await SceneManager::Load(scene);
    Note("loaded");
}

// The parameter lives in the coroutine's frame, so its use count falls when that frame is freed.
Routine Forever(std::shared_ptr<int> alive)
{
    for (;;)
        co_await NextFrame{};
}

TEST_F(ObjectTest, ScenesAreLoadedBetweenFrames)
{
    SceneManager::Register("one", [] {
        Object::Create("object").Add<Hooks>("one ");
        Object& kept = Object::Create("kept");
        kept.Add<Hooks>("kept ");
        kept.KeepAcrossScenes();
    });
    SceneManager::Register("two", [] {
        Object::Create("a").Add<Hooks>("a ");
        Object::Create("b").Add<Hooks>("b ");
        Note("built");
    });
    SceneManager::Load("one");
    EXPECT_EQ(TakeTrace(), "");
    Frames(2);
    auto running = std::make_shared<int>();
    Find("object")->Get<Hooks>()->StartRoutine(Forever(running));
    EXPECT_EQ(running.use_count(), 2);
    // Started on the kept object, because a routine owned by the old scene would end with it
    // before the load is done.
    Find("kept")->Get<Hooks>()->StartRoutine(Load("two"));
    TakeTrace();
    Frames();
    // The running frame is finished first. Then the old scene goes, the builder runs, both created
    // hooks precede the first enabled, and the awaiting routine goes on last.
    EXPECT_EQ(TakeTrace(),
              "one update|kept update|one late|kept late|one disabled|one destroyed|built|"
              "a created|b created|a enabled|b enabled|loaded|");
    EXPECT_EQ(running.use_count(), 1);
    EXPECT_EQ(SceneManager::Current(), "two");
    Frames();
    EXPECT_EQ(TakeTrace(), "a first|b first|kept update|a update|b update|kept late|a late|b late|");

    // An unknown name is reported as an error, but the old scene goes all the same and the kept
    // object stays.
    SceneManager::Load("unknown");
    Frames();
    EXPECT_THAT(TakeErrors(), ElementsAre(testing::HasSubstr("unknown")));
    EXPECT_EQ(Find("a"), nullptr);
    EXPECT_NE(Find("kept"), nullptr);
}

TEST_F(ObjectTest, EndActivityEndsAllThatAPieceDoes)
{
    Object& piece = Object::Create("piece");
    Object& part = Object::Create("part", &piece);
    Object& other = Object::Create("other");
    auto alive = std::make_shared<int>();
    auto run = part.Add<Hooks>().StartRoutine(Forever(alive));
    Tween aimed = Tween::Move(part, {5, 0}, 1);
    Sequence owned(piece);
    owned.AppendInterval(0.5f).Call([] { Note("never"); });
    Sequence foreign(other);
    // Belongs to "other" although it also moves the part: ending the piece must take out the first
    // half and let the second arrive.
    foreign.Append(Tween::Move(part, {0, 9}, 1)).Join(Tween::Move(other, {0, 9}, 1));
    Frames(2);
    Vec3 place = part.Position();

    piece.EndActivity();
    EXPECT_FALSE(run.IsRunning() || aimed || owned);
    EXPECT_EQ(alive.use_count(), 1);
    Tween::MoveX(piece, 3, 0.5f);  // of its next life
    TakeTrace();
    Seconds(1.1);
    EXPECT_EQ(trace.find("never"), std::string::npos);
    // The piece has moved by 3 and carried the part along, so the local place is compared; when
    // "place" was taken, the piece still stood at the origin.
    EXPECT_EQ(part.LocalPosition(), place);
    EXPECT_EQ(piece.Position().x, 3);
    EXPECT_EQ(other.Position().y, 9);
}

}  // namespace
