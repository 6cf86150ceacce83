/*
 * Stores one "level,tries" text for each user and turns it into extra moves by means of the test's
 * own "start,interval" text. A stored record counts only while its level is the current one, so
 * moving to another level begins at zero even without a reset.
 */
#include "game/board/building/LevelTries.h"

#include "game/board/level/LevelBuilder.h"
#include "game/core/Numbers.h"
#include "game/core/abtest/AbDataHelper.h"
#include "game/core/identity/UserIdHelper.h"
#include "game/core/stores/SimpleDbPropertyDao.h"
#include "game/shell/levelloader/LevelLoaderController.h"

namespace game {

namespace {

constexpr int MovesEachInterval = 5;

std::string TryCountKey()
{
    return "LevelTryCount" + std::to_string(UserIdHelper::Instance().UserId());
}

/// Two numbers with a comma between them; nothing for any other text.
struct Pair {
    int First, Second;
    static std::optional<Pair> Read(const std::optional<std::string>& text)
    {
        // "12,3" gives 12 and 3, while "12" and "1,2,3" give nothing. A half that is not a number
        // is read as 0.
        std::size_t comma = text ? text->find(',') : std::string::npos;
        if (comma == std::string::npos || text->find(',', comma + 1) != std::string::npos) return std::nullopt;
        return Pair{ReadInt(text->substr(0, comma)).value_or(0), ReadInt(text->substr(comma + 1)).value_or(0)};
    }
};

/// Of the level that is played now.
int StoredTries()
{
    // With "41,6" stored and level 42 being played, the answer is 0.
    auto record = Pair::Read(SimpleDbPropertyDao::Instance().FindValueByKey(TryCountKey()));
    return record && record->First == LevelBuilder::CurrentLevelNo ? record->Second : 0;
}

std::optional<std::string> Test()
{
    return AbDataHelper::Instance().ReadValue(AbDataHelper::KeyLevelMove);
}

}  // namespace

bool LevelTries::IsInLevelMoveAB()
{
    return Test().has_value();
}

void LevelTries::IncreaseLevelTryCount()
{
    if (!IsInLevelMoveAB()) return;
    // Overwrites the record of an earlier level: "41,6" becomes "42,1" at the first count on level
    // 42.
    SimpleDbPropertyDao::Instance().UpdateOrCreateValueByKey(
        TryCountKey(), std::to_string(LevelBuilder::CurrentLevelNo) + "," + std::to_string(StoredTries() + 1));
}

void LevelTries::ResetLevelTryCount()
{
    SimpleDbPropertyDao::Instance().DeleteByKey(TryCountKey());
}

int LevelTries::LevelMoveABCount()
{
    // Online levels get no extra moves, whatever the test says.
    auto test = LevelLoaderController::IsOnlineLevel ? std::nullopt : Test();
    if (!test) return 0;
    auto [start, interval] = Pair::Read(test).value_or(Pair{0, 0});
    int past = StoredTries() - start;
    // A malformed test text and "0,0" both switch the extra moves off.
    if ((start == 0 && interval == 0) || past < 0) return 0;
    // With start 3 and interval 2, two tries give 0 moves, three give 5 and five give 10. An
    // interval of 0 gives 5 from the start on and never more.
    return (interval > 0 ? past / interval : 0) * MovesEachInterval + MovesEachInterval;
}

}  // namespace game
