#pragma once
#include <gmock/gmock.h>
#include <gtest/gtest.h>
#include <sys/wait.h>
#include <unistd.h>

#include <cstdio>
#include <cstdlib>
#include <filesystem>
#include <fstream>
#include <nlohmann/json.hpp>
#include <sstream>
#include <string>
#include <vector>

namespace tests {

/// Plays scripts with the real program, as everybody else does. Has a folder of its own.
struct DrivenGame : testing::Test {
    using Json = nlohmann::json;

    struct Result {
        int status = 0;
        std::string answers, errors;
        /// What was answered whole: a killed game may leave half a line.
        std::vector<Json> Lines() const
        {
            std::vector<Json> lines;
            for (std::size_t start = 0, end; (end = answers.find('\n', start)) != answers.npos; start = end + 1)
                lines.push_back(Json::parse(answers.substr(start, end - start)));
            return lines;
        }
    };

    DrivenGame()
    {
        std::string pattern = (std::filesystem::temp_directory_path() / "drive-XXXXXX").string();
        folder = mkdtemp(pattern.data());
    }
    ~DrivenGame() override { std::filesystem::remove_all(folder); }

    Result Drive(const std::string& script, const std::string& options = "") const
    {
        std::ofstream(folder + "/script") << script;
        std::string command =
            std::string(DRIVE) + " " + options + " " + folder + "/script >" + folder + "/out 2>" + folder + "/errors";
        int status = std::system(command.c_str());
        return {WEXITSTATUS(status), Content("out"), Content("errors")};
    }
    std::string Content(const std::string& name) const
    {
        std::ifstream file(folder + "/" + name);
        return {std::istreambuf_iterator<char>(file), {}};
    }

    std::string folder;
};

/// The running game, at the other end of two pipes. Nothing happens in it between an answer and the next command.
class LiveGame {
public:
    explicit LiveGame(const std::string& options)
    {
        int toGame[2], fromGame[2];
        if (pipe(toGame) != 0 || pipe(fromGame) != 0) throw std::runtime_error("no pipes");
        game = fork();
        if (game == 0) {
            dup2(toGame[0], STDIN_FILENO);
            dup2(fromGame[1], STDOUT_FILENO);
            for (int end : {toGame[0], toGame[1], fromGame[0], fromGame[1]})
                close(end);
            execl("/bin/sh", "sh", "-c", ("exec " DRIVE " " + options).c_str(), nullptr);
            _exit(127);
        }
        close(toGame[0]);
        close(fromGame[1]);
        commands = fdopen(toGame[1], "w");
        answers = fdopen(fromGame[0], "r");
    }
    ~LiveGame()
    {
        fclose(commands);
        fclose(answers);
        waitpid(game, nullptr, 0);
    }
    LiveGame(const LiveGame&) = delete;

    void Do(const std::string& command) { std::fprintf(commands, "%s\n", command.c_str()); }
    /// To the first command that was not answered yet.
    nlohmann::json Answer()
    {
        std::fflush(commands);
        std::string line;
        for (int c; (c = std::fgetc(answers)) != EOF && c != '\n';)
            line += char(c);
        return nlohmann::json::parse(line);
    }

private:
    pid_t game;
    FILE *commands, *answers;
};

}  // namespace tests
