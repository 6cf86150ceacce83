/*
 * Hooks the daily bonus into the map, the backend batches and the reminders. The server's info
 * message tells `DailyBonusHelper` whether a bonus is available; its `Changed` signal makes the
 * map icon show or hide itself, and a click on the icon opens the dialog. A claim still waiting
 * travels with the next batch that is put together. The tutorial is a map step that points at the
 * same icon.
 */
#include <cmath>

#include "engine/core/Clock.h"
#include "game/backend/batches/BatchParts.h"
#include "game/backend/status/GetInfoCommand.h"
#include "game/core/outward/Reminders.h"
#include "game/events/RegisterEvents.h"
#include "game/events/dailybonus/DailyBonusDialog.h"
#include "game/events/dailybonus/DailyClaimCommand.h"
#include "game/map/MapManager.h"
#include "game/map/icons/MapDisplayController.h"
#include "game/map/page/NewMapPage.h"
#include "game/map/steps/MapSteps.h"
#include "game/playscreen/tutorials/MapTutorials.h"
#include "game/shell/dialogs/DialogLibrary.h"
#include "game/shell/dialogs/DialogManager.h"

namespace game {

namespace {

/// On the map while there is one to take.
struct DailyBonusDisplay : MapDisplay {
    static const Template Prefab;
    void Prepare() override { GetObject().SetActive(DailyBonusHelper::Instance().IsDailyBonusAvailable()); }
    void Open() override { DialogManager::Instance().ShowDialog(DailyBonusDialog::Prefab); }
};

const Template DailyBonusDisplay::Prefab("DailyBonusIcon", [](Object& object) {
    auto& icon = object.Add<DailyBonusDisplay>();
    Screen(object, Layer::Map).At(0, 0).PictureButton("events/icon_daily_bonus", Call(icon, &MapDisplay::Click));
    DailyBonusHelper::Instance().Changed.Listen(icon, &MapDisplay::Prepare);
    object.SetActive(false);
});

/// Today at five to seven in the evening if there is one to take, else tomorrow.
int SecondsUntilReminder()
{
    // 18:55 as seconds into the local day: 68100.
    constexpr int Day = 86400, Evening = (18 * 60 + 55) * 60;
    const int second = int(std::fmod(Clock::Utc() + Clock::UtcOffset(), Day));
    // The current time is cut to the whole minute, so the result is a multiple of 60: at 18:54:30
    // `second` is 68070, cut to 68040, which leaves 60. During the minute 18:55 `left` is 0 and
    // the reminder moves to tomorrow.
    const int left = Evening - second / 60 * 60;
    return left > 0 && DailyBonusHelper::Instance().IsDailyBonusAvailable() ? left : left + Day;
}

/// Points at the first one.
struct DailyBonusTutorialAnimation : MapAnimation {
    RoutineFor<bool> Process(bool, bool) override
    {
        bool isAvailable = DailyBonusHelper::Instance().IsDailyBonusAvailable();
        if (!MapTutorials::ShouldDisplayDailyBonusTutorial(isAvailable)) co_return false;
        // Recorded before the wait below, so it is already noted if the routine ends while the
        // icon is pointed at.
        MapTutorials::Complete(MapTutorials::KeyDailyBonusTutorial);
        Ref<DailyBonusDisplay> icon = MapManager::Instance().NewMapContent->Icons->Find<DailyBonusDisplay>();
        // The template starts the icon inactive, so its visibility is brought up to date before
        // anything points at it.
        icon->Prepare();
        co_return co_await PointAtIcon({.Icon = icon, .CanBeDismissed = true});
    }
};

}  // namespace

void RegisterDailyBonus()
{
    // Static because the map steps go on using it after this function has returned.
    static DailyBonusTutorialAnimation tutorial;
    PlayerListeners.Add(DailyBonusHelper::Instance());
    GetInfoCommand::Received.Listen([](const wire::GetInfoResponseMessage& info) {
        DailyBonusHelper::Instance().InformDailyBonusAvailability(info.dailybonus() == 1);
    });
    BatchParts::Set(BatchPlace::DailyBonus, [](Batch& batch, Occasion) {
        if (DailyBonusHelper::Instance().IsDailyBonusWaitingForClaim()) batch.Add(DailyClaimCommand());
    });
    Reminders::asked.Listen([](Reminders& reminders) {
        reminders.notices.push_back({13, SecondsUntilReminder(), "NotifDailyBonus", "Daily Bonus"});
    });
    MapIcons::Add({.Icon = &DailyBonusDisplay::Prefab, .Side = MapSide::Right, .Order = 50});
    MapSteps::Set(MapStep::DailyBonusTutorial, tutorial);
}

}  // namespace game
