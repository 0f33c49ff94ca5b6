/*
 * Checks the entity world by itself, then the systems that run on it, then the transforms of
 * parented entities. Records are plain values attached to an entity by type, and queries pick
 * entities by the records they have or lack and by a shared value. Systems run by group, in an
 * order they declare, and can queue changes that take effect at a set moment instead of at once.
 */
#include "engine/tree/entities/EntityTransforms.h"

#include <gmock/gmock.h>

using testing::ElementsAre;

namespace {

struct Health
{
    int value = 0;
};
// Has no data: its presence on an entity is all that counts.
struct Burning
{
};

}

TEST(EntityWorld, HoldsRecordsUntilTheEntityGoes)
{
    EntityWorld world;
    const Entity first = world.Create();
    const Entity second = world.Create();
    world.Set(first, Health{1});
    world.Set(second, Health{2});
    world.Set(second, std::vector<int>{1, 2});
    // Setting a type the entity already has replaces the value and leaves its other records as
    // they are.
    world.Set(second, Health{3});
    world.Get<std::vector<int>>(second).push_back(3);
    EXPECT_EQ(world.Get<Health>(second).value, 3);
    EXPECT_THAT(world.Get<std::vector<int>>(second), ElementsAre(1, 2, 3));
    // Get throws for a record that isn't there, while Remove accepts its absence and does nothing.
    EXPECT_THROW(world.Get<Burning>(second), std::logic_error);
    world.Remove<Burning>(second);

    world.Destroy(first);
    EXPECT_FALSE(world.Exists(first));
    EXPECT_FALSE(world.Exists(Entity()));
    const Entity next = world.Create();
    // The index is used again, but the new entity starts without the old records and the old
    // handle stays dead: Find gives null and Set throws.
    EXPECT_EQ(next.index, first.index);
    EXPECT_FALSE(world.Has<Health>(next));
    EXPECT_EQ(world.Find<Health>(first), nullptr);
    EXPECT_THROW(world.Set(first, Health()), std::logic_error);
    EXPECT_EQ(world.Get<Health>(second).value, 3);
}

TEST(EntityWorld, QueriesChooseByRecordsAndSharedValue)
{
    EntityWorld world;
    std::vector<Entity> entities;
    // Entities 1, 3 and 5 burn. The shared value is 0 for entities 0 to 2 and 1 for 3 to 5, so
    // burning ones with shared value 1 are 3 and 5.
    for (int i = 0; i < 6; i++)
    {
        entities.push_back(world.Create());
        world.Set(entities[i], Health{i});
        if (i % 2)
            world.Set(entities[i], Burning());
        world.SetShared(entities[i], i / 3);
    }
    const auto burning = world.Query<Health, Burning>();
    EXPECT_EQ(burning.Count(), 3u);
    EXPECT_THAT(burning.WithShared(1).Entities(), ElementsAre(entities[3], entities[5]));
    std::vector<int> values;
    for (const Health& health : world.Query<Health>().Without<Burning>().Records<Health>())
        values.push_back(health.value);
    EXPECT_THAT(values, ElementsAre(0, 2, 4));

    // Destroying an entity while Each walks the records is refused. The Destroy after it shows
    // that the world accepts changes again although an exception left the loop.
    EXPECT_THROW(world.Query<Health>().Each([&](Entity entity, Health&) { world.Destroy(entity); }),
                 std::logic_error);
    world.Destroy(entities[0]);
}

namespace {

struct Early : EntitySystem
{
    static constexpr EntityGroup group = EntityGroup::Simulation;
    static inline std::vector<std::string> ran;
    void OnUpdate(EntityWorld& world) override
    {
        ran.push_back("early " + std::to_string(world.Query<Health>().Count()));
        // The first argument is the sort key. Key 2 is queued before key 1 but applied after it,
        // so Health ends up as 2.
        world.At(EntityWorld::Moment::EndOfSimulation).Set(2, entity, Health{2});
        world.At(EntityWorld::Moment::EndOfSimulation).Set(1, entity, Health{1});
        // Waits for the start of the next run of the group, so the count there is 0 again although
        // Health was set at the end of this one.
        world.At(EntityWorld::Moment::NextSimulation).Remove<Health>(0, entity);
    }
    Entity entity;
};

struct Late : EntitySystem
{
    static constexpr EntityGroup group = EntityGroup::Simulation;
    void OnUpdate(EntityWorld&) override { Early::ran.push_back("late"); }
    // Late is registered before Early is added, so this is what puts it second.
    std::vector<std::type_index> After() const override { return {typeid(Early)}; }
};

}

TEST(EntitySystems, RunInTheirOrderAndCommandsAtTheirMoments)
{
    Early::ran.clear();
    EXPECT_EQ(EntitySystems::World(), nullptr);
    EntitySystems::Register<Late>();
    EntitySystems::CreateWorld();
    EntityWorld& world = *EntitySystems::World();
    EXPECT_EQ(EntitySystems::Find<Early>(), nullptr) << "not registered: created on demand only";
    Early& early = EntitySystems::Add<Early>();
    early.entity = world.Create();

    EntitySystems::Run(EntityGroup::Simulation);
    EXPECT_THAT(Early::ran, ElementsAre("early 0", "late"));
    EXPECT_EQ(world.Get<Health>(early.entity).value, 2) << "the higher sort key comes last";
    EntitySystems::Run(EntityGroup::Simulation);
    EXPECT_EQ(Early::ran[2], "early 0") << "removed at the start of the group";
    early.isOn = false;
    EntitySystems::Run(EntityGroup::Simulation);
    EXPECT_EQ(Early::ran.back(), "late");
    EntitySystems::SwitchGroup(EntityGroup::Simulation, false);
    EntitySystems::Run(EntityGroup::Simulation);
    // Two runs with both systems, one with only Late and one with the group off make 2 + 2 + 1 + 0
    // = 5 entries.
    EXPECT_EQ(Early::ran.size(), 5u);
    EntitySystems::EndWorld();
    EXPECT_EQ(EntitySystems::World(), nullptr);
}

TEST(EntityTransforms, FollowTheParents)
{
    EntityWorld world;
    const Entity parent = world.Create();
    const Entity child = world.Create();
    world.Set(parent, LocalTransform{{10, 0, 0}, 2, FromEuler({0, 90, 0})});
    world.Set(child, LocalTransform{{1, 0, 0}});
    world.Set(child, EntityParent{parent});
    world.Set(child, LocalToWorld());
    EntityTransforms().OnUpdate(world);
    const Vec3f place = TransformPoint(world.Get<LocalToWorld>(child).matrix, {});
    // The parent doubles (1, 0, 0) to (2, 0, 0), turns it by 90 degrees about y to (0, 0, -2) and
    // moves it by 10 along x.
    EXPECT_LT(Distance(place, {10, 0, -2}), 1e-5f);

    // Now the two are each other's parent. The update has to return all the same instead of
    // following the ring forever.
    world.Set(parent, EntityParent{child});
    EntityTransforms().OnUpdate(world);
}
