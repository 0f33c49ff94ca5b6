/*
 * Checks which targets and distances a skill accepts. Skills are built from a data row in which
 * only distance, relation and status vary, and are put to the EngineTools checks with plain test
 * fighters. Nothing is shared between the tests, so their order does not matter.
 */
#include "framework/attributes/evaluation/SkillRules.h"

#include "engine/base/text/Format.h"
#include "framework/attributes/definitions/Skill.h"
#include "tests/support/Rows.h"
#include "tests/support/TestFighter.h"

#include <gtest/gtest.h>

using namespace Qel;

namespace {

Skill Wanting(int relation, int status, int distance = 0)
{
    // The row is read by position. A column added before relation or status shifts both, and the
    // tests would then set other fields without noticing.
    return Skill(Rows(Format(R"([1, "", {0}, 0, 0, 0, 0, 0, 0, 0, 0, 0, 0, 0, {1}, {2}, 0, 0, 0, 0, 0, false,
                                 null, null, null])",
                             distance, relation, status)));
}

}

TEST(SkillRules, TheTargetMustFit)
{
    TestFighter own;
    TestFighter partner;
    TestFighter enemy;
    // The other two fighters keep the same default identity, which is what makes them partners.
    enemy.identity = 1;
    // By relation: none, self, partner, enemy, unknown.
    const bool allowed[][3] = {{true, true, true},
                               {true, false, false},
                               {true, true, false},
                               {false, false, true},
                               {false, false, false}};
    for (int relation = 0; relation < 5; relation++)
    {
        const Skill skill = Wanting(relation, 0);
        EXPECT_EQ(EngineTools::AllowCast(skill, &own, &own), allowed[relation][0]) << relation;
        EXPECT_EQ(EngineTools::AllowCast(skill, &own, &partner), allowed[relation][1]) << relation;
        EXPECT_EQ(EngineTools::AllowCast(skill, &own, &enemy), allowed[relation][2]) << relation;
    }

    // Status 7 accepts a live and a dead fighter alike, as the loop below shows, but still refuses
    // a missing one.
    EXPECT_FALSE(EngineTools::AllowStatus(Wanting(0, 7), nullptr));
    for (const bool isLive : {true, false})
    {
        enemy.isLive = isLive;
        EXPECT_EQ(EngineTools::AllowStatus(Wanting(0, 0), &enemy), isLive);
        EXPECT_EQ(EngineTools::AllowStatus(Wanting(0, 1), &enemy), !isLive);
        EXPECT_TRUE(EngineTools::AllowStatus(Wanting(0, 7), &enemy));
    }
}

TEST(SkillRules, DistancesCountInHundredths)
{
    // Here the limit itself is out of range: 5.004 counts as 500 hundredths, which is not below
    // 500, while 4.994 counts as 499.
    EXPECT_FALSE(EngineTools::AllowRange({}, {5.004f, 0, 0}, 5));
    EXPECT_TRUE(EngineTools::AllowRange({}, {4.994f, 0, 0}, 5));

    TestFighter caster;
    caster.castRadius = 2.3f;
    // With a caster the smaller of skill distance and cast radius decides, and the limit itself is
    // allowed. With 5 and 2.3, 230 hundredths pass and 231 do not; with 2 and 2.3, 2.004 counts as
    // 200 and passes, 2.006 as 201 and does not.
    EXPECT_TRUE(EngineTools::AllowRange(Wanting(0, 0, 5), caster, {2.3f, 0, 0}));
    EXPECT_FALSE(EngineTools::AllowRange(Wanting(0, 0, 5), caster, {2.31f, 0, 0}));
    EXPECT_TRUE(EngineTools::AllowRange(Wanting(0, 0, 2), caster, {2.004f, 0, 0}));
    EXPECT_FALSE(EngineTools::AllowRange(Wanting(0, 0, 2), caster, {2.006f, 0, 0}));
}
