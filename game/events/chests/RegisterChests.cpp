/*
 * Connects the chests with the rest of the game. RegisterChests does the wiring once; the other
 * functions and structs here are callbacks that run later, when the map, the reminders or the
 * server connection ask for them, and they read the current state from ChestHelper each time. The
 * level chest's level reaches the server in two ways: inside a batch, and as a SyncChestCommand
 * right after a chest was opened.
 */
#include "game/events/chests/RegisterChests.h"

#include "game/backend/batches/BatchParts.h"
#include "game/backend/calls/BackendCaller.h"
#include "game/board/level/LevelLinks.h"
#include "game/core/outward/Reminders.h"
#include "game/core/player/InventoryHelper.h"
#include "game/core/player/LifeHackHelper.h"
#include "game/core/stores/SimpleDbPropertyDao.h"
#include "game/events/chests/ChestIcons.h"
#include "game/events/chests/ChestInfoDialog.h"
#include "game/events/chests/SyncChestCommand.h"
#include "game/events/chests/opening/ZiboChestDialog.h"
#include "game/map/MapLinks.h"
#include "game/map/MapListener.h"
#include "game/map/MapManager.h"
#include "game/map/icons/MapDisplayController.h"
#include "game/map/page/NewMapPage.h"
#include "game/map/steps/MapSteps.h"
#include "game/playscreen/tutorials/MapTutorials.h"
#include "game/publisher/analytics/EventSender.h"
#include "game/shell/dialogs/DialogLibrary.h"

namespace game {

namespace {

template <class Icon>
Icon* OnMap()
{
    // Finds an icon by its type among those on the current map; null when there is none.
    return MapManager::Instance().NewMapContent->Icons->Find<Icon>();
}

/// The first full star chests are pointed at.
struct StarChestInitialOpenAnimation : MapAnimation {
    RoutineFor<bool> Process(bool, bool) override
    {
        // Gives false at once when the tutorial isn't due. Otherwise it lasts as long as the
        // pointing does and passes on its result.
        ChestHelper& chests = ChestHelper::Instance();
        if (!MapTutorials::ShouldDisplayStarChestOpenTutorial(chests.StarChestAvailable(), chests.UserHasStarChest()))
            co_return false;
        co_return co_await PointAtIcon({.Icon = OnMap<StarChestDisplay>()});
    }
};

/// A level chest that was just reached shows itself; the first one is pointed at.
struct ZiboChestAnimation : MapAnimation {
    RoutineFor<bool> Process(bool, bool) override
    {
        Ref<ZiboChestDisplay> icon = OnMap<ZiboChestDisplay>();
        if (!icon) co_return false;
        // Comes before the tutorial check, so that the glow is updated for later chests too and
        // not just for the one that is pointed at.
        icon->UpdateDisplayWithGlowAnimation(true);
        if (!MapTutorials::ShouldDisplayZiboChestOpenTutorial(ChestHelper::Instance().UserHasZiboChest()))
            co_return false;
        co_return co_await PointAtIcon({.Icon = icon});
    }
};

/// What older versions have left.
struct RemoveUnusedEntries : IMapListener {
    void MapEntered() override
    {
        // Runs each time the map is entered. Once the keys are gone, the check leaves nothing to
        // delete.
        for (const char* key : {"StarChest_Available_Time", "StarChest_Old_Available_Time", "StarChest_Marked"})
            if (auto& stored = SimpleDbPropertyDao::Instance(); stored.KeyExists(key)) stored.DeleteByKey(key);
    }
};

void TellAnalytics()
{
    ChestHelper::Instance().Opened.Listen([](ChestKind kind, const Rewards& content) {
        if (kind == ChestKind::Level)
            EventSender::SendZiboChestEvent(AmountsOf(content));
        else
            EventSender::SendStarChestEvent(AmountsOf(content));
    });
}

void AddLevel(Batch& batch, Occasion)
{
    // Whatever the occasion, the command joins the batch only while the level is still unsynced.
    if (!ChestHelper::Instance().IsZiboChestSynced()) batch.Add(SyncChestCommand());
}

void WriteLevel(wire::SyncFullMessage& message)
{
    // Unlike AddLevel, this writes the level whether or not it is synced. TakeLevel later compares
    // it with the level at that time.
    message.mutable_chests()->set_zibochest(ChestHelper::Instance().GetCurrentZiboChestLevel());
}

/// Unless the player has opened one meanwhile.
void TakeLevel(const wire::SyncFullMessage& told, const wire::SyncFullResponseMessage& answer)
{
    ChestHelper& chests = ChestHelper::Instance();
    // The answer belongs to the level that was told. If 3 was told and the player is at 4 when the
    // answer comes, it is dropped, as it would set the chest back. If no level was told, there is
    // nothing to compare and the answer is taken.
    bool isSame = !told.has_chests() || told.chests().zibochest() == chests.GetCurrentZiboChestLevel();
    if (answer.has_chests() && isSame) chests.SyncChestsFromBackend(answer.chests().zibochest());
}

void TellServer()
{
    BatchParts::Set(BatchPlace::LevelChest, AddLevel, WriteLevel, TakeLevel);
    ChestHelper::Instance().Opened.Listen([](ChestKind kind, const Rewards&) {
        // Star chests aren't reported here. When the hack check holds the command back, AddLevel
        // can still send the level with a batch while it is unsynced.
        if (kind == ChestKind::Level && !LifeHackHelper::WaitHackCheck()) AskServer(SyncChestCommand());
    });
}

}  // namespace

void RegisterChests()
{
    ChestHelper& chests = ChestHelper::Instance();
    LevelListeners.Add(chests);
    PlayerListeners.Add(chests);
    // Functions rather than values, so that the map gets the numbers as they are when it asks.
    MapLinks::StarCollectCount = [] { return ChestHelper::Instance().StarCollectCount; };
    MapLinks::HasLevelChest = [] { return ChestHelper::Instance().UserHasZiboChest(); };
    Reminders::asked.Listen([](Reminders& reminders) {
        reminders.levelChestReady = ChestHelper::Instance().UserHasZiboChest() && !LevelLinks::IsInChampionsLeague();
        // Measured by the stars the player owns; exactly the needed number is enough.
        reminders.starChestReady =
            InventoryHelper::Instance().GetItemAmount(InventoryItemType::Stars) >= ChestHelper::StarChestCollectCount;
    });
    TellServer();
    TellAnalytics();

    MapIcons::Add({.Icon = &StarChestDisplay::Prefab, .Side = MapSide::Left, .IsBesideLevelButton = true});
    MapIcons::Add({.Icon = &ZiboChestDisplay::Prefab, .Side = MapSide::Right, .IsBesideLevelButton = true});
    // Static, because the map uses these objects long after this function has returned.
    static StarChestInitialOpenAnimation starChest;
    static ZiboChestAnimation levelChest;
    static RemoveUnusedEntries unused;
    MapSteps::Set(MapStep::StarChestInitialOpen, starChest);
    MapSteps::Set(MapStep::ZiboChest, levelChest);
    MapListeners::All.Add(unused);
}

}  // namespace game
