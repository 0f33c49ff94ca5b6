/*
 * Gives entity tests a world that advances by a fixed step, with helpers that make entities and
 * read back where they are and which way they face. The step is set before the frames start and
 * goes back to 0 after they finish, so it does not carry over into the next test.
 */
#pragma once

#include "engine/base/Clock.h"
#include "engine/tree/Frame.h"
#include "engine/tree/entities/EntityTransforms.h"

#include <gmock/gmock.h>

MATCHER_P2(IsWithin, tolerance, expected, "")
{
    *result_listener << "is (" << arg.x << ", " << arg.y << ", " << arg.z << ")";
    return Distance(arg, expected) <= tolerance;
}

inline auto IsAt(float x, float y, float z)
{
    return IsWithin(1e-3f, Vec3f{x, y, z});
}

// A test that runs frames of a fixed length over the default entity world.
class EntityScene : public testing::Test
{
protected:
    explicit EntityScene(double step = 0.125)
    {
        Clock::SetStep(step);
        Frame::Start();
        // The first frame takes no time.
        Frame::Run();
    }
    ~EntityScene() override
    {
        Frame::Finish();
        Clock::SetStep(0);
    }

    static EntityWorld& World() { return *EntitySystems::World(); }
    template <class... Records>
    static Entity Make(Vec3f position, Records... records)
    {
        const Entity entity = World().Create();
        World().Set(entity, LocalTransform{position});
        (World().Set(entity, records), ...);
        return entity;
    }
    static Vec3f PlaceOf(Entity entity) { return World().Get<LocalTransform>(entity).position; }
    static Vec3f FacingOf(Entity entity)
    {
        // An entity without rotation faces along +z.
        return World().Get<LocalTransform>(entity).rotation * Vec3f{0, 0, 1};
    }
    // With the default step, 8 frames advance the clock by 1.
    static void RunFrames(int count)
    {
        for (int i = 0; i < count; i++)
            Frame::Run();
    }
};
