/*
 * Checks two controls that serve the making of a team: the slider for the level that a team asks
 * for, and the fields for its name and description. Each test runs a table of cases through one
 * screen. The slider cases save a number of won levels first, because the slider's top follows
 * from it.
 */
#include "game/core/player/LevelHelper.h"
#include "game/social/finding/TeamChoosers.h"
#include "game/social/names/TextFields.h"
#include "tests/Player.h"

using namespace game;

namespace {

struct FindingTest : tests::Player {
    Screen screen{engine::Object::Create("screen")};
};

TEST_F(FindingTest, ATeamAsksForNoHigherLevelThanItsMakerHasReached)
{
    // One entry for each press upwards. 49 won levels mean that level 50 is reached, so 50 can be
    // asked for, while 48 leaves 0. The repeated last entry shows that a press at the top changes
    // nothing.
    const struct {
        int won;
        std::vector<int> levels;
    } makers[] = {{20, {0, 0}}, {48, {0, 0}}, {49, {50, 50}}, {120, {50, 100, 100}}};
    for (auto& [won, levels] : makers) {
        SCOPED_TRACE(won);
        LevelHelper::Instance().SaveOrUpdateLevel(won, 1000, 3);
        auto& slider = CreateTeamLevelSlider::AddTo(screen, 7);
        for (int level : levels) {
            slider.IncreaseLevelUp();
            EXPECT_EQ(slider.Level, level);
        }
        const int highest = slider.Level;
        slider.DecreaseLevelUp();
        EXPECT_EQ(slider.Level, std::max(0, highest - 50));
    }
}

TEST_F(FindingTest, NamesAndDescriptionsAreCleanedWhileTheyAreTyped)
{
    auto& field = screen.Input("TeamName", 5, 0);
    // A name loses every angle bracket but keeps what stood between them; a description loses
    // whole tags, yet keeps the lone one in "<3".
    const struct {
        const char *typed, *name, *description;
        bool isName;
    } texts[] = {{"  Bees", "Bees", "Bees", true},
                 {"a-b", "a-b", "a-b", false},
                 {"a-b-c", "a-b-c", "a-b-c", true},
                 {"<b>We  play</b> <3", "bWe play/b 3", "We play <3", true},
                 {"\xF0\x9F\x98\x80", "", "\xF0\x9F\x98\x80", false}};
    for (auto& [typed, name, description, isName] : texts) {
        SCOPED_TRACE(typed);
        field.text = typed;
        NameField::Clean(field, {});
        EXPECT_EQ(field.text, name);
        EXPECT_EQ(NameField::HasName(field), isName);
        field.text = typed;
        DescriptionField::Clean(field);
        EXPECT_EQ(field.text, description);
    }
}

}  // namespace
