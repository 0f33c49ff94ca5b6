/*
 * Builds skills, object descriptions and buffs from literal rows and checks the fields, the text
 * form and the row that ToObject writes. The rows use different values in neighbouring slots where
 * they can, so that a shifted slot shows up in a field. Nil cells get special attention, because
 * some records keep them apart from empty lists and others do not.
 */
#include "framework/attributes/definitions/Buff.h"
#include "framework/attributes/definitions/ObjectInfo.h"
#include "framework/attributes/definitions/Skill.h"
#include "tests/support/Rows.h"

#include <gmock/gmock.h>

using namespace Qel;

namespace {

// Holds 24 cells without brackets, so that a test can add the 25th or leave the row one short.
constexpr std::string_view skillCells =
    R"(9, "FireRain", 6, 2, 30, 45, 8, 4, 0.5, 1, 30.0, 2.5, 10.0, 1, 3, 1, 2, 7, 3, 11, 12, true, [[[1, [60]]]],
       [[3, 5]])";

}

TEST(Skill, ReadsItsRowAndWritesItBack)
{
    const Value row = Rows("[" + std::string(skillCells) + ", null]");
    const Skill skill(row);
    EXPECT_EQ(skill.refInfo.id, 9);
    EXPECT_EQ(skill.number, 8);
    EXPECT_EQ(skill.ease, EaseType::easeOutQuad);
    // The cells that hold 1 in this row are all integers, so this float field accepts an integer,
    // which the height of an ObjectInfo does not.
    EXPECT_EQ(skill.castTime, 1.0f);
    EXPECT_EQ(skill.targetRelation, TargetRelation::Enemy);
    EXPECT_EQ(skill.targetStatus, TargetStatus::Die);
    EXPECT_EQ(skill.caseNeed, SkillCastNeed::Position);
    EXPECT_EQ(skill.castType, SkillCastType::ReadyAndSustained);
    EXPECT_EQ(skill.attrEvent.Get(0)->list[0].groupIndex, 1);
    EXPECT_EQ(skill.casterAttr.attrEffects[0].value, 5);

    const Value written = skill.ToObject();
    ASSERT_EQ(written.Size(), 25u);
    // Slot 22, the events, is left out and is checked through its fields above. Slot 24 went in as
    // nil and comes back as an empty list, so it is checked by its size.
    for (const size_t slot :
         {0, 1, 2, 3, 4, 5, 6, 7, 8, 9, 10, 11, 12, 13, 14, 15, 16, 17, 18, 19, 20, 21, 23})
        EXPECT_TRUE(Equivalent(written.At(slot), row.At(slot))) << slot;
    EXPECT_EQ(written.At(24).Size(), 0u);
    EXPECT_THAT(skill.ToString(),
                testing::StartsWith("Skill:RefInfo: ref->9 name-> effect->FireRain distance->6 range->2 "
                                    "speed->30 angle->45 number->8 ease->easeOutQuad readyTime->0.5"));

    EXPECT_THROW(Skill(Rows("[" + std::string(skillCells) + "]")), DataError) << "one slot is missing";
}

TEST(ObjectInfo, KeepsAbsentPartsApart)
{
    const ObjectInfo bare(Rows(R"([3, "guard", 1, 2, null, null, 0, null, null, null, null])"));
    EXPECT_EQ(bare.baseInfo.radius, 0);
    EXPECT_TRUE(bare.attr.IsNil());
    EXPECT_FALSE(bare.attrEvent);
    // A missing event list is written back as nil, where a skill writes an empty list for its nil
    // cell.
    EXPECT_TRUE(bare.ToObject().At(10).IsNil());

    const std::string body =
        "[HEIGHT, 1.0, 2, 0.5, 1.0, 1.0, 1.0, 0.0, 0.5, 0.0, 0, 1, true, false, 4.0, 90.0]";
    const auto withHeight = [&](const std::string& height) {
        // Works on a copy of body and swaps the six letters of HEIGHT, which start right after the
        // bracket, for the given number.
        return Rows(R"([3, "guard", 1, 2, "Guard", )" + std::string(body).replace(1, 6, height) +
                    ", 60, [1, 100], [], [], []]");
    };
    const ObjectInfo full(withHeight("1.5"));
    EXPECT_EQ(full.baseInfo.height, 1.5f);
    EXPECT_EQ(full.baseInfo.collider, ObjectCollider::Sphere);
    // The two neighbouring flags have opposite values, so reading them in the wrong order would
    // fail.
    EXPECT_TRUE(full.baseInfo.rigidbody && !full.baseInfo.trigger);
    EXPECT_EQ(full.baseInfo.rotate, 90.0f);
    EXPECT_THAT(
        full.ToString(),
        testing::StartsWith("ObjectInfo:3 name->guard baseInfo->BaseInfo: collider->Sphere radius->"));
    // The list in this row is empty but present, which counts as having events, unlike the nil
    // above.
    EXPECT_TRUE(full.attrEvent);
    EXPECT_THROW(ObjectInfo(withHeight("2")), DataError) << "an integer is no height";
}

TEST(Buff, ReadsItsRow)
{
    const Buff buff(
        Rows(R"([5, "Heal", 2, 10, 1, [[11, 3]], true, null, null, [[4, -2]], 4, 2, [4, 6], true, false,
                             1, null, 3])"));
    EXPECT_EQ(buff.intervalTime, 2);
    EXPECT_TRUE(buff.overlying && buff.openEvent && buff.isDeathClear && buff.isReset && !buff.isSave);
    EXPECT_EQ(buff.targetAttr.attrEffects[0].value, -2);
    EXPECT_EQ(buff.defineLevel, 2);
    EXPECT_THAT(buff.group, testing::ElementsAre(4, 6));
    EXPECT_EQ(buff.targetDefine, 3);
    // Only 10 slots are written although the row had 18, so a buff does not make the round trip
    // that a skill does.
    EXPECT_EQ(buff.ToObject().Size(), 10u);
}
