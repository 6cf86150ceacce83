/*
 * Opens the map after wins, updates and league news, and checks what the player sees there: level
 * button, episodes, icons, messages, panels and dialogs. Most tests set up stored state first,
 * then call Load or Open from MapScreen and let time run. The Witness icon records what the map
 * shows each time it prepares its icons, which reveals states that are gone when the opening is
 * over. The last tests put their own steps, icons and a tutorial into the map's machinery.
 */
#include "engine/core/Lateness.h"
#include "game/board/building/LevelLoader.h"
#include "game/core/abtest/ServerInfoDataHelper.h"
#include "game/core/identity/UserSettings.h"
#include "game/core/lifecycle/VersionUpgrade.h"
#include "game/core/player/InventoryHelper.h"
#include "game/core/player/LifeHackHelper.h"
#include "game/core/player/LifeStatusHelper.h"
#include "game/core/stores/OnceDataHelper.h"
#include "game/core/support/SupportHelper.h"
#include "game/levelfile/LevelFile.h"
#include "game/map/MapLinks.h"
#include "game/map/dialogs/SettingsDialog.h"
#include "game/map/hud/FadingAndFloatingText.h"
#include "game/map/hud/displays/MapCoinsDisplay.h"
#include "game/map/hud/displays/MapLivesDisplay.h"
#include "game/map/hud/displays/MapSettingsDisplay.h"
#include "game/map/icons/MapDisplayController.h"
#include "game/playscreen/dialogs/start/PrelevelDialog.h"
#include "game/playscreen/tutorials/MapTutorial.h"
#include "game/shell/GameLinks.h"
#include "game/shell/dialogs/DialogLibrary.h"
#include "tests/map/MapScreen.h"

using namespace game;

namespace {

/// An icon that sees how the map is brought up to date.
struct Witness : MapDisplay {
    // Called on every Prepare. A test puts its own function here before it opens the map.
    static inline Slot<void()> prepared = [] {};
    void Prepare() override { prepared(); }
    static const Template Prefab;
};
const Template Witness::Prefab("Witness", [](Object& object) { object.Add<Witness>(); });

struct MapTest : tests::MapScreen {
    // Both are registered before a map is loaded: the icon so that the map creates it, the dialog
    // so that the level button has one to open.
    MapTest()
    {
        MapIcons::Add({&Witness::Prefab});
        DialogLibrary::PrelevelDialog = &PrelevelDialog::Prefab;
    }

    /// What stands on the button, without the word.
    static std::string Level(LevelButton& button)
    {
        // Cuts off the word and one space: "Level 21" loses 6 characters and leaves "21".
        return button.LevelButtonText->text.substr(Texts::Get("Level").size() + 1);
    }
    static bool IsMessageUp(MapManager& map) { return map.ErrorMessage->GetObject().IsActive(); }
};

TEST(Episodes, CoverAllLevels)
{
    // Episodes have 20 levels up to 200, then 40 up to 320, then 30 in episode 14 and 50 from 351
    // on. Numbers below 1 belong to the first episode and those above 1700 stay in the last.
    const std::pair<int, int> episodeOf[] = {{-5, 1},   {0, 1},     {1, 1},     {20, 1},    {21, 2},   {200, 10},
                                             {201, 11}, {320, 13},  {321, 14},  {350, 14},  {351, 15}, {400, 15},
                                             {401, 16}, {1650, 40}, {1651, 41}, {1700, 41}, {1800, 41}};
    for (auto [level, episode] : episodeOf)
        EXPECT_EQ(MapManager::GetMapIdForLevel(level), episode) << level;

    // The first and last entries show that episode numbers out of range are drawn to the nearest
    // one that exists.
    const struct {
        int episode, first, last;
    } ranges[] = {{0, 1, 20},     {1, 1, 20},     {10, 181, 200},   {11, 201, 240},  {13, 281, 320},
                  {14, 321, 350}, {15, 351, 400}, {41, 1651, 1700}, {42, 1651, 1700}};
    for (auto [episode, first, last] : ranges) {
        EXPECT_EQ(MapManager::GetLevelsForEpisode(episode).First, first) << episode;
        EXPECT_EQ(MapManager::GetLevelsForEpisode(episode).Last, last) << episode;
    }
}

TEST_F(MapTest, GoesOnToTheNextLevelAfterAWin)
{
    Win(1);
    std::string before;
    Witness::prepared = [&] {
        // Only the first call is kept, because the icons may be prepared again after the button
        // has moved on.
        if (before.empty()) before = Level(*MapManager::Instance().NewMapContent->LevelButton);
    };
    MapManager& map = Open();
    EXPECT_EQ(before, "1");
    EXPECT_EQ(Level(*map.NewMapContent->LevelButton), "2");
    // The map has used up the news of the win, so a later visit does not play the step again.
    EXPECT_FALSE(LevelBuilder::LastLevel.MovedToNextLevel);
    EXPECT_TRUE(GameLinks::IsMapReady());
    EXPECT_FALSE(SpriteButtonListener::Instance().AreClicksBlocked());
    EXPECT_TRUE(OnceDataHelper::Instance().IsCompleted(OnceDataHelper::KeyUserEnteredMap));

    map.NewMapContent->LevelButton->OnLevelButtonClick();
    EXPECT_EQ(OpenDialog(), "PrelevelDialog");
    EXPECT_EQ(PrelevelDialog::ChosenLevel, 2);
    // A click on a level stop would choose level 1, but the open dialog holds it back.
    map.OnLevelStopClick(1);  // not above an open dialog
    EXPECT_EQ(PrelevelDialog::ChosenLevel, 2);
}

TEST_F(MapTest, NewsOfTheLeagueBeforeTheLandIsThereKeepNoStepBack)
{
    Win(1);
    Lateness::Start(5, 1);
    MapManager& map = Load();
    // The test is only worth something while the map is still loading, so it makes sure of that
    // before the league's news comes in.
    ASSERT_FALSE(map.IsMapReady());
    map.ShouldShowChampionsLeague();
    EXPECT_TRUE(RunUntil([&] { return Level(*map.NewMapContent->LevelButton) == "2"; }, 20));
}

TEST_F(MapTest, ComingBackBeforeTheMapHasBegunLosesNoUnlock)
{
    Win(1);
    SceneManager::Load("NewMapScene");
    // Two frames instead of the eight of Load, so the scene exists but its flow has not begun. A
    // start asked for now must do nothing, or the unlock would be spent before anyone could see
    // it.
    Frames(2);
    MapManager::Instance().CurrentNewMapAnimationController->StartAnimationFlowOnFocusIn();
    EXPECT_FALSE(MapManager::Instance().CurrentNewMapAnimationController->AnimationFlowInProgress());
    Frames(6);
    // The same case through the frame loop: the game goes to the background and comes back before
    // the step was shown.
    FrameLoop::SetPaused(true);
    FrameLoop::SetPaused(false);
    EXPECT_EQ(Level(*MapManager::Instance().NewMapContent->LevelButton), "1");
    Seconds(2);
    EXPECT_EQ(Level(*MapManager::Instance().NewMapContent->LevelButton), "2");
}

TEST_F(MapTest, ANewEpisodeComesAfterTheOldOneWasSeen)
{
    // Level 200 is the last of episode 10, so this win opens episode 11.
    Win(200);
    std::vector<std::string> lands;
    Witness::prepared = [&] {
        MapManager& map = MapManager::Instance();
        lands.push_back(map.NewMapContent->EpisodeTitle->text + (map.EpisodeUnlocked ? " unlocks" : ""));
    };
    // Open would wait for a flow that stands still while the dialog is up, so the test loads and
    // looks for the dialog itself.
    Load();
    ASSERT_TRUE(RunUntil([] { return OpenDialog() == "EpisodeUnlockedDialog"; }, 5));
    CloseDialog();  // before it has celebrated much
    Seconds(1);
    // The old land is prepared first, marked as unlocking, and the new one only after the dialog
    // is closed. On the next visit the old one must not return.
    EXPECT_THAT(lands, testing::ElementsAre(Episodes::Title(10) + " unlocks", Episodes::Title(11)));
    lands.clear();
    Open();
    EXPECT_THAT(lands, testing::Each(Episodes::Title(11)));
}

TEST_F(MapTest, AnUpdateAnnouncesTheLastEpisodeOnce)
{
    // 1650 is the last level of episode 40, so episode 41 is what the update has to announce.
    LevelHelper::Instance().SaveOrUpdateLevel(1650, 1, 1);
    VersionUpgrade::Instance().IsUpgraded = true;
    int prepared = 0;
    Witness::prepared = [&] { ++prepared; };
    Open();
    EXPECT_EQ(OpenDialog(), "EpisodeUnlockedDialog");
    // No icon is prepared behind the announcement; that starts when the dialog is closed.
    EXPECT_EQ(prepared, 0);
    CloseDialog();
    EXPECT_GT(prepared, 0);
    Open();
    EXPECT_EQ(OpenDialog(), "");
}

TEST_F(MapTest, TheButtonPastTheLastLevelTellsWhatComes)
{
    MapManager& map = Open();
    // 1800 is the last level that can be played here. Past it the server's maximum decides: 1850
    // promises new levels after an update, while 1800 or 0 means that there are none yet.
    const struct {
        int level, serverMaximum;
        const char *text, *dialog;
    } cases[] = {{1800, 0, "Level 1800", "PrelevelDialog"},
                 {1801, 1850, "Level 1801", "NewLevelsDialog"},
                 {1801, 1800, "You did it!", "MoreLevelsDialog"},
                 {1801, 0, "You did it!", "MoreLevelsDialog"}};
    LevelButton& button = *map.NewMapContent->LevelButton;
    for (auto& [level, serverMaximum, text, dialog] : cases) {
        // Set before the button is prepared, so that text and click both work with this maximum.
        ServerInfoDataHelper::Instance().UpdateServerInfo(serverMaximum, "1", 0);
        button.PrepareButton(level);
        button.UpdateLevelButton(true);
        EXPECT_EQ(button.LevelButtonText->text, text) << serverMaximum;
        button.OnLevelButtonClick();
        EXPECT_EQ(OpenDialog(), dialog) << level << ", " << serverMaximum;
        CloseDialog();
    }
}

TEST_F(MapTest, TheUnlockAnimationBringsLevelAndCrowns)
{
    // The first number is the new count of crowns and the second the one before: the button shows
    // 1 until its animation has run, then 2.
    MapLinks::CrownRush = [] { return std::optional(MapLinks::Crowns{2, 1}); };
    MapManager& map = Open();
    LevelButton& button = *map.NewMapContent->LevelButton;
    button.PrepareButton(21);
    auto crowns = [&] {
        return std::ranges::count_if(button.CrownDisplay->Crowns, [](auto& crown) { return crown->IsEnabled(); });
    };
    // With false the button shows the state before the win, level 20 for a button prepared for 21.
    button.UpdateLevelButton(false);
    EXPECT_EQ(Level(button), "20");
    EXPECT_EQ(crowns(), 1);
    button.PlayButtonAnimation();
    Seconds(1.1);
    EXPECT_EQ(Level(button), "21");
    EXPECT_EQ(crowns(), 2);
}

TEST_F(MapTest, ADotTellsOfAnswersFromTheSupport)
{
    SupportHelper& support = SupportHelper::Instance();
    support.HelpshiftUnreadMessageCount = 1;
    Open();
    Object& dot = *MapSettingsDisplay::Instance().NotificationIndicator;
    EXPECT_FALSE(dot.IsActive());
    // The count was there before the map opened, yet the dot comes only after a while. Switching
    // the support off, in contrast, removes it at once.
    Seconds(2.1);
    EXPECT_TRUE(dot.IsActive());
    support.DisableHelpshift();
    EXPECT_FALSE(dot.IsActive());
}

TEST_F(MapTest, ANewMessageTakesThePlaceOfTheLast)
{
    MapManager& map = Open();
    EXPECT_FALSE(IsMessageUp(map));
    map.ShowErrorMessage("first");
    // The first message has almost run out when the second comes. If its timer went on, it would
    // take the second one away 0.1 seconds later; instead the second is still up after 2.8 seconds
    // and gone after 3.1.
    Seconds(2.9);
    map.ShowErrorMessageAtPosition("second", {0, 3});
    EXPECT_EQ(map.ErrorMessage->TextItSelf->text, "second");
    EXPECT_FLOAT_EQ(map.ErrorMessage->GetObject().Position().y, 3);
    Seconds(2.8);
    EXPECT_TRUE(IsMessageUp(map));
    Seconds(0.3);
    EXPECT_FALSE(IsMessageUp(map));
}

TEST_F(MapTest, TheTopPanelShowsWhatThePlayerHas)
{
    InventoryHelper::Instance().SetInitialValues();
    InventoryHelper::Instance().SetItemAmount(InventoryItemType::Coins, 120, Sync::WithNext);
    // Coins still to be handed over are held back from the display: 120 - 20 = 100.
    InventoryHelper::Instance().DelayedCoins = 20;
    MapManager& map = Open();
    auto& coins = *Find("Coins")->Get<MapCoinsDisplay>();
    auto& lives = *Find("Lives")->Get<MapLivesDisplay>();
    EXPECT_EQ(coins.CoinText->text, "100");
    EXPECT_EQ(lives.LivesCount->text, "5");
    EXPECT_EQ(lives.LivesTimer->text, Texts::Get("Full"));
    // With full lives the button only shows a message; the dialog is for players who lack some.
    lives.AddLifes();
    EXPECT_TRUE(IsMessageUp(map));
    EXPECT_EQ(OpenDialog(), "");

    LifeStatusHelper::Instance().UseLife();
    // Counting down from 30 minutes, the timer reads 28:55 after 65 seconds, so only its minutes
    // are compared.
    Seconds(65);
    EXPECT_EQ(lives.LivesCount->text, "4");
    EXPECT_EQ(lives.LivesTimer->text.substr(0, 3), "28:");
    for (int i = 0; i < 2; ++i) {  // closing it lets it open again
        lives.AddLifes();
        EXPECT_EQ(OpenDialog(), "OutOfLivesDialog");
        CloseDialog();
    }
    LifeStatusHelper::Instance().AddUnlimitedLife(2);
    // Refreshes the display at once instead of waiting for its next update.
    lives.UpdateLives();
    EXPECT_EQ(lives.LivesTimer->text.substr(0, 2), "02");
    lives.AddLifes();
    EXPECT_EQ(OpenDialog(), "");
}

TEST_F(MapTest, SettingsSwitchMusicAndSounds)
{
    // Music starts on and sounds off, so the two toggles run in opposite directions and a mix-up
    // of the two would show.
    UserSettings::Instance().SetMusicEnabled(true);
    UserSettings::Instance().SetFxEnabled(false);
    // Parts from elsewhere have to be added before the dialog opens, as it builds its pages then.
    SettingsDialog::AddPart([](SettingsDialog&, DialogPage& page) { page.Group({1, 1}, "Feature"); });
    Open().OnSettingsClick();
    EXPECT_TRUE(Find("Feature"));
    auto* dialog = dynamic_cast<SettingsDialog*>(DialogManager::Instance().GetActiveDialog());
    ASSERT_TRUE(dialog);
    EXPECT_TRUE(dialog->Audio.On->IsActive() && dialog->Fx.Off->IsActive());
    dialog->AudioToggled();
    dialog->FxToggled();
    EXPECT_FALSE(UserSettings::Instance().IsMusicEnabled());
    EXPECT_TRUE(UserSettings::Instance().IsFxEnabled());
    EXPECT_TRUE(dialog->Audio.Off->IsActive() && dialog->Fx.On->IsActive());
}

/// Says when its turn has come, what it was told, and that it will show something.
struct LoudStep : MapAnimation {
    std::vector<std::string>& told;
    std::string name;
    bool shows, throws;
    LoudStep(std::vector<std::string>& told, std::string name, bool shows, bool throws)
        : told(told), name(std::move(name)), shows(shows), throws(throws)
    {
    }
    // Asked ahead of the turn: from this the flow knows whether something is still to come, and
    // tells the steps before it.
    bool WillProcess() override { return shows; }
    RoutineFor<bool> Process(bool status, bool shouldWaitForNextProcess) override
    {
        // Noted before the pause and the fault, so a step that throws still leaves its mark.
        told.push_back(name + (status ? " after something" : "") + (shouldWaitForNextProcess ? " before more" : ""));
        co_await NextFrame{};
        if (throws) throw std::runtime_error("fault");
        co_return shows;
    }
};

TEST_F(MapTest, StepsFollowOneAnotherWhateverOneOfThemDoes)
{
    std::vector<std::string> told;
    // The steps are local objects that the map's table only refers to, so they are cleared from it
    // at the end, before they go out of scope.
    LoudStep quiet(told, "quiet", false, false), faulty(told, "faulty", false, true), loud(told, "loud", true, false);
    MapSteps::Set(MapStep::CrownRush, quiet);
    MapSteps::Set(MapStep::StarTournament, faulty);
    MapSteps::Set(MapStep::TeamTournament, loud);
    MapManager& map = Open();
    // Opening the map alone has not called these steps; the return to the game below does.
    EXPECT_THAT(told, testing::IsEmpty());
    LifeHackHelper::Hacked(true);
    map.CurrentNewMapAnimationController->StartAnimationFlowOnFocusIn();
    EXPECT_EQ(OpenDialog(), "LifeHackDialog");
    CloseDialog();
    // A second start while the dialog's flow is still running must be dropped. Otherwise the steps
    // would be told twice.
    map.CurrentNewMapAnimationController->StartAnimationFlow();  // not beside the other
    EXPECT_TRUE(SpriteButtonListener::Instance().AreClicksBlocked());
    Seconds(1);
    // The fault of the second step counts as having shown nothing, so "loud" is not "after
    // something". The first two are "before more" because "loud" announced itself, and nothing
    // follows the last. The clicks must be free again in spite of the fault.
    EXPECT_THAT(told, testing::ElementsAre("quiet before more", "faulty before more", "loud"));
    EXPECT_FALSE(SpriteButtonListener::Instance().AreClicksBlocked());
    for (MapStep place : {MapStep::CrownRush, MapStep::StarTournament, MapStep::TeamTournament})
        MapSteps::Clear(place);
}

// A bare icon whose readiness to change sides can be switched and which counts how often it was
// opened.
struct EventIcon : MapDisplay {
    bool swappable = false;
    int opened = 0;
    bool CanBeSwapped() const override { return swappable; }
    void Open() override { ++opened; }
};

TEST_F(MapTest, IconsKeepToTheirColumnsAndHelpACrowdedOne)
{
    auto& columns = Make<MapDisplayController>();
    std::vector<EventIcon*> icons;
    // Three icons on the left and one on the right make one side crowded.
    for (MapSide side : {MapSide::Left, MapSide::Left, MapSide::Left, MapSide::Right}) {
        auto& icon = Object::Create("icon", &columns.GetObject()).Add<EventIcon>();
        icon.Side = side;
        icon.Controller = columns;
        columns.MapDisplays.push_back(icon);
        icons.push_back(&icon);
    }
    icons[1]->HeightOffset = 0.5f;
    auto places = [&] {
        // Lays the icons out anew, then writes the side and ten times the distance from the top
        // for each, in the order they were made: "L30" is 3.0 down on the left.
        columns.OnMapDisplaysChange();
        std::string text;
        for (auto* icon : icons) {
            Vec3 at = icon->GetObject().LocalPosition();
            text += (at.x < 0 ? "L" : "R") + std::to_string(int(std::round(-at.y * 10))) + " ";
        }
        return text;
    };
    EXPECT_EQ(places(), "L0 L30 L54 R0 ");
    icons[1]->swappable = true;
    // Icon 1 may now leave the crowded side and goes above the one already on the right. Steps of
    // 2.5 and its own offset of 0.5 give 0.5 for it, 3.0 for the icon below and 2.5 for the one
    // left behind.
    EXPECT_EQ(places(), "L0 R5 L25 R30 ");
    icons[0]->GetObject().SetActive(false);
    // With icon 0 hidden the left holds two, so icon 1 stays there and moves to the top. The
    // hidden icon is not laid out and keeps its old place.
    EXPECT_EQ(places(), "L0 L5 L30 R0 ");
    icons[0]->GetObject().SetActive(true);
    icons[1]->swappable = false;
    // Too little room for three icons shrinks the whole column, gaps included: 3.0 becomes 1.5.
    columns.Room = 3.3f;
    EXPECT_EQ(places(), "L0 L15 L27 R0 ") << "half as large";
}

// Wraps the pointing in a routine of its own, so that the test can see when it has ended.
Routine Introduce(Ref<MapDisplay> icon)
{
    co_await PointAtIcon({.Icon = icon});
}

TEST_F(MapTest, ATutorialLeadsToTheIconAndWhatItOpens)
{
    MapManager& map = Open();
    auto& icon = Object::Create("icon").Add<EventIcon>();
    auto run = map.StartRoutine(Introduce(icon));
    Seconds(1);
    auto& overlay = *Find("MapTutorial")->Get<MapTutorial>();
    EXPECT_TRUE(overlay.UpArrow->IsActive());
    icon.Click();
    EXPECT_EQ(icon.opened, 1);
    // The click opens the icon at once, but the tutorial goes on for a moment to see what was
    // opened. This icon opens nothing, so the routine ends by itself and takes its overlay along.
    EXPECT_TRUE(run.IsRunning());
    Seconds(1);
    EXPECT_FALSE(run.IsRunning());
    EXPECT_FALSE(Find("MapTutorial"));
}

}  // namespace
