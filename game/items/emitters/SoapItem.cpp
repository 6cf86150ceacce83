/*
 * Makes soap that turns a single hit into bubbles on the free cells around it and on its own.
 * TryExplode takes the hit and pays the score, but answers false and leaves the rest to FoamOver.
 * One frame later that routine reserves the cells, launches the bubbles and raises the bubble goal
 * to match, and only then counts the soap off and explodes it.
 */
#include "game/board/controllers/BubbleController.h"
#include "game/board/falls/FallManager.h"
#include "game/board/level/ScoreManager.h"
#include "game/items/Kinds.h"
#include "game/items/base/ItemParts.h"
#include "game/items/emitters/BubbleAnimation.h"
#include "game/playscreen/effects/EffectParts.h"
#include "game/playscreen/effects/ParticlePool.h"
#include "game/shell/pools/ObjectPool.h"

namespace game {

namespace {

constexpr int Worth = 500, FlyingOrder = 1620;
constexpr float BubblesLand = 0.55f;
constexpr Color Pink = Color::Rgb(0xFF9AD6), Foam = Color::Rgb(0xE8FBFF);

/// One hit, and it foams over: a bubble for each free cell around it and its own. All of them have to be popped, too.
class SoapItem : public SpriteBasedItem {
public:
    void AfterPoolInit() override
    {
        SpriteBasedItem::AfterPoolInit();
        // A soap out of the pool would otherwise still count as hit and ignore each new one.
        isHit = false;
    }
    bool TryExplode(bool forceSameFrame) override;
    void PlayOnExplodeStartedAnimation() override;

private:
    Routine FoamOver();
    std::vector<Cell*> FreeCellsAround() const;

    bool isHit = false;
};

const Template SoapTemplate("Soap", [](Object& object) {
    auto& soap = object.Add<SoapItem>();
    AddShape(soap, "items/soap");
    AddShadow(soap);
});
const Template BubbleTemplate("SoapBubble", [](Object& object) {
    object.Add<SoapBubbleAnimation>();
    object.Add<SpriteRenderer>(Sprites::Get("items/bubble"), Layer::Mechanics, FlyingOrder);
});
const Template Burst = Effect("SoapBurst", {Flash(2, 0.25f, White), Wave(2.2f, 0.35f, Foam), Smoke(10, Foam, 0.7f),
                                            Chips(8, {White, Pink, Foam}, {"effects/bubble"}), Sparkles(6, {White})});

bool SoapItem::TryExplode(bool forceSameFrame)
{
    // isHit is tested first, so further hits during the frame of waiting neither reach the base
    // class nor pay again.
    if (isHit || !SpriteBasedItem::TryExplode(forceSameFrame)) return false;
    isHit = true;
    // By itself: it still stands there when whoever hit it adds up what has gone.
    ScoreManager::RaiseScore(Worth, GetObject().Position());
    StartRoutine(FoamOver());
    return false;
}

std::vector<Cell*> SoapItem::FreeCellsAround() const
{
    std::vector<Cell*> cells;
    Cell* own = CurrentCell();
    // Nine candidates at most. In the corner of a square board with all neighbours free, three of
    // them and the soap's own cell are left, so four bubbles fly.
    for (Direction way : {Direction::Up, Direction::RightUp, Direction::Right, Direction::RightDown, Direction::Down,
                          Direction::LeftDown, Direction::Left, Direction::LeftUp})
        cells.push_back(own->CurrentGrid->GetCellWithDirection(own, way));
    cells.push_back(own);
    BubbleController::KeepAvailableCells(cells);
    return cells;
}

Routine SoapItem::FoamOver()
{
    Hold busy = FallManager::StatAnimation();
    co_await NextFrame{};
    Level& level = *CurrentLevel;
    const std::vector<Cell*> cells = FreeCellsAround();
    for (Cell* cell : cells) {
        cell->AddBubble(true);
        // Goes up once for each reserved cell, so four cells add four to the goal.
        level.IncreaseGoal(ItemType::Bubble);
        ObjectPool::Spawn<SoapBubbleAnimation>(*Kind->Resources.Animators[0])
            .Fly(*level.Attempt, GetObject().Position(), *cell);
    }
    // One sound for all the bubbles, near the end of their flights of 0.4 to 0.6 seconds. It hangs
    // on the attempt and not on the soap, which starts to explode before the sound is due.
    if (!cells.empty())
        Tween::After(BubblesLand, [&foam = Kind->Resources.AudioClips[0]] { foam.Play(); }, level.Attempt.Get());
    // TryExplode answered false, so the soap takes itself out of the counts here.
    CountOff();
    level.DecreaseGoal(ItemType::Soap, false);
    StartExplode();
}

void SoapItem::PlayOnExplodeStartedAnimation()
{
    ParticlePool::PlayParticle(*Kind->Resources.Particles[0], GetObject().Position());
    Kind->Resources.AudioClips[1].Play();
}

}  // namespace

const ItemKind kinds::Soap{
    .Type = ItemType::Soap,
    .GoalPicture = "goals/soap",
    .Traits = {.Score = 0, .HurtByMatches = Matches::AnyColor, .CastsShadow = true},
    .Resources = {.Prefab = &SoapTemplate,
                  .Particles = {&Burst},
                  .Animators = {&BubbleTemplate},
                  .AudioClips = {{AudioTag::ItemBubblePlace}, {AudioTag::ItemSoap1}},
                  .RecycledAtStart = {&BubbleTemplate}},
};

}  // namespace game
