/*
 * Checks how a part keeps buffs: who cast them, how often they stack, when they end, and what they
 * do to an attribute and to the effects shown. Four buff rows and one attribute with a base of 100
 * are registered before the owner is made. Tests add and delete buffs, let game time pass, and
 * read the attack, the status list and the number of open effects. A random run at the end checks
 * that clearing undoes whatever came before.
 */
#include "game/objects/parts/LifePart.h"

#include "framework/attributes/AttrService.h"
#include "framework/core/texts/DateTools.h"
#include "game/objects/services/EngineService.h"
#include "tests/game/objects/ObjectScene.h"

#include <random>

namespace Qel { namespace {

// Shows between Open and Close; one kind then goes back to the pool.
struct BuffGlow : Component, SwitchEffect
{
    static const FieldTable& Fields()
    {
        static const FieldTable table =
            FieldTable::Of<BuffGlow>("BuffGlow").Add("leaves", &BuffGlow::leaves, "");
        return table;
    }
    Entity GetEntity() const override { return {}; }
    void Open() override
    {
        EXPECT_TRUE(IsActive()) << "it is in the pool";
        shows = true;
    }
    void Open(SceneObject*) override { Open(); }
    void Close() override
    {
        EXPECT_TRUE(IsActive()) << "it is in the pool";
        shows = false;
        // The flag is cleared before the object goes to the pool, so a pooled glow is not counted
        // as showing.
        if (leaves)
            ObjectService::single()->DestroyObj(&Object());
    }

    bool leaves = false;
    bool shows = false;
};

class LifePartTest : public ObjectScene
{
protected:
    // The values are the ids of the rows in MakeOwner and must change together with them.
    enum BuffId
    {
        Stacking = 1,
        Single,
        Lasting,
        Ticking
    };

    // Called while the members are being initialised, after the assets and before the part, so the
    // rows exist by the time a control or a buff needs them.
    static TestControl& MakeOwner()
    {
        Classes::AddComponent<BuffGlow>();
        Services::AttrService::single()->SetAttrs(Rows(R"([[1, 0, "attack", 0, 1, 100]])"));
        for (const char* row :
             {R"({"id": 1, "sustainedTime": 3, "overlying": true, "attrEffect": [[1, 5]], "effect": "Glow"})",
              R"({"id": 2, "sustainedTime": 2, "attrEffect": [[1, 7]], "effect": "Flash"})",
              R"({"id": 3, "attrEffect": [[1, -1]], "effect": "Flash"})",
              R"({"id": 4, "sustainedTime": 3, "intervalTime": 2, "effect": "Missing"})"})
            EngineService::single()->SetBuff(PackedRow<Buff>(row));
        return TestControl::Make();
    }
    void Add(TestControl& from, int id, int count = 1)
    {
        part.AddBuff(&from, id, count, DateTools::GetNowTime());
    }
    int32_t Attack() const { return owner.attr->GetWithId(1); }
    size_t Showing() const
    {
        return std::ranges::count_if(owner.Object().FindBelow<BuffGlow>(), &BuffGlow::shows);
    }

    const TestAssets assets{{TemplateOf("effects/glow", "BuffGlow"),
                             TemplateOf("effects/flash", "BuffGlow", R"({"leaves": true})")}};
    TestControl& owner = MakeOwner();
    TestControl& other = TestControl::Make();
    LifePart& part = AddPart<LifePart>(owner);
};

TEST_F(LifePartTest, StacksByBuffAndCaster)
{
    Add(owner, Stacking, 2);
    Add(owner, Stacking, 3);
    Add(other, Stacking);
    Add(other, 99);
    // The list fills from index 19 downwards. The owner's two additions share one entry, 2 + 3 =
    // 5, the other caster gets its own, and the unknown id 99 takes none. The attack is 100 + 5 *
    // 5 + 1 * 5 = 130.
    EXPECT_EQ(part.statusList[19].number, 5);
    EXPECT_EQ(part.statusList[18].number, 1);
    EXPECT_FALSE(part.statusList[17].ing);
    EXPECT_EQ(Attack(), 130);

    part.DeleteBuff(&owner, Stacking, 2);
    EXPECT_EQ(part.FindBuff(&owner, Stacking), 3);
    EXPECT_EQ(Attack(), 120);
    EXPECT_EQ(Showing(), 1u);
    // Deleting 9 of the 3 that are left removes the entry; the other caster's 5 stays in the
    // attack.
    part.DeleteBuff(&owner, Stacking, 9);
    EXPECT_EQ(Attack(), 105);
    EXPECT_EQ(Showing(), 0u);
}

TEST_F(LifePartTest, TakesOverTheStatusOfACopy)
{
    const int32_t ids[] = {Stacking, Single};
    part.AddBuffs(&other, ids, DateTools::GetNowTime());
    TestControl& copy = TestControl::Make();
    LifePart& copied = AddPart<LifePart>(copy);
    copied.UpdateStatus(3, part.statusList[18]);
    copied.UpdateStatus(4, {});
    EXPECT_EQ(copied.FindBuff(&other, Single), 1);
    // A copied status can be found and runs out by itself, but its 7 is not added to the attack.
    EXPECT_EQ(copy.attr->GetWithId(1), 100);
    RunSeconds(4);
    EXPECT_EQ(copied.FindBuff(&other, Single), 0);
}

TEST_F(LifePartTest, EndsAtTheFirstCheckAfterItsTime)
{
    Add(owner, Single);
    Add(owner, Single, 4);
    Add(owner, Lasting);
    Add(owner, Ticking);
    // Single does not stack: 100 + 7 - 1 = 106, whatever the count. The second addition prolongs
    // it from 2 seconds to 4, not by four times its length.
    EXPECT_EQ(Attack(), 106);
    RunSeconds(4);
    EXPECT_EQ(Attack(), 106) << "it was extended, and lives through its last second";
    RunSeconds(1);
    EXPECT_EQ(Attack(), 99);
    RunSeconds(20);
    EXPECT_EQ(Attack(), 99);
    EXPECT_EQ(owner.ticks, 2);
}

TEST_F(LifePartTest, ChecksAgainAfterItsObjectWasPooled)
{
    Add(owner, Single);
    PoolUse::End(owner.Object());
    Add(owner, Stacking);
    // Were the check not running again after the pooling, the 5 from Stacking would still be in
    // the attack.
    RunSeconds(5);
    EXPECT_EQ(Attack(), 100);
}

TEST_F(LifePartTest, AfterAnythingClearRestoresTheStart)
{
    std::mt19937 random(2);
    std::vector<TestControl*> casters;
    for (int i = 0; i < 8; i++)
        casters.push_back(&TestControl::Make());
    for (int round = 0; round < 20; round++)
    {
        for (int step = 0; step < 100; step++)
        {
            TestControl& from = *casters[random() % casters.size()];
            const int id = int(random() % 4) + 1;
            // Counts run from -1 to 3, so zero and negative ones are tried for adding and for
            // deleting.
            const int count = int(random() % 5) - 1;
            if (const auto choice = random() % 10; choice < 6)
                Add(from, id, count);
            else if (choice < 9)
                part.DeleteBuff(&from, id, count);
            else
                RunSeconds(1);
        }
        part.Clear();
        ASSERT_EQ(Attack(), 100);
        ASSERT_EQ(Showing(), 0u);
        // A check left pending would go on running for a list that is already empty.
        ASSERT_FALSE(part.HasCalls("CheckStatus"));
    }
}

}}
