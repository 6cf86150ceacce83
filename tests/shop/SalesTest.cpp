/*
 * Checks how prices and coin packs sent by the server replace those in the program, and how they
 * last until the next start. `Answer` serializes the data, puts it into `reply` and triggers a
 * refresh; the replaced transport keeps the request in `asked` and replies at once, so results can
 * be checked without waiting. `Start` restarts and reads the stored file, which tells what was
 * saved from what was merely in memory.
 */
#include "engine/files/Files.h"
#include "game/backend/calls/BackendCaller.h"
#include "game/backend/calls/BackendSerializer.h"
#include "game/core/identity/Settings.h"
#include "game/shop/SalesRefresh.h"
#include "game/shop/catalogue/SalesData.h"
#include "tests/Player.h"

using namespace game;
using testing::ElementsAre;
using testing::HasSubstr;
using testing::IsEmpty;
using testing::Pair;
using Owned = InventoryItemType;

namespace game {
// Has to be in the namespace of `Package`, because the matchers find it through their argument's
// type.
bool operator==(const Package& a, const Package& b)
{
    return a.CostInCoins == b.CostInCoins && a.Count == b.Count;
}
}  // namespace game

namespace {

struct SalesTest : tests::Player {
    HttpReply reply{.result = HttpReply::Result::Finished};
    HttpRequest asked;

    SalesTest()
    {
        StartWith([this] {
            Settings::Set("AdministrationAddress", "https://server");
            // Calls `done` before returning, so a refresh has dealt with the reply by the time it
            // comes back.
            BackendCaller::transport = [this](HttpRequest request, auto done) {
                asked = std::move(request);
                done(reply);
            };
        });
    }

    static SalesData& Sales() { return SalesData::Instance(); }
    static std::string File() { return Files::HomeFolder() + "/sales.dat"; }
    static void Start()
    {
        Restart();
        SalesRefresh::Instance().ReadSalesData();
    }
    void Answer(const wire::RemoteSaleData& data)
    {
        reply.status = 200;
        reply.body = BackendSerializer::Write(data);
        SalesRefresh::Instance().RefreshFromBackend();
    }
    // Prices get a count of 1. Packs keep the order in which they are given, so a test can send
    // them unsorted.
    static wire::RemoteSaleData Data(int version, std::vector<std::pair<std::string, int>> prices = {},
                                     std::vector<std::pair<int, int>> packs = {})
    {
        wire::RemoteSaleData data;
        data.set_version(version);
        for (auto& [name, price] : prices) {
            auto& purchase = *data.add_purchases();
            purchase.set_name(name);
            purchase.set_amount(price);
            purchase.set_count(1);
        }
        for (auto [no, coins] : packs) {
            auto& pack = *data.add_coins();
            pack.set_package("pack" + std::to_string(no));
            pack.set_no(no);
            pack.set_amount(coins);
            pack.set_lifetime(0);
        }
        return data;
    }
    static std::vector<int> CoinsSold()
    {
        std::vector<int> coins;
        for (const CoinData& pack : Sales().Coins)
            coins.push_back(pack.CoinAmount);
        return coins;
    }
};

TEST_F(SalesTest, TheServerChangesPricesAndPacksForThisStartAndTheNext)
{
    Start();
    EXPECT_EQ(Sales().Version, 0);
    // The packs are sent as 3, 1, 2 and must come out sorted by number. The price under
    // "Extra5Moves" is a decoy: that booster takes its 90 from "EgoPackage".
    Answer(Data(7, {{"Ego3", 250}, {"EgoPackage", 90}, {"Extra5Moves", 1}, {"TeamCreate", 300}},
                {{3, 3000}, {1, 1000}, {2, 2000}}));
    EXPECT_EQ(asked.url, "https://server/sales");
    EXPECT_THAT(asked.form, ElementsAre(Pair("version", "0")));

    // The first round checks what is in memory, the second what comes back from the file.
    for (bool restarted : {false, true}) {
        if (restarted) Start();
        EXPECT_THAT(Sales().EgoSteps,
                    ElementsAre(Package{100, 1}, Package{200, 1}, Package{250, 1}, Package{400, 1}, Package{500, 1}));
        EXPECT_EQ(Sales().GetBoosterPackage(Owned::Extra5Moves), (Package{90, 1}));
        EXPECT_EQ(Sales().GetBoosterPackage(Owned::Coins), (Package{250, 3}));
        EXPECT_EQ(Sales().TeamCreate.CostInCoins, 300);
        EXPECT_THAT(CoinsSold(), ElementsAre(1000, 2000, 3000));
        EXPECT_EQ(Sales().Version, 7);
    }

    // A shorter list takes its place whole.
    Answer(Data(6, {}, {{1, 50}}));
    // The request names the version held, 7. The answer with the lower version 6 is taken all the
    // same, so versions are not compared by size.
    EXPECT_THAT(asked.form, ElementsAre(Pair("version", "7")));
    Start();
    EXPECT_THAT(CoinsSold(), ElementsAre(50));
    EXPECT_EQ(Sales().Version, 6);
}

TEST_F(SalesTest, WhatCannotBeReadChangesNothing)
{
    Start();
    LogManager::Enabled = true;
    // The state to be kept: one pack of 50, and a life at its usual 100.
    Answer(Data(3, {}, {{1, 50}}));
    const std::string stored = *Files::Read(File());
    const std::string good = BackendSerializer::Write(Data(4, {{"Life", 5}}, {{1, 60}}));
    // Status 204 and 500 pass without an error, even when a good body comes along. In the fifth
    // case a valid price stands before the negative one: if entries were applied one by one, a
    // life would already cost 5.
    const struct {
        int status;
        std::string body, error;
    } replies[] = {
        {204, "", ""},
        {500, good, ""},
        {200, "", "Backend return 200 without sales data!"},
        {200, good.substr(0, good.size() - 3), "no sales data"},
        {200, BackendSerializer::Write(Data(4, {{"Life", 5}, {"Hammer", -1}})), "below 0"},
        {200, BackendSerializer::Write(Data(4, {{"Life", 5}}, {{1, -60}})), "below 0"},
    };
    for (const auto& [status, body, error] : replies) {
        SCOPED_TRACE(error + " " + std::to_string(status));
        reply.status = status;
        reply.body = body;
        SalesRefresh::Instance().RefreshFromBackend();
        if (error.empty())
            EXPECT_THAT(TakeErrors(), IsEmpty());
        else
            EXPECT_THAT(TakeErrors(), ElementsAre(HasSubstr(error)));
        EXPECT_EQ(Sales().Life.CostInCoins, 100);
        EXPECT_THAT(CoinsSold(), ElementsAre(50));
        // The file must stay the same byte for byte, or the next start would read something else.
        EXPECT_EQ(*Files::Read(File()), stored);
    }

    // A stored copy that promises more than it has.
    Files::Write(File(), stored.substr(0, stored.size() - 1));
    // One byte short, the file is given up whole. The six packs can't come from it, since it held
    // a single one.
    Start();
    EXPECT_THAT(TakeErrors(), ElementsAre(HasSubstr("Can not read sales data")));
    EXPECT_EQ(Sales().Coins.size(), 6u);
}

}  // namespace
