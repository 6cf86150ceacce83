#pragma once
#include "engine/files/Files.h"
#include "game/levelfile/LevelFile.h"
#include "game/levelfile/LevelSource.h"
#include "tests/drive/DrivenGame.h"

namespace tests {

/// Every tap wins, and no tutorial fits.
constexpr const char* EasyLevel = R"(name Easy
moves 1
goal redcubegoal 2
stars 1 2 3
group 1 : 2*1
board
2 2 2 2
2 2 2 2
2 2 2 2
2 2 2 2
)";

/// Only a tap on the left half wins, without a star; the other way costs coins.
constexpr const char* CostlyLevel = R"(name Costly
moves 1
goal redcubegoal 2
stars 100000 200000 300000
group 1 : 1*1 3*1 4*1
board
1 3 4 1 3
2 2 1 4 4
)";

inline std::string LevelPath(const std::string& home, int level)
{
    char name[32];
    std::snprintf(name, sizeof name, "/ablevels/%04d.txt", level);
    return home + name;
}
/// The player with this home plays it in place of the game's own.
inline void PutLevel(const std::string& home, int level, const char* source)
{
    const std::string path = LevelPath(home, level);
    engine::Files::Write(path, game::LevelDataMetaSerializer::WriteWithPrefix(game::ParseLevelSource(source, path)));
}
inline void RepeatLevel(const std::string& home, int level, int as)
{
    std::filesystem::copy_file(LevelPath(home, level), LevelPath(home, as));
}

/// A player's whole way through the game, looked at five times a second.
class Story {
public:
    std::string text;
    /// How long an answer and then its pictures may take: see `drive --late`.
    double patience = 0;

    void Watch(double seconds)
    {
        for (double passed = 0; passed < seconds; passed += 0.2)
            text += "wait 0.2 " + std::to_string(patience) + "\nprint scene\nprint player\n";
    }
    void Tap(const std::string& what, double after = 1)
    {
        text += "tap " + what + "\n";
        Watch(after);
    }
    void Win()
    {
        Watch(5);
        Tap("cell 0 0", 12);
        Tap("object Continue", 7);  // with what the map shows after it
    }
    /// A `CostlyLevel`, at the second try.
    void WinWithExtraMoves()
    {
        Watch(5);
        Tap("cell 3 0", 6);
        Tap("object Buy", 3);
        Win();
    }
    /// The first two levels, and what the first map asks and explains.
    void Begin()
    {
        Win();
        Win();
        Tap("object ConsentOkButton", 6);
        Tap("object Continue", 2);  // what the star chest is for
    }
    /// After `Begin`.
    void WinUpTo(int last)
    {
        for (int level = 3; level <= last; ++level) {
            StartFromMap();
            Win();
        }
    }
    /// Level 7, which has to be costly: before it the map explains the boosters.
    void WinTheFirstLevelWithBoosters()
    {
        Tap("object LevelButton");
        Tap("10 10");
        Tap("object Play");
        WinWithExtraMoves();
    }
    /// Which is ready, on the map.
    void OpenChest(const std::string& chest)
    {
        Tap("object " + chest, 3);
        Tap("object Open", 7);
        Tap("object Claim", 5);
    }
    void GiveUp()
    {
        text += "back\n";
        Watch(1);
        Tap("object Quit", 3);
        Tap("object Close", 3);
    }
    void StartFromMap(const std::string& booster = "")
    {
        Tap("object LevelButton");
        if (!booster.empty()) Tap("object " + booster);
        Tap("object Play");
    }
};

}  // namespace tests
