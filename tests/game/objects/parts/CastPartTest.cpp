/*
 * Checks how a part answers a request to cast a skill and how it treats the engine that runs it.
 * Skills come from short JSON rows, and the scene holds a caster and an enemy two units along x. A
 * request passes a chain of checks; with castType 1, a cast that gets through has to be confirmed
 * before it counts as running. The last test reaches the part through the trigger service and
 * judges by what the caster paid.
 */
#include "game/objects/parts/CastPart.h"

#include "framework/attributes/definitions/AttrGroup.h"
#include "framework/attributes/evaluation/AttrEnv.h"
#include "game/objects/parts/TriggerProcess.h"
#include "game/objects/services/EngineService.h"
#include "tests/game/objects/ObjectScene.h"

namespace Qel { namespace {

class CastPartTest : public ObjectScene
{
protected:
    TestControl& caster = TestControl::Make();
    CastPart& part = AddPart<CastPart>(caster);
    TestControl& enemy = TestControl::Make({2, 0, 0}, TestControl::Definition(2));
};

TEST_F(CastPartTest, AnswersWithTheFirstCheckThatFails)
{
    using enum CastResult;
    using Targets = std::vector<Life*>;
    const auto skill = SkillOf(R"({"castNeed": 3, "number": 3, "distance": 4, "targetRelation": 3})");
    TestControl& far = TestControl::Make({4.5, 0, 0}, TestControl::Definition(2));
    TestControl& farAndDead = TestControl::Make({9, 0, 0}, TestControl::Definition(2));
    farAndDead.Die();
    EXPECT_EQ(part.Cast(skill), NeedError);
    EXPECT_EQ(part.Cast(skill, &enemy), NeedError);
    EXPECT_EQ(part.Cast(skill, std::vector<Vec3f>()), NeedError);
    // Lists that break several checks reveal their order. {&caster, &far} breaks the relation and,
    // at 4.5 against a distance of 4, also the range, yet the relation answers. Further down,
    // power and time answer for far before its range does.
    const std::pair<Targets, CastResult> cases[] = {{{}, NumberError},
                                                    {Targets(4, &enemy), NumberError},
                                                    {{&enemy, &farAndDead, &caster}, TargetStatusError},
                                                    {{nullptr}, TargetStatusError},
                                                    {{&caster, &far}, TargetRelationError},
                                                    {{&enemy, &far}, RangeError}};
    for (const auto& [targets, result] : cases)
        EXPECT_EQ(part.Cast(skill, targets), result);
    caster.canPay = false;
    EXPECT_EQ(part.Cast(skill, Targets{&far}), PowerError);
    EXPECT_EQ(caster.payments, 0);

    caster.canPay = true;
    caster.blockedUntil = float(Clock::GameTime()) + 1;
    // The block is already set, yet this cast succeeds; the next one meets it, and a second later
    // the skill goes through again.
    EXPECT_EQ(part.Cast(skill, Targets(3, &enemy)), Success);
    EXPECT_EQ(part.Cast(skill, Targets{&far}), TimeError);
    RunSeconds(1);
    EXPECT_EQ(part.Cast(skill, Targets{&enemy}), Success);
    EXPECT_FALSE(part.IsInCastRange({5, 0, 0}));
}

TEST_F(CastPartTest, ActsOnlyOnItsOwnRunningCast)
{
    const auto skill = SkillOf(R"({"castType": 1, "castTime": 1})");
    part.ConfirmCast();
    EXPECT_EQ(log.Count("Skill Map is Empty"), 1u);
    part.Cast(skill);
    part.Cast(SkillOf(R"({"id": 2, "castType": 1})"));
    EXPECT_FALSE(part.IsCasting(*skill));
    // Two casts are waiting, and a confirm that names no skill still reaches the first of them.
    part.ConfirmCast();
    EXPECT_TRUE(part.IsCasting(*skill));
    part.CancelCast(*skill);
    EXPECT_FALSE(part.IsCasting(*skill)) << "the engine ended without a notice";
    part.Cast(skill);
    part.CancelCast();
    EXPECT_FALSE(part.HasEngine(*skill));

    // The same engine now serves somebody else.
    CastPart& other = AddPart<CastPart>(enemy);
    other.Cast(skill);
    // The first part gave this engine up, so its confirm must not start the other's cast, nor its
    // cancel end it.
    part.ConfirmCast(*skill);
    part.CancelCast(*skill);
    EXPECT_TRUE(other.HasEngine(*skill));
    EXPECT_FALSE(other.IsCasting(*skill));
}

TEST_F(CastPartTest, ACasterThatIsGoneStartsNothing)
{
    caster.Recovery();
    const auto skill = SkillOf("{}");
    // The checks still pass, so the answer is Success although no engine is kept.
    EXPECT_EQ(part.Cast(skill), CastResult::Success);
    EXPECT_EQ(log.Count("skill cancel obj die"), 1u);
    EXPECT_FALSE(part.HasEngine(*skill));
}

TEST_F(CastPartTest, ARuleTriggersACastOnItsTarget)
{
    EngineService::single()->SetSkills(ValueArray{
        PackedRow<Skill>(R"({"id": 1})"), PackedRow<Skill>(R"({"id": 2, "castNeed": 1, "distance": 4})")});
    const auto casts = [&](int32_t skillId, int selector) {
        AttrEnv env(0, &caster, &enemy);
        int32_t vars[] = {skillId, 0};
        Services::TriggerProcess().Process({}, AttrLogic(Rows(Format("[[{0}], null, null]", selector))), vars,
                                           env);
        // Reading the payments also clears them, so one call cannot count the payment of the call
        // before.
        return std::exchange(caster.payments, 0) == 1;
    };
    EXPECT_TRUE(casts(1, 1));
    EXPECT_TRUE(casts(2, 2));
    EXPECT_FALSE(casts(2, 1)) << "on itself it casts without a target";
    EXPECT_FALSE(casts(1, 3)) << "it has no master";
    EXPECT_FALSE(casts(9, 1));
}

}}
