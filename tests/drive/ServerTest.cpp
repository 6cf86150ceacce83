#include <unistd.h>

#include "tests/drive/Story.h"

namespace fs = std::filesystem;
using Json = nlohmann::json;
using tests::Story;

namespace {

/// Games that play against the development server, on one clock.
struct ServerTest : tests::DrivenGame {
    ServerTest()
    {
        const std::string command =
            "exec /usr/bin/python3 -B " SERVER " --data " + folder + "/server 2>" + folder + "/log";
        server = popen((command + " & echo $!").c_str(), "r");
        char line[200] = "";
        pid = std::atoi(fgets(line, sizeof line, server));
        address = fgets(line, sizeof line, server) ? std::string(line).substr(0, std::strlen(line) - 1) : "";
    }
    ~ServerTest() override
    {
        kill(pid, SIGTERM);
        pclose(server);
    }

    /// A device that the player's account is known on.
    void PutDevice(const std::string& name)
    {
        for (int level = 1; level <= 12; ++level)
            tests::PutLevel(folder + "/" + name, level, tests::EasyLevel);
        std::ofstream(folder + "/" + name + "/device-id") << "0123456789abcdef0123456789abcdef";
    }
    /// Runs the script there. Time goes on from one run to the next.
    Json Play(const std::string& device, const std::string& script)
    {
        now += 3600;
        Result played = Drive(script + "wait 2\nprint player\n", "--home " + folder + "/" + device + " --server " +
                                                                     address + " --utc " + std::to_string(now));
        EXPECT_EQ(played.status, 0) << played.errors;
        return played.Lines().empty() ? Json() : played.Lines().back();
    }

    FILE* server;
    pid_t pid;
    std::string address;
    std::int64_t now = 1767225600;
};

TEST_F(ServerTest, ProgressMovesFromOneDeviceToTheOther)
{
    PutDevice("phone");
    PutDevice("tablet");
    Story story;
    story.Win();
    story.Win();
    Json phone = Play("phone", story.text);
    EXPECT_EQ(phone["highestLevel"], 2);
    Json tablet = Play("tablet", "wait 15\nwait scene NewMapScene\nwait 5\n");
    EXPECT_EQ(tablet, phone);
}

}  // namespace
