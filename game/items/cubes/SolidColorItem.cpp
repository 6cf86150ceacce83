/*
 * Runs a colour cube: its colour, the hint for the special item its group would make, its flight
 * into that item and its rank as a target of fireworks. Cubes are pooled, so SetupItem,
 * AfterPoolInit and OnBeforeRemove between them must clear what an earlier use left behind. The
 * hint is kept twice, as isHinted for the rank and as shownSpecial for the picture, and the two
 * may differ.
 */
#include "game/items/cubes/SolidColorItem.h"

#include <array>
#include <string>

#include "game/board/controllers/FireworksController.h"
#include "game/core/logging/LogManager.h"
#include "game/levelfile/tiles/TiledToItemType.h"
#include "game/playscreen/effects/ParticlePool.h"
#include "game/playscreen/effects/players/ParticlePlayer.h"

namespace game {

namespace {

constexpr int FlyingOrder = 1600;
/// The middle of the cube's front, as seen from its cell's middle.
constexpr Vec3 CenterOffset{0, -0.124f, 0};

enum Picture { Plain, RocketHint, BombHint, DiscoHint, PictureCount };

const SpriteRef& CubeSprite(MatchType color, Picture picture)
{
    // Built once, on the first call, with names such as "items/cube_" plus the colour plus
    // "_rocket". The colour is used as an index as it is, so callers must pass a real one.
    static const auto sprites = [] {
        std::array<std::array<SpriteRef, PictureCount>, MatchColorCount> all;
        static constexpr const char* Hints[] = {"", "_rocket", "_bomb", "_disco"};
        for (int color = 0; color < MatchColorCount; ++color) {
            const std::string cube = "items/cube_" + std::string(NameOf(MatchType(color)));
            for (int hint = 0; hint < PictureCount; ++hint)
                all[color][hint] = Sprites::Get(cube + Hints[hint]);
        }
        return all;
    }();
    return sprites[int(color)][picture];
}

}  // namespace

void SolidColorItem::Setup(const ItemDescription& description)
{
    SetupItem(description.ItemType);
}

void SolidColorItem::SetupItem(ItemType type)
{
    StopOtherAnimations();
    if (GlowSpriteRenderer) GlowSpriteRenderer->SetEnabled(false);
    // Cleared before the check, so a type that is no cube leaves the item without a colour.
    matchType = MatchType::None;
    itemType = type;
    if (!IsCube(type)) {
        LogManager::Error(LogTags::SolidColorItem, "Cannot Initialize normal item with type: {0}", NameOf(type));
        return;
    }
    matchType = TiledToItemType::AsMatchType(type);
    isHinted = false;
    ShowPlainPicture();
}

void SolidColorItem::OnItemCreated(Level& level)
{
    SpriteBasedItem::OnItemCreated(level);
    level.MatchTypes.insert(matchType);
}

void SolidColorItem::Paint(MatchType color)
{
    if (color == MatchType::None) return;
    // Counted off under the old type and on again under the new one; both calls must stay around
    // the change.
    CountOff();
    // Relies on the cube types following SolidColor1 in the same order as the colours of
    // MatchType.
    itemType = ItemType(int(ItemType::SolidColor1) + int(color));
    matchType = color;
    CountOn();
    ShowPlainPicture();
}

void SolidColorItem::ShowPlainPicture()
{
    // Forgets the picture but not isHinted, so the next UpdateSprites with the same special item
    // draws the hint again.
    shownSpecial = ItemType::None;
    if (CurrentSpriteRenderer && matchType != MatchType::None)
        CurrentSpriteRenderer->sprite = CubeSprite(matchType, Plain);
}

void SolidColorItem::UpdateSprites(ItemType special)
{
    Picture picture = special == ItemType::Rocket      ? RocketHint
                      : special == ItemType::Bomb      ? BombHint
                      : special == ItemType::DiscoBall ? DiscoHint
                                                       : Plain;
    // Set before the early return: after ShowPlainPicture a call with None has no picture to
    // change but must still clear the hint.
    isHinted = picture != Plain;
    if (shownSpecial == special) return;
    shownSpecial = special;
    if (CurrentSpriteRenderer) CurrentSpriteRenderer->sprite = CubeSprite(matchType, picture);
}

Tween SolidColorItem::MoveToSpecialItem(Cell& target)
{
    StopOtherAnimations();
    CountOff();
    // Lifts the cube above its own glow: an order of 40 becomes 1640, with the glow at 1600.
    if (CurrentSpriteRenderer) CurrentSpriteRenderer->order += FlyingOrder;
    if (GlowSpriteRenderer) {
        GlowSpriteRenderer->SetEnabled(true);
        GlowSpriteRenderer->order = FlyingOrder;
    }
    return moveToSpecialItem.MoveTo(*this, target);
}

void SolidColorItem::OnBeforeRemove()
{
    Item::OnBeforeRemove();
    moveToSpecialItem.ResetMe();
}

void SolidColorItem::AfterPoolInit()
{
    Item::AfterPoolInit();
    wasInBubbleWhenFireworksTargeted = false;
    // Animations move, turn and scale the shape, so it is put straight before the cube is used
    // again.
    if (RelativeContainer) {
        RelativeContainer->SetLocalPosition({});
        RelativeContainer->SetLocalRotation(0);
        RelativeContainer->SetLocalScale(1);
    }
    GetObject().SetLocalScale(1);
}

void SolidColorItem::OnFallUpdated()
{
    // A rocket aimed at the bubble was not meant for the cube. Once the cube falls, the count is
    // dropped and it can be targeted anew.
    if (std::exchange(wasInBubbleWhenFireworksTargeted, false)) IncomingFireworksRocketCount = 0;
}

// Gives 0 in a bubble, 2 under a toy and 4 elsewhere, with 1 more for a hinted cube. A cube with
// enough rockets on the way gives -1, and so does a newly filled one, unless the bubble or the toy
// has decided before.
int SolidColorItem::GetFireworksPriority() const
{
    if (IncomingFireworksRocketCount >= GetLayerCount()) return -1;
    Cell* cell = CurrentCell();
    if (cell && cell->HasBubble) return isHinted;
    if (cell && FireworksController::IsUnderToy(*cell)) return 2 + isHinted;
    return FilledNewly ? -1 : 4 + isHinted;
}

Item* SolidColorItem::GetFireworksTarget()
{
    wasInBubbleWhenFireworksTargeted = CurrentCell() && CurrentCell()->HasBubble;
    return wasInBubbleWhenFireworksTargeted ? nullptr : this;
}

// The player is started by hand at the end, after colour, smoke and count are set. An anvil gets
// no smoke and a count of 2.
void SolidColorItem::PlayOnExplodeStartedAnimation()
{
    ParticlePlayer* player =
        ParticlePool::PlayParticle(ParticlePool::SolidColorExplosion, GetObject().Position() + CenterOffset, false);
    auto* burst = dynamic_cast<SolidColorParticlePlayer*>(player);
    if (!burst) return;
    bool byAnvil = ToBeExplodedBy == ExplodeReason::Anvil;
    burst->SetColor(itemType);
    burst->EnableSmokeParticle(!byAnvil);
    if (byAnvil) burst->SetParticleCount(2);
    burst->Play();
}

}  // namespace game
