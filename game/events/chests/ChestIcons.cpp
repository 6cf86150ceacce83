/*
 * Shows the star chest and the level chest on the map and opens the fitting dialog on a tap. Both
 * read their state from ChestHelper and refresh when its Opened signal comes. Won stars are in the
 * inventory before they have flown to the icon, so the star chest subtracts those still to come:
 * first they are in ChestHelper's StarCollectCount, and TakeStarsToCome moves them to `flying`.
 * IncreaseStarCount then lets them in one by one. The level chest holds back a chest just reached
 * until it is told to animate.
 */
#include "game/events/chests/ChestIcons.h"

#include <algorithm>

#include "engine/files/Texts.h"
#include "game/board/level/LevelBuilder.h"
#include "game/core/player/LevelHelper.h"
#include "game/events/chests/ChestInfoDialog.h"
#include "game/events/chests/opening/ZiboChestDialog.h"
#include "game/events/league/ChampionsLeagueHelper.h"
#include "game/shell/audio/AudioManager.h"
#include "game/shell/dialogs/DialogManager.h"

namespace game {

namespace {

constexpr float BarMinSize = 0.44f, BarMaxSize = 1.6f, BarLeft = -0.8f;

/// It follows what becomes of the chest, whoever opens it.
template <class Icon>
void FollowChests(Icon& icon)
{
    ChestHelper::Instance().Opened.Listen(
        icon, [icon = Ref<Icon>(icon)](ChestKind, const Rewards&) { icon->UpdateDisplay(); });
}

}  // namespace

const Template StarChestDisplay::Prefab("StarChestIcon", [](Object& object) {
    auto& icon = object.Add<StarChestDisplay>();
    // Looks has to be set first, because the label is built inside its CollectContainer.
    icon.Looks = MapChestDisplay::AddTo(object, ChestKind::Star, Call(icon, &MapDisplay::Click));
    Screen label(*icon.Looks->CollectContainer, Layer::Map, 60);
    icon.StarBar = label.At(0, 0).Picture("ui/bar_fill_gold", {BarMinSize, 0.42f});
    icon.CollectedStarCount = label.At(0.25f, 0.01f).Value("", "panel", {1.2f, 0.45f});
    label.At(-0.88f, 0.03f).Picture("ui/icon_star", {0.68f, 0.68f});
});

void StarChestDisplay::Created()
{
    StarChestIcon::Created();
    FollowChests(*this);
}

int StarChestDisplay::TakeStarsToCome()
{
    // The stars change hands in one step: the helper's count drops to 0 as `flying` takes it, so
    // ShowStars, which subtracts both, counts none of them twice.
    flying = std::exchange(ChestHelper::Instance().StarCollectCount, 0);
    return flying;
}

void StarChestDisplay::UpdateDisplay()
{
    GetObject().SetActive(IsAvailable());
    bool isWaitingForStars = flying > 0 || ChestHelper::Instance().StarCollectCount > 0;
    // The inventory may already hold enough stars, but the chest stays closed until the last one
    // has landed.
    bool isReady = ChestHelper::Instance().UserHasStarChest() && !isWaitingForStars;
    Looks->ChangeState(isReady ? MapChestState::Open : MapChestState::Collect);
    ShowStars();
}

void StarChestDisplay::ShowStars()
{
    int counted = StarCount() - flying - ChestHelper::Instance().StarCollectCount;
    // Below zero happens when the chest is opened while stars are still flying: 2 left in the
    // inventory minus 3 in the air would be -1. The upper bound keeps the bar inside its frame
    // when there are more stars than the chest takes.
    int shown = std::clamp(counted, 0, StarsToOpen());
    CollectedStarCount->text = std::to_string(shown) + "/" + std::to_string(StarsToOpen());
    float size = BarMinSize + (BarMaxSize - BarMinSize) * float(shown) / float(StarsToOpen());
    StarBar->size.x = size;
    // The picture is placed by its centre, so it moves by half its width to keep the left end at
    // -0.8. Half full it is 0.44 + 1.16 / 2 = 1.02 wide and sits at -0.29; full it is 1.6 wide and
    // sits at 0.
    StarBar->GetObject().SetLocalPosition({BarLeft + size / 2, 0});
}

void StarChestDisplay::IncreaseStarCount(bool isLast)
{
    // The last star clears the count even if some landings weren't reported, so that no star stays
    // hidden from the number shown.
    flying = isLast ? 0 : std::max(flying - 1, 0);
    ShowStars();
    Looks->PlayHit();
    if (!isLast || !ChestHelper::Instance().UserHasStarChest()) return;
    Looks->ChangeState(MapChestState::Open);
    Looks->OpenParticle->Play();
}

Vec3 StarChestDisplay::StarPlace() const
{
    return GetObject().WorldPoint({0, 0.3f});
}

void StarChestDisplay::Open()
{
    DialogManager& dialogs = DialogManager::Instance();
    // Goes by the inventory alone, so a tap can open the chest while its last stars are still in
    // the air.
    if (ChestHelper::Instance().UserHasStarChest()) {
        dialogs.ShowDialog(StarChestDialog::Prefab);
        return;
    }
    dialogs.ShowDialog<ChestInfoDialog>(ChestInfoDialog::StarChestPrefab)->SetStarChestTargetCount(StarsToOpen());
    UpdateDisplay();
}

const Template ZiboChestDisplay::Prefab("LevelChestIcon", [](Object& object) {
    auto& icon = object.Add<ZiboChestDisplay>();
    icon.Looks = MapChestDisplay::AddTo(object, ChestKind::Level, Call(icon, &MapDisplay::Click));
    Screen label(*icon.Looks->CollectContainer, Layer::Map, 60);
    icon.Level = label.At(0, 0.01f).Value("", "panel", {1.7f, 0.45f});
});

void ZiboChestDisplay::Created()
{
    MapDisplay::Created();
    FollowChests(*this);
}

// True when the last level played moved the player on, and exactly onto the chest's level: with
// the chest at 10, after winning 9 but not after winning 10.
bool ZiboChestDisplay::WasJustReached() const
{
    return LevelBuilder::LastLevel.MovedToNextLevel &&
           LevelHelper::Instance().GetHighestLevelUserWon() + 1 == ChestHelper::Instance().GetNextZiboChestLevel();
}

void ZiboChestDisplay::UpdateDisplayWithGlowAnimation(bool animate)
{
    GetObject().SetActive(!ChampionsLeagueHelper::Instance().ShouldShowRank());  // which stands in its place
    ChestHelper& chests = ChestHelper::Instance();
    Level->text = Texts::Get("ZiboChestLevel", {std::to_string(chests.GetNextZiboChestLevel())});
    if (!chests.UserHasZiboChest()) return Looks->ChangeState(MapChestState::Collect);
    // An open chest isn't celebrated again. One that was just reached keeps its closed look until
    // the call with `animate`.
    if (Looks->State() == MapChestState::Open || (WasJustReached() && !animate)) return;
    Looks->ChangeState(MapChestState::Open);
    // From here on the chest is open. If it was reached earlier, it opens without particles and
    // sound.
    if (!WasJustReached()) return;
    Looks->OpenParticle->Play();
    AudioManager::Play(AudioTag::UiEpisodeUnlockLand, PlayMode::Frame);
}

void ZiboChestDisplay::Open()
{
    DialogManager& dialogs = DialogManager::Instance();
    ChestHelper& chests = ChestHelper::Instance();
    if (chests.UserHasZiboChest())
        dialogs.ShowDialog(ZiboChestDialog::Prefab);
    else
        dialogs.ShowDialog<ChestInfoDialog>(ChestInfoDialog::ZiboChestPrefab)
            ->SetZiboChestLevel(chests.GetNextZiboChestLevel());
}

}  // namespace game
