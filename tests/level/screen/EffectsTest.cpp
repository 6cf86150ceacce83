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
    burst.SetParticleCount(2);
    EXPECT_EQ(burst.BigPieces->bursts[0].count, 2 * usual);
    burst.HardStop();
    EXPECT_EQ(burst.BigPieces->bursts[0].count, usual);
}

TEST_F(EffectsTest, EndWithTheirItemUnlessTheyWereTakenElsewhere)
{
    Play("1 2");
    LifeRef<ParticlePlayer> ends = ParticlePool::PlayParticle(ParticlePool::ComboHintParticle, *At(0, 0).CurrentItem());
    LifeRef<ParticlePlayer> stays =
        ParticlePool::PlayParticle(ParticlePool::ComboHintParticle, *At(0, 0).CurrentItem());
    stays->GetObject().SetParent(&At(1, 0).GetObject());
    At(0, 0).CurrentItem()->RemoveSelf();
    EXPECT_FALSE(ends && ends->Acting);
    EXPECT_TRUE(stays && stays->Acting);
}

TEST_F(EffectsTest, BlastsEndTheSameWithThem)
{
    Play("1 2 1 2\n88 88 5 1\n1 2 1 83");
    Tap(0, 1);
    Rest();
    EXPECT_EQ(Score(), 8000 + 2000 + 90);
    EXPECT_EQ(CountItems(), 0);
}

}  // namespace
