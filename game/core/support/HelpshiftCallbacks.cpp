/*
 * Turns the support service's answers into changes of the game's state. Unread counts go to
 * `SupportHelper`, which passes them on to the map's settings button. A new conversation, or an
 * active one that still lacks its log, starts compressing the logs in the background;
 * `OnLogsCompressed` then hands the result to the backend link.
 */
#include "game/core/support/HelpshiftCallbacks.h"

#include "game/core/Numbers.h"
#include "game/core/logging/LogManager.h"
#include "game/core/outward/Analytics.h"
#include "game/core/outward/BackendLink.h"
#include "game/core/support/SupportHelper.h"

namespace game {

void HelpshiftCallbacks::helpshiftSessionBegan()
{
    LogManager::Debug(LogTags::Support, "Helpshift session started.");
}

void HelpshiftCallbacks::helpshiftSessionEnded()
{
    LogManager::Debug(LogTags::Support, "Helpshift session ended.");
}

void HelpshiftCallbacks::didReceiveUnreadMessagesCount(const std::string& count)
{
    LogManager::Debug(LogTags::Support, "Helpshift received unread message count = {0}", count);
    UpdateMapSettingsDisplay(ParseInt(count));
}

void HelpshiftCallbacks::newConversationStarted(const std::string& message)
{
    LogManager::Debug(LogTags::Support, "Helpshift new conversation started: {0}", message);
    LogManager::CompressAsync(OnLogsCompressed);
    Analytics::Send({.name = "SupportSend"});
}

void HelpshiftCallbacks::didCheckIfConversationActive(const std::string& active)
{
    // Only the exact text "true" counts, and without a log name there is nothing to upload the
    // file under.
    if (active != "true" || SupportHelper::LogFileName().empty()) return;
    LogManager::Debug(LogTags::Support, "Helpshift unsent log file will be retried.");
    LogManager::CompressAsync(OnLogsCompressed);
}

void HelpshiftCallbacks::UpdateMapSettingsDisplay(int count)
{
    // The count has to be stored first, because the display call reads it from there.
    SupportHelper::Instance().HelpshiftUnreadMessageCount = count;
    SupportHelper::Instance().UpdateMapSettingsDisplay();
}

void HelpshiftCallbacks::OnLogsCompressed(bool status, const std::string& path)
{
    // The name is read when the compression ends, not when it began, so a name that was removed
    // meanwhile stops the upload.
    const std::string name = SupportHelper::LogFileName();
    LogManager::Debug(LogTags::Support, "Helpshift upload log file. Status: {0}, Name:{1}", status, name);
    if (status && !name.empty() && BackendLink::sendLogFile) BackendLink::sendLogFile(name, path);
}

}  // namespace game
