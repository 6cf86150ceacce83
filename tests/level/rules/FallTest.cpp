/*
 * Checks how pieces fall and how columns are refilled. Play sets up a board that stays as written
 * until something leaves or FallManager::StartRunning is called, so tests that begin with gaps
 * start the falls themselves. PlayWithRefill does this too, and adds groups from which new pieces
 * are drawn. Column turns the settled board into numbers that can be compared with the level text.
 * In that text 9 is an empty cell and a dot is a hole, which holds no piece.
 */
#include "tests/level/Board.h"

using namespace game;

namespace {

struct FallTest : tests::Board {
    /// Of a column from the bottom up, 0 for an empty cell.
    static std::vector<int> Column(int x)
    {
        std::vector<int> tiles;
        // Relies on the cube types following one another in ItemType: SolidColor1 becomes 1,
        // SolidColor3 becomes 3.
        for (int y = 0; y < Level().CurrentGrid->Height; ++y)
            tiles.push_back(TypeAt(x, y) == ItemType::None ? 0 : int(TypeAt(x, y)) - int(ItemType::SolidColor1) + 1);
        return tiles;
    }
    void PlayWithRefill(const std::string& groups, const std::string& rows)
    {
        // The header has to come before the groups, and these before the rows. Hints are switched
        // off before the falls start.
        PlaySource("name Test\nmoves 90\ngoal duckgoal 9\nstars 1 2 3\n" + groups + rows);
        HintManager::Instance().DisableHints();
        FallManager::StartRunning();
    }
};

TEST_F(FallTest, PiecesDropStraightDownOverHoles)
{
    Play("1 3\n2 4\n. 5\n9 1\n9 2");
    Seconds(1);
    EXPECT_THAT(Column(0), testing::ElementsAre(0, 0, 0, 2, 1)) << "the set-up stays until something leaves";
    FallManager::StartRunning();
    Rest();
    // The hole at row 2 is passed, not filled: 2 lands on the floor and 1 on top of it.
    EXPECT_THAT(Column(0), testing::ElementsAre(2, 1, 0, 0, 0));
    EXPECT_THAT(Column(1), testing::ElementsAre(2, 1, 5, 4, 3));
    EXPECT_EQ(At(0, 1).CurrentItem()->GetObject().Position().y, At(0, 1).GetFrozenPosition().y);
}

TEST_F(FallTest, NothingFallsIntoAClosedCellOrWhileFallsAreBlocked)
{
    Play("1\n9\n9");
    FallManager::StartRunning();
    // Two holds on the same cell and one on all falls. Each counts for itself and keeps its effect
    // until it is released.
    Hold cell = At(0, 0).RejectFalls(), second = At(0, 0).RejectFalls(), all = FallManager::BlockFalls();
    Seconds(1);
    EXPECT_THAT(Column(0), testing::ElementsAre(0, 0, 1));
    all.Release();
    Seconds(1);
    // The cube stops at row 1, right above the closed cell.
    EXPECT_THAT(Column(0), testing::ElementsAre(0, 1, 0));
    cell.Release();
    Seconds(1);
    EXPECT_THAT(Column(0), testing::ElementsAre(0, 1, 0)) << "somebody else still keeps it closed";
    second.Release();
    Rest();
    EXPECT_THAT(Column(0), testing::ElementsAre(1, 0, 0));
}

TEST_F(FallTest, ARowAboveTheBoardComesFirst)
{
    PlayWithRefill("group 1 : 1*1\n", "refill\n3 . 5\n2 4 .\nboard\n9 9 9\n9 9 9\n9 9 9");
    Rest();
    // The lowest refill row enters first, so 2 lies below 3. A dot is skipped, and when the rows
    // are used up the group supplies its 1s.
    EXPECT_THAT(Column(0), testing::ElementsAre(2, 3, 1));
    EXPECT_THAT(Column(1), testing::ElementsAre(4, 1, 1));
    EXPECT_THAT(Column(2), testing::ElementsAre(5, 1, 1));
}

TEST_F(FallTest, ARefillThatNeverStaysEndsWithTheTurn)
{
    // The group holds only ducks, and these leave from the floor, so the column would never fill
    // up and the turn never end. After a while the refill stops, and the level is lost with moves
    // left.
    PlaySource("name Test\nmoves 90\ngoal crategoal 9\nstars 1 2 3\ngroup 1 : 41*1\nboard\n9\n9");
    FallManager::StartRunning();
    Seconds(3);
    EXPECT_GT(CountItems(), 0);
    Seconds(120);
    EXPECT_EQ(CountItems(), 0);
    EXPECT_TRUE(Level().IsLost());
}

TEST_F(FallTest, NewPiecesComeFromThePanelOrFromTheBoardsEdgeWhereThatIsNearer)
{
    Play("1");
    // A new piece starts at the panel or one unit above the top cell, whichever is lower. The
    // tolerance allows for the way it falls in two frames.
    for (float panel : {1.5f, 9.f}) {
        Object& reference = Object::Create("FallReference");
        reference.SetPosition({0, panel});
        LevelBuilder::Instance().FallReference = reference;
        PlayWithRefill("group 1 : 1*1\n", "board\n1\n2");
        const float top = At(0, 1).GetFrozenPosition().y;
        Level().CurrentGrid->ExplodeCell(&At(0, 1));
        Frames(2);
        EXPECT_NEAR(At(0, 1).CurrentItem()->GetObject().Position().y, std::min(panel, top + 1), 0.3f);
    }
}

TEST_F(FallTest, GroupsFeedTheirColumnsOnly)
{
    // Both groups of column 1 drop the same tile, so the result does not depend on which of them
    // is drawn. Their ratios add up to 0, and still something has to come.
    PlayWithRefill("group 1 columns=0 : 1*1\ngroup 2 columns=1 ratio=0 : 2*1\ngroup 3 columns=1 ratio=0 : 2*1\n",
                   "board\n9 9 9\n9 9 9");
    Rest();
    EXPECT_THAT(Column(0), testing::ElementsAre(1, 1));
    EXPECT_THAT(Column(1), testing::ElementsAre(2, 2)) << "groups that weigh nothing are drawn evenly";
    EXPECT_THAT(Column(2), testing::ElementsAre(0, 0)) << "no group, no refill";
}

TEST_F(FallTest, AnIntervalGroupDropsAfterSoManyExplosions)
{
    PlayWithRefill("group 1 : 1*1 2*1\ngroup 2 interval=3 : 83*1\n", "board\n1 2 1 2 1 2");
    // The row is full, so each explosion brings one new piece. Three explosions pass, and the
    // refill of the fourth is the bomb: none after 3 hits, one after 4 to 7, two after 8.
    for (int hits = 1; hits <= 8; ++hits) {
        // Always another cube, so that the bombs stay.
        for (Cell* cell : Level().CurrentGrid->WalkOnExistings())
            if (IsCube(cell->CurrentItem()->GetItemType())) {
                Level().CurrentGrid->ExplodeCell(cell);
                break;
            }
        Rest();
        EXPECT_EQ(Level().ItemCounts[int(ItemType::Bomb)], hits / 4) << hits;
    }
}

TEST_F(FallTest, APieceThatIsTakenMidFallLeavesNoFallBehind)
{
    Play("1\n9\n9\n9\n9\n9");
    FallManager::StartRunning();
    Frames(6);
    ASSERT_TRUE(FallManager::AreThereFallingItems());
    // The bottom cell already holds the piece while it is still on its way down. Taking it has to
    // end the fall as well, or the board would seem to move forever.
    At(0, 0).CurrentItem()->RemoveSelf();
    EXPECT_FALSE(FallManager::AreThereFallingItems());
}

}  // namespace
