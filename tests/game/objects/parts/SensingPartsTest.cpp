/*
 * Checks two parts that sense what is near their owner, both fed by the collider system that the
 * fixture adds. A query and its result are separate: a call hands over what an earlier one asked
 * for, so frames have to run in between.
 */
#include "engine/world/EntityCollider.h"
#include "game/objects/entities/CastColliderSystem.h"
#include "game/objects/parts/FindPart.h"
#include "game/objects/parts/TouchPart.h"
#include "tests/game/objects/ObjectScene.h"

namespace Qel { namespace {

using testing::Contains, testing::IsEmpty, testing::Not;

class SensingPartsTest : public ObjectScene
{
protected:
    SensingPartsTest() { EntitySystems::Add<CastColliderSystem>(); }
    TestControl& owner = TestControl::Make();
};

TEST_F(SensingPartsTest, FindsOneCallLateWhatIsBeforeTheOwner)
{
    RealObject* before = &TestControl::Make({2, 0, 0});
    RealObject* behind = &TestControl::Make({-2, 0, 0});
    const Entity rock = Make({0, 0, 2}, EntityCollider::Sphere({}, 0.5f), UnknowData{.type = 7});
    // A quarter turn about y makes the owner face +x, towards the control at x 2.
    owner.SetRotation(FromEuler({0, 90, 0}));
    FindPart& part = AddPart<FindPart>(owner);
    EXPECT_THAT(part.FindElement(3, 90), IsEmpty());
    RunFrames(2);
    EXPECT_THAT(part.FindElement(3), testing::AllOf(Contains(before), Not(Contains(behind))));
    // No frame has run since the last call, so there is nothing to collect yet.
    EXPECT_THAT(part.FindElement(3), IsEmpty());
    RunFrames(2);
    const auto objects = part.FindObject(3);
    ASSERT_EQ(objects.size(), 1u);
    EXPECT_EQ(objects[0].GetEntity(), rock);
    EXPECT_EQ(objects[0].GetBaseType(), 7);
    // Stopping drops the query that the last call had left open.
    part.Stop();
    RunFrames(2);
    EXPECT_THAT(part.FindElement(3), IsEmpty());
}

TEST_F(SensingPartsTest, TouchesTheFirstAcceptedAboveTheOwner)
{
    struct Plate : Referable, TouchPart::Notice
    {
        void Touch(RealObject* element) override { touched.push_back(element); }
        bool Filter(RealObject* element) override { return element->GetData()->GetIdentity() == 2; }
        std::vector<RealObject*> touched;
    } plate;
    // Without this the owner's own collider could be touched as well.
    World().Remove<EntityCollider>(owner.GetEntity());
    // The lowest control is turned down by the filter, the one at 0.7 is accepted, and the one at
    // 0.9 would be too but lies higher.
    TestControl::Make({0, 0.5f, 0});
    RealObject* enemy = &TestControl::Make({0, 0.7f, 0}, TestControl::Definition(2));
    TestControl::Make({0, 0.9f, 0}, TestControl::Definition(2));
    TouchPart& part = AddPart<TouchPart>(owner);
    part.Set(&plate);
    part.Check();
    EXPECT_THAT(plate.touched, IsEmpty());
    RunFrames(2);
    part.Check();
    EXPECT_THAT(plate.touched, testing::ElementsAre(enemy));
}

}}
