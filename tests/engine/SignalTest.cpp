/*
 * Checks how signals and audiences pass a call on to their listeners: in the order of joining,
 * past a listener that throws, and no longer to one that has gone. A listener leaves with its
 * component or with the Listening handle it was given.
 */
#include "engine/core/Signal.h"
#include "tests/Engine.h"
#include "tests/engine/Trace.h"

using namespace engine;

namespace {

struct Panel : Component {
    void MovesLeft(int moves) { Note("panel " + std::to_string(moves)); }
};

struct SignalTest : tests::Engine {
    SignalTest() { trace.clear(); }
};

TEST_F(SignalTest, TellsAllInTheirOrderForAsLongAsTheyListen)
{
    Signal<int> moves;
    auto& panel = Make<Panel>();
    moves.Listen([](int) { throw std::runtime_error("a fault of one"); });
    moves.Listen(panel, &Panel::MovesLeft);
    Listening sound = moves.ListenFor([](int) { Note("sound"); });
    moves.Listen([&](int left) {
        Note("event");
        // Added during the call, so it is first heard in the next one. That call passes 2, so no
        // further latecomer joins.
        if (left == 3) moves.Listen([](int) { Note("latecomer"); });
    });
    moves(3);
    EXPECT_EQ(TakeTrace(), "panel 3|sound|event|");

    sound = nullptr;
    panel.GetObject().DestroyNow();
    moves(2);
    EXPECT_EQ(TakeTrace(), "event|latecomer|");
    EXPECT_EQ(TakeErrors().size(), 2u);
}

TEST_F(SignalTest, KeepsNoneWhoHasGoneThoughNothingHappens)
{
    Signal<> seldom;
    auto held = std::make_shared<int>();
    // Each handle goes at the end of its round. Without tidying up while others join, the captured
    // copies would bring the count to 1001.
    for (int scene = 0; scene < 1000; ++scene)
        Listening visit = seldom.ListenFor([held] {});
    EXPECT_LT(held.use_count(), 50);
}

struct IGuest {
    virtual ~IGuest() = default;
    virtual void LevelWon(int) {}
    virtual void LevelLost() {}
};

TEST_F(SignalTest, AnAudienceHearsWhatItCaresFor)
{
    struct Chest : IGuest {
        void LevelWon(int stars) override { Note("chest " + std::to_string(stars)); }
    } chest;
    struct League : IGuest {
        void LevelWon(int) override { throw std::runtime_error("a fault of one"); }
        void LevelLost() override { Note("league"); }
    } league;
    Audience<IGuest> guests;
    guests.Add(league);
    guests.Add(chest);
    // Added twice, but told once.
    guests.Add(chest);
    guests.Tell(&IGuest::LevelWon, 3);
    guests.Tell(&IGuest::LevelLost);
    EXPECT_EQ(TakeTrace(), "chest 3|league|");
    EXPECT_EQ(TakeErrors().size(), 1u);
}

}  // namespace
