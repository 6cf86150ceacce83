#include "game/backend/batches/BatchParts.h"
#include "game/backend/status/GetInfoCommand.h"
#include "game/core/outward/EventTimes.h"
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

/// Points at the first one.
struct DailyBonusTutorialAnimation : MapAnimation {
    RoutineFor<bool> Process(bool, bool) override
    {
        bool isAvailable = DailyBonusHelper::Instance().IsDailyBonusAvailable();
        if (!MapTutorials::ShouldDisplayDailyBonusTutorial(isAvailable)) co_return false;
        MapTutorials::Complete(MapTutorials::KeyDailyBonusTutorial);
        Ref<DailyBonusDisplay> icon = MapManager::Instance().NewMapContent->Icons->Find<DailyBonusDisplay>();
        icon->Prepare();
        co_return co_await PointAtIcon({.Icon = icon, .CanBeDismissed = true});
    }
};

}  // namespace

void RegisterDailyBonus()
{
    static DailyBonusTutorialAnimation tutorial;
    PlayerListeners.Add(DailyBonusHelper::Instance());
    GetInfoCommand::Received.Listen([](const wire::GetInfoResponseMessage& info) {
        DailyBonusHelper::Instance().InformDailyBonusAvailability(info.dailybonus() == 1);
    });
    BatchParts::Set(BatchPlace::DailyBonus, [](Batch& batch, Occasion) {
        if (DailyBonusHelper::Instance().IsDailyBonusWaitingForClaim()) batch.Add(DailyClaimCommand());
    });
    EventTimes::asked.Listen(
        [](EventTimes& times) { times.dailyBonusAvailable = DailyBonusHelper::Instance().IsDailyBonusAvailable(); });
    MapIcons::Add({.Icon = &DailyBonusDisplay::Prefab, .Side = MapSide::Right, .Order = 50});
    MapSteps::Set(MapStep::DailyBonusTutorial, tutorial);
}

}  // namespace game
