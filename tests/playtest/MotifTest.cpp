/*
 * Checks how a motif, a small drawn pattern whose letters stand for roles, is read from text,
 * grown and mirrored, and how it becomes a level. Parse puts a fixed pair of roles before each
 * picture, and Draw turns rows back into a string that can be compared. The later tests pair a
 * motif with pieces in a Cast, pass it to LayOut or Tune, and look at the goals and at the level
 * made from the draft.
 */
#include <gmock/gmock.h>

#include "tools/levels/compose/Gravity.h"
#include "tools/levels/compose/Layout.h"
#include "tools/levels/compose/Tuning.h"
#include "tools/playtest/AutoPlayer.h"

namespace {

using compose::Cast;
using compose::FindPiece;
using compose::Motif;

// Both roles may be played by several pieces, and the mark on T makes it the one that is
// collected. `rest` goes between the roles and the picture, so a test can add lines such as a
// drop.
Motif Parse(const std::string& picture, const std::string& rest = "at bottom\n")
{
    return compose::ParseMotifs(
        "motif  Shop\nidea   Open the {C}, take the {T}.\nC  crate can-toss magic-hat\n"
        "T! watermelon bubble\n" +
            rest + picture,
        "shop.txt")[0];
}

std::string Draw(const std::vector<Motif::Row>& picture)
{
    std::string text;
    for (const Motif::Row& row : picture) {
        for (const Motif::Mark& mark : row)
            text += mark.Covers + mark.Base;
        text += "/";
    }
    return text;
}

TEST(Motif, GrowsAndTurnsRound)
{
    // The stars mark the column and the row that repeat: at size 0 both vanish and leave `Co`, at
    // size 2 the T column and the lower row each come twice.
    const Motif motif = Parse("    *\n  C T o\n  C T C *\n");
    EXPECT_EQ(Draw(motif.Sized(0)), "Co/");
    EXPECT_EQ(Draw(motif.Sized(2)), "CTTo/CTTC/CTTC/");
    EXPECT_EQ(Draw(motif.Turned(motif.Sized(1))), "oTC/CTC/");
}

TEST(Motif, IsTheSameDrawingWhoeverPlaysAndOnEitherSide)
{
    // Mirrored, `C T _` reads `_ T C`, and with the roles exchanged `_ C T`. That `_` and `o`
    // differ doesn't make it another drawing.
    EXPECT_EQ(Parse("  C T _\n").Drawing, Parse("  o C T\n").Drawing);
    EXPECT_EQ(Parse("  C T T\n").Drawing, Parse("  T C C\n").Drawing);
    EXPECT_NE(Parse("  C T\n").Drawing, Parse("  C C\n").Drawing);
}

TEST(Motif, KeepsLargePiecesOnTheirLeftCellWhenTurned)
{
    Motif motif = Parse("  T = =\n  T C =\n");
    motif.Roles[0].Players = {FindPiece("can-toss")};
    // A plain mirror would give `=CT` below. The can toss covers two by two cells and is named by
    // its left one, so its letter moves back to the left.
    EXPECT_EQ(Draw(motif.Turned(motif.Sized(1))), "==T/C=T/");
}

TEST(Motif, FaultsNameTheirLine)
{
    // The first pair is spelled out to give the list its type. The last picture shows that one
    // uncountable player is enough: T could also be a watermelon.
    for (auto [picture, fault] : {std::pair{"  C X\n", "nobody plays 'X'"},
                                  {"  C T\n  C\n", "a row of another length"},
                                  {"at nowhere\n  C T\n", "no place is called"},
                                  {"  ?\n", "no cell is '?'"},
                                  {"drop T 20 <3\n  C T\n", "no level can tell how many of 'bubble'"}}) {
        try {
            Parse(picture);
            ADD_FAILURE() << picture;
        } catch (const std::runtime_error& error) {
            EXPECT_THAT(error.what(), testing::AllOf(testing::StartsWith("shop.txt:"), testing::HasSubstr(fault)));
        }
    }
}

TEST(Layout, AsksForAllThatStandsThereAndLeavesHolesBelowWhatStays)
{
    playtest::AutoPlayer player;  // registers the pieces
    const Motif motif = Parse("  C _ _ _ C\n  o T T T o\n");
    const Cast cast{&motif, {FindPiece("magic-hat"), FindPiece("watermelon")}};
    EXPECT_EQ(cast.Name(), "Shop: magic hats, watermelons");
    EXPECT_EQ(cast.Idea(), "Open the magic hats, take the watermelons.");
    for (unsigned seed = 0; seed < 20; ++seed) {
        compose::Chance chance(seed);
        const compose::Draft draft = compose::LayOut(cast, 301, {}, chance);
        ASSERT_EQ(draft.Goals.size(), 1u);
        // Three T in the picture make a goal of three. C isn't marked, so the hats ask for
        // nothing.
        EXPECT_EQ(draft.Goals[0].Count, 3);
        const game::LevelMetaData level = draft.ToLevel();
        const compose::Gravity gravity(level);
        for (int x = 0; x < level.Width; ++x)
            for (int y = 0; y < level.BoardHeight(); ++y)
                EXPECT_FALSE(gravity.IsSealed(x, y)) << draft.ToSource();
    }
}

TEST(Layout, LetsPiecesFallInLater)
{
    playtest::AutoPlayer player;
    Motif motif = Parse("  T _ .\n  -----\n  C o T\n", "at bottom\ndrop T 20 +6\n");
    motif.MostAtOnce = 3;
    const Cast cast{&motif, {FindPiece("crate"), FindPiece("watermelon")}};
    compose::Chance chance(1);
    const compose::Draft draft = compose::LayOut(cast, 300, {}, chance);
    // One T above the dashes, one below them and six from the drop line.
    EXPECT_EQ(draft.Goals[0].Count, 1 + 1 + 6);
    const game::LevelMetaData level = draft.ToLevel();
    EXPECT_EQ(level.Height, level.BoardHeight() + 2);
    EXPECT_EQ(level.GroupList.back().Conditions.size(), 1u);
    const Motif other = Parse("  C T C\n");
    EXPECT_EQ(compose::LayOut({&other, cast.Players}, 300, {}, chance).Goals[0].Count, 1 + 2) << "no second act";
}

TEST(Tuning, AsksMachinesForWhatTheirBoardGives)
{
    playtest::AutoPlayer player;
    const Motif motif = compose::ParseMotifs("motif Stage\nidea Knock.\nN! magic-hat\n  N _ N _ N\n", "stage.txt")[0];
    const compose::Piece& hat = *FindPiece("magic-hat");
    const auto draft = compose::Tune({&motif, {&hat}}, 301, 1, 1, player);
    ASSERT_TRUE(draft);
    EXPECT_GT(draft->Goals[0].Count, hat.Worth[0]);
}

TEST(Layout, EveryMotifWorksWithAllItsPieces)
{
    playtest::AutoPlayer player;
    for (const Motif& motif : compose::ReadMotifs(LEVEL_SOURCES "/../motifs")) {
        // The longest list of players sets the number of turns, and shorter ones start over: with
        // three and two players the turns are 0/0, 1/1 and 2/0. So each piece appears without
        // trying all six pairs. A role needs at least one player, or the remainder below would
        // divide by zero.
        std::size_t most = 1;
        for (const Motif::Role& role : motif.Roles)
            most = std::max(most, role.Players.size());
        for (std::size_t turn = 0; turn < most; ++turn) {
            Cast cast{&motif, {}};
            for (const Motif::Role& role : motif.Roles)
                cast.Players.push_back(role.Players[turn % role.Players.size()]);
            for (int step : {compose::Hardness::Least, compose::Hardness::Usual, compose::Hardness::Most}) {
                // Made anew with the same seed for each step, so that the three drafts differ by
                // hardness alone.
                compose::Chance chance(unsigned(turn) + 1);
                const compose::Draft draft = compose::LayOut(cast, 1800, {step}, chance);
                EXPECT_NO_THROW(draft.ToLevel()) << draft.ToSource();
                EXPECT_FALSE(draft.Goals.empty()) << draft.ToSource();
                for (const compose::DraftGoal& goal : draft.Goals)
                    EXPECT_GT(goal.Count, 0) << draft.ToSource();
            }
        }
    }
}

}  // namespace
