/*
 * Checks a part that turns a turret's pivot towards a target or a point and reports when it bears
 * or has lost its goal. The turret here keeps body and pivot as two entities, and the part reads
 * and turns the pivot through the Aim interface. Callbacks add words to one string, so a
 * comparison covers their number and order at once. The part is stepped by hand after each frame,
 * so without Step it does not turn or report.
 */
#include "game/objects/parts/AimPart.h"

#include "tests/game/objects/ObjectScene.h"

namespace Qel { namespace {

struct Turret : Referable, Aim
{
    static LocalTransform& Of(Entity entity) { return EntitySystems::World()->Get<LocalTransform>(entity); }

    float GetAimRotateSpeed() const override { return 3; }
    Entity GetAimEntity() const override { return pivot; }
    Entity GetEntity() const override { return body; }
    Vec3f GetPosition() const override { return Of(body).position; }
    Quat GetRotation() const override { return Of(body).rotation; }
    Vec3f GetAimPosition() const override { return Of(pivot).position; }
    Quat GetAimRotation() const override { return Of(pivot).rotation; }
    void SetAimPosition(Vec3f position) override { Of(pivot).position = position; }
    void SetAimRotation(Quat rotation) override { Of(pivot).rotation = rotation; }

    Entity body;
    Entity pivot;
};

class AimPartTest : public ObjectScene
{
protected:
    AimPartTest()
    {
        turret.body = Make({});
        turret.pivot = Make({});
        part.Init(turret);
    }
    void AimAt(EngineObject* goal)
    {
        part.Target(goal, [this] { notes += "bears "; }, [this] { notes += "lost "; });
    }
    void Step(int frames)
    {
        for (int i = 0; i < frames; i++)
        {
            Frame::Run();
            part.Step();
        }
    }

    Turret turret;
    AimPart& part = *SceneObject::New("Tower")->Add<AimPart>();
    TestControl& target = TestControl::Make({3, 0, 0});
    std::string notes;
};

// The target's angles run from -177 to 852 degrees, so both directions cross the full turn. The
// pivot is not reset between rounds and begins each one where the last left it.
TEST_F(AimPartTest, BearsOnACirclingTargetFromEverySide)
{
    for (int start = 0; start < 720; start += 45)
        for (const int turn : {-3, 3})
        {
            AimAt(&target);
            for (int frame = 0; frame < 60; frame++)
            {
                target.SetPosition(FromEuler({0, float(start + turn * frame), 0}) * Vec3f{0, 0, 3});
                Step(1);
            }
            // Takes the notes and empties them for the next round. Bearing is reported once,
            // although the target keeps moving.
            EXPECT_EQ(std::exchange(notes, ""), "bears ") << start << " " << turn;
            EXPECT_THAT(FacingOf(turret.pivot) * 3, IsWithin(0.01f, target.GetPosition()));
        }
}

TEST_F(AimPartTest, BearsOnAPointAndSpins)
{
    part.Position({3, 0, 0}, [this] { notes += "bears "; }, {});
    Step(16);
    EXPECT_EQ(notes, "bears ");
    part.Rotate();
    Step(16);
    // Sixteen steps at speed 3 add 1.5 radians to the facing along x; the spin has no goal to stop
    // at.
    EXPECT_THAT(FacingOf(turret.pivot), IsAt(std::cos(1.5f), 0, -std::sin(1.5f)));
}

TEST_F(AimPartTest, ReportsATargetThatIsMissingOrGoes)
{
    AimAt(&target);
    // Given no callbacks, the part still reports through those of the call before.
    part.Target(nullptr);
    part.Step();
    EXPECT_EQ(notes, "lost ");
    part.Target(&target);
    Step(1);
    target.Recovery();
    Step(20);
    // One more note after twenty steps: the loss is reported once, not in each step.
    EXPECT_EQ(notes, "lost lost ");
    EXPECT_EQ(part.status, AimPart::AimStatus::Wait);
}

TEST_F(AimPartTest, ClearSnapsOntoTheGoalAndRecoveryTurnsBack)
{
    AimAt(nullptr);
    part.Clear();
    // With no goal there is nothing to snap onto, and the pivot keeps its facing.
    EXPECT_THAT(FacingOf(turret.pivot), IsAt(0, 0, 1));
    part.Position({-2, 0, 0});
    part.Clear();
    // No step has run, so the pivot got here in one go.
    EXPECT_THAT(FacingOf(turret.pivot), IsAt(-1, 0, 0));
    part.Recovery();
    Step(20);
    EXPECT_TRUE(part.IsFollow());
    EXPECT_THAT(FacingOf(turret.pivot), IsAt(0, 0, 1));

    part.Target(&target);
    Step(20);
    part.Recovery();
    // Recovery turns back over the following steps, so right after the call it is still under way.
    EXPECT_EQ(part.status, AimPart::AimStatus::Ing);
}

}}
