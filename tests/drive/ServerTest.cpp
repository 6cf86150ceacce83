/*
 * Runs two homes with the same device id against a local development server and checks that both
 * end up with the same coins, boosters and highest level, whatever is killed, lost, late or
 * restored from a backup. Scripts are built from `Story`, run by `Play` or cut short by `Kill`,
 * and `Tell` changes players or causes faults on the server directly. `Options` moves the shared
 * clock on with each start it is asked for. Since a device has to start to exchange anything, the
 * order of the `Play` calls decides who knows what.
 */
#include <signal.h>
#include <unistd.h>

#include <random>

#include "tests/drive/Story.h"

using Json = nlohmann::json;
using tests::Story;

namespace {

/// One player's devices against the development server, on one clock. All may come late by the parameter's seconds.
struct ServerTest : tests::DrivenGame, testing::WithParamInterface<int> {
    ServerTest()
    {
        // The shell prints the process id of the server first, and the next line is the server's
        // own address. `wait` keeps the shell alive as long as the server, so that `pclose` can
        // wait for both.
        const std::string program = "/usr/bin/python3 -B " SERVER " --data " + folder + "/server 2>" + folder + "/log";
        server = popen((program + " & echo $!; wait").c_str(), "r");
        pid = std::stoi(Line());
        address = Line();
        PutDevice("phone");
        PutDevice("tablet");
    }
    ~ServerTest() override
    {
        // `pclose` waits for the shell, which waits for the server, so the signal has to come
        // first. The base class removes the folder with the server's data only after this.
        kill(pid, SIGTERM);
        pclose(server);
    }
    std::string Line() const
    {
        char line[200] = "";
        std::string text = fgets(line, sizeof line, server) ? line : "0";
        return text.substr(0, text.find('\n'));
    }

    void PutDevice(const std::string& name) const
    {
        const std::string home = folder + "/" + name;
        // Levels 1 and 3 are the sources of the copies and have to be written first. Level 3 is
        // left out of the loop because copying onto an existing file fails. Multiples of three are
        // costly, which `ThreeLevelsAfter` relies on; 400 levels are enough for 100 rounds, which
        // reach level 302 at most.
        tests::PutLevel(home, 1, tests::EasyLevel);
        tests::PutLevel(home, 3, tests::CostlyLevel);
        for (int level = 2; level <= 400; ++level)
            if (level != 3) tests::RepeatLevel(home, level % 3 ? 1 : 3, level);
        std::ofstream(home + "/device-id") << "0123456789abcdef0123456789abcdef";  // one account
    }
    std::string Options(const std::string& device, bool online = true)
    {
        // An hour passes before each start, on whichever device, so a later start has a later time
        // on both.
        now += 3600;
        return "--home " + folder + "/" + device + " --utc " + std::to_string(now) + " --late " +
               std::to_string(GetParam()) + (online ? " --server " + address : "");
    }
    /// See tools/server/control.py.
    void Tell(const std::string& call, const Json& arguments) const
    {
        // The arguments stand in single quotes for the shell and must not contain one. With `-f`
        // an HTTP error becomes a failing exit status, which the check below sees.
        const std::string command = "curl -sf -H 'Content-Type: application/json' -d '" + arguments.dump() + "' " +
                                    address + "dev/" + call + " >" + folder + "/out";
        EXPECT_EQ(std::system(command.c_str()), 0);
    }
    /// What the player has after the script.
    Json Play(const std::string& device, const std::string& script, bool online = true)
    {
        Result played = Drive(script + "print player\n", Options(device, online));
        EXPECT_EQ(played.status, 0) << played.errors;
        return played.Lines().empty() ? Json() : Worth(played.Lines().back());
    }
    /// Kills it somewhere on the way.
    void Kill(const std::string& device, const std::string& script, bool online)
    {
        // Cuts the script after a whole line, so that no half command is sent. Of two lines "wait
        // 0.2", position 10 keeps the first one; position 5 has no line end before it, `npos + 1`
        // is 0, and the game is killed within a second of its start. The script must not be empty.
        std::size_t part = chance() % script.size();
        Drive(script.substr(0, script.rfind('\n', part) + 1) + "wait 0." + std::to_string(chance() % 100) + "\nkill\n",
              Options(device, online));
    }
    /// Longer while something is late.
    static std::string Wait(int seconds)
    {
        return "wait " + std::to_string(seconds) + " " + std::to_string(5 * GetParam()) + "\n";
    }
    /// Coins, gifts and boosters come and go.
    std::string ThreeLevelsAfter(int won) const
    {
        Story play = story;
        play.text = "wait scene NewMapScene\n" + Wait(5);
        // One of three levels in a row is a multiple of three and costs coins: after level 2 come
        // 3, which is costly, then 4 and 5.
        for (int level = won + 1; level <= won + 3; ++level) {
            play.StartFromMap();
            if (level % 3 == 0)
                play.WinWithExtraMoves();
            else
                play.Win();
        }
        return play.text;
    }
    /// Lives come back with time: they are left out.
    static Json Worth(const Json& player)
    {
        // Boosters, coins and level end up side by side in one flat object, so that the tests can
        // go through all amounts in one loop.
        Json worth = player["boosters"];
        worth["coins"] = player["coins"];
        worth["highestLevel"] = player["highestLevel"];
        return worth;
    }

    FILE* server;
    pid_t pid;
    std::string address;
    std::int64_t now = 1767225600;
    // The fixed seed makes every run kill at the same places of the scripts.
    std::mt19937 chance{1};
    const Story story{.patience = 3. * GetParam()};
    const std::string Look = "wait scene NewMapScene\n" + Wait(15);
    /// The same in short steps.
    const std::string Start = [] {
        // `Kill` cuts at line ends. Forty steps of 0.2 seconds offer it places all over eight
        // seconds, where `Look` has only two lines.
        std::string steps;
        for (int i = 0; i < 40; ++i)
            steps += "wait 0.2\n";
        return steps;
    }();
};
// With 0, 1 and 4 seconds the story's patience is 0, 3 and 12, and the extra time in `Wait` is 0,
// 5 and 20.
INSTANTIATE_TEST_SUITE_P(Late, ServerTest, testing::Values(0, 1, 4));

TEST_P(ServerTest, TwoDevicesShareAPlayerWhicheverIsKilledWhenever)
{
    Story begin = story;
    begin.Begin();
    Json agreed = Play("phone", begin.text + Wait(10));
    EXPECT_EQ(agreed["highestLevel"], 2);
    EXPECT_EQ(Play("tablet", Look + "tap object ConsentOkButton\n" + Wait(2)), agreed);
    Tell("player", {{"id", 1001}, {"coins", 50000}});
    agreed = Play("phone", Look);
    // The gift is added to the 200 coins the player already has. It also pays for the extra moves
    // in the costly levels.
    EXPECT_EQ(agreed["coins"], 50200);
    EXPECT_EQ(Play("tablet", Look), agreed);

    // A longer run: KILLS=100 build/test/tests/test_drive --gtest_filter='*ServerTest.*'
    int rounds = std::getenv("KILLS") ? std::atoi(std::getenv("KILLS")) : 2;
    for (int round = 0; round < rounds; ++round) {
        const std::string play = ThreeLevelsAfter(agreed["highestLevel"]);
        // Each device plays for itself and is killed; only the first one may tell the server.
        Json expected = agreed;
        std::vector<std::string> devices = {"phone", "tablet"};
        std::ranges::shuffle(devices, chance);
        // What each device gained or spent since `agreed` is added up, and the higher level
        // counts. From 100 agreed coins, 130 on one device and 60 on the other make 100 + 30 - 40
        // = 90. The second device stays offline: had it heard of the first one's gains, its own
        // difference would count them twice.
        for (const std::string& device : devices) {
            Kill(device, play, device == devices[0] && chance() % 2);
            // Started offline, the device shows what survived the kill on its own disk.
            Json has = Play(device, "wait scene StartScene\n", false);
            for (auto& [name, amount] : has.items())
                expected[name] = name == "highestLevel"
                                     ? std::max(expected[name].get<int>(), amount.get<int>())
                                     : expected[name].get<int>() + amount.get<int>() - agreed[name].get<int>();
        }
        // And killed again while they tell each other.
        for (int i = 0; i < 4; ++i) {
            if (chance() % 2) Tell("fault", {{"kind", "lost"}, {"count", 1 + chance() % 3}});
            Kill(chance() % 2 ? "phone" : "tablet", Start, true);
        }
        Tell("fault", {{"kind", ""}});
        // The phone tells its part, the tablet takes it and adds its own, and only the second look
        // of the phone brings that back.
        Play("phone", Look);
        Play("tablet", Look);
        agreed = Play("phone", Look);
        ASSERT_EQ(agreed, expected) << round;
        ASSERT_EQ(Play("tablet", Look), expected) << round;
    }
}

TEST_P(ServerTest, AnOldBackupOnOneOfTwoDevicesCostsNothing)
{
    Story begin = story;
    begin.Begin();
    Play("phone", begin.text + Wait(10));
    Play("tablet", Look + "tap object ConsentOkButton\n" + Wait(2));
    Tell("player", {{"id", 1001}, {"coins", 5000}});
    Play("phone", Look);
    // The backup is taken at level 2, before the phone plays on and another gift arrives. Put back
    // later, it must neither undo what came since nor count anything again.
    const std::string phone = folder + "/phone", backup = folder + "/backup";
    std::filesystem::copy(phone, backup, std::filesystem::copy_options::recursive);

    Play("phone", ThreeLevelsAfter(2));
    Tell("player", {{"id", 1001}, {"coins", 300}});
    Play("phone", Look);
    const Json agreed = Play("tablet", Look);
    EXPECT_EQ(agreed["highestLevel"], 5);
    std::filesystem::remove_all(phone);
    std::filesystem::rename(backup, phone);
    EXPECT_EQ(Play("phone", Look), agreed);
    EXPECT_EQ(Play("tablet", Look), agreed);
    EXPECT_EQ(Play("phone", Look), agreed);
}

TEST_P(ServerTest, APhoneThatWasLeftInALevelGoesOnAfterATabletHasPlayedFurther)
{
    Story begin = story, start = story, win;
    begin.Begin();
    Play("phone", begin.text + Wait(10));
    Play("tablet", Look + "tap object ConsentOkButton\n" + Wait(2));
    start.StartFromMap();
    win.text = "tap cell 0 0\n" + Wait(12) + "tap object Continue\n" + Wait(10);

    tests::LiveGame phone(Options("phone"));
    // `commands` must be empty or end with a line break, and must not print anything, because the
    // first open answer is taken for the one to `subject`.
    auto ask = [&](const std::string& commands, const std::string& subject) {
        phone.Do(commands + "print " + subject);
        return phone.Answer();
    };
    // Reads an answer for each print, so that none is left over for the next `ask`.
    auto tell = [&](const std::string& commands) {
        std::istringstream lines(commands);
        for (std::string line; std::getline(lines, line);) {
            phone.Do(line);
            if (line.starts_with("print")) phone.Answer();
        }
    };
    tell(Look + start.text + Wait(5));
    EXPECT_EQ(ask("", "level")["number"], 3);
    const Json further = Play("tablet", ThreeLevelsAfter(2));
    EXPECT_EQ(further["highestLevel"], 5);
    EXPECT_EQ(ask("pause 7200\n" + Wait(15), "level")["number"], 3) << "nobody is fetched out of a level";
    // The tablet's progress has reached the phone's player although its scene is still level 3.
    // Winning that level afterwards must not lower the highest level from 5.
    EXPECT_EQ(Worth(ask("", "player")), further);
    tell(win.text);
    EXPECT_EQ(ask("", "scene")["scene"], "NewMapScene");
    EXPECT_EQ(Worth(ask("", "player"))["highestLevel"], 5);
    tell("tap object LevelButton\n" + Wait(2));
    EXPECT_THAT(ask("", "texts").dump(), testing::HasSubstr("Level 6"));
}

TEST_P(ServerTest, WhoPlaysWithADeadServerNoticesNothing)
{
    Story begin = story;
    begin.Begin();
    begin.text += "print texts\n";
    std::vector<std::string> seen;
    for (const char* server : {"", " --server http://127.0.0.1:1/"}) {
        PutDevice(std::string("home") + char('0' + seen.size()));
        Result played = Drive(begin.text, "--home " + folder + "/home" + char('0' + seen.size()) + server);
        EXPECT_EQ(played.status, 0) << played.errors;
        seen.push_back(played.answers);
    }
    // The story prints scene and player every 0.2 seconds, so even a short delay or an extra
    // dialog would make the answers differ.
    EXPECT_EQ(seen[0], seen[1]);
}

}  // namespace
