/*
 * Checks the pieces that send out others: balloon generators, fish, soap, hats and bird houses. A
 * hit makes such a piece launch something, which reaches its cell or goal only after a flight, so
 * the tests strike a cell, let some time pass and then count. Goals limit what comes out, and
 * cells reserved for a balloon can change before it lands. Several tests therefore interfere
 * during the flight, with a tap, a new Play or a recycled animator.
 */
#include "game/shell/pools/ObjectPool.h"
#include "tests/level/Board.h"

using namespace game;

namespace {

struct EmittersTest : tests::Board {
    // ItemCounts already includes a balloon that is still in flight, so this can be higher than
    // the number of cells holding one.
    static int Balloons() { return Level().ItemCounts[int(ItemType::Balloon)]; }
    static int Bubbles()
    {
        const auto& cells = Level().CurrentGrid->WalkOnExistings();
        return int(std::ranges::count_if(cells, [](const Cell* cell) { return cell->HasBubble; }));
    }
    static void Hit(int x, int y) { Level().CurrentGrid->ExplodeCell(&At(x, y)); }
};

TEST_F(EmittersTest, AGeneratorThrowsWhatItsGoalNeeds)
{
    Play("74 1 2\n3 4 1\n2 1 3", "goal balloongoal 2\n");
    Hit(0, 2);
    Hit(0, 2);
    Rest();
    EXPECT_EQ(Balloons(), 1) << "one for a frame's hits";
    Hit(0, 2);
    Rest();
    EXPECT_EQ(Balloons(), 2);
    Hit(0, 2);
    Rest();
    EXPECT_EQ(Balloons(), 2) << "enough of them are there";
    EXPECT_EQ(TypeAt(0, 2), ItemType::BalloonGenerator);
    EXPECT_EQ(CountItems(), 9) << "each takes the place of a cube";
    EXPECT_EQ(At(0, 2).CurrentItem()->GetFireworksPriority(), -1);
}

TEST_F(EmittersTest, ARetryForgetsWhatIsInTheAir)
{
    Play("74 1 2\n3 4 1\n2 1 3", "goal balloongoal 2\n");
    Hit(0, 2);
    Seconds(0.3);
    EXPECT_EQ(Balloons(), 1) << "on its way";
    Play("74 1 2\n3 4 1\n2 1 3", "goal balloongoal 2\n");
    Rest();
    EXPECT_EQ(Balloons(), 0);
    for (Cell* cell : Level().CurrentGrid->WalkOnExistings())
        EXPECT_NE(cell->CurrentItem()->GetItemType(), ItemType::Balloon);
}

TEST_F(EmittersTest, ABalloonLeavesASpecialThatWasMadeInItsCell)
{
    for (bool cutShort : {false, true}) {
        Play("74 . 1 1 1 1 1", "goal balloongoal 1\n");
        // The pool finds flying balloons by this template, so it is taken from the generator's
        // kind to count or recycle them.
        const Template& flight = *At(0, 0).CurrentItem()->Kind->Resources.Animators[0];
        Hit(0, 0);
        Frames(3);
        const auto& cells = Level().CurrentGrid->WalkOnExistings();
        auto reserved = std::ranges::find_if(cells, &Cell::ReservedForGeneratorItem);
        ASSERT_NE(reserved, cells.end());
        // The five cubes merge into a rocket on the very cell the balloon was to take, so the
        // balloon has to find another one.
        Tap((*reserved)->X, 0);
        // Ending the animation early must give the same result as letting it run: the balloon
        // still lands and the rocket stays.
        if (cutShort) ObjectPool::RecycleAll(flight);
        Rest();
        EXPECT_EQ(TypeAt((*reserved)->X, 0), ItemType::Rocket);
        EXPECT_EQ(Balloons(), 1);
        // The generator, the rocket and the balloon; the five cubes are gone.
        EXPECT_EQ(CountItems(), 3) << "it lands in one of the gaps";
    }
}

TEST_F(EmittersTest, NoBalloonIsThrownAtADuckThatHasJustFallen)
{
    Play("41 . 41\n1 74 1\n65 65 65", "goal balloongoal 2\ngoal duckgoal 9\n");
    Hit(1, 1);
    Frames(3);
    // The generator stands between two cubes, and one of them is now reserved. Breaking the other
    // lets the duck above it drop to row 1, right beside the generator.
    int other = At(0, 1).ReservedForGeneratorItem() ? 2 : 0;
    Hit(other, 1);
    Frames(2);
    ASSERT_EQ(TypeAt(other, 1), ItemType::Duck);
    // With one cube reserved and the other broken, this throw must not pick the fallen duck, so
    // both ducks have to survive.
    Hit(1, 1);
    Rest();
    EXPECT_EQ(Level().ItemCounts[int(ItemType::Duck)], 2);
    EXPECT_EQ(Level().GetGoalFromItemType(ItemType::Duck)->Count, 9);
}

TEST_F(EmittersTest, EachBalloonSetsOffLikeTheFirstHoweverTheLastOneEnded)
{
    std::vector<bool> first;
    for (int attempt = 0; attempt < 12; ++attempt) {  // more than the pool holds
        Play("74 1 2\n3 4 1\n2 1 3", "goal balloongoal 2\n");
        const Template& flight = *At(0, 2).CurrentItem()->Kind->Resources.Animators[0];
        Hit(0, 2);
        ASSERT_TRUE(RunUntil([&] { return ObjectPool::CountSpawned(flight) == 1; }, 1));
        std::vector<bool> shown;
        for (SpriteRenderer* part : ObjectPool::GetSpawned(flight)[0]->GetAll<SpriteRenderer>()) {
            // Parts that are switched off are compared by their flag alone; rotation and scale
            // matter just for those that show.
            shown.push_back(part->IsEnabled());
            if (!part->IsEnabled()) continue;
            EXPECT_EQ(part->GetObject().Rotation(), 0) << attempt;
            EXPECT_EQ(part->GetObject().LocalScale(), One) << attempt;
        }
        if (attempt == 0) first = shown;
        EXPECT_EQ(shown, first) << attempt;
        // Even attempts stop at 0.4 seconds with the balloon still flying, so the next Play has to
        // take it back. Odd ones wait 3 seconds and let it land. The next flight must look the
        // same after either ending.
        Seconds(attempt % 2 == 0 ? 0.4 : 3);
        EXPECT_EQ(ObjectPool::CountSpawned(flight), attempt % 2 == 0 ? 1 : 0);
    }
}

TEST_F(EmittersTest, FishBlowAsManyBubblesAsTheGoalNeeds)
{
    Play("93 1 2\n3 4 94\n2 1 3", "goal bubblegoal 3\n");
    Hit(0, 2);
    Hit(2, 1);
    Rest();
    Seconds(1);
    EXPECT_EQ(Bubbles(), 2);
    // Two bubbles are there and three more hits follow, but the goal of 3 stops the count at 3
    // instead of 5.
    for (int i = 0; i < 3; ++i, Seconds(2))
        Hit(0, 2);
    EXPECT_EQ(Bubbles(), 3);
    EXPECT_EQ(At(0, 2).CurrentItem()->GetFireworksPriority(), -1);
    EXPECT_EQ(Score(), 0);
}

TEST_F(EmittersTest, SoapPaysOnceForWhateverHitsIt)
{
    using Blow = void (*)();
    // The lambdas capture nothing and so convert to plain function pointers, which gives the list
    // a single element type. They are a group beside the soap, one hit, two hits in one frame, and
    // a blaster.
    for (Blow blow : {Blow([] { Tap(0, 1); }), Blow([] { Hit(1, 1); }), Blow([] {
                          Hit(1, 1);
                          Hit(1, 1);
                      }),
                      Blow([] { At(1, 1).CurrentItem()->ExplodeByBlasterItem(); })}) {
        Play("1 2 3\n1 76 4\n1 3 2", "goal soapgoal 1\n");
        const int score = Score();
        blow();
        // Rounding down to hundreds drops what the cubes pay: 530 for the tapped group of three
        // becomes 500.
        EXPECT_EQ((Score() - score) / 100 * 100, 500);
        Frames(2);
        EXPECT_EQ(Level().GetGoalFromItemType(ItemType::Soap)->Count, 0);
        EXPECT_FALSE(Level().IsWon()) << "its bubbles are left";
        Seconds(2);
        EXPECT_EQ(Level().GetGoalFromItemType(ItemType::Bubble)->Count, 9);
        EXPECT_EQ(Bubbles(), 9);
    }
}

TEST_F(EmittersTest, BubblesOfSoapTakeNoneFromTheFish)
{
    Play("93 1 2\n3 4 1\n2 1 76", "goal bubblegoal 2\ngoal soapgoal 1\n");
    Hit(2, 0);
    Seconds(2);
    // In the corner the soap bubbles four cells, its own and the three around it, against nine
    // from the middle of a 3 by 3 board. The fish still owe their full two.
    EXPECT_EQ(Bubbles(), 4);
    EXPECT_EQ(Level().LeftBubbleCount(), 2);
}

TEST_F(EmittersTest, HatsAndBirdHousesPayOnlyForWhatComesOut)
{
    for (auto [tile, goal] : {std::pair{"103", "carrotgoal"}, {"54", "birdgoal"}}) {
        // No duck is on the board, so this second goal stays open and the level is not completed
        // by the last carrot or bird.
        Play("1 " + std::string(tile) + " 2\n1 1 4\n2 3 3", "goal " + std::string(goal) + " 2\ngoal duckgoal 1\n");
        const int score = Score();
        Tap(0, 1);
        EXPECT_EQ(Score() - score, 500 + 30) << "two cubes touch it";
        Seconds(4);
        EXPECT_EQ(Level().GetGoalFromItemType(ItemType::Duck)->Count, 1);
        Hit(1, 2);
        Seconds(4);
        // The level has just one of these two goals, so a goal it lacks has to count as completed
        // too.
        EXPECT_TRUE(Level().IsGoalCompleted(ItemType::Carrot) && Level().IsGoalCompleted(ItemType::Bird));
        Hit(1, 2);
        Rest();
        EXPECT_EQ(Score() - score, 2 * 500 + 30);
        // The names are character pointers, so one side is made a string to compare the text and
        // not the addresses.
        EXPECT_EQ(At(1, 2).HasItem(), std::string(goal) == "carrotgoal") << "houses leave with the last bird";
    }
}

TEST_F(EmittersTest, HiddenBirdHousesLeaveWithTheOthers)
{
    // Three houses: one open, one in a cage and one behind a wall. The single bird of the open one
    // meets the goal, and that has to remove all three while the cage and the wall stay.
    Play("54 1 3 54{frame=1}\n1 1 2 3\n54{wall=a,capacity=9,matchtype=3} 3 3 2", "goal birdgoal 1\ngoal duckgoal 1\n");
    Tap(0, 1);
    Rest();
    EXPECT_EQ(Level().ItemCounts[int(ItemType::BirdHouse)], 0);
    EXPECT_EQ(TypeAt(3, 2), ItemType::Cage);
    Hit(3, 2);
    EXPECT_EQ(TypeAt(3, 2), ItemType::None) << "it was empty";
    EXPECT_EQ(TypeAt(0, 0), ItemType::Wall);
}

}  // namespace
