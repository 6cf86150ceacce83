// What a sync takes after 1,800 levels were played offline. It happens in one frame: no more than 8 ms.

#include <benchmark/benchmark.h>

#include <filesystem>

#include "engine/files/Files.h"
#include "game/core/player/LevelHelper.h"

namespace {

void YearsOffline(benchmark::State& state)
{
    const std::string home = std::filesystem::temp_directory_path() / "bench-sync";
    std::filesystem::remove_all(home);
    engine::Files::SetFolders(DATA, home);
    auto& levels = game::LevelHelper::Instance();
    for (auto _ : state) {
        state.PauseTiming();
        levels.Reset();
        game::Transaction transaction;
        for (int level = 1; level <= 1800; ++level) {
            game::LevelEntity won{{}, level, 10'000, 3};
            levels.UpdateLevelEntity(won);
        }
        transaction.Commit();
        const auto sent = levels.GetUnSyncedLevels();
        state.ResumeTiming();
        levels.MarkLevelsSynced(sent);
    }
    std::filesystem::remove_all(home);
}
BENCHMARK(YearsOffline)->Unit(benchmark::kMillisecond);

}  // namespace
