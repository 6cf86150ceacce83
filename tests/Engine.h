#pragma once
#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include <cstdlib>
#include <ctime>
#include <filesystem>
#include <string>
#include <vector>

#include "engine/core/Clock.h"
#include "engine/core/Log.h"
#include "engine/files/Files.h"
#include "engine/host/FrameLoop.h"
#include "engine/scene/Object.h"
#include "engine/scene/World.h"

namespace tests {

/// A fresh engine on the virtual clock, with an empty home folder of its own. Derive from it:
/// `struct LifeTest : tests::Engine {};`
class Engine : public testing::Test {
public:
    using Run = engine::Run;  // not the base's
    static constexpr double Step = 1. / 60;
    /// 1 January 2024, noon.
    static constexpr double Start = 1704110400;

    /// Runs so many frames.
    static void Frames(int count = 1, double seconds = Step)
    {
        for (int i = 0; i < count; ++i)
            engine::FrameLoop::Run(seconds);
    }
    /// Runs on for at least so many seconds of game time.
    static void Seconds(double seconds)
    {
        for (double end = engine::Clock::Time() + seconds - 1e-4; engine::Clock::Time() < end;)
            Frames();
    }
    /// Runs until it holds; false when it still doesn't after `seconds` of game time.
    template <class Condition>
    static bool RunUntil(Condition condition, double seconds = 60)
    {
        for (double end = engine::Clock::Time() + seconds; !condition(); Frames())
            if (engine::Clock::Time() > end) return false;
        return true;
    }

    /// What the work costs the processor, however busy the machine is.
    template <class Work>
    static double ProcessorSeconds(Work work)
    {
        auto now = [] {
            timespec time{};
            clock_gettime(CLOCK_THREAD_CPUTIME_ID, &time);
            return double(time.tv_sec) + double(time.tv_nsec) / 1e9;
        };
        const double start = now();
        work();
        return now() - start;
    }

    /// The first object of that name in the scene and among the kept ones; null if there is none.
    static engine::Object* Find(std::string_view name)
    {
        for (engine::Object* root : engine::World::Instance().Roots()) {
            if (root->Name() == name) return root;
            if (engine::Object* found = root->FindChild(name)) return found;
        }
        return nullptr;
    }

    /// A component on an object of its own.
    template <class T, class... Args>
    static T& Make(Args&&... args)
    {
        return engine::Object::Create("object").Add<T>(std::forward<Args>(args)...);
    }

    /// Replaces the game's data by an empty folder that the test fills.
    void UseEmptyData()
    {
        std::string data = folder + "/data";
        engine::Files::MakeFolder(data);
        engine::Files::SetFolders(data, engine::Files::HomeFolder());
    }

    /// Errors and exceptions logged since the last call. Those nobody asked for fail the test.
    std::vector<std::string> TakeErrors() { return std::exchange(errors, {}); }
    /// Warnings and plain lines as well.
    std::vector<std::string> TakeLog() { return std::exchange(lines, {}); }

protected:
    Engine()
    {
        engine::FrameLoop::Reset();
        engine::Clock::UseVirtual(Start);
        std::string pattern = (std::filesystem::temp_directory_path() / "home-XXXXXX").string();
        folder = mkdtemp(pattern.data());
        static const std::string gameData = engine::Files::DataFolder();
        engine::Files::SetFolders(gameData, folder + "/home");
        engine::Files::MakeFolder(engine::Files::HomeFolder());
        engine::Log::SetConsole(false);
        listener = engine::Log::AddListener([this](engine::LogLevel level, const std::string& message) {
            lines.push_back(message);
            if (level >= engine::LogLevel::Error) errors.push_back(message);
        });
    }
    ~Engine() override
    {
        engine::FrameLoop::Reset();
        engine::Log::RemoveListener(listener);
        engine::Files::DeleteFolder(folder);
        EXPECT_THAT(errors, testing::IsEmpty());
    }

private:
    std::string folder;
    int listener = 0;
    std::vector<std::string> lines, errors;
};

}  // namespace tests
