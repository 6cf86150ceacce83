/*
 * Plays whole levels by a fixed rule and requires that one seed gives one game, with or without a
 * screen and whatever was played before. Open loads a scene, PlayThrough plays the parameter's
 * level on it and returns the state as text before each move and at the end, and ExpectSame
 * compares two such records. A scene must be open before PlayThrough, which can then be called
 * again on the same board.
 */
#include <nlohmann/json.hpp>

#include "game/board/falls/FallManager.h"
#include "game/core/Inspection.h"
#include "game/items/base/Item.h"
#include "game/playscreen/effects/ParticlePool.h"
#include "tests/level/PlayScene.h"

using namespace game;

namespace {

struct SameGameTest : tests::PlayScene, testing::WithParamInterface<const char*> {
    SameGameTest()
    {
        SceneManager::Register("Bare", [] { AddLevelRules(Object::Create("Board")); });
        Seconds(1);  // the program's own start is over
    }

    static void Open(const std::string& scene)
    {
        // The number is 0 while the scene loads and runs its first two frames, and 3 only
        // afterwards, so both kinds of scene enter PlayThrough with the same one.
        LevelBuilder::CurrentLevelNo = 0;  // until it is told
        SceneManager::Load(scene);
        Frames(2);
        LevelBuilder::CurrentLevelNo = 3;
    }

    bool tellsTimes = false;  ///< of the moves: a screen has some more frames

    /// What stands on the board before each move, and at last how the game has ended.
    std::vector<std::string> PlayThrough(unsigned seed)
    {
        LevelLoader::Given = ParseLevelSource(GetParam(), "test");
        Random::Seed(seed);
        LevelBuilder::Instance().PlayGivenLevel();
        Frames(3);
        // A turn needs all of these at once: a special may still act while nothing falls, and a
        // snapshot taken then would depend on the moment.
        auto isTurn = [] {
            return !Level().IsLost() && CanBeTapped() && FallManager::IsAtRest() &&
                   !Level().JellyItemManager.AreThereSpecialItemsInAction();
        };
        const int start = Clock::Frame();
        std::vector<std::string> game;
        auto isOffered = [] { return OpenDialog() == "EgoDialog"; };
        // The loop also ends when neither a turn, an offer nor an end comes within the limit, so a
        // stuck game yields a short record instead of hanging.
        while (RunUntil([&] { return Level().IsOver() || isTurn() || isOffered(); }, 30) && !Level().IsOver()) {
            // Extra moves are refused, so a game that runs out of moves goes on to its end.
            if (isOffered()) Level().LostLevelWithoutExtraMoves();
            Seconds(1);  // shuffles a board without a pair
            // The second that has just passed may have ended the level or set the board moving, so
            // the state is checked again before it is recorded.
            if (Level().IsOver() || !isTurn()) continue;
            game.push_back(Inspection::Tell("board").dump() + Inspection::Tell("level").dump());
            if (tellsTimes) game.back() += " after " + std::to_string(Clock::Frame() - start) + " frames";
            std::vector<MatchGroup> groups;
            Level().CurrentGrid->PopulateAllMatchesIntoList(groups);
            // Leaves only what a tap would set off: groups large enough to explode, and specials,
            // which need no partner.
            std::erase_if(groups, [](const MatchGroup& group) {
                Item* item = group.ClickedCell->CurrentItem();
                return !item || (!group.CanMatchExplode && !item->IsSpecialItem());
            });
            if (groups.empty()) break;
            // The choice depends on the move's number alone and draws nothing from Random, which
            // would shift the game's own draws. The snapshot is already pushed, so with five
            // groups the first move takes index 7 % 5 = 2 and the second 14 % 5 = 4.
            Level().CurrentGrid->UserPerfomedTouchOnCell(groups[game.size() * 7 % groups.size()].ClickedCell);
            Frames();
        }
        game.push_back(Inspection::Tell("level").dump());
        return game;
    }

    static void ExpectSame(const std::vector<std::string>& one, const std::vector<std::string>& other, unsigned seed)
    {
        // Two records of games that ended at once would agree without proving anything.
        ASSERT_GT(one.size(), 2u);
        for (std::size_t move = 0; move < std::min(one.size(), other.size()); ++move)
            ASSERT_EQ(one[move], other[move]) << "before move " << move + 1 << " of game " << seed;
        // The lengths come last, so that a difference is first reported at the move where it
        // began.
        EXPECT_EQ(one.size(), other.size());
    }
};

TEST_P(SameGameTest, WithAndWithoutAScreen)
{
    for (unsigned seed = 1; seed <= 5; ++seed) {
        Open("GamePlayScene");
        std::vector<std::string> seen = PlayThrough(seed);
        ParticlePool::ShowsEffects = false;
        Open("Bare");
        ExpectSame(seen, PlayThrough(seed), seed);
        // A failed ASSERT inside ExpectSame leaves only that function, so the effects are switched
        // on again even then.
        ParticlePool::ShowsEffects = true;
    }
}

TEST_P(SameGameTest, WhateverWasPlayedBefore)
{
    // Both rounds run in the bare scene, so even the frames must agree. They are counted from the
    // start of each game, which keeps the clock's earlier run out of the text.
    tellsTimes = true;
    std::vector<std::vector<std::string>> games;
    for (unsigned seed = 1; seed <= 5; ++seed) {
        Open("Bare");
        games.push_back(PlayThrough(seed));
    }
    for (unsigned seed = 1; seed <= 5; ++seed)  // now one after the other on the same board
        ExpectSame(games[seed - 1], PlayThrough(seed), seed);
}

INSTANTIATE_TEST_SUITE_P(
    Levels, SameGameTest,
    testing::Values("name Won\nmoves 20\ngoal yellowcubegoal 30\ngoal duckgoal 2\nstars 1000 20000 60000\n"
                    "group 1 : 1*2 2*2 3*2 41*1\nboard\n21 41 21 21 41 21\n21 21 21 21 21 21\n21 81 83 21 21 21\n"
                    "21 21 84 21 21 21\n21+ 21+ 21 21 21 21\n",
                    "name Lost\nmoves 6\ngoal redcubegoal 99\nstars 1 2 3\ngroup 1 : 1*1 2*1 3*1 4*1\n"
                    "board\n21 21 21 21 21\n21 21 21 21 21\n21 21 21 21 21\n21 21 21 21 21\n"),
    [](const auto& level) { return std::string(level.index == 0 ? "Won" : "Lost"); });

}  // namespace
