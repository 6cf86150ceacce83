/*
 * Runs a test screen on which buttons pick and start levels, change the player's belongings and
 * fetch test data, or leaves at once for the map when the screen is not meant to stay. Two
 * selections, a packaged level number and a place in the downloaded list, are kept in step through
 * the count of unnumbered levels. Starting a level writes static flags and GameLinks before the
 * scene changes, since the next scene has only those to go by. Actions call the player's services
 * and then redraw the state text, which a routine also refreshes every second.
 */
#include "game/shell/levelloader/LevelLoaderController.h"

#include <algorithm>
#include <cstdlib>

#include "engine/drawing/Camera.h"
#include "engine/files/Texts.h"
#include "game/core/Numbers.h"
#include "game/core/account/CloudService.h"
#include "game/core/database/Transaction.h"
#include "game/core/device/MorvexNativeTools.h"
#include "game/core/identity/Constants.h"
#include "game/core/identity/UserIdHelper.h"
#include "game/core/identity/UserSettings.h"
#include "game/core/inbox/InboxDAO.h"
#include "game/core/outward/CrashReporter.h"
#include "game/core/player/InventoryHelper.h"
#include "game/core/player/LevelHelper.h"
#include "game/core/player/LifeStatusHelper.h"
#include "game/shell/GameLinks.h"
#include "game/shell/buttons/SpriteButtonListener.h"
#include "game/shell/cameras/CameraSizer.h"
#include "game/shell/dialogs/DialogLibrary.h"
#include "game/shell/levelloader/LevelScreenShotTaker.h"
#include "game/shell/scenes/MorvexSceneManager.h"
#include "game/shell/screens/Screen.h"
#include "game/shell/texts/StringFormatUtils.h"

namespace game {

namespace {

// Adding, removing and showing boosters all go through this table, and its order is the order of
// the counts in ShowState.
constexpr InventoryItemType Boosters[] = {
    InventoryItemType::Anvil,  InventoryItemType::BoxingGlove, InventoryItemType::Hammer,   InventoryItemType::Dice,
    InventoryItemType::Rocket, InventoryItemType::Bomb,        InventoryItemType::DiscoBall};

// The action is a member function without parameters, so an action that needs a value gets a small
// method of its own, as HideTapToSkip does.
struct Control {
    const char* label;
    void (LevelLoaderController::*action)();
};
using Loader = LevelLoaderController;
// The rows become buttons in this order; a new action needs only a row here.
constexpr Control Controls[] = {
    {"Download levels", &Loader::DownloadNewLevels},
    {"Previous downloaded", &Loader::PrevLevel},
    {"Next downloaded", &Loader::NextLevel},
    {"Play downloaded", &Loader::PlaySelectedLevel},
    {"Next packaged", &Loader::NextOfflineLevel},
    {"Play packaged", &Loader::PlaySelectedOfflineLevel},
    {"Won until", &Loader::WonUntil},
    {"Map", &Loader::OpenMapScene},
    {"100 coins", &Loader::AddCoins},
    {"10 of each booster", &Loader::AddResources},
    {"No coins or boosters", &Loader::RemoveAllResources},
    {"A star", &Loader::AddStarsButtonClick},
    {"Use a life", &Loader::UseLife},
    {"All lives", &Loader::FullLife},
    {"Unlimited lives", &Loader::IncreaseUnlimitedLife},
    {"Add Inbox Life", &Loader::AddInboxLife},
    {"Reset tap to skip", &Loader::ResetTapToSkipCount},
    {"Hide tap to skip", &Loader::HideTapToSkip},
    {"Language", &Loader::ChangeLanguage},
    {"Tutorials", &Loader::SwitchTutorials},
    {"Clear cloud", &Loader::ClearCloud},
    {"Download sounds", &Loader::DownloadAudioFiles},
    {"Download marketing picture", &Loader::DownloadMarketingBackgroundImage},
    {"Screenshots", &Loader::TakeScreenShots},
    {"Crash", &Loader::CrashNative},
    {"Report an error", &Loader::CrashMono},
};

}  // namespace

void LevelLoaderController::BuildScene()
{
    Object& view = Object::Create("Camera");
    view.Add<Camera>().background = Color::Rgb(0xDCEBFF);
    view.Add<CameraSizer>();
    view.Add<SpriteButtonListener>();
    DialogLibrary::AddToScene();
    auto& loader = Object::Create("LevelLoader").Add<LevelLoaderController>();
    // Without the controls the text and input references stay null, which is why Say, ShowLevel,
    // ShowState, TakeFakeLevelNo and WonUntil test them first.
    if (!StaysOpen) return;

    Screen screen(loader.GetObject());
    loader.LevelText = screen.At(0, 5.2f).Value("", "body", {6.5f, 1}, 2);
    loader.MessageText = screen.At(0, 4.2f).Value("", "body", {6.5f, 1}, 2);
    loader.OfflineLevelInput = screen.At(-2.2f, 3.2f).Input("Level", 2, 4);
    loader.FakeLevelInput = screen.At(0, 3.2f).Input("Shown as", 2, 4);
    loader.WonUntilInput = screen.At(2.2f, 3.2f).Input("Won until", 2, 4);
    // Only this input acts when typing ends; the other two are read when a level starts or when
    // WonUntil runs.
    loader.OfflineLevelInput->onEnded = [self = Ref(loader)](const std::string& typed) {
        self->OnOfflineLevelInputEnded(typed);
    };
    Screen list = screen.At(0, 0).List({6.5f, 5});
    for (const Control& control : Controls)
        list.Button(control.label, "blue", Call(loader, control.action));
    loader.StateText = screen.At(0, -3.4f).Value("", "body", {6.5f, 1.6f}, 4);
    loader.IdentityText = screen.At(0, -5.1f).Value("", "body", {6.5f, 1.6f}, 5);
}

// Decides once whether the screen stays and remembers it in a member, so that FirstFrame follows
// the same decision even if the static flag changes in between.
void LevelLoaderController::Created()
{
    leaves = !StaysOpen;
    if (!leaves) return;
    if (auto* camera = GetObject().Get<Camera>()) camera->SetEnabled(false);
    MorvexSceneManager::Load(Scenes::Map);
}

void LevelLoaderController::FirstFrame()
{
    // Returning here also keeps the refresh routine and the cloud request from starting on an
    // object that is going away.
    if (leaves) return GetObject().Destroy();
    UpdateLevelButtons();
    // Comes after the list is read, because the downloaded selection is moved along by
    // levelOffset. The lower bound covers a current level of 0, which PlaySelectedLevel stores for
    // unnumbered levels.
    SelectOfflineLevel(std::max<int>(1, GameLinks::CurrentLevelNo));
    ReadCloud();
    StartRoutine(RefreshEverySecond());
}

// The remaining times of lives run down without any button being pressed, so the text has to be
// rebuilt regularly.
Routine LevelLoaderController::RefreshEverySecond()
{
    while (true) {
        ShowState();
        co_await Constants::OneSecond;
    }
}

// Reads the list from disk again and rebuilds everything that depends on it. Runs at the start and
// after each finished download of levels, a failed one included.
void LevelLoaderController::UpdateLevelButtons()
{
    levels = OnlineLevels::Read();
    levelOffset = int(std::ranges::count_if(levels, &OnlineLevels::JsonDescriptionData::IsUnnumbered));
    if (levels.empty()) Say("No Downloaded Levels!");
    // The new list may be shorter than the old one, so the old place could lie beyond its end.
    currentLevelNo = 1;
    // After a downloaded level was played, its place is selected again. The flag is cleared in the
    // same step, so a later reading of the list starts from the first entry.
    if (std::exchange<bool>(IsOnlineLevel, false)) OnLevelChange(GameLinks::CurrentLevelNo + levelOffset);
    ShowLevel();
}

void LevelLoaderController::DownloadNewLevels()
{
    if (isDownloading) return;
    Say("Downloading...");
    OnlineLevels::Download(WhenDownloaded(true));
}

// Makes the callback for a download and marks the screen as busy at once, so it must be called
// only when the request is really being sent. The three downloads share the one flag, so a second
// cannot start until the first has reported back.
OnlineLevels::Done LevelLoaderController::WhenDownloaded(bool rereadsLevels)
{
    isDownloading = true;
    return [self = Ref(this), rereadsLevels](const std::string& message) {
        // The answer may come after the screen is gone; then there is nothing left to update.
        if (!self) return;
        self->isDownloading = false;
        if (rereadsLevels) self->UpdateLevelButtons();
        // Comes after the list is read, so that the outcome replaces the message about an empty
        // list.
        self->Say(message);
    };
}

// Selects a place in the downloaded list and moves the packaged selection with it. With 3
// unnumbered levels, place 8 selects packaged level 5, and place 2 selects 1, the lowest allowed.
// Going past either end stays at that end.
void LevelLoaderController::OnLevelChange(int levelNo)
{
    if (levels.empty()) return;
    currentLevelNo = std::clamp(levelNo, 1, int(levels.size()));
    offlineLevel = std::max(1, currentLevelNo - levelOffset);
    ShowLevel();
}

// The opposite direction of OnLevelChange: packaged level 5 with 3 unnumbered ones selects place
// 8, or the last place if the list is shorter. An empty list leaves the place alone.
void LevelLoaderController::SelectOfflineLevel(int levelNo)
{
    offlineLevel = std::clamp(levelNo, 1, Constants::TotalLevel);
    if (!levels.empty()) currentLevelNo = std::clamp(offlineLevel + levelOffset, 1, int(levels.size()));
    ShowLevel();
}

void LevelLoaderController::OnOfflineLevelInputEnded(const std::string& typed)
{
    // Text that is not a number leaves the selection as it was.
    if (auto number = ReadInt(typed)) SelectOfflineLevel(*number);
}

void LevelLoaderController::TakeFakeLevelNo()
{
    if (!FakeLevelInput) return;
    // Without a readable number the earlier value stays, which is -1 unless something has set it.
    if (auto number = ReadInt(FakeLevelInput->text)) FakeLevelNo = *number;
}

void LevelLoaderController::PlaySelectedLevel()
{
    if (isLeaving || levels.empty()) return;
    const auto& level = levels[std::size_t(currentLevelNo - 1)];
    std::string path = OnlineLevels::PathOf(level);
    // Refused before any flag or link is changed, so the screen stays usable.
    if (path.empty()) return Say("This level's name leads out of the folder");
    IsOnlineLevel = true;
    IsOfflineLevel = false;
    IsMarketingLevel = level.IsMarketing();
    // With 3 unnumbered levels, place 8 is level 5, while places 1 to 3 all become 0. The path,
    // not the number, tells those apart.
    GameLinks::CurrentLevelNo = std::max(0, currentLevelNo - levelOffset);
    GameLinks::CurrentLevelPath = path;
    Play();
}

void LevelLoaderController::PlaySelectedOfflineLevel()
{
    if (isLeaving) return;
    IsOnlineLevel = IsMarketingLevel = false;
    IsOfflineLevel = true;
    GameLinks::CurrentLevelNo = offlineLevel;
    // Cleared so that the path of a downloaded level played earlier does not remain beside a
    // packaged number.
    GameLinks::CurrentLevelPath.clear();
    Play();
}

// The common end of both ways to play; the flags and GameLinks must be set before it. From here on
// isLeaving makes further presses on play or map do nothing.
void LevelLoaderController::Play()
{
    isLeaving = true;
    TakeFakeLevelNo();
    MorvexSceneManager::Load(Scenes::GamePlay);
}

void LevelLoaderController::OpenMapScene()
{
    // The exchange tests and sets in one step, so of several presses only the first loads a scene.
    if (!std::exchange(isLeaving, true)) MorvexSceneManager::Load(Scenes::Map);
}

// Records results for the first levels and goes to the map. Works once for each screen, as
// wonUntil is never reset.
void LevelLoaderController::WonUntil()
{
    if (std::exchange(wonUntil, true)) return;
    int count = WonUntilInput ? ParseInt(WonUntilInput->text) : 0;
    // Zero, a negative number or a missing input gives 50; more than TotalLevel is cut to it.
    count = count <= 0 ? 50 : std::min(count, Constants::TotalLevel);
    Transaction transaction;
    // Levels are saved from 0, so a count of 50 writes 0 to 49. One transaction holds them all and
    // is committed before the map is opened.
    for (int level = 0; level < count; ++level)
        LevelHelper::Instance().SaveOrUpdateLevel(level, 714, 2);
    transaction.Commit();
    OpenMapScene();
}

void LevelLoaderController::AddCoins()
{
    InventoryHelper::Instance().AddItemAmount(InventoryItemType::Coins, 100, Sync::Soon);
    ShowState();
}

void LevelLoaderController::AddResources()
{
    for (InventoryItemType booster : Boosters)
        InventoryHelper::Instance().AddItemAmount(booster, 10, Sync::Soon);
    ShowState();
}

// Coins and boosters are set to zero; stars and lives are not touched.
void LevelLoaderController::RemoveAllResources()
{
    InventoryHelper::Instance().SetItemAmount(InventoryItemType::Coins, 0, Sync::Soon);
    for (InventoryItemType booster : Boosters)
        InventoryHelper::Instance().SetItemAmount(booster, 0, Sync::Soon);
    ShowState();
}

void LevelLoaderController::AddStarsButtonClick()
{
    InventoryHelper::Instance().AddItemAmount(InventoryItemType::Stars, 1, Sync::Soon);
    ShowState();
}

void LevelLoaderController::UseLife()
{
    LifeStatusHelper::Instance().UseLife();
    ShowState();
}

void LevelLoaderController::FullLife()
{
    LifeStatusHelper::Instance().Refill();
    ShowState();
}

void LevelLoaderController::IncreaseUnlimitedLife()
{
    constexpr int Minutes = 10;
    auto& lives = LifeStatusHelper::Instance();
    // The time is in seconds and is added to what is left: 120 seconds become 720.
    lives.UpdateUnlimitedLifeFromBackend(lives.GetUnlimitedLifeTime() + Minutes * 60, Sync::Known);
    ShowState();
}

void LevelLoaderController::AddInboxLife()
{
    InboxDAO::Instance().AddEntry("Pemko Bear", "NoId", inboxLives, InboxDAO::DAILY_BONUS_LIVES_TYPE);
    Say("Add Inbox Life " + std::to_string(++inboxLives));
}

void LevelLoaderController::SetTapToSkipCount(int count)
{
    GameLinks::TapToSkipCount = count;
    ShowState();
}

void LevelLoaderController::ResetTapToSkipCount()
{
    SetTapToSkipCount(0);
}

void LevelLoaderController::HideTapToSkip()
{
    SetTapToSkipCount(100);
}

void LevelLoaderController::ReadCloud()
{
    MorvexNativeTools::Instance().ReadDataFromCloud(CloudService::CloudUserKey,
                                                    [self = Ref(this)](const std::string& record) {
                                                        if (!self) return;
                                                        // The description is kept in a member, so the
                                                        // refresh every second does not have to ask the
                                                        // cloud again.
                                                        self->cloudText = CloudService::Describe(record);
                                                        self->ShowState();
                                                    });
}

void LevelLoaderController::ClearCloud()
{
    CloudService::ClearCloudData();
    StartRoutine(ReadCloudAgain());
}

// Gives the clearing a second before the record is read back and shown.
Routine LevelLoaderController::ReadCloudAgain()
{
    co_await Constants::OneSecond;
    ReadCloud();
}

void LevelLoaderController::ChangeLanguage()
{
    static constexpr std::string_view Languages[] = {"en", "tr", "fr", "de", "it", "pt-BR", "es", "ru", "ja"};
    auto at = std::ranges::find(Languages, UserSettings::Instance().GetLanguage());
    // The remainder leads from the last language to the first: ja is at 8, and 9 % 9 is 0, en. A
    // language outside the list counts as en, so tr follows.
    std::size_t next = at == std::end(Languages) ? 1 : std::size_t(at - Languages + 1) % std::size(Languages);
    std::string code(Languages[next]);
    UserSettings::Instance().SetLanguage(code);
    // The setting and the loaded texts are separate, so both are given the new code.
    Texts::SetLanguage(code);
    Say("Lang: " + code);
}

void LevelLoaderController::SwitchTutorials()
{
    GameLinks::ForceShowTutorials = !GameLinks::ForceShowTutorials;
    ShowState();
}

void LevelLoaderController::DownloadAudioFiles()
{
    if (isDownloading) return;
    Say("Downloading Audio");
    OnlineLevels::DownloadAudioFiles(WhenDownloaded());
}

void LevelLoaderController::DownloadMarketingBackgroundImage()
{
    if (isDownloading) return;
    Say("Downloading...");
    OnlineLevels::DownloadMarketingBackgroundImage(WhenDownloaded());
}

void LevelLoaderController::TakeScreenShots()
{
    Object& taker = Object::Create("LevelScreenShotTaker");
    taker.Add<LevelScreenShotTaker>();
    // Without this the object would go with the current scene, while its work spans several.
    taker.KeepAcrossScenes();
}

// Ends the process on the spot without running destructors, unlike CrashMono, which sends a report
// and lets the game go on.
void LevelLoaderController::CrashNative()
{
    std::abort();
}

void LevelLoaderController::CrashMono()
{
    CrashReporter::ReportEvent("LevelLoaderTest");
}

void LevelLoaderController::Say(const std::string& message)
{
    if (MessageText) MessageText->text = message;
}

void LevelLoaderController::ShowLevel()
{
    if (!LevelText) return;
    // The index is valid because every change of currentLevelNo keeps it from 1 to the size of a
    // list that is not empty.
    std::string online = levels.empty() ? "" : levels[std::size_t(currentLevelNo - 1)].description;
    LevelText->text = "Packaged: " + std::to_string(offlineLevel) + "\nDownloaded: " + online;
}

// Builds both texts anew from the services and GameLinks, so actions call it after a change
// instead of waiting for the next second.
void LevelLoaderController::ShowState()
{
    if (!StateText || !IdentityText) return;
    auto& lives = LifeStatusHelper::Instance();
    auto& inventory = InventoryHelper::Instance();
    int unlimited = lives.GetUnlimitedLifeTime();
    LifeData life = lives.CurrentLifeData();
    // While unlimited time remains it takes the place of the number of lives and the wait for the
    // next.
    std::string text = unlimited > 0 ? "Lives: unlimited " + StringFormatUtils::FormatSeconds(unlimited, false)
                                     : "Lives: " + std::to_string(life.LivesCount) + " " +
                                           StringFormatUtils::FormatSeconds(life.TimeLeft, false);
    text += "\nCoins: " + std::to_string(inventory.CachedCoin()) + "\nBoosters:";
    for (InventoryItemType booster : Boosters)
        text += " " + std::to_string(inventory.GetItemAmount(booster));
    StateText->text = text + "\nTutorials: " + (GameLinks::ForceShowTutorials ? "On" : "Off");

    auto& user = UserIdHelper::Instance();
    IdentityText->text = "TapToSkip Count:" + std::to_string(GameLinks::TapToSkipCount) +
                         "\nSync Id:" + std::to_string(user.UserId()) + "\nAuto Login Id:" + user.DeviceId() +
                         "\nFB Id: " + user.FacebookId() + "\nCloud: " + cloudText + "\n";
}

}  // namespace game
