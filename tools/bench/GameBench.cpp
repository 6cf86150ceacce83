// Whole games by the rules alone. One core has to play more than five thousand a minute.

#include <benchmark/benchmark.h>

#include "game/levelfile/LevelSource.h"
#include "tools/playtest/AutoPlayer.h"

namespace {

// Nine rows of nine cells, in the text form that ParseLevelSource reads.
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

/// With everything that a later level may hold, played by someone who thinks about it.
constexpr const char* FullLevel = R"(
name   Full
moves  25
goal   stonegoal 9
goal   sodagoal 5
goal   cangoal 9
goal   crategoal 6
stars  1000 2500 4000
group  1 : 1*1 2*1 3*1 4*1 5*1
board
  21 21 21 21 41 21 21 21 21
  21 65 65 21 21 21 100 67 67
  21 21 21 21 21 21 21 21 21
  21 9 9 21 99 99 99 9 9
  21 138 9 21 99 99 99 69 9
  21 21 21 21 99 99 99 21 21
  21 97 65{wall=a} 65{wall=a} 21 74 21 9 9
  157{capacity=12,direction=7,matchtype=1} 9 65{wall=a,capacity=15,matchtype=2} 65{wall=a} 21 21 21 72 9
  21 21 21 21 21 21 63 63 63
)";

// Plays one game for each iteration. The level is parsed once, outside the measured loop, and the
// same player serves all games.
void WholeGames(benchmark::State& state, const char* source, playtest::Style style)
{
    playtest::AutoPlayer player;
    game::LevelMetaData level = game::ParseLevelSource(source, "bench");
    unsigned seed = 0;
    // Each game gets another seed, so the average covers different games. Counting starts from 1
    // in every run, which gives equal runs the same sequence.
    for (auto _ : state)
        player.Play(level, 1, style, ++seed);
    // The library divides a rate by the measured seconds, so the factor 60 makes it a minute: 200
    // games in 2 seconds give 12000 / 2 = 6000.
    state.counters["games a minute"] =
        benchmark::Counter(60. * double(state.iterations()), benchmark::Counter::kIsRate);
}
// The second argument only names the case; the level and the style after it are passed on to
// WholeGames.
BENCHMARK_CAPTURE(WholeGames, Cubes, Level, playtest::Style::Largest)->Unit(benchmark::kMillisecond);
BENCHMARK_CAPTURE(WholeGames, Everything, FullLevel, playtest::Style::Faultless)->Unit(benchmark::kMillisecond);

}  // namespace
