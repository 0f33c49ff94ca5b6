/*
 * Runs the cast and collider systems over real soldiers and reads the result from their health.
 * Some tests build the entities of a cast by hand, with skill data and target or hit records, and
 * let the systems turn these into damage. The last one casts a ray skill through the caster, so
 * the whole path from cast to cleanup is covered.
 */
#include "tests/game/skills/ControlScene.h"

namespace Qel {

class CastSkillSystemTest : public ControlScene
{
protected:
    CastSkillSystemTest()
    {
        EntitySystems::Add<CastSkillSystem>();
        EntitySystems::Add<CastColliderSystem>();
    }

    Soldier& caster = Spawn({}, 1);
    Soldier& partner = Spawn({2, 0, 0}, 1);
    Soldier& enemy = Spawn({4, 0, 0}, 2);
};

TEST_F(CastSkillSystemTest, OnlyLivingTargetsOfTheWantedRelationGetTheSkill)
{
    const int32_t skill = Attack()->refInfo.id;
    Soldier& dead = Spawn({}, 2);
    dead.Die();
    const std::array all = {&caster, &partner, &enemy, &dead};
    // The flags stand for caster, partner, enemy and dead; those left out are false. Partner
    // includes the caster, and an unknown relation hits nobody.
    const std::pair<TargetRelation, std::array<bool, 4>> cases[] = {
        {TargetRelation::None, {true, true, true}},
        {TargetRelation::Self, {true}},
        {TargetRelation::Partner, {true, true}},
        {TargetRelation::Enemy, {false, false, true}},
        {TargetRelation(9), {}}};
    for (const auto& [relation, isHit] : cases)
    {
        // The first record names an entity that is no soldier, which must be passed over without
        // harm to the others.
        std::vector<CastTargetsData> targets = {{Make({})}};
        for (Soldier* soldier : all)
        {
            // The dead soldier gets health 9 as well, so it is spared for being dead and not for
            // having no health left.
            soldier->attr->SetWithId(Soldier::health, 9);
            targets.push_back({soldier->GetEntity()});
        }
        Make({}, SkillData{skill, 0, 0, caster.GetEntity(), relation}, targets);
        RunFrames(3);
        for (size_t i = 0; i < all.size(); i++)
            EXPECT_EQ(all[i]->Health(), 9 - isHit[i]) << int(relation) << " " << i;
    }
}

TEST_F(CastSkillSystemTest, EachRecordCountsOnceAndOnlyOnAnEngine)
{
    const SkillData skill = {Attack()->refInfo.id, 0, 0, caster.GetEntity()};
    const Entity target = enemy.GetEntity();
    const std::vector<CastHitsData> hits(150, {target});
    enemy.attr->SetWithId(Soldier::health, 200);
    Make({}, skill, CastTargetData{target}, hits, std::vector<RayHitsData>{{target}});
    Make({}, SkillData{.skillId = 99, .master = caster.GetEntity()}, hits);
    Make({}, SkillData{skill.skillId}, hits);
    const Entity scanner = Make({}, hits);
    RunFrames(3);
    // 150 hits, one target and one ray hit make 152, and 200 - 152 = 48. The records with an
    // unknown skill or without a master add nothing.
    EXPECT_EQ(enemy.Health(), 48);
    EXPECT_THAT(World().Query<std::vector<CastHitsData>>().Entities(), testing::ElementsAre(scanner));
}

TEST_F(CastSkillSystemTest, ARayShotPassesPartnersAndHitsAllWithinItsRange)
{
    Soldier& near = Spawn({4, 0, 2.5f}, 2);
    Soldier& far = Spawn({4, 0, 4}, 2);
    const auto skill = Attack("RayShootEngine");
    for (const int32_t range : {0, 3})
    {
        skill->range = range;
        ASSERT_EQ(caster.cast->Cast(skill, &enemy), CastResult::Success);
        RunFrames(16);
    }
    // Both shots hit the enemy. Only the one with range 3 reaches the soldier 2.5 beside it, and
    // the one 4 away stays whole like the partner standing in the line of fire.
    EXPECT_EQ(enemy.Health(), 1);
    EXPECT_EQ(near.Health(), 2);
    EXPECT_EQ(far.Health() + partner.Health(), 6);
    EXPECT_EQ(World().Query<SkillData>().Count(), 0u);
}

}
