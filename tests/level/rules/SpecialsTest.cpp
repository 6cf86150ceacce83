/*
 * Checks which pieces the specials clear, what they score and when it happens. SpecialsTest runs
 * through the Blasts table: Mixed fills a board without pairs, one tap sets off the pieces put
 * into it, and score and remaining pieces are compared once all is at rest. BlastTest looks into a
 * blast while it runs, so it moves time on in small steps and checks cells between them. No new
 * pieces come in from above, which is why the remaining ones can be counted.
 */
#include "game/items/base/SpecialItem.h"
#include "tests/level/Board.h"

using namespace game;

namespace {

/// Nine columns and rows in which no two neighbours match, with the given pieces. No cube is purple.
std::string Mixed(const std::map<std::pair<int, int>, std::string>& pieces)
{
    std::string rows;
    // The first line of the text is the top row, so y runs downwards.
    for (int y = 8; y >= 0; --y) {
        for (int x = 0; x < 9; ++x) {
            auto piece = pieces.find({x, y});
            // Even rows alternate 1 and 3, odd rows 2 and 4, so neighbours differ in both
            // directions. For example (0, 0) gives 1, (1, 0) gives 3 and (0, 1) gives 4. A 5 never
            // comes from the formula, so a ball's targets are just those that a case puts in.
            rows += (piece != pieces.end() ? piece->second : std::to_string((x + y) % 2 * 2 + y % 2 + 1)) + " ";
        }
        rows += "\n";
    }
    return rows;
}

const std::string Lying = "81", Standing = "82", Bomb = "83", PurpleBall = "88";

struct Blast {
    const char* name;
    std::map<std::pair<int, int>, std::string> pieces;
    int tapX, tapY;
    int score, left;  // pieces
};

struct SpecialsTest : tests::Board, testing::WithParamInterface<Blast> {};

TEST_P(SpecialsTest, HitsItsCellsAndScoresThem)
{
    const Blast& blast = GetParam();
    Play(Mixed(blast.pieces));
    ASSERT_EQ(CountItems(), 81);
    Tap(blast.tapX, blast.tapY);
    Rest();
    EXPECT_EQ(Score(), blast.score);
    EXPECT_EQ(CountItems(), blast.left);
    // A blast costs one move of the 90, however many specials it sets off.
    EXPECT_EQ(Level().MovesLeft(), 89);
    int counted = 0;
    for (int count : Level().ItemCounts)
        counted += count;
    EXPECT_EQ(counted, blast.left) << "pieces are counted as long as they are there";
}

// A score is the specials' own points plus 10 for each other piece hit. A lying rocket clears its
// row of 9: 250 + 8 * 10, and 72 stay. Two bombs clear 7 by 7 cells, 47 of them ordinary: 470. A
// rocket with a bomb clears three rows and three columns, 27 + 27 - 9 = 45 cells, or 39 at the
// edge, where one column is missing. Two balls clear all; a bomb among the others earns neither
// its own points nor 10, hence 780 instead of 790.
const Blast Blasts[] = {
    {"LyingRocket", {{{4, 4}, Lying}}, 4, 4, 250 + 80, 72},
    {"StandingRocketInTheCorner", {{{0, 0}, Standing}}, 0, 0, 250 + 80, 72},
    {"Bomb", {{{4, 4}, Bomb}}, 4, 4, 500 + 80, 72},
    {"BombInTheCorner", {{{8, 8}, Bomb}}, 8, 8, 500 + 30, 77},
    {"BombSetsOffABombAcross", {{{4, 8}, Bomb}, {{5, 7}, Bomb}}, 4, 8, 500 + 40 + 500 + 50, 81 - 11},
    {"RocketSetsOffARocket", {{{4, 4}, Lying}, {{7, 4}, Standing}}, 4, 4, 250 + 70 + 250 + 80, 81 - 17},
    {"BallWithoutTargets", {{{4, 4}, PurpleBall}}, 4, 4, 1000, 80},
    {"Ball", {{{4, 4}, PurpleBall}, {{0, 0}, "5"}, {{8, 2}, "5"}, {{3, 8}, "5"}}, 4, 4, 1000 + 30, 77},

    {"TwoRockets", {{{4, 4}, Lying}, {{5, 4}, Lying}}, 4, 4, 500 + 500 + 150, 81 - 17},
    {"TwoRocketsInTheCorner", {{{0, 0}, Lying}, {{0, 1}, Standing}}, 0, 0, 500 + 500 + 150, 81 - 17},
    {"RocketAndBomb", {{{4, 4}, Lying}, {{4, 5}, Bomb}}, 4, 4, 750 + 750 + 430, 81 - 45},
    {"RocketAndBombAtTheEdge", {{{0, 4}, Lying}, {{0, 5}, Bomb}}, 0, 4, 750 + 750 + 370, 81 - 39},
    {"TwoBombs", {{{4, 4}, Bomb}, {{4, 3}, Bomb}}, 4, 4, 1000 + 1000 + 470, 81 - 49},
    {"TwoBombsInTheCorner", {{{8, 0}, Bomb}, {{8, 1}, Bomb}}, 8, 0, 1000 + 1000 + 140, 81 - 16},
    {"BallAndRocketWithoutTargets", {{{4, 4}, PurpleBall}, {{5, 4}, Lying}}, 4, 4, 1250 + 1250 + 1250 + 2 * 1250, 79},
    {"BallAndBomb",
     {{{4, 4}, PurpleBall}, {{5, 4}, Bomb}, {{0, 0}, "5"}},
     4,
     4,
     1500 + 1500 + 1500 + 2 * 1500 + 500 + 30,
     81 - 2 - 4},
    {"TwoBalls", {{{4, 4}, PurpleBall}, {{5, 4}, PurpleBall}}, 4, 4, 8000 + 2000 + 790, 0},
    {"TwoBallsPutOutOthers", {{{4, 4}, PurpleBall}, {{5, 4}, PurpleBall}, {{0, 8}, Bomb}}, 4, 4, 10000 + 780, 0},
    {"ThreeKinds", {{{4, 4}, Lying}, {{5, 4}, Bomb}, {{6, 4}, PurpleBall}}, 4, 4, 1500 + 1750 + 1500 + 2 * 1750, 78},
};

INSTANTIATE_TEST_SUITE_P(All, SpecialsTest, testing::ValuesIn(Blasts),
                         [](const auto& blast) { return std::string(blast.param.name); });

struct BlastTest : tests::Board {};

TEST_F(BlastTest, ARocketHitsOneCellFurtherEverySevenHundredths)
{
    Play("81 1 2 1 2 1 2 1 2");
    Tap(0, 0);
    double start = engine::Clock::Time();
    for (int distance = 1; distance < 9; ++distance) {
        ASSERT_TRUE(RunUntil([&] { return !At(distance, 0).HasItem(); }, 1));
        // The fifth cell, for example, is due at 0.056 + 4 * 0.07 = 0.336 seconds. The tolerance
        // is needed because time moves in whole steps.
        EXPECT_NEAR(engine::Clock::Time() - start, 0.056 + 0.07 * (distance - 1), 1.5 * Step) << distance;
    }
    // The rocket has just reached the last cell, and the one at 5, though long empty, must still
    // keep falling items out until the rocket is done.
    EXPECT_FALSE(At(5, 0).CanItemsFallInside());
    Seconds(0.09);
    EXPECT_TRUE(At(5, 0).CanItemsFallInside());
    EXPECT_EQ(Score(), 330);
}

TEST_F(BlastTest, ABallsSpecialsFireFromTheTopRowDown)
{
    // The two cubes 5 are the ball's targets, at (0, 4) and (4, 2). Paired with the bomb 83, the
    // ball turns both into bombs.
    Play("5 1 2 1 2\n1 2 1 2 1\n2 1 2 1 5\n1 2 1 2 1\n88 83 2 1 2");
    Tap(0, 0);
    ASSERT_TRUE(RunUntil([] { return TypeAt(4, 2) == ItemType::Bomb; }));
    // The left one sinks into the cell that the ball has left, and is still the higher one.
    ASSERT_TRUE(RunUntil([] { return TypeAt(0, 3) == ItemType::Bomb; }));
    ASSERT_TRUE(RunUntil([] { return TypeAt(0, 3) != ItemType::Bomb; }));
    // The bomb in row 3 is gone while the one in row 2 still waits, which proves the order.
    EXPECT_EQ(TypeAt(4, 2), ItemType::Bomb);
    Rest();
    EXPECT_EQ(Level().ItemCounts[int(ItemType::Bomb)], 0);
}

TEST_F(BlastTest, ABallsRaysTurnTheCubesThatTheyWereSentTo)
{
    for (double slides : {0.35, 0.45, 0.55}) {  // before the ray sets off, and on its way
        Play("1 2 41\n2 1 5\n1 2 1\n2 1 2\n88 83 3", "goal duckgoal 9\n");
        Tap(0, 0);
        Seconds(slides);
        // With (2, 2) emptied, the cube 5 sinks into it and the duck above takes the cube's old
        // cell. The ray must follow the cube; one that kept to the cell would turn the duck.
        Level().CurrentGrid->ExplodeCell(&At(2, 2));
        ASSERT_TRUE(RunUntil([] { return TypeAt(2, 2) == ItemType::Bomb; }, 3)) << slides;
        EXPECT_EQ(TypeAt(2, 3), ItemType::Duck);
        Rest();
        EXPECT_EQ(Level().ItemCounts[int(ItemType::Duck)], 1);
        EXPECT_EQ(Level().Goals[0].Count, 9);
    }
}

TEST_F(BlastTest, ASpecialThatLeavesBeforeItFiresHoldsNothing)
{
    Play("1 2 1\n2 83 2\n1 2 1");
    auto& bomb = dynamic_cast<SpecialItem&>(*At(1, 1).CurrentItem());
    // The bomb would fire after 0.3 seconds but is removed after three frames. The waiting routine
    // keeps the board from rest, so it has to let go when its bomb leaves, or Rest would never be
    // reached.
    Level().Attempt->StartRoutine(bomb.StartAutoExplode(Tween::After(0.3f, {})));
    Frames(3);
    EXPECT_FALSE(IsAtRest());
    bomb.RemoveSelf();
    Rest();
    EXPECT_EQ(CountItems(), 8);
    EXPECT_EQ(Score(), 0);
}

TEST_F(BlastTest, ARetryEndsABlastAndGivesNothingToTheNewBoard)
{
    Play(Mixed({{{4, 4}, PurpleBall}, {{5, 4}, PurpleBall}}));
    Tap(4, 4);
    Seconds(1);
    // The source is taken away, so the retry has to bring back the same board without it.
    LevelLoader::Given = std::nullopt;
    game::LevelBuilder::Instance().RetryLevel();
    ASSERT_TRUE(RunUntil([] { return CountItems() == 81; }, 20));
    game::HintManager::Instance().DisableHints();
    Rest();
    EXPECT_EQ(CountItems(), 81);
    // The second tap clears everything, which shows that the new balls are unspent and that
    // nothing of the old blast holds them up.
    Tap(4, 4);
    Rest();
    EXPECT_EQ(CountItems(), 0);
}

}  // namespace
