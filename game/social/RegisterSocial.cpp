#include "game/social/RegisterSocial.h"

#include "game/backend/batches/BatchParts.h"
#include "game/map/pages/LivesPageController.h"
#include "game/shell/start/StartSteps.h"
#include "game/social/lives/LivesInbox.h"
#include "game/social/names/BadWordFilter.h"
#include "game/social/teams/TeamChangeCommand.h"

namespace game {

void RegisterSocial()
{
    LivesPageController::SetLivesInbox(LivesInbox::Prefab);
    StartSteps::Add(StartStep::BadWords, [] { BadWordFilter::Instance().Init(); });
    for (BatchPlace place : {BatchPlace::JoinedTeam, BatchPlace::TeamChanges})
        BatchParts::Set(place, [](Batch& batch, Occasion) {
            if (!TeamChangeCommand::TeamChangedActionList().empty()) batch.Add(TeamChangeCommand());
        });
}

}  // namespace game
