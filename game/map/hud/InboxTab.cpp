/*
 * Sets the tab's badge to the number InboxDAO holds, and answers an arriving life with a shake and
 * particles.
 */
#include "game/map/hud/InboxTab.h"

#include "game/core/inbox/InboxDAO.h"
#include "game/map/hud/Hit.h"

namespace game {

void InboxTab::UpdateToCurrentCount()
{
    UpdateCount(InboxDAO::Instance().GetCount());
}

void InboxTab::PlayHitAnimation()
{
    if (!IsNewHit(lastFrame)) return;
    hit.Kill();
    hit = GiveWay(*InboxButton);
    LifeCollectParticle->Play();
}

}  // namespace game
