/*
 * Downloads the player's tests, applies those that are due and stores those that wait for a later
 * level. A reply goes through ConsumeRaw to Consume, which hands each due test to ProcessVariant
 * or gathers it for the waiting list. ProcessWaitingABList takes up that list again after a win.
 * ProcessVariant downloads the variant's file, passes it to the processor for its type and records
 * it as done, so that it isn't applied twice.
 */
#include "game/core/abtest/BrelmAB.h"

#include <nlohmann/json.hpp>

#include "game/core/Base64.h"
#include "game/core/TextParts.h"
#include "game/core/abtest/AbDataHelper.h"
#include "game/core/abtest/VariantProcessors.h"
#include "game/core/identity/Settings.h"
#include "game/core/logging/LogManager.h"
#include "game/core/outward/Analytics.h"
#include "game/core/player/LevelHelper.h"
#include "game/core/stores/OnceDataHelper.h"

namespace game {

namespace {

constexpr double Timeout = 5;

constexpr DebugLog<LogTags::AbTesting> Tell;

}  // namespace

BrelmAB::BrelmAB(const std::string& playerIdentifier)
{
    auto address = [&](const std::string& key) {
        return Settings::Get("AbService", "https://localhost") +
               "/api/v1/?jsonrpc=2.0&method=AB.getTests&id=" + Settings::Get("AbRequestId", "1") +
               "&params={%22api_key%22:%22" + key + "%22,%22uid%22:%22" + playerIdentifier + "%22}";
    };
    url = address(Settings::Get("AbApiKey", ""));
    // The log gets the address with an empty key, so the API key stays out of it.
    Tell("User AB Testing Path is:{0}", address(""));
}

void BrelmAB::FetchABTests() const
{
    HttpRequest request{.url = url, .connectSeconds = Timeout, .requestSeconds = Timeout};
    request.headers["Accept"] = "application/json";
    // ConsumeRaw is static and the request has its own copy of the address, so this object may be
    // gone when the reply comes.
    Http::Send(std::move(request), ConsumeRaw);
}

void BrelmAB::ConsumeRaw(const HttpReply& reply)
{
    if (reply.result != HttpReply::Result::Finished)
        return LogManager::Warning(LogTags::AbTesting, "Can not download a/b tests due to {0}", reply.error);
    if (!reply.Ok())
        return LogManager::Warning(LogTags::AbTesting, "Can not download a/b tests; response code: {0}", reply.status);
    std::vector<AbTest> tests;
    try {
        // A missing "result" or a single malformed test throws here, and then none of the reply is
        // used.
        tests = AbTest::ListFromJson(nlohmann::json::parse(reply.body).at("result"));
    } catch (const std::exception& e) {
        return LogManager::Error(LogTags::AbTesting, "Can not parse a/b test due to {0}", e);
    }
    Consume(std::move(tests));
}

void BrelmAB::Consume(std::vector<AbTest> tests)
{
    const int highest = LevelHelper::Instance().GetHighestLevelUserWon();
    Tell("BrelmAB > Consuming Brelm AB Data Files Started.. Count:{0}", tests.size());
    std::vector<AbTest> waiting;
    try {
        for (AbTest& test : tests) {
            if (!test.AreAllConditionsMet()) {
                Tell("BrelmAB > Not All Conditions Are Met; Skiping {0}", test.name);
                continue;
            }
            Tell("BrelmAB > All conditions matched for AB Test: {0}", test.name);
            // With 10 as the highest level won, a test for -1 or 0 starts at once and one for 12
            // waits.
            if (test.ExecutionLevel < 1)
                ProcessVariant(test);
            else if (test.ExecutionLevel > highest + 1)
                waiting.push_back(std::move(test));
        }
        if (!waiting.empty()) UpdateWaitingABList(waiting);
    } catch (const std::exception& e) {
        LogManager::Error(LogTags::AbTesting, "BrelmAB > Can Not Consume Brelm A/B: {0}", e);
    }
}

void BrelmAB::UpdateWaitingABList(const std::vector<AbTest>& tests)
{
    // Replaces the whole stored list. Both callers pass at least one test; without any, the list
    // would stay null rather than an array.
    nlohmann::json list;
    for (const AbTest& test : tests)
        list.push_back(test.ToJson());
    AbDataHelper::Instance().WriteValue(AbDataHelper::KeyWaitingABList, list.dump());
}

void BrelmAB::ProcessWaitingABList()
{
    auto stored = AbDataHelper::Instance().ReadValue(AbDataHelper::KeyWaitingABList);
    if (!stored) return;
    try {
        auto tests = AbTest::ListFromJson(nlohmann::json::parse(*stored));
        const int highest = LevelHelper::Instance().GetHighestLevelUserWon();
        const size_t before = tests.size();
        // Going backwards keeps the indexes still to come valid after an erase. With levels 12,
        // 15, 12 and a highest of 12, indexes 2 and 0 go and 15 stays.
        for (size_t i = before; i-- > 0;) {
            if (tests[i].ExecutionLevel != highest) continue;
            ProcessVariant(tests[i]);
            tests.erase(tests.begin() + long(i));
        }
        if (tests.empty())
            AbDataHelper::Instance().DeleteValue(AbDataHelper::KeyWaitingABList);
        else if (tests.size() < before)
            UpdateWaitingABList(tests);
    } catch (const std::exception& e) {
        LogManager::Error(LogTags::AbTesting, "Error processing waiting AB list. Error:{0}", e);
    }
}

void BrelmAB::ProcessVariant(const AbTest& test)
{
    if (test.types.empty() || !test.variant || test.variant->fileUrl.find('/') == std::string::npos) return;
    const std::string type = VariantProcessors::Normalise(test.types.front()), &fileUrl = test.variant->fileUrl;
    // Made from the type and the address, so a new file for the same test counts as not yet done.
    // Changing how this name is built would make finished variants run again.
    const std::string completeName = "ab_" + Base64::Encode(type + fileUrl);
    if (OnceDataHelper::Instance().IsPermanentCompleted(completeName))
        return Tell("BrelmAB > {0} is already consumed.", test.name);
    // Sent before the processor is looked up and the file fetched, so it counts entries into a
    // test, not variants applied.
    Analytics::Send({.name = "ABTestEnter", .text1 = test.name, .text2 = std::to_string(test.variant->id)});
    Tell("Process variant: test name:{0}  type:{1}", test.name, type);
    const auto process = VariantProcessors::Find(type);
    if (!process)
        return LogManager::Warning(LogTags::AbTesting, "Cannot process AB name:{0}  type:{1}", test.name, type);

    HttpRequest request{.url = std::string(Trim(fileUrl)), .connectSeconds = Timeout, .requestSeconds = Timeout};
    Tell("Will variant download from: {0}", request.url);
    // The reply comes later, when the test may no longer exist, so the callback holds its own
    // copies.
    Http::Send(std::move(request), [process, completeName](const HttpReply& reply) {
        if (reply.result != HttpReply::Result::Finished)
            return LogManager::Warning(LogTags::AbTesting, "Can not fetch variant due to {0}", reply.error);
        if (!reply.Ok())
            return LogManager::Warning(LogTags::AbTesting, "Can not fetch variant response code: {0}", reply.status);
        try {
            process(reply.body);
            // Comes after the processing on purpose: if that throws, or the download failed, the
            // name stays unrecorded and a later call for the same variant tries again.
            OnceDataHelper::Instance().PermanentCompleteKey(completeName);
        } catch (const std::exception& e) {
            LogManager::Error(LogTags::BaseVariantProcessor, "Exception on processing an ab test: {0}", e);
        }
    });
}

}  // namespace game
