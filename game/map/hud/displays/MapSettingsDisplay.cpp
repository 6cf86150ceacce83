/*
 * Hides the answer dot at first, then asks the support service for unread messages if the backend
 * has enabled it. Shortly after the first frame it has SupportHelper update this display and check
 * for an active conversation.
 */
#include "game/map/hud/displays/MapSettingsDisplay.h"

#include "engine/scene/Object.h"
#include "game/core/identity/Constants.h"
#include "game/core/support/SupportHelper.h"

namespace game {

void MapSettingsDisplay::Created()
{
    ActivateNotificationIndicator(false);
    SupportHelper& support = SupportHelper::Instance();
    if (!support.IsHelpshiftEnabledByBackend) return;
    support.TryToInstallHelpshift();
    support.RequestHelpshiftUnreadMessageCount();
}

void MapSettingsDisplay::FirstFrame()
{
    StartRoutine(AskForAnswers());
}

void MapSettingsDisplay::ActivateNotificationIndicator(bool activate)
{
    NotificationIndicator->SetActive(activate);
}

Routine MapSettingsDisplay::AskForAnswers()
{
    // Android waits two seconds, other platforms a tenth of one.
    co_await Seconds{Constants::IsAndroid ? 2 : 0.1};
    SupportHelper::Instance().UpdateMapSettingsDisplay();
    SupportHelper::Instance().CheckIfConversationActive();
}

}  // namespace game
