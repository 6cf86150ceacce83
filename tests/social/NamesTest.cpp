/*
 * Checks the filter for bad words, the characters that are left in a name, and the fetching of
 * newer word lists. The filter works on lists by language, plus a "dflt" part that counts beside
 * them, and they come from a test's own JSON, from the game or from a stored file. Names and
 * messages are judged as a whole, while ReplaceWordsWithCharacters goes through a message word by
 * word. Since the filter is one shared instance, each of its tests loads its lists before it asks.
 */
#include "game/social/names/BadWordFilter.h"
#include "game/social/names/RemoteConfigChecker.h"
#include "tests/backend/PlayedServer.h"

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
    // Digits are read as the letters they resemble, 0 as o and 1 as l, and "ph" as f.
    EXPECT_FALSE(IsFine("F0O1"));
    EXPECT_FALSE(IsFine("a phool"));
    EXPECT_FALSE(IsFine("fool!s"));
    // One more letter doesn't hide a word, but two make it another word; "дураки" and "дураков" in
    // the next test differ in the same way.
    EXPECT_TRUE(IsFine("foolxy"));
    // An entry of wholeSentence is also found when spaces are put into it.
    EXPECT_FALSE(IsFine("go a way"));
    // The pattern stands under "dflt" and yet counts for a name that is checked as "en".
    EXPECT_FALSE(IsFine("axxxb"));
    // A text that can't be read is refused and leaves the lists from before in use.
    EXPECT_FALSE(BadWordFilter::Instance().LoadData("nonsense"));
    EXPECT_FALSE(IsFine("fool"));
    TakeErrors();
}

TEST_F(NamesTest, BadWordsAreFoundInAnyLetters)
{
    BadWordFilter& filter = BadWordFilter::Instance();
    ASSERT_TRUE(filter.LoadData(R"({"dflt":{"justWord":["дурак"]}})"));
    EXPECT_FALSE(filter.IsWordValid("ДуРАК", "ru"));
    EXPECT_FALSE(filter.IsWordValid("дураки", "ru"));
    EXPECT_TRUE(filter.IsWordValid("дураков", "ru"));
}

TEST_F(NamesTest, AStoredListCountsWhenItIsNewerThanTheOneOfTheGame)
{
    const auto store = [](int version, const std::string& lists) {
        wire::RemoteConfigData data;
        data.set_version(version);
        data.set_jsondata(lists);
        return BackendSerializer::WriteWithLength(data);
    };
    const std::string lists = R"({"en":{"justWord":["fool"]}})", newer = store(21, lists);
    // The game's own list has version 20, so 21 is newer and an equal 20 is not. The last file has
    // a newer version but broken lists, which must not push out the game's own.
    const std::tuple<const char*, std::string, bool> files[] = {{"newer", newer, true},
                                                                {"as old", store(20, lists), false},
                                                                {"cut off", newer.substr(0, 9), false},
                                                                {"nonsense", store(21, "{"), false}};
    for (auto& [file, content, counts] : files) {
        SCOPED_TRACE(file);
        Files::Write(Files::HomeFolder() + "/badwords.dat", content);
        BadWordFilter::Instance().Init();
        // "fool" is only in the stored list and "moron" only in the game's. Asking for both shows
        // that one list replaces the other and that they are not mixed.
        EXPECT_EQ(!IsFine("fool"), counts);
        EXPECT_EQ(IsFine("moron"), counts);
    }
}

TEST_F(NamesTest, MessagesAreCheckedAndShownWithoutBadWords)
{
    BadWordFilter& filter = BadWordFilter::Instance();
    ASSERT_TRUE(filter.LoadData(
        R"({"en":{"justWord":["fool"],"wholeSentence":["goaway"]},"dflt":{"whitelist":["goawayteam"]}})"));
    EXPECT_TRUE(filter.IsMessageValid("We won a level", "en"));
    EXPECT_FALSE(filter.IsMessageValid("You f00l you", "en"));
    // Replacing is stricter about spelling than IsMessageValid: "f00l" is refused there but stays
    // here. Stars are counted by characters, so the two bytes of "é" and the six letters of
    // "goaway" give seven. Each word is followed by a space, the last one too.
    EXPECT_EQ(filter.ReplaceWordsWithCharacters("Oh fool1 \xC3\xA9goaway12 Fool! goawayteam f00l", "en"),
              "Oh fool1 *******12 ***** goawayteam f00l ");
    // The word is listed under "en" alone and therefore stays in a text that is checked as "zh".
    EXPECT_EQ(filter.ReplaceWordsWithCharacters("fool", "zh"), "fool ");
}

/// The game's own lists, by the language that it is played in: English, where it doesn't speak the player's.
TEST_F(NamesTest, FriendlyTalkIsNotTakenForAnInsult)
{
    BadWordFilter& filter = BadWordFilter::Instance();
    filter.Init();
    // These come close to insults by chance. Without its space, "reisi Kerim" holds "sikerim",
    // which is among the insults below.
    const std::pair<const char*, const char*> friendly[] = {
        {"en", "Thanks for your support!"}, {"en", "Je kunt het!"},        {"en", "Mina liv är slut, det är slutt"},
        {"it", "Accogli onde di amici"},    {"tr", "Takımın reisi Kerim"}, {"ru", "Вступи, здесь весело!"},
        {"ru", "Команда корабля «Дружба»"}, {"ru", "Привет из Ёбурга"},
    };
    const std::pair<const char*, const char*> insults[] = {
        {"en", "You moron"},    {"de", "Du Arschloch"},  {"fr", "Quel connard"}, {"es", "Eres idiota"},
        {"it", "Che coglione"}, {"pt-BR", "Seu babaca"}, {"tr", "Seni sikerim"}, {"ru", "Ты блядь"},
        {"ru", "Иди нахуй"},    {"ja", "くたばれ"},
    };
    for (auto& [language, text] : friendly) {
        EXPECT_TRUE(filter.IsWordValid(text, language)) << text << ", as a description";
        EXPECT_TRUE(filter.IsMessageValid(text, language)) << text;
        EXPECT_EQ(filter.ReplaceWordsWithCharacters(text, language), std::string(text) + " ");
    }
    for (auto& [language, text] : insults) {
        EXPECT_FALSE(filter.IsWordValid(text, language)) << text << ", as a description";
        EXPECT_FALSE(filter.IsMessageValid(text, language)) << text;
        EXPECT_NE(filter.ReplaceWordsWithCharacters(text, language), std::string(text) + " ");
    }
}

TEST_F(NamesTest, OnlyCharactersThatEverybodyCanReadAreLeft)
{
    // The curly apostrophe becomes a plain one and "ë" stays; brackets, "#", the line break and
    // the emoji go, and the two spaces become one.
    EXPECT_EQ(RegexLib::GetAvailableCharacters("<b>Zo\xC3\xAB\xE2\x80\x99s  #1\n\xF0\x9F\x98\x80"), "bZo\xC3\xAB's 1");
}

struct RemoteWordsTest : tests::PlayedServer {};

TEST_F(RemoteWordsTest, AreOnlyTakenWhenItIsNewAndReadable)
{
    wire::RemoteConfigData data;
    data.set_version(4);
    // Only the first answer is a success with a version above the 3 that is passed below. The
    // reply with status 500 has a readable body, so the status alone must rule it out.
    const std::vector<std::pair<Reply, int>> answers = {
        {Ok(data), 4},
        {{.result = Reply::Result::Finished, .status = 204}, 0},
        {{.result = Reply::Result::Finished, .status = 500, .body = data.SerializeAsString()}, 0},
        {Ok(""), 0},
        {Ok("\xff"), 0},
        {{}, 0}};
    for (auto& [answer, version] : answers) {
        instead = {answer};
        int calls = 0, got = 0;
        // The checker is a temporary that is gone when this statement ends, while its callback may
        // come during the second that follows. It must come exactly once, also after a failure.
        RemoteConfigChecker("https://localhost/words", 3, [&](auto& received) {
            ++calls;
            got = received ? received->version() : 0;
        }).FetchData();
        Seconds(1);
        EXPECT_EQ(calls, 1);
        EXPECT_EQ(got, version);
    }
}

}  // namespace
