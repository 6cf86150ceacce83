/*
 * Starts the game without a window, as the options say, and hands it to a script from a file or
 * the standard input. Folders, settings and the way to the server are set before the game starts,
 * because it may use them from its first moment. Wrong options print the usage, later faults their
 * message; both exit with 2, a finished script with 0.
 */
#include <cmath>
#include <cstdio>
#include <cstdlib>
#include <cstring>
#include <filesystem>
#include <fstream>
#include <iostream>
#include <optional>
#include <string>

#include "app/Start.h"
#include "engine/core/Clock.h"
#include "engine/core/Log.h"
#include "engine/device/Device.h"
#include "engine/files/Files.h"
#include "engine/host/Headless.h"
#include "game/backend/calls/BackendCaller.h"
#include "game/core/identity/Settings.h"
#include "tools/drive/ChatClock.h"
#include "tools/drive/Script.h"

namespace {

constexpr const char* Usage =
    "usage: drive [--home DIR] [--data DIR] [--seed N] [--utc SECONDS] [--size WxH] [--language CODE] "
    "[--server ADDRESS] [--late SECONDS] [--log] [SCRIPT]\n";

struct Options {
    engine::Headless::Settings run;
    std::string data = app::DataFolder(), home, language, server, script;
    bool logs = false;
};

// `stod` is content with a number at the start, so the end is compared too: `720px` is refused.
double Number(const std::string& text)
{
    std::size_t end = 0;
    double number = std::stod(text, &end);
    if (end != text.size()) throw std::invalid_argument(text);
    return number;
}

/// Throws when they make no sense.
Options Read(int count, char** words)
{
    Options options;
    for (int i = 1; i < count; ++i) {
        std::string name = words[i];
        if (!name.starts_with("--")) {
            // Only one word may stand without dashes, the script; a second is an error.
            if (!options.script.empty()) throw std::invalid_argument(name);
            options.script = name;
            continue;
        }
        if (name == "--log") {
            options.logs = true;
            continue;
        }
        // All options from here on take a value, so a name at the very end is refused, even an
        // unknown one.
        if (++i == count) throw std::invalid_argument(name);
        std::string value = words[i];
        if (name == "--home")
            options.home = std::filesystem::absolute(value);
        else if (name == "--data")
            options.data = std::filesystem::absolute(value);
        else if (name == "--seed")
            options.run.seed = std::stoull(value);
        else if (name == "--language")
            options.language = value;
        else if (name == "--server")
            options.server = value;
        else if (name == "--utc")
            options.run.utc = Number(value);
        else if (name == "--late") {
            options.run.late = Number(value);
            // Written as a negation so that NaN, which fails every comparison, is refused too.
            if (!(options.run.late >= 0 && std::isfinite(options.run.late))) throw std::invalid_argument(value);
        } else if (name == "--size") {
            std::size_t by = value.find('x');
            if (by == std::string::npos) throw std::invalid_argument(value);
            // `1080x1920` is split at the first x into 1080 and 1920.
            options.run.screen = {float(Number(value.substr(0, by))), float(Number(value.substr(by + 1)))};
            if (options.run.screen.x < 1 || options.run.screen.y < 1) throw std::invalid_argument(value);
        } else
            throw std::invalid_argument(name);
    }
    return options;
}

/// A new player's folder. It is gone after the run, even when the script kills the game.
class TemporaryHome {
public:
    TemporaryHome()
    {
        path = std::filesystem::temp_directory_path() / "player-XXXXXX";
        // `mkdtemp` makes the folder and writes its name over the six X in place, so `path` then
        // holds the real one.
        if (!mkdtemp(path.data())) throw std::runtime_error("cannot make " + path + ": " + std::strerror(errno));
        // `quick_exit` skips the destructor, so the removal is registered for that way out as
        // well.
        std::at_quick_exit(Remove);
    }
    ~TemporaryHome() { Remove(); }

    // Static because the function called at a quick exit gets no arguments. There can thus be only
    // one such folder at a time.
    static inline std::string path;

private:
    static void Remove()
    {
        std::error_code ignored;
        // With an error code it does not throw, which would end the program if it happened in the
        // destructor.
        std::filesystem::remove_all(path, ignored);
    }
};

/// The server's clock stands where the game's does.
void PlayAgainst(const std::string& server)
{
    setenv("PUZZLE_SERVER", server.c_str(), 1);
    game::BackendCaller::transport = [](engine::HttpRequest request, auto done) {
        // Read anew for each request, so the server follows every shift of the game's clock.
        request.headers["Clock"] = std::to_string(engine::Clock::Utc());
        engine::Http::Send(std::move(request), [done = std::move(done)](const engine::HttpReply& reply) {
            // A status of 0 means that no reply came. It is logged once and still passed on, so
            // the game can deal with the failure itself.
            if (reply.status == 0)
                engine::Log::WarnOnce("the server gives no answer (" + reply.error + "); tools/server/run starts one");
            done(reply);
        });
    };
}

void Play(const Options& options)
{
    std::ifstream file(options.script);
    // Checked before anything starts. Without a script the stream is not open either, but then it
    // is not used.
    if (!options.script.empty() && !file) throw std::runtime_error("cannot read " + options.script);
    engine::Files::SetFolders(options.data, options.home);
    engine::Headless::Start(options.run);
    engine::Device::language = options.language;
    if (options.logs) game::Settings::Set("Logging", "on");
    if (!options.server.empty()) PlayAgainst(options.server);
    app::StartGame();
    if (!options.server.empty()) drive::ChatClock::Start();
    // Lets the started game run once before the first command looks at it.
    engine::Headless::RunFrame();
    drive::Script(std::cout).Run(options.script.empty() ? std::cin : file);
}

}  // namespace

int main(int count, char** words)
{
    Options options;
    try {
        options = Read(count, words);
    } catch (const std::exception&) {
        std::fputs(Usage, stderr);
        return 2;
    }
    try {
        // Lives inside the `try`, so the folder is removed both after a good run and when a fault
        // is thrown, before its message is printed.
        std::optional<TemporaryHome> newPlayer;
        if (options.home.empty()) options.home = newPlayer.emplace().path;
        Play(options);
        return 0;
    } catch (const std::exception& fault) {
        std::fprintf(stderr, "%s\n", fault.what());
        return 2;
    }
}
