/*
 * Checks that transforms are computed after other systems of their group have moved things, and
 * that an OwnedEntity destroys its entity in its own world only.
 */
#include "engine/tree/Frame.h"
#include "engine/tree/entities/EntityTransforms.h"
#include "engine/tree/entities/OwnedEntity.h"

#include <gtest/gtest.h>

namespace {

struct Pusher : EntitySystem
{
    // Shares the group of EntityTransforms, so the order inside that group decides whether the
    // push shows in the same frame.
    static constexpr EntityGroup group = EntityTransforms::group;

    void OnUpdate(EntityWorld& world) override
    {
        world.Query<LocalTransform>().Each([](Entity, LocalTransform& local) { local.position.x += 1; });
    }
};

}

TEST(EntitySystems, TransformsShowWhatALaterSystemDidInTheSameFrame)
{
    Frame::Start();
    EntitySystems::Add<Pusher>();
    EntityWorld& world = *EntitySystems::World();
    const Entity entity = world.Create();
    world.Set<LocalTransform>(entity);
    world.Set<LocalToWorld>(entity);
    Frame::Run();
    EXPECT_EQ(TransformPoint(world.Get<LocalToWorld>(entity).matrix, {}).x, 1);
    Frame::Finish();
}

TEST(OwnedEntity, EndsWithItsHolderAndNeverTouchesALaterWorld)
{
    Frame::Start();
    // The temporary owner dies at the end of this statement and takes the entity along.
    const Entity dropped = OwnedEntity::Create();
    EXPECT_FALSE(EntitySystems::World()->Exists(dropped));
    Frame::Finish();

    Frame::Start();
    OwnedEntity old = OwnedEntity::Create();
    Frame::Finish();
    Frame::Start();
    const OwnedEntity fresh = OwnedEntity::Create();
    // A new world hands out the same handles again, so comparing handles can't tell `old` from
    // `fresh`. Resetting `old` must still leave `fresh` alone.
    ASSERT_EQ(old.Get(), fresh.Get());
    old.Reset();
    EXPECT_TRUE(fresh);
    Frame::Finish();
}
