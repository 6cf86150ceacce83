// Whole games by the rules alone. One core has to play more than a thousand a minute.

#include <benchmark/benchmark.h>

#include "game/levelfile/LevelSource.h"
#include "tools/playtest/AutoPlayer.h"

namespace {

constexpr const char* Level = R"(
name   Bench
moves  25
goal   yellowcubegoal 40
goal   bubblegoal 12
stars  1000 2500 4000
group  1 : 1*1 2*1 3*1 4*1 5*1
board
  21 21 21 21 21 21 21 21 21
  21 21 21 21 21 21 21 21 21
  21 21 21 21 21 21 21 21 21
  21 21 21 21 21 21 21 21 21
  21 21 21 83 81 84 21 21 21
  21 21 21 21 21 21 21 21 21
  21+ 21+ 21+ 21 21 21 21+ 21+ 21+
  21+ 21+ 21+ 21 21 21 21+ 21+ 21+
  21 21 21 21 21 21 21 21 21
)";

void WholeGames(benchmark::State& state)
{
    playtest::AutoPlayer player;
    game::LevelMetaData level = game::ParseLevelSource(Level, "bench");
    unsigned seed = 0;
    for (auto _ : state)
        player.Play(level, 1, playtest::Style::Largest, ++seed);
    state.counters["games a minute"] =
        benchmark::Counter(60. * double(state.iterations()), benchmark::Counter::kIsRate);
}
BENCHMARK(WholeGames)->Unit(benchmark::kMillisecond);

}  // namespace
