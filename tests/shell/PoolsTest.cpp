/*
 * Covers two services that have to cope with scene changes: Task, which runs a routine for a scene
 * or for the whole program, and ObjectPool, which keeps copies of a template for reuse. The task
 * tests start the counting routine Wait, let time pass or change the scene, and read how far it
 * came. The pool tests compare object identities and the numbers of waiting and handed-out copies.
 */
#include "engine/scene/SceneManager.h"
#include "engine/tween/Tween.h"
#include "game/core/tasks/Task.h"
#include "game/shell/pools/ObjectPool.h"
#include "tests/Player.h"

using namespace game;

namespace {

struct PoolsTest : tests::Player {
    // Switches to a scene that builds nothing, which ends whatever belongs to the old one. The
    // frame after the request lets the switch take place before the caller goes on.
    void LoadEmptyScene()
    {
        SceneManager::Register("Other", [] {});
        SceneManager::Load("Other");
        Frames();
    }
};

// Counts 1 after the wait and 2 a frame later, so a routine stopped in between can be told from
// one that ran to its end. The counter must outlive the routine, which keeps just a pointer to it.
Routine Wait(double seconds, int* steps)
{
    co_await Seconds{seconds};
    ++*steps;
    co_await NextFrame{};
    ++*steps;
}

TEST_F(PoolsTest, TasksReportHowTheyEnded)
{
    int steps = 0;
    std::vector<bool> ends;
    auto note = [&](bool manual) { ends.push_back(manual); };

    Task whole(Wait(0.1, &steps));
    whole.OnFinished(note);
    Seconds(0.2);
    EXPECT_FALSE(whole.Running());
    EXPECT_EQ(steps, 2);
    EXPECT_THAT(ends, testing::ElementsAre(false));

    Task stopped(Wait(0.5, &steps));
    stopped.OnFinished(note);
    stopped.Pause();
    // Running turns false at once, but the report comes when the current wait is over: nothing
    // after 0.4 s, then manual = true by 0.6 s. The steps stay at 2 because the routine's own code
    // is not resumed.
    stopped.Stop();
    EXPECT_FALSE(stopped.Running());
    Seconds(0.4);
    EXPECT_EQ(ends.size(), 1u) << "the wait is not over yet";
    Seconds(0.2);
    EXPECT_THAT(ends, testing::ElementsAre(false, true));
    EXPECT_EQ(steps, 2);
}

TEST_F(PoolsTest, OnlyTheProgramsTasksOutliveTheScene)
{
    int sceneSteps = 0, programSteps = 0;
    Task scene(Wait(0.2, &sceneSteps)), program(Wait(0.2, &programSteps), true, LifeTime::App);
    bool reported = false;
    // A task that goes down with its scene does not call its listeners, so OnFinished is no place
    // for work that must happen in any case.
    scene.OnFinished([&](bool) { reported = true; });
    LoadEmptyScene();
    Seconds(0.5);
    EXPECT_EQ(sceneSteps, 0);
    EXPECT_FALSE(reported);
    EXPECT_EQ(programSteps, 2);
    // The Task is a temporary, gone at the end of this line, yet its routine runs on: dropping the
    // handle does not stop it.
    Task(Wait(0, &sceneSteps));
    Seconds(0.1);
    EXPECT_EQ(sceneSteps, 2) << "the new scene has its own host";
}

TEST_F(PoolsTest, TasksOfABuilderRun)
{
    int sceneSteps = 0, programSteps = 0;
    SceneManager::Register("Busy", [&] {
        // Started while the scene is still being built, the task must belong to the scene that is
        // coming and not end with the one being left.
        Task(Wait(0.1, &sceneSteps));
        Task(Wait(0.1, &programSteps), true, LifeTime::App);
    });
    SceneManager::Load("Busy");
    Seconds(0.3);
    EXPECT_EQ(sceneSteps, 2);
    EXPECT_EQ(programSteps, 2);
    LoadEmptyScene();
    Seconds(0.1);
}

TEST_F(PoolsTest, CopiesComeBackFirstInFirstOut)
{
    const Template piece("Piece", [](Object&) {});
    ObjectPool::CreatePool(piece);
    Ref<Object> first = ObjectPool::Spawn(piece), second = ObjectPool::Spawn(piece);
    LifeRef<Object> firstLife = first.Get();
    Tween move = Tween::Move(*first, {5, 5}, 1);
    // Recycling also has to end the object's tweens, or the move to 5, 5 would go on pulling at a
    // copy that is handed out again.
    ObjectPool::Recycle(first.Get());
    ObjectPool::Recycle(second.Get());
    EXPECT_FALSE(first->IsActive());
    EXPECT_FALSE(move.IsActive());
    EXPECT_EQ(ObjectPool::CountPooled(piece), 2);

    EXPECT_EQ(&ObjectPool::Spawn(piece, {1, 2}), first.Get());
    // A Ref follows the object itself, a LifeRef one use of it: the same object is back, but the
    // reference from its earlier life is empty.
    EXPECT_FALSE(firstLife);
    EXPECT_EQ(first->Position(), (Vec3{1, 2}));
    EXPECT_TRUE(first->IsActive());
    EXPECT_EQ(&ObjectPool::Spawn(piece), second.Get());
    EXPECT_EQ(ObjectPool::CountSpawned(piece), 2);
    ObjectPool::RecycleAll(piece);
    EXPECT_EQ(ObjectPool::CountSpawned(piece), 0);
}

TEST_F(PoolsTest, AScenesOwnPoolsAreFilledOnceWhenItSaysSo)
{
    // Static, so that the scene's builder can take its address without capturing it.
    static const Template piece("Piece", [](Object&) {});
    using Mode = ObjectPool::StartupPoolMode;
    for (auto [mode, atOnce, nextFrame] : {std::tuple{Mode::OnCreation, 3, 3}, std::tuple{Mode::OnFirstFrame, 0, 3},
                                           std::tuple{Mode::CallManually, 0, 0}}) {
        const Template scene("Scene", [mode = mode](Object& object) {
            auto& pool = object.Add<ObjectPool>();
            pool.StartupPools = {{&piece, 3}};
            pool.TheStartupPoolMode = mode;
        });
        Object& pool = scene.Instantiate();
        EXPECT_EQ(ObjectPool::CountPooled(piece), atOnce);
        Frames();
        EXPECT_EQ(ObjectPool::CountPooled(piece), nextFrame);
        // This fills the pool in the CallManually round. In the other two it is filled already,
        // and the count must stay at 3 and not grow to 6.
        ObjectPool::CreateStartupPools();
        EXPECT_EQ(ObjectPool::CountPooled(piece), 3);
        // The pool must be gone at once, as the next round counts its copies from nothing.
        pool.DestroyNow();
    }
}

TEST_F(PoolsTest, DestroyedCopiesAreForgottenAndUnknownObjectsDestroyed)
{
    const Template piece("Piece", [](Object&) {});
    ObjectPool::CreatePool(piece, 3);
    for (auto& copy : ObjectPool::GetPooled(piece))
        copy->Destroy();
    // Spawn has to pass over the three copies already marked for destruction and make a new one,
    // or its result would vanish with them.
    Ref<Object> spawned = ObjectPool::Spawn(piece);  // in the frame in which the waiting ones go
    Frames();
    EXPECT_TRUE(spawned);
    spawned->Destroy();
    Frames();
    EXPECT_EQ(ObjectPool::CountSpawned(piece), 0);
    ObjectPool::RecycleAll();

    Ref<Object> stranger = Object::Create("stranger");
    // No pool handed this object out, so there is no template to keep it for and Recycle destroys
    // it.
    ObjectPool::Recycle(stranger.Get());
    Frames();
    EXPECT_FALSE(stranger);

    Ref<Object> old = ObjectPool::Spawn(piece);
    LoadEmptyScene();
    EXPECT_FALSE(old);
    EXPECT_TRUE(ObjectPool::Spawn(piece).IsActive());
}

}  // namespace
