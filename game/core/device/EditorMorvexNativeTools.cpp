/*
 * Replaces the phone's services with log messages, so the game's calls can be followed on a
 * developer's machine. Only reading from the cloud does more: it starts a routine that answers
 * after a pause.
 */
#include "game/core/device/EditorMorvexNativeTools.h"

#include "game/core/identity/Constants.h"
#include "game/core/logging/LogManager.h"

namespace game {

namespace {
constexpr DebugLog<LogTags::NativeToolsSupport> Tell;
}  // namespace

void EditorMorvexNativeTools::CreateLocalNotification(int, int delay, const std::string&, const std::string& title,
                                                      bool, bool)
{
    Tell("Editor: Create local notification with title: {0} with delay of {1} secs.", title, delay);
}

void EditorMorvexNativeTools::CancelNotifications()
{
    Tell("Editor: Cancel all notifications.");
}

void EditorMorvexNativeTools::ShowNativeForceUpdateMessage(const std::string& title, const std::string& message,
                                                           const std::string& button, const std::string& url)
{
    Tell("Editor: Show native force update popup: {0} - {1} - {2} - {3}", title, message, button, url);
}

void EditorMorvexNativeTools::CancelNativeForceUpdateMessage()
{
    Tell("Editor: Dismiss native force update popup if exists.");
}

bool EditorMorvexNativeTools::CanShowNativeReviewPopup()
{
    Tell("Editor: Native request review popup is not supported.");
    // Tells the caller that no review popup will come.
    return false;
}

bool EditorMorvexNativeTools::ShowNativeReviewPopup()
{
    // Logs the same message and passes on its false, as nothing was shown.
    return CanShowNativeReviewPopup();
}

void EditorMorvexNativeTools::StartTraceroute(const std::string&)
{
    Tell("Editor: Traceroute is not supported.");
}

void EditorMorvexNativeTools::ReadDataFromCloud(const std::string&, std::function<void(const std::string&)> callback)
{
    Tell("Editor: Cloud read triggered.");
    // The answer comes from the shared runner after the wait, so the caller can't count on having
    // it when this returns.
    RoutineRunner::Instance().Start(WaitAndResponseBack(std::move(callback)), nullptr);
}

// The callback is taken by value, so the routine owns it during the wait; a reference could
// outlive what it refers to.
Routine EditorMorvexNativeTools::WaitAndResponseBack(std::function<void(const std::string&)> callback)
{
    co_await Constants::PointFiveSeconds;
    if (callback) callback("");
}

void EditorMorvexNativeTools::WriteDataToCloud(const std::string&, const std::string&)
{
    // Nothing is kept, so a later read doesn't give the value back.
    Tell("Editor: Write to cloud.");
}

}  // namespace game
