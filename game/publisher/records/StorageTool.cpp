/*
 * Keeps the publisher's counters as JSON in one file of the home folder. Saving turns the record
 * into text on the calling thread and leaves the writing to a job; a numbered Writer puts the jobs
 * back in order. Reading takes the same lock as writing.
 */
#include "game/publisher/records/StorageTool.h"

#include <mutex>
#include <nlohmann/json.hpp>

#include "engine/core/Jobs.h"
#include "engine/core/Log.h"
#include "engine/files/Files.h"
#include "game/Prelude.h"

namespace game {

// The field names are the keys in the file. A key that is absent there gets the default of
// PlayerData, so older files stay readable.
NLOHMANN_DEFINE_TYPE_NON_INTRUSIVE_WITH_DEFAULT(PlayerData, CurLevel, CurCoin, CurDiamond, Move, FailCount, InterCount,
                                                RewardedCount, GameTime, PurchaseAmount, newInstall, Ver, IsCPE,
                                                ConvertLevel, installDate, dictPassedLevel, engaged)

namespace {

std::string PathOfRecord()
{
    return StorageTool::cfg_BasePath() + "/PlayerData.data";
}

/// Writes one at a time, and none after a later one: the jobs may overtake each other.
class Writer {
public:
    void Write(int number, const std::string& path, const std::string& content)
    {
        std::lock_guard guard(lock);
        // If save 6 is written before save 5, then 5 is dropped here. The check and the write
        // share one lock, so no other save can slip between them.
        if (number < written) return;
        written = number;
        Files::Write(path, content);
    }
    std::optional<std::string> Read(const std::string& path)
    {
        std::lock_guard guard(lock);
        return Files::Read(path);
    }

private:
    std::mutex lock;
    int written = 0;
} writer;

}  // namespace

std::string StorageTool::cfg_BasePath()
{
    return Files::HomeFolder();
}

void StorageTool::LoadClassFromLocal(PlayerData& model)
{
    auto content = writer.Read(PathOfRecord());
    if (!content) return;
    try {
        // The record is built completely before it is assigned, so a failure halfway leaves the
        // model untouched.
        model = nlohmann::json::parse(*content).get<PlayerData>();
    } catch (const nlohmann::json::exception& error) {
        Log::Error("The publisher's counters begin anew, their file can't be read: " + std::string(error.what()));
    }
}

void StorageTool::SaveClassToLocal(const PlayerData& model)
{
    static int saves = 0;
    // Number and text are taken before the job runs, so later changes to the model can't reach it.
    // The counter has no lock: saves must come from one thread.
    Jobs::Run([number = ++saves, path = PathOfRecord(), content = nlohmann::json(model).dump()] {
        writer.Write(number, path, content);
    });
}

}  // namespace game
