/*
 * Checks how the engine keeps things on disk and reads them back: plain files, preferences,
 * secrets, texts by language and templates found by path. Values go in through one class, and the
 * tests look at the folder itself through Files, so that leftovers show up as well as wrong
 * results. Reload stands between setting a preference or secret and reading it back, so that the
 * comparison is with the disk and not with memory. Tests that provoke failures collect the
 * reported errors with TakeErrors.
 */
#include <sys/stat.h>

#include "engine/files/Preferences.h"
#include "engine/files/SecretStore.h"
#include "engine/files/Texts.h"
#include "engine/resources/Resources.h"
#include "tests/Engine.h"
#include "tests/FullDisk.h"

using namespace engine;
using testing::ElementsAre;
using testing::HasSubstr;
using testing::IsEmpty;

namespace {

struct FilesTest : tests::Engine {
    // The base class is built before this member, so the folder is asked for only once the test
    // engine is set up.
    std::string home = Files::HomeFolder();

    static int Mode(const std::string& path)
    {
        // The mask drops the file type: a regular file's 0100600 becomes 0600. A failed stat gives
        // -1, which no real mode can equal.
        struct stat about{};
        return stat(path.c_str(), &about) == 0 ? int(about.st_mode & 0777) : -1;
    }
};

TEST_F(FilesTest, WriteReplacesWholeContentAndLeavesNothingElse)
{
    EXPECT_TRUE(Files::Write(home + "/deep/file", "a long first content"));
    // The length must be given, as a string made from the bare literal would stop at the zero and
    // be empty. Being shorter than the first content, it would also show a tail that was not cut
    // off.
    EXPECT_TRUE(Files::Write(home + "/deep/file", std::string("\0b", 2)));
    EXPECT_EQ(Files::Read(home + "/deep/file"), std::string("\0b", 2));
    EXPECT_THAT(Files::List(home + "/deep"), ElementsAre("file"));
    EXPECT_TRUE(Files::Append(home + "/deep/file", "c"));
    EXPECT_EQ(Files::Size(home + "/deep/file"), 3);
    EXPECT_FALSE(Files::Read(home + "/deep"));
    EXPECT_FALSE(Files::Read(home + "/none"));
}

TEST_F(FilesTest, AFailingWriteKeepsTheOldContentAndIsToldOnce)
{
    // A file where a folder should be fails for every user, as a full disk does.
    Files::Write(home + "/file", "old");
    // Each attempt returns false, but the three together may report one error only.
    for (int i = 0; i < 3; ++i)
        EXPECT_FALSE(Files::Write(home + "/file/below", "new"));
    EXPECT_THAT(TakeErrors(), ElementsAre(HasSubstr("cannot write")));
    Files::MakeFolder(home + "/folder");
    EXPECT_FALSE(Files::Write(home + "/folder", "new"));
    EXPECT_THAT(Files::List(home), ElementsAre("file", "folder"));
    EXPECT_EQ(Files::Read(home + "/file"), "old");
    TakeErrors();
}

TEST_F(FilesTest, MovesCopiesAndDeletes)
{
    Files::Write(home + "/a", "1");
    EXPECT_TRUE(Files::Copy(home + "/a", home + "/b"));
    // The folder "below" does not exist yet, so Move has to make it.
    EXPECT_TRUE(Files::Move(home + "/a", home + "/below/c"));
    EXPECT_THAT(Files::List(home), ElementsAre("b", "below"));
    EXPECT_FALSE(Files::Delete(home + "/below"));  // a folder
    EXPECT_TRUE(Files::DeleteFolder(home + "/below") && Files::Delete(home + "/b"));
    // The file "a" has moved away by now. Neither call may succeed, and neither may leave a target
    // behind, which the empty list then confirms.
    EXPECT_FALSE(Files::Move(home + "/a", home + "/b") || Files::Copy(home + "/a", home + "/b"));
    EXPECT_THAT(Files::List(home), IsEmpty());
}

TEST_F(FilesTest, PathsOutOfTheFolderAreRefused)
{
    // The longer ones fail by where they end: "a/../../x" goes down one folder and up two, which
    // lands beside home. A backslash must not get round this either.
    for (const char* name : {"", ".", "..", "../x", "a/../../x", "/etc/passwd", "a\\..\\x"})
        EXPECT_FALSE(Files::Inside(home, name)) << name;
    // Going up is fine as long as the path stays inside: "a/.." cancels out and leaves "b/c.txt".
    EXPECT_EQ(Files::Inside(home, "a/../b/c.txt"), home + "/b/c.txt");
}

TEST_F(FilesTest, PreferencesAreWrittenOnceAFrameAndReadBack)
{
    Preferences::Set("int", -5);
    Preferences::Set("float", 0.1f);
    Preferences::Set("whole", 2.f);
    Preferences::Set("text", "a \"quoted\"\nline ü");
    // Set changes memory alone; the file appears with the next frame, one write for all four
    // values.
    EXPECT_THAT(Files::List(home), IsEmpty());
    Frames();
    EXPECT_THAT(Files::List(home), ElementsAre("preferences.json"));
    Preferences::Reload();
    EXPECT_EQ(Preferences::GetInt("int"), -5);
    EXPECT_EQ(Preferences::GetFloat("float"), 0.1f);
    EXPECT_EQ(Preferences::GetFloat("whole"), 2.f);
    EXPECT_EQ(Preferences::GetString("text"), "a \"quoted\"\nline ü");
    // A value of another kind counts as absent, so the given default comes back.
    EXPECT_EQ(Preferences::GetInt("text", 7), 7);
    EXPECT_TRUE(Preferences::Has("int"));
    EXPECT_FALSE(Preferences::Has("other"));

    // With the file gone, a write would be noticed by its return. Setting the value that is
    // already held is no change, so none happens.
    Files::Delete(home + "/preferences.json");
    Preferences::Set("int", -5);  // nothing new
    Frames();
    EXPECT_THAT(Files::List(home), IsEmpty());
    // Deleting is a change and writes everything that is held, which is why "text" is found again
    // although its file was removed above.
    Preferences::Delete("int");
    Frames();
    Preferences::Reload();
    EXPECT_FALSE(Preferences::Has("int"));
    EXPECT_TRUE(Preferences::Has("text"));
}

TEST_F(FilesTest, PreferencesSurviveDamageAndAFullDisk)
{
    Files::Write(home + "/preferences.json", "{\"half");
    Preferences::Reload();
    EXPECT_EQ(Preferences::GetInt("half", 3), 3);
    EXPECT_THAT(TakeErrors(), ElementsAre(HasSubstr("damaged")));

    // A folder with something in it stands where the file belongs, so each attempt to write fails
    // until it is removed.
    Files::MakeFolder(home + "/preferences.json/in the way");
    Preferences::Set("count", 1);
    Frames(200);
    EXPECT_THAT(TakeErrors(), ElementsAre(HasSubstr("cannot write")));
    Files::DeleteFolder(home + "/preferences.json");
    // Set is not called again: the value is still waiting, and one of these frames has to try the
    // write once more.
    Frames(61);
    Preferences::Reload();
    EXPECT_EQ(Preferences::GetInt("count"), 1);
}

TEST_F(FilesTest, SecretsAreKeptOutOfSight)
{
    std::string token = "secret\xff token \0 with anything";
    EXPECT_TRUE(SecretStore::Set("UserToken", token));
    EXPECT_TRUE(SecretStore::Set("Other", "x"));
    SecretStore::Delete("Other");
    SecretStore::Reload();
    EXPECT_EQ(SecretStore::Get("UserToken"), token);
    EXPECT_EQ(SecretStore::Get("Other"), "");
    EXPECT_THAT(Files::List(home), ElementsAre("secrets", "secrets.key"));
    for (const std::string& name : Files::List(home)) {
        EXPECT_EQ(Mode(home + "/" + name), 0600);
        // The token begins with "secret", so finding that word in either file would mean that it
        // was stored as plain text.
        EXPECT_THAT(*Files::Read(home + "/" + name), testing::Not(HasSubstr("secret")));
    }

    std::string stored = *Files::Read(home + "/secrets");
    // One flipped bit in the last byte is enough for the store to be refused: the token reads as
    // empty and one error is told. A new Set must then work again.
    stored.back() ^= 1;
    Files::Write(home + "/secrets", stored);
    SecretStore::Reload();
    EXPECT_EQ(SecretStore::Get("UserToken"), "");
    auto errors = TakeErrors();
    EXPECT_THAT(errors, ElementsAre(HasSubstr("secrets cannot be read")));
    EXPECT_TRUE(SecretStore::Set("UserToken", "new"));
    SecretStore::Reload();
    EXPECT_EQ(SecretStore::Get("UserToken"), "new");
}

TEST_F(FilesTest, ASecretThatCannotBeKeptIsReportedWithoutItsValue)
{
    Files::MakeFolder(home + "/secrets/in the way");
    EXPECT_FALSE(SecretStore::Set("UserToken", "hush"));
    for (const std::string& line : TakeLog())
        EXPECT_THAT(line, testing::Not(HasSubstr("hush")));
    TakeErrors();
}

TEST_F(FilesTest, ASecretThatCannotBeKeptWaitsForRoom)
{
    // The moments at which a secret that could not be written is tried again: time passing, a
    // pause and the end of the program.
    const std::function<void()> occasions[] = {[] { Seconds(2); }, [] { FrameLoop::SetPaused(true); }, FrameLoop::Quit};
    std::string token;
    for (auto& occasion : occasions) {
        {
            // The lack of room lasts as long as this object, so the inner braces decide when
            // writing becomes possible again.
            tests::NoRoomForSecrets full;
            // The token grows with each round ("hush", then "hushhush"), so a value left on disk
            // by the round before cannot pass for this one.
            SecretStore::Set("UserToken", token += "hush");
            Seconds(2);
            EXPECT_EQ(SecretStore::Get("UserToken"), token);
        }
        occasion();
        SecretStore::Reload();
        EXPECT_EQ(SecretStore::Get("UserToken"), token);
    }
    TakeErrors();
}

TEST_F(FilesTest, SecretsThatWereOutOfReachAtTheStartAreNotLost)
{
    SecretStore::Set("OldUserToken", "old");
    SecretStore::Set("UserToken", "mine");
    // Stored is "mine". Setting the same value while the store is out of reach lets Save succeed;
    // a different one makes it return false. In both rounds the stored secrets win and the older
    // one survives.
    for (auto [meanwhile, goesOn] : {std::pair("mine", true), {"somebody else's", false}}) {
        {
            tests::NoRoomForSecrets outOfReach;
            SecretStore::Reload();
            SecretStore::Set("UserToken", meanwhile);
        }
        EXPECT_EQ(SecretStore::Save(), goesOn);
        SecretStore::Reload();
        EXPECT_EQ(SecretStore::Get("OldUserToken"), "old");
        EXPECT_EQ(SecretStore::Get("UserToken"), "mine");
    }
    TakeErrors();
}

TEST_F(FilesTest, ANumberChoosesItsWord)
{
    UseEmptyData();
    // Forms are parted by "|" and chosen by the rule of the language. In Russian 21 goes with 1,
    // but 11 and 13 go with 5; in French 0 goes with 1. "1,000" must be read as a thousand, not as
    // 1.
    const struct {
        const char *language, *forms;
        std::vector<std::pair<const char*, const char*>> said;
    } cases[] = {
        {"en", "star|stars", {{"1", "star"}, {"0", "stars"}, {"1,000", "stars"}}},
        {"fr", "étoile|étoiles", {{"0", "étoile"}, {"1", "étoile"}, {"2", "étoiles"}}},
        {"ru", "a|b|c", {{"1", "a"}, {"21", "a"}, {"11", "c"}, {"3", "b"}, {"13", "c"}, {"104", "b"}, {"5", "c"}}},
        {"ja", "x", {{"1", "x"}, {"7", "x"}}},
    };
    for (auto& each : cases) {
        // For English the line is "Stars = {0} {0:star|stars}!", where the first part shows the
        // number as given and the second picks the word, as in "1,000 stars!".
        Files::Write(Files::DataFolder() + "/texts/" + each.language + ".txt",
                     std::string("Stars = {0} {0:") + each.forms + "}!\n");
        Texts::SetLanguage(each.language);
        for (auto& [number, word] : each.said)
            EXPECT_EQ(Texts::Get("Stars", {number}), std::string(number) + " " + word + "!") << each.language;
    }
    Texts::SetLanguage("en");
}

TEST_F(FilesTest, TextsFallBackToEnglishAndToTheTerm)
{
    UseEmptyData();
    std::string texts = Files::DataFolder() + "/texts/";
    Files::Write(texts + "en.txt", "# comment\nLevel = Level {0} of {1}\n\nHello = Hello\\nyou = {x} \\\\ {7}\\s\r\n");
    Files::Write(texts + "de.txt", "Level = Stufe {0}\nbroken line\n");
    EXPECT_THAT(Texts::Languages(), ElementsAre("de", "en"));
    Texts::SetLanguage("de-AT");
    EXPECT_EQ(Texts::Language(), "de");
    EXPECT_EQ(Texts::Get("Level", {"7"}), "Stufe 7");
    EXPECT_THAT(TakeErrors(), ElementsAre(HasSubstr("de.txt:2")));
    EXPECT_EQ(Texts::Get("Hello", {"7"}), "Hello\nyou = {x} \\ {7} ");
    EXPECT_EQ(Texts::Get("Unknown"), "Unknown");
    // A file can be reached by this path, yet it is not the name of a language, so English is
    // used.
    Texts::SetLanguage("../texts/de");
    EXPECT_EQ(Texts::Language(), "en");
    // Arguments are put in once: the "{0}" that comes from the second one is not replaced by "7"
    // in turn.
    EXPECT_EQ(Texts::Get("Level", {"7", "{0}"}), "Level 7 of {0}");
}

TEST_F(FilesTest, TemplatesAreMadeOnceAndFoundByPath)
{
    Resources::Register("test/Piece", [](Object& object) { object.SetTag("piece"); });
    const Template* piece = Resources::GetTemplate("test/Piece");
    ASSERT_TRUE(piece);
    EXPECT_EQ(Resources::GetTemplate("test/Piece"), piece);
    EXPECT_EQ(piece->Name(), "Piece");
    auto load = Resources::LoadTemplate("test/Piece");
    // Even a template that exists already is handed over by a later frame, so callers can rely on
    // one order of events.
    EXPECT_FALSE(load->loaded->IsDone());
    Frames();
    EXPECT_TRUE(load->loaded->IsDone());
    EXPECT_EQ(load->found, piece);
    EXPECT_EQ(Resources::GetTemplate("test/None"), nullptr);
    EXPECT_EQ(Resources::GetText("../../etc/passwd"), "");
}

}  // namespace
