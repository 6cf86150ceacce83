#pragma once
#include <gmock/gmock.h>
#include <gtest/gtest.h>
#include <sys/wait.h>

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

}  // namespace tests
