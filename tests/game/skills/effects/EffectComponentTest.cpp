/*
 * Checks how effects treat their parts between uses: scale, trails, explosions and the return to
 * the pool. Effects are taken by name from the pool, which builds them from the templates of
 * SkillScene, and are then driven by hand without a skill engine.
 */
#include "game/skills/effects/BuffEffect.h"
#include "game/skills/effects/BulletEffect.h"
#include "game/skills/effects/EnvironmentEffect.h"
#include "game/skills/effects/MissileEffect.h"
#include "game/skills/effects/WarpEffect.h"
#include "tests/game/skills/SkillScene.h"

namespace Qel {

class EffectComponentTest : public SkillScene
{
protected:
    template <class T>
    static T& Take(std::string_view name)
    {
        return *ObjectService::single()->MakeEffect(name, nullptr)->Find<T>();
    }
};

TEST_F(EffectComponentTest, AChargeScalesTheProjectileForOneCast)
{
    auto& bullet = Take<BulletEffect>("Skill/Bullet");
    auto& missile = Take<MissileEffect>("Skill/Missile");
    for (PowerLaunchEffect* effect : std::initializer_list<PowerLaunchEffect*>{&bullet, &missile})
    {
        effect->Ready({1, 2, 3}, {});
        effect->Size(0.8f);
    }
    // The charge multiplies the authored scale: 0.5 times 0.8 is 0.4 for the bullet, and 1 times
    // 0.8 is 0.8 for the missile.
    EXPECT_THAT(bullet.projectileParticle->Object().LocalScale(), IsAt(0.4f, 0.4f, 0.4f));
    EXPECT_THAT(missile.projectile->LocalScale(), IsAt(0.8f, 0.8f, 0.8f));
    RunFrames(2);
    EXPECT_THAT(missile.trails[0]->points, testing::Contains(IsAt(1, 2, 3)));
    missile.Clear();
    EXPECT_FALSE(missile.projectile->IsActive());
    // The scale must be back at 1, or the next cast to take this missile from the pool would start
    // with the old charge.
    EXPECT_THAT(missile.projectile->LocalScale(), IsAt(1, 1, 1));
}

TEST_F(EffectComponentTest, AnExplosionOutlastsTheShotAndEndsWithTheEffect)
{
    auto& bullet = Take<BulletEffect>("Skill/Bullet");
    // The reference and the entity are copied now, because the bullet itself is gone when they are
    // checked at the end.
    const Ref<ParticlePlayer> explosion = bullet.explosionParticle;
    const Entity entity = bullet.GetEntity();
    RunFrames(1);
    bullet.Hit({{1, 2, 3}, {0, 0, 1}});
    bullet.Clear();
    RunFrames(1);
    EXPECT_EQ(explosion->ParticleCount(), 1u);
    EXPECT_THAT(explosion->Object().Position(), IsAt(1, 2, 3));
    // The burst's up axis is turned onto the normal of the hit. The outer parentheses keep the
    // commas inside the braces from splitting the macro's arguments.
    EXPECT_THAT((explosion->Object().Rotation() * Vec3f{0, 1, 0}), IsAt(0, 0, 1));

    bullet.Object().Destroy();
    RunFrames(2);
    EXPECT_FALSE(explosion);
    EXPECT_FALSE(World().Exists(entity));
}

TEST_F(EffectComponentTest, OnlySomeGoBackToThePoolByThemselves)
{
    const PoolRef warp(&Take<WarpEffect>("Warp"));
    const PoolRef buff(&Take<BuffEffect>("Buff"));
    const PoolRef rain(&Take<EnvironmentEffect>("Rain"));
    warp->Show();
    buff->Open();
    rain->Open();
    RunFrames(7);
    // The warp is still showing after seven frames. One frame later it has gone back with no call
    // to end it.
    EXPECT_TRUE(warp && buff->particle->IsPlaying() && rain->particle->IsPlaying());
    buff->Close();
    rain->Close();
    RunFrames(1);
    // Closing returns the buff to the pool, while the rain only stops its particles and stays.
    EXPECT_FALSE(warp || buff || rain->particle->IsPlaying());
}

}
