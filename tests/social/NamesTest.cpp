#include "game/social/names/BadWordFilter.h"
#include "tests/Player.h"

using namespace game;

namespace {

struct NamesTest : tests::Player {
    static bool IsFine(const std::string& name) { return BadWordFilter::Instance().IsWordValid(name, "en"); }
};

TEST_F(NamesTest, BadWordsAreFoundInDisguise)
{
    ASSERT_TRUE(BadWordFilter::Instance().LoadData(
        R"({"en":{"justWord":["fool"],"wholeSentence":["goaway"],"whitelist":["foolish"]},"dflt":{"regex":["x{3}"]}})"));
    EXPECT_TRUE(IsFine("Ada"));
    EXPECT_FALSE(IsFine("F0O1"));
    EXPECT_FALSE(IsFine("a phool"));
    EXPECT_FALSE(IsFine("fool!s"));
    EXPECT_TRUE(IsFine("foolxy"));
    EXPECT_FALSE(IsFine("go a way"));
    EXPECT_FALSE(IsFine("axxxb"));
    EXPECT_FALSE(BadWordFilter::Instance().LoadData("nonsense"));
    EXPECT_FALSE(IsFine("fool"));
    TakeErrors();
}

TEST_F(NamesTest, MessagesAreCheckedAndShownWithoutBadWords)
{
    BadWordFilter& filter = BadWordFilter::Instance();
    ASSERT_TRUE(filter.LoadData(
        R"({"en":{"justWord":["fool"],"wholeSentence":["goaway"]},"dflt":{"whitelist":["goawayteam"]}})"));
    EXPECT_TRUE(filter.IsMessageValid("We won a level", "en"));
    EXPECT_FALSE(filter.IsMessageValid("You f00l you", "en"));
    EXPECT_EQ(filter.ReplaceWordsWithCharacters("Oh fool1 \xC3\xA9goaway12 Fool! goawayteam f00l", "en"),
              "Oh fool1 *******12 ***** goawayteam f00l ");
    EXPECT_EQ(filter.ReplaceWordsWithCharacters("fool", "zh"), "fool ");
}

TEST_F(NamesTest, OnlyCharactersThatEverybodyCanReadAreLeft)
{
    EXPECT_EQ(RegexLib::GetAvailableCharacters("<b>Zo\xC3\xAB\xE2\x80\x99s  #1\n\xF0\x9F\x98\x80"), "bZo\xC3\xAB's 1");
}

}  // namespace
