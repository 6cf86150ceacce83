/*
 * Checks how A/B tests from the service become stored values. Consume() passes BrelmAB an answer
 * as it would come from the service; if its conditions hold, the variant's file is fetched from
 * the local server and handed to the processor for its type, which stores values in AbDataHelper.
 * A variant tied to a later level waits until ProcessWaitingABList() is called after that level is
 * won. Other tests call the conditions and processors directly, and the last one checks that
 * server information outlives a restart.
 */
#include <nlohmann/json.hpp>

#include "engine/files/Files.h"
#include "game/core/abtest/AbDataHelper.h"
#include "game/core/abtest/BrelmAB.h"
#include "game/core/abtest/ServerInfoDataHelper.h"
#include "game/core/abtest/VariantProcessors.h"
#include "game/core/jobs/SimpleZip.h"
#include "game/core/player/LevelHelper.h"
#include "tests/Player.h"
#include "tests/Server.h"

using namespace game;
using engine::Files;

namespace {

struct AbTestTest : tests::Player {
    AbDataHelper& data = AbDataHelper::Instance();
    // Every path gets the same file, so the tests tell fetches apart by the number of requests.
    tests::Server server{[](const std::string&) { return tests::Server::Ok("level_move:5,10"); }};

    // The conditions on the level and the waiting variants are measured against this highest
    // level, 10.
    AbTestTest() { LevelHelper::Instance().SaveOrUpdateLevel(10, 1, 1); }

    /// The service's answer with one test.
    void Consume(const std::string& level, const std::string& file)
    {
        // The type has capitals and spaces around it and must still find the processor for
        // level_move.
        nlohmann::json test = {{"abtest_name", "moves"},
                               {"test_types", {" Level_Move "}},
                               {"variant", {{"variant_id", 3}, {"file_url", server.Url(file)}}},
                               {"conditions", {{{"condition_name", "process_at_level"}, {"condition_value", level}}}}};
        engine::HttpReply reply{.result = engine::HttpReply::Result::Finished, .status = 200};
        reply.body = nlohmann::json{{"result", {test}}}.dump();
        BrelmAB::ConsumeRaw(reply);
        Frames(2);
    }
};

TEST_F(AbTestTest, ConditionsCompareWithThePlayer)
{
    const struct {
        const char *name, *value;
        // A value without a sign means equal. Spaces are allowed after a sign but not within a
        // list, so "ios, Android" does not match. An unknown condition is not met, while
        // process_at_level is met here whatever its value, since it only decides when a variant is
        // fetched.
        bool met;
    } cases[] = {{"level", "< 20", true},
                 {"level", "20", false},
                 {"level", "=10", true},
                 {"version", ">3000", true},
                 {"facebook_connect", "=1", false},
                 {"facebook_connect", "0", true},
                 {"platform", "ios,Android", true},
                 {"platform", "ios, Android", false},
                 {"weather", "1", false},
                 {"process_at_level", "x", true}};
    for (const auto& it : cases)
        EXPECT_EQ((AbCondition{it.name, it.value}.IsMet()), it.met) << it.name << it.value;
    EXPECT_FALSE((AbCondition{"level", {}}.IsMet()));
    // A number that cannot be read throws instead of counting as not met.
    EXPECT_ANY_THROW((AbCondition{"level", "<many"}.IsMet()));
}

TEST_F(AbTestTest, VariantsAreFetchedOnceAndAtTheirLevel)
{
    Consume("x", "/a");
    // The same answer again must not fetch the file a second time. What is stored is the part
    // after the colon, "5,10".
    Consume("x", "/a");
    EXPECT_EQ(server.Requests().size(), 1u);
    EXPECT_EQ(data.ReadValue(AbDataHelper::KeyLevelMove), "5,10");

    // Both levels lie above 10, so nothing is fetched yet. Once level 12 is won, just one of the
    // two is, which makes 2 requests rather than 3, and the waiting list is empty.
    Consume("11", "/dropped");
    Consume("12", "/waits");
    BrelmAB::ProcessWaitingABList();
    Frames(2);
    EXPECT_EQ(server.Requests().size(), 1u);
    LevelHelper::Instance().SaveOrUpdateLevel(12, 1, 1);
    BrelmAB::ProcessWaitingABList();
    Frames(2);
    EXPECT_EQ(server.Requests().size(), 2u);
    EXPECT_FALSE(data.ReadValue(AbDataHelper::KeyWaitingABList));
}

TEST_F(AbTestTest, BrokenAnswersChangeNothing)
{
    // No text, no object, a name that is a number, and a result that is no list: none may throw
    // out of ConsumeRaw() or lead to a request.
    for (const char* body : {"", "[]", "{\"result\":[{\"abtest_name\":5}]}", "{\"result\":\"x\"}"}) {
        engine::HttpReply reply{.result = engine::HttpReply::Result::Finished, .status = 200};
        reply.body = body;
        BrelmAB::ConsumeRaw(reply);
    }
    EXPECT_THAT(server.Requests(), testing::IsEmpty());
}

TEST_F(AbTestTest, FilesBecomeValues)
{
    // One key and value per line: the unknown key is skipped, and the interval with its second
    // colon is not readable, so it stays at 20.
    VariantProcessors::Find("ego")("Free:1\nMoves:5\nOther:3\nInterval:a:b");
    EXPECT_TRUE(data.IsFreeEgoABAvailable());
    EXPECT_EQ(data.GetMoveCountAccordingToAB(), 5);
    EXPECT_EQ(data.FreeEgoInterval(), 20);
    VariantProcessors::Find("buy_coins")("bundle");
    EXPECT_FALSE(data.ReadValue(AbDataHelper::KeyBundle));
    // An unknown type gives a null pointer, so the result has to be checked before it is called.
    EXPECT_EQ(VariantProcessors::Find("nothing"), nullptr);

    const std::string home = Files::HomeFolder();
    Files::Write(home + "/0057.txt", "a level");
    // 0 means success. The test stops here otherwise, because the archive is read below without
    // asking whether it exists.
    ASSERT_EQ(SimpleZip::compressSingleFile(home + "/0057.txt", home + "/levels.zip", 6), 0);
    Files::Write(home + "/ablevels/0001.txt", "an old one");
    std::string indexed;
    // The hook is static and refers to a local, so it is cleared again below, once the frames that
    // call it have passed.
    BrelmAB::indexLevels = [&](const std::string& folder) { indexed = folder; };
    VariantProcessors::Find("level")(*Files::Read(home + "/levels.zip"));
    Frames(2);
    BrelmAB::indexLevels = nullptr;
    EXPECT_EQ(indexed, home + "/");
    // The new levels replace the folder's contents: the old 0001.txt is gone.
    EXPECT_THAT(Files::List(home + "/ablevels"), testing::ElementsAre("0057.txt"));
}

TEST_F(AbTestTest, TheServersInformationStays)
{
    EXPECT_EQ(ServerInfoDataHelper::Instance().MaxLevel(), 0);
    ServerInfoDataHelper::Instance().UpdateServerInfo(1800, "7.1", 3100);
    // Afterwards the values can only come from storage. The smallest version went in as a number
    // and comes back as text.
    Restart();
    EXPECT_EQ(ServerInfoDataHelper::Instance().MaxLevel(), 1800);
    EXPECT_EQ(ServerInfoDataHelper::Instance().ClientMinVersion(), "3100");
}

}  // namespace
