/*
 * Turns the content of an A/B test variant into changes to the game: small settings are written to
 * AbDataHelper, and level archives are unpacked into a folder. Find picks the function for a
 * test's type from a fixed table, and that function takes the content. Settings text that is
 * malformed or has an unexpected name is skipped without an error, so the old values stay.
 */
#include "game/core/abtest/VariantProcessors.h"

#include <map>
#include <sstream>

#include "engine/core/Jobs.h"
#include "engine/files/Files.h"
#include "game/Prelude.h"
#include "game/core/TextParts.h"
#include "game/core/abtest/AbDataHelper.h"
#include "game/core/abtest/BrelmAB.h"
#include "game/core/jobs/SimpleZip.h"
#include "game/core/logging/LogManager.h"

namespace game {

namespace {

constexpr DebugLog<LogTags::AbTesting> TellOfVariants;

/// "Free:1", "Moves:5" and "Interval:20", one a line.
void ProcessEgo(const std::string& content)
{
    TellOfVariants("Process EgoProcessor Data:{0}", content);
    static const std::map<std::string, const char*> Keys = {{"Free", AbDataHelper::KeyFreeEgo},
                                                            {"Moves", AbDataHelper::KeyMoveCount},
                                                            {"Interval", AbDataHelper::KeyFreeEgoInterval}};
    std::istringstream lines(content);
    for (std::string line; std::getline(lines, line);) {
        const size_t colon = line.find(':');
        // A line must hold exactly one colon: "Moves:5" is taken, "Moves" and "Moves:5:6" are
        // passed over, and the lines after them still count.
        if (colon == line.npos || line.find(':', colon + 1) != line.npos) continue;
        if (auto key = Keys.find(line.substr(0, colon)); key != Keys.end())
            AbDataHelper::Instance().WriteValue(key->second, line.substr(colon + 1));
    }
}

/// "name:value" stores the value under the key.
void ProcessPair(const std::string& content, const char* name, const char* key)
{
    TellOfVariants("Process {0} Data:{1}", name, content);
    const size_t colon = content.find(':');
    // Only the name in the content is normalised, so `name` itself has to be in lower case and
    // without blanks around it to match.
    if (colon == content.npos || VariantProcessors::Normalise(content.substr(0, colon)) != name) return;
    const std::string value = content.substr(colon + 1);
    // Whatever follows a second colon is dropped: "bundle:3:x" stores "3". Without one, find gives
    // npos and substr keeps the whole value.
    AbDataHelper::Instance().WriteValue(key, value.substr(0, value.find(':')));
}

/// A zip of level files.
void ProcessLevels(const std::string& content)
{
    TellOfVariants("Process LevelProcessor in Background");
    const std::string home = Files::HomeFolder();
    // The lambdas copy what they need, so they don't depend on the arguments and locals of this
    // call.
    Jobs::Run(
        [home, content] {
            const std::string zip = home + "/ablevels.zip", folder = home + "/ablevels";
            Files::Write(zip, content);
            // A status other than 0 is a failure, which is only logged; the archive is deleted in
            // either case.
            if (int status = SimpleZip::replaceFolder(zip, folder))
                LogManager::Error(LogTags::AbTesting, "The levels can't be unpacked: {0}", status);
            Files::Delete(zip);
        },
        [home] {
            if (BrelmAB::indexLevels) BrelmAB::indexLevels(home + "/");
        });
}

/// Types that change nothing any more, or not yet.
void ProcessNothing(const std::string& content)
{
    TellOfVariants("Process a variant without effect. response:{0}", content);
}

}  // namespace

VariantProcessors::Process VariantProcessors::Find(const std::string& type)
{
    // Types without effect are listed so that they differ from unknown ones, which give null. Keys
    // are matched as written: "Ego" is found only after Normalise.
    static const std::map<std::string, Process> Processors = {
        {"ego", ProcessEgo},
        {"buy_coins", [](auto& content) { ProcessPair(content, "bundle", AbDataHelper::KeyBundle); }},
        {"level_move", [](auto& content) { ProcessPair(content, "level_move", AbDataHelper::KeyLevelMove); }},
        {"social", [](auto& content) { ProcessPair(content, "social_tutorial", AbDataHelper::KeySocialTutorial); }},
        {"level", ProcessLevels},
        {"coin_reward", ProcessNothing},
        {"start_coin", ProcessNothing},
        {"life_duration", ProcessNothing},
        {"piggy_bank", ProcessNothing},
        {"level_chest", ProcessNothing},
        {"star_chest", ProcessNothing}};
    auto found = Processors.find(type);
    return found == Processors.end() ? nullptr : found->second;
}

std::string VariantProcessors::Normalise(const std::string& type)
{
    return LowerCase(Trim(type));
}

}  // namespace game
