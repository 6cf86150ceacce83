/*
 * Checks the lessons that are told within a level: who gets one, which cells and boosters answer
 * meanwhile, what is lit, and that the board is left in order afterwards. Teach starts a level
 * from its source and then the lesson, if one is due; Touch taps a cell under the lesson's rules
 * and moves the lesson on. TutorialManager exists only while a lesson runs, so the tests ask for
 * it anew instead of keeping it. The boards are small sources written for the case, except in the
 * test that goes through the real levels.
 */
#include <cmath>
#include <cstdio>
#include <fstream>
#include <sstream>

#include "engine/drawing/Camera.h"
#include "engine/drawing/Mask.h"
#include "engine/input/Input.h"
#include "game/board/boosters/BoosterManager.h"
#include "game/board/building/SpecialPlacement.h"
#include "game/core/identity/Constants.h"
#include "game/core/player/LevelHelper.h"
#include "game/core/stores/OnceDataHelper.h"
#include "game/playscreen/panel/top/MorvexTopPanel.h"
#include "game/playscreen/tutorials/LevelTutorials.h"
#include "game/playscreen/tutorials/TutorialManager.h"
#include "game/shell/cameras/CameraHelper.h"
#include "tests/level/PlayScene.h"

using namespace game;

namespace {

struct TutorialTest : tests::PlayScene {
    /// A pair in the middle, where the first lesson has it.
    static constexpr const char* Pair =
        "name Pair\nmoves 20\ngoal redcubegoal 40\nstars 100 200 300\ngroup 1 : 1*1 3*1\n"
        "board\n1 3 1 3 1 3 1\n3 1 3 2 3 1 3\n1 3 1 2 1 3 1\n3 1 3 1 3 1 3\n1 3 1 3 1 3 1\n1 1 1 1 1 3 1\n";

    // Starts the lesson by hand once the level can be played, and gives it one frame to set itself
    // up. Whether a lesson is due depends on the level number and on what the player has, so stock
    // and progress must be set before this call.
    void Teach(const std::string& source, int levelNo)
    {
        Play(source, levelNo);
        TutorialManager::StartIfDue();
        Frames();
    }
    // Null when no lesson is running. A tap can end the lesson, so a result from before it
    // shouldn't be used afterwards.
    static TutorialManager* Run() { return TutorialManager::InstanceOrNull(); }
    static Cell* At(int x, int y) { return Level().CurrentGrid->At(x, y); }
    /// What the board's listener does with a finger on the cell.
    static bool Touch(int x, int y)
    {
        // A refused cell isn't tapped at all: no move is spent and the lesson stays where it is.
        if (Run() && !Run()->CanClick(At(x, y))) return false;
        PlayScene::Tap(x, y);
        // Asked for again, because the tap may have ended the lesson. Next comes after the tap, so
        // that the lesson sees a board on which the move has been made.
        if (Run()) Run()->Next(At(x, y));
        Frames();
        return true;
    }
};

TEST_F(TutorialTest, OnlyTheLitCellsAnswer)
{
    Teach(Pair, 1);
    ASSERT_TRUE(TutorialManager::TutorialActive);
    EXPECT_FALSE(Touch(3, 3)) << "before the words can be read";
    Seconds(0.5);
    EXPECT_FALSE(Touch(0, 0));
    // y counts from the bottom and x from the left. The pair of 2s in the second and third of the
    // six rows is therefore at (3, 4) and (3, 3).
    EXPECT_TRUE(Touch(3, 4));
    EXPECT_EQ(Level().MovesLeft(), 19);
    // This step points at the goals, so no cell answers, not even one that could be played.
    EXPECT_FALSE(Touch(0, 0)) << "the goals come next";
    Seconds(3);
    // Null stands for going on without a cell, as this step asks for none.
    Run()->Next(nullptr);
    Frames(3);
    EXPECT_FALSE(TutorialManager::TutorialActive);
    // The cell refused twice before answers now that the lesson is over.
    EXPECT_TRUE(Touch(0, 0));
}

TEST_F(TutorialTest, ASpecialIsMadeThenFired)
{
    Teach(
        "name Five\nmoves 20\ngoal redcubegoal 40\nstars 100 200 300\ngroup 1 : 1*1 3*1\n"
        "board\n1 3 4 2 4 3 1\n3 1 2 2 3 4 3\n1 3 2 2 1 3 1\n3 1 3 1 3 1 3\n1 3 1 3 1 3 1\n3 1 3 1 3 1 3\n1 3 1 3 1 3 "
        "1\n",
        2);
    Seconds(0.5);
    // The five joined 2s at the top of the board include this cell, and the special piece is made
    // where the tap was.
    ASSERT_TRUE(Touch(3, 4));
    Seconds(3);
    Ref<Item> rocket = At(3, 4)->CurrentItem();
    ASSERT_TRUE(rocket && rocket->IsSpecialItem());
    // The new piece is lifted to the layer of the dialogs, above the darkened board. Its neighbour
    // is refused, so the player can only fire the piece.
    EXPECT_EQ(rocket->GetSorting().LayerId, Layer::Dialogs);
    EXPECT_FALSE(Touch(3, 3));
    EXPECT_TRUE(Touch(3, 4));
    Frames(3);
    EXPECT_FALSE(TutorialManager::TutorialActive);
}

TEST_F(TutorialTest, WhatIsLitAtTheEdgeOfTheScreenStaysLitInAnotherWindow)
{
    Teach(Pair, 1);
    Seconds(0.5);
    // Leads to the step about the goals, whose light lies on the top panel and not on the board.
    ASSERT_TRUE(Touch(3, 4));
    Seconds(3);
    const auto lights = Run()->GetGuide().GetObject().GetAll<Mask>();
    ASSERT_EQ(lights.size(), 1U);
    const Mask* light = lights[0];
    const Object& panel = LevelBuilder::Instance().CurrentTopPanel->GetObject();
    // A corner of the light in world space, worked out anew at each call so that it can be
    // compared before and after the change of window.
    auto corner = [&] { return light->GetObject().WorldPoint({light->area.x, light->area.y}); };
    const Vec3 before = corner(), onPanel = panel.LocalPoint(before);
    engine::Device::SetScreenSize({960, 1280});
    Frames();
    // Makes sure the panel has really moved; otherwise the two checks below would prove nothing.
    EXPECT_GT(std::abs(corner().y - before.y), 0.1f);
    // Seen from the panel, the corner stays where it was, so the light has moved along with the
    // goals.
    EXPECT_NEAR(panel.LocalPoint(corner()).x, onPanel.x, 0.01f);
    EXPECT_NEAR(panel.LocalPoint(corner()).y, onPanel.y, 0.01f);
}

struct OtherBoardTest : TutorialTest, testing::WithParamInterface<int> {};

TEST_P(OtherBoardTest, IsPlayedWithoutTheLesson)
{
    // The lesson of level 10 isn't due without a hammer, and then there would be no error to find.
    InventoryHelper().SetItemAmount(InventoryItemType::Hammer, 1, Sync::WithNext);
    LogManager::Enabled = true;
    // Three columns and two rows are too few for what these lessons want to point at.
    Teach("name Small\nmoves 20\ngoal yellowcubegoal 40\nstars 1 2 3\ngroup 1 : 1*1 2*1\nboard\n1 1 2\n2 2 1\n",
          GetParam());
    Frames(3);
    // The lesson gives up with an error that names its number. The level must then play as if
    // there had been none, with the booster state back to normal.
    EXPECT_THAT(TakeErrors(), testing::Contains(testing::HasSubstr("Tutorial ID: " + std::to_string(GetParam()))));
    EXPECT_FALSE(TutorialManager::TutorialActive);
    EXPECT_TRUE(CanBeTapped());
    EXPECT_EQ(BoosterManager::Instance().State(), BoosterManager::BoosterState::InGamePlay);
    EXPECT_TRUE(Touch(0, 0));
    EXPECT_EQ(Level().MovesLeft(), 19);
}

INSTANTIATE_TEST_SUITE_P(Tutorial, OtherBoardTest, testing::Values(1, 2, 3, 4, 5, 9, 10, 15, 21, 31, 1601));

TEST_F(TutorialTest, EachFitsTheBoardOfItsLevel)
{
    InventoryHelper().SetItemAmount(InventoryItemType::Hammer, 1, Sync::WithNext);
    int count = 0;
    for (int level = 1; level <= Constants::TotalLevel; ++level) {
        // Goes through the real levels and skips those without a lesson.
        if (!LevelTutorial::Find(level)) continue;
        char name[16];
        // Pads to at least three digits: level 9 gives /009.txt and level 1601 gives /1601.txt.
        std::snprintf(name, sizeof name, "/%03d.txt", level);
        std::stringstream source;
        source << std::ifstream(LEVEL_SOURCES + std::string(name)).rdbuf();
        Teach(source.str(), level);
        Frames(3);
        EXPECT_TRUE(TutorialManager::TutorialActive) << level;
        ++count;
    }
    // Guards against a loop that passes because it found too little. The number has to change when
    // a lesson is added or removed.
    EXPECT_EQ(count, 48);
}

TEST_F(TutorialTest, ChosenBoostersSpareWhatItLightsEvenWhenItIsNotToldAgain)
{
    // With a saved result for level 1 its lesson isn't told again, as the check for Run() below
    // confirms.
    LevelHelper::Instance().SaveOrUpdateLevel(1, 1000, 3);
    // The board has 7 * 6 = 42 cells. Sparing the pair leaves exactly 40, so every other cell has
    // to take a bomb.
    SpecialPlacement::PreLevelItems = std::vector(40, ItemType::Bomb);
    LevelLoader::Given = ParseLevelSource(Pair, "test");
    LevelBuilder::CurrentLevelNo = 1;
    SceneManager::Load("GamePlayScene");
    ASSERT_TRUE(RunUntil([] { return LevelBuilder::ActiveLevel() != nullptr; }, 5));
    // The flag belongs to the level, so the level has to exist first; the bombs are awaited only
    // after this.
    Level().IsTrial = false;
    ASSERT_TRUE(RunUntil([] { return Level().ItemCounts[int(ItemType::Bomb)] > 0 && CanBeTapped(); }, 30));
    EXPECT_FALSE(Run());
    // Expects a special piece everywhere except at (3, 3) and (3, 4), the pair the lesson would
    // light.
    for (const Cell* cell : Level().CurrentGrid->WalkOnExistings())
        EXPECT_EQ(cell->CurrentItem()->IsSpecialItem(), cell->X != 3 || (cell->Y != 3 && cell->Y != 4))
            << cell->ToString();
}

TEST_F(TutorialTest, TheWordsCoverNeitherWhatTheySpeakOfNorTheGoals)
{
    std::string bulbs = "name Bulbs\nmoves 20\ngoal lightbulbgoal 36\nstars 100 200 300\ngroup 1 : 1*1 3*1\nboard\n";
    // Nine rows, with bulbs in the two outer columns on each side, leave little room for the
    // words.
    for (int row = 0; row < 9; ++row)
        bulbs += "64 64 1 1 1 64 64\n";
    Teach(bulbs, 41);
    ASSERT_TRUE(TutorialManager::TutorialActive);
    const SpeechBubble& words = *Run()->GetGuide().Bubble;
    const float y = words.GetObject().Position().y;
    // More than one unit below the first goal, and in the next check more than one below the
    // bottom row, since y grows upwards.
    EXPECT_LT(y, LevelBuilder::Instance().CurrentTopPanel->GoalPosition(0).y - 1);
    EXPECT_LT(y, At(3, 0)->GetFrozenPosition().y - 1);
    const Object& button = *words.GetObject().FindChild("Continue");
    // The button to go on sits lowest in the words, so it is the one that could slip off the
    // screen when the window changes.
    engine::Device::SetScreenSize({960, 1280});
    Frames();
    EXPECT_GT(button.Position().y, CameraHelper::BottomY() + 0.3f) << "in another window, too";
}

TEST_F(TutorialTest, WhoIsTaught)
{
    auto isTaught = [](int level) { return TutorialManager::GetTutorialForLevel(level) != nullptr; };
    EXPECT_TRUE(isTaught(1));
    EXPECT_FALSE(isTaught(7));
    // The order matters: level 10 is asked about before and after the hammer is given, and level
    // 13 before and after its key is completed.
    EXPECT_FALSE(isTaught(10)) << "no hammer";
    InventoryHelper().SetItemAmount(InventoryItemType::Hammer, 1, Sync::WithNext);
    EXPECT_TRUE(isTaught(10));
    EXPECT_TRUE(isTaught(13));
    OnceDataHelper::Instance().CompleteKey("Tutorial13");
    EXPECT_FALSE(isTaught(13));
    TutorialManager::ForceShowTutorials = true;
    EXPECT_FALSE(isTaught(17)) << "the developer's switch leaves the boosters out";
    EXPECT_TRUE(isTaught(21));
    // A static switch, so it is turned off again before the next check and for the tests to come.
    TutorialManager::ForceShowTutorials = false;
    // In the league not even level 1, taught above, has its lesson.
    LevelLinks::IsInChampionsLeague = [] { return true; };
    Teach(Pair, 1);
    EXPECT_FALSE(TutorialManager::TutorialActive);
}

TEST_F(TutorialTest, LiftedPiecesGoBackWhateverBecameOfThem)
{
    Play(
        "name Ducks\nmoves 20\ngoal duckgoal 3\nstars 1 2 3\ngroup 1 : 1*1 2*1\n"
        "board\n1 41 1 1 41 1 1 41 1\n1 2 1 1 2 1 1 2 1\n1 2 1 1 2 1 1 2 1\n1 2 1 1 2 1 1 2 1\n1 2 1 1 2 1 1 2 1\n"
        "1 2 1 1 2 1 1 2 1\n1 2 1 1 2 1 1 2 1\n1 2 1 1 2 1 1 2 1\n1 2 1 1 2 1 1 2 1\n",
        9);
    // Taken before the lesson starts, because the lesson changes it.
    const Sorting before = At(1, 8)->CurrentItem()->GetSorting();
    TutorialManager::StartIfDue();
    Seconds(0.5);
    for (int x : {1, 4, 7})
        EXPECT_EQ(At(x, 8)->CurrentItem()->GetSorting().LayerId, Layer::Dialogs);
    // The middle one of three lifted ducks vanishes while it is lit. Ending the lesson has to cope
    // with that and still put back the other two, both layer and order.
    Item* gone = At(4, 8)->CurrentItem();
    gone->RemoveSelf();
    Run()->Next(nullptr);
    Frames(3);
    EXPECT_FALSE(Run());
    for (int x : {1, 7}) {
        const Sorting after = At(x, 8)->CurrentItem()->GetSorting();
        EXPECT_EQ(after.LayerId, before.LayerId);
        EXPECT_EQ(after.Order, before.Order);
    }
}

TEST_F(TutorialTest, CubesAmongTheNewPiecesStayInTheDark)
{
    std::string soap = "name Soap\nmoves 20\ngoal soapgoal 9\nstars 1 2 3\ngroup 1 : 1*1 2*1\nboard\n";
    for (int row = 0; row < 9; ++row)
        soap += "1 76 1 2 1 2 1 2 1\n";
    Teach(soap, 651);
    Seconds(0.5);
    EXPECT_EQ(At(1, 4)->CurrentItem()->GetSorting().LayerId, Layer::Dialogs);
    // This cell holds an ordinary cube in the same row and must keep its normal layer.
    EXPECT_EQ(At(3, 4)->CurrentItem()->GetSorting().LayerId, Layer::Mechanics);
}

/// Taps the booster after so many seconds, perhaps while the words still pop in.
struct BoosterLessonTest : TutorialTest, testing::WithParamInterface<double> {
    // Goes through the screen at the button's place, unlike Touch, which asks the lesson directly.
    // Press and release each get a frame of their own.
    static void TapBooster(int index)
    {
        const Object& button = BoosterManager::Instance().Buttons.All[std::size_t(index)].Control->GetObject();
        const Vec2 place = Camera::Main()->WorldToScreen(button.Position());
        Input::Press(place);
        Frames();
        Input::Release(place);
        Frames();
    }
};

TEST_P(BoosterLessonTest, TheHammerIsTriedOut)
{
    // Level 10 is the next to play, and the hammer makes its lesson due.
    LevelHelper::Instance().SaveOrUpdateLevel(9, 1000, 3);
    InventoryHelper().SetItemAmount(InventoryItemType::Hammer, 1, Sync::WithNext);
    Teach(
        "name Hammer\nmoves 20\ngoal redcubegoal 9\nstars 1 2 3\ngroup 1 : 1*1 3*1\nboard\n"
        "1 3 1 3 1 3\n1 1 1 3 2 3\n",
        10);
    Seconds(GetParam());
    TapBooster(0);
    EXPECT_EQ(BoosterManager::Instance().State(), BoosterManager::BoosterState::InHammer);
    // Outside a lesson a second tap puts a booster down. Here it must not, or the lesson would
    // wait for a hammer that is no longer armed.
    TapBooster(0);
    EXPECT_EQ(BoosterManager::Instance().State(), BoosterManager::BoosterState::InHammer) << "it stays armed";
    Seconds(0.5);
    EXPECT_FALSE(Run()->CanClick(At(0, 0)));
    // The single 2 in the bottom row is the cell to be hit; others are refused.
    ASSERT_TRUE(Run()->CanClick(At(4, 0)));
    // First the hammer strikes, then the lesson hears of the cell, in the same order as in Touch.
    BoosterManager::Instance().CellTapped(*At(4, 0));
    Run()->Next(At(4, 0));
    Seconds(3);
    // The only hammer has been spent, so the trial isn't a gift on top.
    EXPECT_EQ(InventoryHelper().GetItemAmount(InventoryItemType::Hammer), 0);
    EXPECT_TRUE(OnceDataHelper::Instance().IsCompleted("Tutorial10"));
    EXPECT_FALSE(TutorialManager::TutorialActive);
    EXPECT_TRUE(TutorialManager::ShowBoosterPanel);
}

TEST_P(BoosterLessonTest, ABoosterIsArmedFromItsLesson)
{
    LevelHelper::Instance().SaveOrUpdateLevel(12, 1000, 3);
    InventoryHelper().SetItemAmount(InventoryItemType::BoxingGlove, 1, Sync::WithNext);
    Teach(Pair, 13);
    Seconds(GetParam());
    TapBooster(2);
    Frames(3);
    EXPECT_EQ(BoosterManager::Instance().State(), BoosterManager::BoosterState::InBoxingGlove);
    // Arming the glove is the whole lesson. It ends at once and counts as told, without waiting
    // for a cell as the hammer's does.
    EXPECT_FALSE(TutorialManager::TutorialActive);
    EXPECT_TRUE(OnceDataHelper::Instance().IsCompleted("Tutorial13"));
    // With the lesson over, the same button disarms the glove again.
    TapBooster(2);
    EXPECT_EQ(BoosterManager::Instance().State(), BoosterManager::BoosterState::InGamePlay) << "it can be put down";
}

// At 0.5 seconds cells answer in the tests above, while at 0.1 it is still early. The boosters
// have to respond at both times.
INSTANTIATE_TEST_SUITE_P(After, BoosterLessonTest, testing::Values(0.1, 0.5));

}  // namespace
