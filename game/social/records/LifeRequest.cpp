/*
 * Reads a team mate's request for lives and answers who has helped and how the request stands in
 * order of time.
 */
#include "game/social/records/LifeRequest.h"

#include <algorithm>

#include "game/core/Numbers.h"
#include "game/core/logging/LogManager.h"

namespace game {

LifeRequest::LifeRequest(const SocialJson& request)
    : FromId(ComicJson::GetLong("id", request)),
      Nick(ComicJson::GetString("from", request)),
      MsgId(ComicJson::GetString("msgId", request)),
      NextTime(ComicJson::GetLong("nextTime", request)),
      ServerTime(ComicJson::GetLong("serverTime", request))
{
    // The keys rep1 to rep5 fill the slots 0 to 4; a missing one leaves 0, which HelpsCount
    // doesn't count.
    for (int i = 0; i < MostHelps; ++i)
        Helpers[i] = ComicJson::GetLong(("rep" + std::to_string(i + 1)).c_str(), request);
}

int LifeRequest::HelpsCount() const
{
    return int(std::ranges::count_if(Helpers, [](std::int64_t id) { return id > 0; }));
}

bool LifeRequest::IsHelpedBy(std::int64_t user) const
{
    // Without the first test, user 0 would be found in any slot that is still empty.
    return user > 0 && std::ranges::find(Helpers, user) != Helpers.end();
}

std::int64_t LifeRequest::MsgOrder() const
{
    // The order is the number before the first underscore: "120_7" gives 120. No underscore, or no
    // number before it, is logged and gives 0.
    const std::size_t end = MsgId.find('_');
    if (end != MsgId.npos)
        if (auto order = ReadNumber<std::int64_t>(MsgId.substr(0, end))) return *order;
    LogManager::Error(LogTags::LifeRequest, "Can not parse MsgId Error:{0}", "no number in \"" + MsgId + "\"");
    return 0;
}

}  // namespace game
