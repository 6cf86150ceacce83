/*
 * Puts a badge on the map's social tab and recounts it four times a second, from the team's chat
 * or, without a joined team, from stored values.
 */
#include "game/social/page/SocialBadge.h"

#include "engine/core/Clock.h"
#include "game/core/stores/FastPropertiesHelper.h"
#include "game/social/SocialHelper.h"

namespace game {

void SocialBadge::AddTo(TabBar& tabs)
{
    TabBadge& place = tabs.AddBadge(MapPage::Social);
    place.GetObject().Add<SocialBadge>().Badge = place;
}

Routine SocialBadge::Watch()
{
    for (;; co_await Seconds{0.25})
        Badge->UpdateCount(Count());
}

int SocialBadge::Count()
{
    const SocialHelper& social = SocialHelper::Instance();
    // With 30 seconds left and 3 to help it shows 3; with none left it shows 1.
    if (social.JoinedTeam()) return social.Chat().SecondsLeftForAskLife() > 0 ? social.Chat().HelpableCount() : 1;
    // As it was when the player was last connected.
    const FastPropertiesHelper& stored = FastPropertiesHelper::Instance();
    const int time = stored.GetAskLifeAvailableTime();
    // The condition becomes 1 or 0. A stored time of 0 gives no badge, and other times are
    // compared with the local clock.
    return stored.IsInSocialTeam() && time != 0 && time < Clock::Utc() + Clock::UtcOffset();
}

}  // namespace game
