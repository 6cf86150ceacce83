/*
 * Plays the page of teams inside the loaded map scene, with replies given by the tests. The
 * fixture brings the game to the social page. A test then selects tabs by index, fills fields,
 * cuts the connection or hands in a reply, lets frames or seconds go by, and reads rows, fields
 * and the error message from the live objects.
 */
#include "engine/files/Texts.h"
#include "engine/scene/SceneManager.h"
#include "game/core/stores/PlayerPrefsKeys.h"
#include "game/map/MapManager.h"
#include "game/map/MapScene.h"
#include "game/map/hud/FadingAndFloatingText.h"
#include "game/map/pages/ContainerManager.h"
#include "game/social/RegisterSocial.h"
#include "game/social/finding/CreateTeamTab.h"
#include "game/social/finding/SearchTeamTab.h"
#include "game/social/finding/TeamsTab.h"
#include "game/social/page/SocialBadge.h"
#include "game/social/page/TeamsPage.h"
#include "tests/social/PlayedChat.h"

using namespace game;

namespace {

/// The page of teams on the map, as its player sees it.
struct TeamsPageTest : tests::PlayedChat {
    // Both registrations come before Enter loads the scene, and the slide after it, as it goes
    // through the MapManager of the loaded map.
    TeamsPageTest()
    {
        Device::SetScreenSize({720, 1280});
        Preferences::Set(PlayerPrefsKeys::CONSENT_STATUS, 1);
        StartWith(RegisterMap);
        StartWith(RegisterSocial);
        Enter();
        Social().StartSocialHelper();
        Seconds(5);
        MapManager::Instance().CurrentContainerManager->SlideTo(MapPage::Social);
        Seconds(1);
    }

    static void Enter()
    {
        SceneManager::Load("NewMapScene");
        Frames(8);
    }
    // A null and then a list with one team, so a tab that shows it has one row.
    static Json Teams() { return Json::array({nullptr, {{{"id", 5}, {"name", "Ants"}, {"count", 3}}}}); }
    static SubTabs& Tabs() { return *TeamsPage::Instance().NotJoinedContainer; }
    // A wrong index or another type of tab throws here, before a test can read from the wrong tab.
    template <class Tab>
    static Tab& TabOf(int index)
    {
        return dynamic_cast<Tab&>(*Tabs().TabPages.at(std::size_t(index)));
    }
    static int RowsOf(const Component& tab) { return int(tab.GetObject().GetAll<TeamEntry>().size()); }
    static std::string Said()
    {
        auto& message = *MapManager::Instance().ErrorMessage;
        return message.GetObject().IsActive() ? message.TextItSelf->text : "";
    }
};

TEST_F(TeamsPageTest, TeamsThatArriveBehindAnotherTabAreThere)
{
    auto& search = TabOf<SearchTeamTab>(1);
    Tabs().SelectTab(1);
    search.SearchTextInputField->text = "Ants";
    search.Search();
    Tabs().SelectTab(2);
    Seconds(1);
    // Tab 2 is selected now, so neither tab 0 nor tab 1 is in view when its teams arrive.
    Say(Commands::ResponseSuggestTeam, Teams());
    Say(Commands::ResponseSearchTeam, Teams());
    Seconds(1);
    Tabs().SelectTab(0);
    Seconds(1);
    EXPECT_EQ(RowsOf(TabOf<TeamsTab>(0)), 1);
    Tabs().SelectTab(1);
    Seconds(1);
    EXPECT_EQ(RowsOf(search), 1);
    EXPECT_TRUE(search.SearchTeamButton->CanBeClicked);
}

TEST_F(TeamsPageTest, ATeamThatIsBeingWrittenOutlastsABlinkOfTheConnection)
{
    auto& create = TabOf<CreateTeamTab>(2);
    Tabs().SelectTab(2);
    create.TeamNameInput->text = "Bees";
    create.LevelSlider->Force(50);
    Cut();
    Frames(3);
    EXPECT_EQ(Social().State(), SocialState::NoConnection);
    Seconds(8);
    ASSERT_EQ(Social().State(), SocialState::NotJoinedToAnyTeam);
    EXPECT_EQ(Tabs().Selected(), 2);
    EXPECT_EQ(create.TeamNameInput->text, "Bees");
    EXPECT_EQ(create.LevelSlider->Level, 50);
    // Leaving the tab by hand does empty the field, so its text did not outlast the cut merely
    // because nothing clears it.
    Tabs().SelectTab(0);
    Tabs().SelectTab(2);
    EXPECT_EQ(create.TeamNameInput->text, "");
    TakeErrors();
}

TEST_F(TeamsPageTest, OnlyWhoHasAskedForSomethingHearsThatItFailed)
{
    // The game asks for suggestions by itself, so neither this refusal nor the cut may show the
    // player a message.
    answers[Commands::RequestSuggestTeam] = [](const Json&) { return Refusal(1); };
    Cut();
    Frames(3);
    EXPECT_EQ(Said(), "");
    ASSERT_TRUE(RunUntil([&] { return Social().State() == SocialState::NotJoinedToAnyTeam; }, 10));
    Seconds(2);
    EXPECT_EQ(Said(), "");
    // Nothing in the test asks again: the row must come from the game's own retry within these
    // five seconds.
    answers[Commands::RequestSuggestTeam] = [](const Json&) { return Teams(); };
    Seconds(5);
    EXPECT_EQ(RowsOf(TabOf<TeamsTab>(0)), 1) << "the game has tried again";
    Tabs().SelectTab(1);
    auto& search = TabOf<SearchTeamTab>(1);
    search.SearchTextInputField->text = "Ants";
    search.Search();
    // No frame is played between search and cut, so the player's own request is still open when
    // the connection goes.
    Cut();
    Frames(3);
    EXPECT_EQ(Said(), Texts::Get("Error_TryAgain"));
    TakeErrors();
}

TEST_F(TeamsPageTest, TheTabTellsAtTheNextStartTooThatLivesCanBeAskedFor)
{
    user["teamId"] = 7;
    SocialHelper::RefreshUser();
    Seconds(1);
    ASSERT_TRUE(Social().JoinedTeam());
    isThere = false;
    Restart();
    // The social page is not opened this time: the badge has to be right on the tab bar alone.
    Enter();
    Seconds(1);
    Object& tabs = MapManager::Instance().CurrentContainerManager->TabBar->GetObject();
    EXPECT_EQ(tabs.GetAll<SocialBadge>().front()->Badge->CountText->text, "1");
    TakeErrors();
}

}  // namespace
