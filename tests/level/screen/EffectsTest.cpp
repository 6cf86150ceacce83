/*
 * Checks the particle effects and how new pieces look while they fall. The fixture switches
 * effects on and creates the pool that PlayParticle takes its players from; how many are left in
 * the pool tells how many are at work. The tests follow a player from the pool and back, tie it to
 * an item that leaves, and make sure that a blast ends the same with effects as without. The last
 * two watch a fall frame by frame, since nothing of it is left to see at rest.
 */
#include "game/playscreen/effects/players/ParticlePlayer.h"
#include "game/shell/pools/ObjectPool.h"
#include "tests/level/Board.h"

using namespace game;

namespace {

struct EffectsTest : tests::Board {
    EffectsTest()
    {
        ParticlePool::ShowsEffects = true;
        Object::Create("Effects").Add<ParticlePool>();
    }

    static SolidColorParticlePlayer& CubeBurst()
    {
        return dynamic_cast<SolidColorParticlePlayer&>(
            *ParticlePool::PlayParticle(ParticlePool::SolidColorExplosion, Vec3()));
    }
};

TEST_F(EffectsTest, GoBackToTheirPoolWhichGrowsToTheMostInUse)
{
    ASSERT_EQ(ObjectPool::CountPooled(ParticlePool::SolidColorExplosion), 50);
    // One more than the 50 in stock: the last call finds the pool empty and gets a new player,
    // which joins the others there afterwards.
    for (int i = 0; i < 51; ++i)
        CubeBurst();
    EXPECT_EQ(ObjectPool::CountPooled(ParticlePool::SolidColorExplosion), 0);
    Seconds(1.5);
    EXPECT_EQ(ObjectPool::CountPooled(ParticlePool::SolidColorExplosion), 51);
}

TEST_F(EffectsTest, ALargerBurstIsForOneTimeOnly)
{
    SolidColorParticlePlayer& burst = CubeBurst();
    int usual = burst.BigPieces->bursts[0].count;
    burst.SetParticleCount(2);
    // The factor applies to the usual count and not to the present one, so a second call still
    // gives twice and not four times as many.
    burst.SetParticleCount(2);
    EXPECT_EQ(burst.BigPieces->bursts[0].count, 2 * usual);
    burst.HardStop();
    // The player is used again, so the usual count must be back before its next burst.
    EXPECT_EQ(burst.BigPieces->bursts[0].count, usual);
}

TEST_F(EffectsTest, EndWithTheirItemUnlessTheyWereTakenElsewhere)
{
    Play("1 2");
    LifeRef<ParticlePlayer> ends = ParticlePool::PlayParticle(ParticlePool::ComboHintParticle, *At(0, 0).CurrentItem());
    LifeRef<ParticlePlayer> stays =
        ParticlePool::PlayParticle(ParticlePool::ComboHintParticle, *At(0, 0).CurrentItem());
    // With another parent the effect no longer hangs on the item and outlives it.
    stays->GetObject().SetParent(&At(1, 0).GetObject());
    At(0, 0).CurrentItem()->RemoveSelf();
    // The reference may already be empty, so it is tested before it is used.
    EXPECT_FALSE(ends && ends->Acting);
    EXPECT_TRUE(stays && stays->Acting);
}

TEST_F(EffectsTest, BlastsEndTheSameWithThem)
{
    Play("1 2 1 2\n88 88 5 1\n1 2 1 83");
    Tap(0, 1);
    Rest();
    // Twelve pieces less two balls and the bomb, which earns nothing here, leave nine at 10
    // points.
    EXPECT_EQ(Score(), 8000 + 2000 + 90);
    EXPECT_EQ(CountItems(), 0);
}

TEST_F(EffectsTest, NewPiecesAreHiddenAboveTheirColumnUntilTheyLand)
{
    PlaySource("name Test\nmoves 9\ngoal duckgoal 9\nstars 1 2 3\ngroup 1 : 1*1\nboard\n1 .\n9 2\n");
    HintManager::Instance().DisableHints();
    Frames(3);
    auto isCut = [](int x, int y) {
        for (Renderer* renderer : At(x, y).CurrentItem()->GetObject().GetAll<Renderer>())
            if (renderer->masking != Renderer::Masking::Inside) return false;
        return true;
    };
    EXPECT_FALSE(isCut(0, 1));
    for (bool isRemoved : {false, true}) {
        // With (1, 0) emptied, a new piece comes from above its column, and two frames later it is
        // on its way but not yet in sight.
        Level().CurrentGrid->ExplodeCell(&At(1, 0));
        Frames(2);
        ASSERT_TRUE(At(1, 0).HasItem());
        EXPECT_TRUE(isCut(1, 0));
        if (isRemoved) At(1, 0).CurrentItem()->RemoveSelf();  // on its way: the next one is the same object
        Rest();
        // After the interrupted fall this also shows that the reused object is not left cut.
        EXPECT_FALSE(isCut(1, 0)) << isRemoved;
    }
}

TEST_F(EffectsTest, OnlyTheLowestOfPiecesThatFallTogetherRaisesDust)
{
    Play("1\n2\n1\n65\n65\n65\n2");
    const int pooled = ObjectPool::CountPooled(ParticlePool::LandingDust);
    // Three pieces above lose their support at once and land together.
    for (int y : {1, 2, 3})
        At(0, y).CurrentItem()->RemoveSelf();
    int fewest = pooled;
    for (int frame = 0; frame < 90; ++frame) {
        Frames(1);
        // The dust goes back to its pool after a while, so the lowest level of all frames is kept
        // instead of the last one.
        fewest = std::min(fewest, ObjectPool::CountPooled(ParticlePool::LandingDust));
    }
    EXPECT_EQ(fewest, pooled - 1);
}

}  // namespace
