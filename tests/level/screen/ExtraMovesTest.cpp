/*
 * Drives the offer of further moves at the end of a lost level: accepting it by coins, gift or
 * video, declining it, and what follows in the dialogs after it. Tests start a level of two moves
 * with Play(Hopeless), bring it to the offer with LoseLevel, then press buttons by name and let
 * game time run before they check moves, coins, lives and records. Adverts, the coin shop and the
 * league are function links which the tests replace with lambdas, so the answers from outside come
 * exactly when a test wants them.
 */
#include "engine/input/Input.h"
#include "game/core/abtest/AbDataHelper.h"
#include "game/core/player/LifeStatusHelper.h"
#include "game/playscreen/dialogs/end/EgoDialog.h"
#include "game/playscreen/dialogs/start/BoosterSelectDialog.h"
#include "game/shell/scenes/MorvexSceneManager.h"
#include "tests/level/PlayScene.h"

using namespace game;

namespace {

struct ExtraMovesTest : tests::PlayScene {
    ExtraMovesTest()
    {
        AdvertLink::IsVideoReady = [] { return true; };
        // No video is played. The reward is kept in the fixture, and the test calls it itself,
        // which lets it arrive late or twice.
        AdvertLink::ShowVideo = [this](auto reward) { rewarded = reward; };
    }
    // Call this only while an EgoDialog is the active dialog. For another one the cast gives null,
    // and the result is dereferenced at once.
    static EgoDialog& Offer() { return *dynamic_cast<EgoDialog*>(DialogManager::Instance().GetActiveDialog()); }
    // Gives levels 1 to 11 a saved result. The tests that go through a video call this before
    // Play.
    void SellVideos()
    {
        for (int level = 1; level <= 11; ++level)
            LevelHelper::Instance().SaveOrUpdateLevel(level, 100, 1);
    }
    /// Set when a video has begun.
    std::function<void()> rewarded;
    tests::Heard heard;
    // Bound to a member of heard, so it has to stay declared after it: members are initialised in
    // the order of their declaration.
    std::vector<LevelEndRecord>& records = heard.records;
};

// One way to accept the offer. The name becomes the end of the test's name, the button is what the
// test calls the pressed object, and moves and price are what the player should gain and pay.
struct Way {
    const char* name;
    const char* button;
    int moves, price;
};
struct AcceptedOfferTest : ExtraMovesTest, testing::WithParamInterface<Way> {};

TEST_P(AcceptedOfferTest, ClosesAtOnceAndPlayGoesOnWithCrownsHeldToo)
{
    // Crowns are held here, yet accepting must lead straight back to the board, without the
    // warning that a declined offer brings.
    LevelLinks::CrownStage = [] { return 3; };
    const Way& way = GetParam();
    SellVideos();
    // Both Free and Video cost nothing, so the five moves tell Free apart from Video with its
    // three.
    if (way.price == 0 && way.moves == 5) AbDataHelper::Instance().WriteValue(AbDataHelper::KeyFreeEgo, "1");
    Play(Hopeless);
    LoseLevel();
    (way.moves == 3 ? Offer().AdsButton : way.price ? Offer().BuyButton : Offer().FreeButton)->SetName(way.button);
    Press(way.button);
    // Only the video has filled this. For coins and the free offer the function is still empty,
    // and calling it would throw.
    if (rewarded) rewarded();
    Seconds(1.5);
    EXPECT_TRUE(CanBeTapped());
    EXPECT_EQ(Level().MovesLeft(), way.moves);
    // The player starts with 200 coins, so buying leaves 100 and the other two ways leave 200.
    EXPECT_EQ(InventoryHelper().CachedCoin(), 200 - way.price);
    // A real tap shows that the board takes moves again: 5 becomes 4, or 3 becomes 2 after a
    // video.
    Tap(0, 4);
    EXPECT_EQ(Level().MovesLeft(), way.moves - 1);
}

INSTANTIATE_TEST_SUITE_P(Ways, AcceptedOfferTest,
                         testing::Values(Way{"Coins", "Buy", 5, 100}, Way{"Free", "Free", 5, 0},
                                         Way{"Video", "Video", 3, 0}),
                         [](const auto& info) { return info.param.name; });

TEST_F(ExtraMovesTest, ADeclinedOfferWarnsOfLostCrownsAndALateRewardChangesNothing)
{
    LevelLinks::CrownStage = [] { return 2; };
    SellVideos();
    Play(Hopeless);
    LoseLevel();
    // The video begins, but its reward is held back until the offer has been declined.
    Offer().OnClickWatchAds();
    // With crowns at stake the first Close doesn't end the level. The same dialog stays open and
    // shows its warning, and it takes a second Close to leave.
    Press("Close");
    Seconds(2);
    ASSERT_EQ(OpenDialog(), "EgoDialog");
    EXPECT_TRUE(Offer().Warning->GetObject().IsActive());
    // At stage 2 the second crown picture is shown and the third isn't; the children count from 0.
    EXPECT_TRUE(Offer().Warning->Crowns->Children()[1]->IsActive());
    EXPECT_FALSE(Offer().Warning->Crowns->Children()[2]->IsActive());
    Press("Close");
    // The reward comes twice: right after the second Close, and again when LostDialog is open.
    // Neither may bring the moves back or reopen the offer.
    rewarded();
    ASSERT_TRUE(WaitForDialog("LostDialog"));
    rewarded();
    Seconds(1);
    EXPECT_EQ(OpenDialog(), "LostDialog");
    EXPECT_EQ(Level().MovesLeft(), 0);
    EXPECT_TRUE(Level().IsOver());
}

TEST_F(ExtraMovesTest, QuickHandsSeeTheOfferAndTheWarningFirst)
{
    LevelLinks::CrownStage = [] { return 2; };
    Play(Hopeless);
    // Spends the two moves by hand instead of calling LoseLevel, so that the measuring below can
    // begin as soon as the offer is there.
    for (int row : {2, 0}) {
        Tap(0, row);
        Seconds(2);
    }
    ASSERT_TRUE(RunUntil([] { return OpenDialog() == "EgoDialog"; }));
    // Presses back again at each check until the condition holds, and returns the game time this
    // took. It thus measures how soon an impatient player can get through.
    auto secondsUntil = [](auto seen) {
        const double start = Clock::Time();
        EXPECT_TRUE(RunUntil([&] {
            Input::PressBack();
            return seen();
        }));
        return Clock::Time() - start;
    };
    const Ref<EgoDialog> offer = &Offer();
    EXPECT_GT(secondsUntil([&] { return offer->Warning->GetObject().IsActive(); }), 1.5) << "it slides in for so long";
    // Counts from the moment the warning appears. Back is still being pressed, but the warning has
    // to stay for more than a second.
    EXPECT_GT(secondsUntil([] { return OpenDialog() != "EgoDialog"; }), 1);
    // Nothing was bought by all that pressing.
    EXPECT_EQ(InventoryHelper().CachedCoin(), 200);
}

TEST_F(ExtraMovesTest, CoinsThatWereBoughtForTheOfferPayIt)
{
    // 30 coins against a price of 100 leave 70 missing, the sum the shop is asked for.
    InventoryHelper().SetItemAmount(InventoryItemType::Coins, 30, Sync::WithNext);
    int visits = 0;
    LevelLinks::OpenCoinShop = [&](const CoinNeed& need, const std::function<void(CoinShopVisit)>& closed) {
        EXPECT_EQ(need.Reason, "EGO-1");
        EXPECT_EQ(need.Missing, 70);
        // The first visit ends without coins and must lead back to the offer. The second adds 500
        // before it reports back, because the purchase goes on from the callback.
        if (++visits == 2) InventoryHelper().AddItemAmount(InventoryItemType::Coins, 500, Sync::WithNext);
        closed(visits == 2 ? CoinShopVisit::BoughtCoins : CoinShopVisit::BoughtNothing);
    };
    Play(Hopeless);
    LoseLevel();
    Press("Buy");
    ASSERT_TRUE(WaitForDialog("EgoDialog")) << "offered again after the shop was left without coins";
    // Coming back from the shop doesn't count as another offer.
    EXPECT_EQ(Level().OffersShown(), 1);
    Press("Buy");
    Seconds(1.5);
    EXPECT_EQ(visits, 2);
    EXPECT_TRUE(CanBeTapped());
    EXPECT_EQ(Level().MovesLeft(), 5);
    // 30 + 500 - 100 = 430: the price is taken once, although Buy was pressed twice.
    EXPECT_EQ(InventoryHelper().CachedCoin(), 430);
}

TEST_F(ExtraMovesTest, OneOfferInTwentyIsFree)
{
    AbDataHelper::Instance().WriteValue(AbDataHelper::KeyFreeEgo, "1");
    Play(Hopeless);
    std::vector<int> free;
    // 41 rounds reach the third free offer, at 0, 20 and 40, so the gap is seen twice.
    for (int i = 0; i < 41; ++i) {
        auto* offer = DialogManager::Instance().ShowDialog<EgoDialog>(EgoDialog::Prefab);
        // The second argument is the place of the offer within its level. As the second it isn't
        // free, even in rounds where the same dialog is free as the first.
        offer->SetLevel(Level(), 2);
        EXPECT_FALSE(offer->FreeButton->IsActive()) << "only the first of a level";
        offer->SetLevel(Level(), 1);
        if (offer->FreeButton->IsActive()) {
            free.push_back(i);
            offer->OnFreeClicked();
        }
        // Clears the dialog away so that each round begins with a new one.
        DialogManager::Instance().ClearAll(true);
    }
    EXPECT_THAT(free, testing::ElementsAre(0, 20, 40));
}

TEST_F(ExtraMovesTest, OneAttemptGivesOneRecordWhateverFollows)
{
    Play(Hopeless);
    // The lives go after the level has started, so the attempt itself can be played and only
    // TryAgain is refused.
    while (LifeStatusHelper::Instance().GetNumberOfLives() > 0)
        LifeStatusHelper::Instance().UseLife();
    LoseLevel();
    Press("Close");
    ASSERT_TRUE(WaitForDialog("LostDialog"));
    Press("TryAgain");
    ASSERT_TRUE(WaitForDialog("OutOfLivesDialog"));
    Press("Close");
    ASSERT_TRUE(WaitForDialog("LostDialog"));
    // Declining, the refused TryAgain and the return to LostDialog all belong to one attempt and
    // add no further record.
    ASSERT_EQ(records.size(), 1u);
    EXPECT_EQ(records[0].Result, LevelEndRecord::Lost);
    EXPECT_GT(records[0].AverageFps, 0);
    EXPECT_EQ(records[0].MovesMade, 2);
    EXPECT_EQ(records[0].EgosShown, 1);

    LifeStatusHelper::Instance().Refill();
    Press("TryAgain");
    ASSERT_TRUE(RunUntil([] { return CanBeTapped() && Level().MovesLeft() == 2; }, 10));
    // The new attempt has taken one of the refilled lives.
    EXPECT_EQ(LifeStatusHelper::Instance().GetNumberOfLives(), 4);
    // Starting again adds nothing; the second record comes with the second loss.
    EXPECT_EQ(records.size(), 1u);
    LoseLevel();
    Press("Close");
    ASSERT_TRUE(WaitForDialog("LostDialog"));
    Press("Close");
    EXPECT_EQ(records.size(), 2u);
}

TEST_F(ExtraMovesTest, ALostStageIsPlayedAgainOnlyWhileItsLeagueLasts)
{
    LevelLinks::IsInChampionsLeague = [] { return true; };
    for (bool isOn : {true, false}) {
        LevelLinks::IsLeagueOn = [isOn] { return isOn; };
        Play(Hopeless);
        LoseLevel();
        Press("Close");
        ASSERT_TRUE(WaitForDialog("LostDialog"));
        // Read after the loss and just before TryAgain, so that the difference below is the price
        // of the replay alone.
        const int lives = LifeStatusHelper::Instance().GetNumberOfLives();
        Press("TryAgain");
        Seconds(3);
        EXPECT_EQ(SceneManager::Current(), isOn ? "GamePlayScene" : "NewMapScene");
        // isOn counts as 1 or 0: a replay costs one life, while being sent to the map because the
        // league is over costs none.
        EXPECT_EQ(LifeStatusHelper::Instance().GetNumberOfLives(), lives - isOn);
    }
}

TEST_F(ExtraMovesTest, WhoGetsLivesHasTheSameBoostersChosen)
{
    LevelHelper::Instance().SaveOrUpdateLevel(6, 100, 1);
    InventoryHelper().SetItemAmount(InventoryItemType::Bomb, 1, Sync::WithNext);
    Play(Hopeless, 7);
    LoseLevel();
    Press("Close");
    ASSERT_TRUE(WaitForDialog("LostDialog"));
    // Chosen before the lives run out, since the choice has to survive the way through
    // OutOfLivesDialog and back.
    Press("Bomb");
    while (LifeStatusHelper::Instance().GetNumberOfLives() > 0)
        LifeStatusHelper::Instance().UseLife();
    Press("TryAgain");
    ASSERT_TRUE(WaitForDialog("OutOfLivesDialog"));
    Press("Close");
    ASSERT_TRUE(WaitForDialog("LostDialog"));
    // Asked for again after the detour instead of keeping a pointer from before it. The cast gives
    // access to the choice of boosters, which PrelevelDialog offers too.
    auto* lost = dynamic_cast<BoosterSelectDialog*>(DialogManager::Instance().GetActiveDialog());
    EXPECT_THAT(lost->PopulateSelectedSpecialItems(), testing::ElementsAre(ItemType::Bomb));
}

}  // namespace
