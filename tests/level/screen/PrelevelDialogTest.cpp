/*
 * Checks the dialogs around the beginning of a level: choosing and buying boosters, the tutorial
 * for them, the banner with the goals, and the choice of colour for the paint brush. The booster
 * tests go through Open, which prepares the progress and shows the dialog over a running level.
 * Others show their dialog directly, and the test of skipping loads the whole scene to measure how
 * long the banner stays.
 */
#include "game/board/building/SpecialPlacement.h"
#include "game/playscreen/dialogs/PaintBrushDialog.h"
#include "game/playscreen/dialogs/start/GoalsBannerDialog.h"
#include "game/playscreen/dialogs/start/PrelevelDialog.h"
#include "game/playscreen/panel/top/MorvexTopPanel.h"
#include "game/playscreen/panel/top/TopPanelGoalUI.h"
#include "tests/level/PlayScene.h"

using namespace game;

namespace {

struct PrelevelDialogTest : tests::PlayScene {
    // Saves a result for every level below levelNo, so that the level asked for is the next to be
    // played. A level has to be running before the dialog is shown. The time given decides how far
    // the dialog has come when the test goes on.
    PrelevelDialog& Open(int levelNo, double seconds = 1)
    {
        for (int level = 1; level < levelNo; ++level)
            LevelHelper::Instance().SaveOrUpdateLevel(level, 100, 1);
        Play(Hopeless);
        auto* dialog = DialogManager::Instance().ShowDialog<PrelevelDialog>(PrelevelDialog::Prefab);
        dialog->SetContent(levelNo);
        Seconds(seconds);
        return *dialog;
    }
};

TEST_F(PrelevelDialogTest, BoostersAreLockedUntilLevelSixIsWon)
{
    InventoryHelper().SetItemAmount(InventoryItemType::Rocket, 3, Sync::WithNext);
    PrelevelDialog& dialog = Open(6);
    // Tries every booster, with three rockets in stock. Open(6) has saved levels 1 to 5 only, so
    // none may be chosen.
    for (const auto& booster : dialog.Boosters)
        booster->SwitchBoosterStatus();
    EXPECT_THAT(dialog.PopulateSelectedSpecialItems(), testing::IsEmpty());
}

TEST_F(PrelevelDialogTest, TakesWhatIsChosenAndSellsWhatIsMissing)
{
    for (InventoryItemType type : {InventoryItemType::Rocket, InventoryItemType::DiscoBall})
        InventoryHelper().SetItemAmount(type, 1, Sync::WithNext);
    PrelevelDialog& dialog = Open(7);
    // Booster 2 is chosen and, after booster 0, given up again. Booster 1 isn't in stock, so it
    // leads to the purchase. What remains is 0 and 1, the rocket and the bomb.
    dialog.Boosters[2]->SwitchBoosterStatus();
    dialog.Boosters[0]->SwitchBoosterStatus();
    dialog.Boosters[2]->SwitchBoosterStatus();
    dialog.Boosters[1]->SwitchBoosterStatus();
    ASSERT_TRUE(WaitForDialog("BuyResourcesDialog"));
    Press("Buy");
    ASSERT_TRUE(WaitForDialog("PrelevelDialog"));
    // The bomb costs 150 of the 200 coins at the start.
    EXPECT_EQ(InventoryHelper().CachedCoin(), 50);
    EXPECT_THAT(dialog.PopulateSelectedSpecialItems(), testing::ElementsAre(ItemType::Rocket, ItemType::Bomb));

    // Stands for a choice already handed to the board. Closing the dialog has to empty it, or the
    // next level would begin with boosters nobody chose for it.
    SpecialPlacement::PreLevelItems = dialog.PopulateSelectedSpecialItems();
    Press("Close");
    EXPECT_THAT(SpecialPlacement::PreLevelItems, testing::IsEmpty());
    // The rocket was chosen but not used, so it is still owned.
    EXPECT_EQ(InventoryHelper().GetItemAmount(InventoryItemType::Rocket), 1);
    EXPECT_EQ(PrelevelDialog::ChosenLevel, -1);
}

TEST_F(PrelevelDialogTest, WhoChoosesABoosterHasUnderstoodItsTutorial)
{
    // With three of each in stock, pressing Bomb chooses it at once instead of opening the
    // purchase.
    for (InventoryItemType type : BoosterSelectDialog::BoosterTypes)
        InventoryHelper().SetItemAmount(type, 3, Sync::WithNext);
    Open(7, 0.3).Close();  // he hasn't seen it
    PrelevelDialog& dialog = Open(7);
    ASSERT_TRUE(dialog.GetObject().FindChild("PrelevelTutorial"));
    // Asks which collider a finger would reach at each button. The tutorial's area lies over Play
    // and Close and catches the tap there, while the bomb can be reached through it.
    for (auto [place, reached] : {std::pair{"Play", "Area"}, {"Close", "Area"}, {"Bomb", "Bomb"}})
        EXPECT_EQ(engine::Collider::At(Vec2(Find(place)->Position()))->GetObject().Name(), reached) << place;
    Press("Bomb");
    EXPECT_THAT(dialog.PopulateSelectedSpecialItems(), testing::ElementsAre(ItemType::Bomb));
    Seconds(1);
    EXPECT_FALSE(dialog.GetObject().FindChild("PrelevelTutorial"));
    // Choosing a booster has settled the tutorial for good, unlike closing the dialog early, after
    // which it came back.
    EXPECT_FALSE(Open(7).GetObject().FindChild("PrelevelTutorial"));
}

TEST_F(PrelevelDialogTest, ThePaintBrushGivesTheColourOrNone)
{
    Play(Hopeless);
    for (auto [button, color] : {std::pair{"green", MatchType::Green}, {"Close", MatchType::None}}) {
        // Starts as a colour that neither case expects, so a callback that isn't called fails the
        // test in both rounds.
        MatchType chosen = MatchType::Orange;
        DialogManager::Instance().ShowDialog<PaintBrushDialog>(PaintBrushDialog::Prefab)->ChooseColor([&](MatchType c) {
            chosen = c;
        });
        Seconds(1);
        Press(button);
        EXPECT_EQ(chosen, color);
    }
}

TEST_F(PrelevelDialogTest, ATapBeforeTheGoalsAreThereDoesNotSkipThem)
{
    Play(Hopeless);
    auto* banner = DialogManager::Instance().ShowDialog<GoalsBannerDialog>(GoalsBannerDialog::Prefab);
    // True as soon as one collider within the banner is enabled. At 0.7 seconds there must be
    // none, at 0.9 at least one.
    auto canBeTapped = [&] {
        return std::ranges::any_of(banner->GetObject().GetAll<engine::Collider>(), &engine::Collider::IsEnabled);
    };
    Seconds(0.7);
    EXPECT_FALSE(canBeTapped());
    Seconds(0.2);
    EXPECT_TRUE(canBeTapped());
}

TEST_F(PrelevelDialogTest, TheGoalsCanBeSkippedByThoseWhoKnowThem)
{
    // Loads the scene anew, asks twice to skip as soon as the banner is there, and returns the
    // game time until no dialog is open. The level source is given again for each load.
    auto secondsShown = [] {
        LevelLoader::Given = ParseLevelSource(Hopeless, "test");
        SceneManager::Load("GamePlayScene");
        EXPECT_TRUE(WaitForDialog("GoalsBannerDialog"));
        double start = Clock::Time();
        GoalsBannerDialog::Instance->SkipAnimation();
        GoalsBannerDialog::Instance->SkipAnimation();
        EXPECT_TRUE(RunUntil([] { return OpenDialog().empty(); }, 10));
        return Clock::Time() - start;
    };
    // The level has no saved result yet, so the goals stay for more than a second in spite of the
    // two skips.
    EXPECT_GT(secondsShown(), 1);
    const TopPanelGoalUI& goal = *LevelBuilder::Instance().CurrentTopPanel->GoalUIList[0];
    EXPECT_TRUE(goal.GetObject().IsActive()) << "a goal that didn't fly to its place is there all the same";
    // The saved result makes the same level a known one, and now the skip takes effect.
    LevelHelper::Instance().SaveOrUpdateLevel(1, 100, 1);
    EXPECT_LT(secondsShown(), 0.7);
}

}  // namespace
