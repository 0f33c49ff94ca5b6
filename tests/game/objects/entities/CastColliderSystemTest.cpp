/*
 * Checks ray, view and shape casts against colliders, by an independent measure in random scenes
 * and by hand-placed limits. A random scene casts for one frame at turned bodies, then samples the
 * signed distance to them along the same way to decide which bodies the result buffers should
 * list. Results too close to call are dropped, and a count of judged hits proves at the end that
 * the scenes did produce contacts. The draws share one seeded generator, so adding or moving a
 * draw changes the scenes that follow.
 */
#include "game/objects/entities/CastColliderSystem.h"

#include "engine/base/maths/Random.h"
#include "game/objects/entities/CastData.h"
#include "tests/support/EntityScene.h"

#include <cmath>

namespace Qel {

// The judge of the random scenes walks each way in small steps and measures the distance to every shape.
class CastColliderSystemTest : public EntityScene
{
protected:
    CastColliderSystemTest() { EntitySystems::Add<CastColliderSystem>(); }

    // Start and end lie in a cube with edge 10, so a way is at most 17.3 long and a step 0.043.
    // Some sample is within half a step, 0.022, of the closest point, which keeps the error below
    // graze. Longer ways need more steps.
    static constexpr int steps = 400;
    // Nearer misses and shallower hits are below what the steps can judge.
    static constexpr float graze = 0.03f;

    float Draw(float from, float to) { return Lerp(from, to, float(random.Next(10'001)) / 10'000); }
    Vec3f DrawPoint(float from, float to) { return {Draw(from, to), Draw(from, to), Draw(from, to)}; }

    std::vector<Entity> Scatter()
    {
        std::vector<Entity> bodies;
        for (int i = 0; i < 4; i++)
            for (const EntityCollider& collider : {EntityCollider::Sphere(DrawPoint(-1, 1), Draw(0.3f, 1.5f)),
                                                   EntityCollider::Box(DrawPoint(-1, 1), DrawPoint(0.4f, 3)),
                                                   EntityCollider::Capsule(Draw(0, 3), Draw(0.3f, 1))})
            {
                bodies.push_back(Make(DrawPoint(-4, 4), collider));
                World().Get<LocalTransform>(bodies.back()).rotation = FromEuler(DrawPoint(0, 360));
            }
        return bodies;
    }

    // Negative inside.
    static float Gap(Entity body, Vec3f point)
    {
        const EntityCollider& shape = World().Get<EntityCollider>(body);
        // Undoes place and rotation, so that the shapes can be measured in their own axes.
        const Vec3f p = Inverse(World().Get<LocalTransform>(body).rotation) * (point - PlaceOf(body));
        if (shape.type == ColliderType::Sphere)
            return Distance(p, shape.centre) - shape.radius;
        // The axis runs from the capsule's origin up to size.y, not to both sides of it.
        if (shape.type == ColliderType::Capsule)
            return Distance(p, {0, std::clamp(p.y, 0.0f, shape.size.y), 0}) - shape.radius;
        const Vec3f low = shape.centre - shape.size / 2, high = shape.centre + shape.size / 2;
        const float outside = Distance(p, {std::clamp(p.x, low.x, high.x), std::clamp(p.y, low.y, high.y),
                                           std::clamp(p.z, low.z, high.z)});
        // Clamping gives 0 for a point inside, where the depth below the nearest face counts
        // instead: in a cube of edge 2 around 0, the point (0.5, 0, 0) gets -0.5.
        return outside > 0 ? outside
                           : -std::min({p.x - low.x, high.x - p.x, p.y - low.y, high.y - p.y, p.z - low.z,
                                        high.z - p.z});
    }
    static float LeastGap(Entity body, Vec3f from, Vec3f to)
    {
        float least = Gap(body, from);
        for (int i = 1; i <= steps; i++)
            least = std::min(least, Gap(body, Lerp(from, to, float(i) / steps)));
        return least;
    }

    // The pointer leads into the asker's buffer, so it must not be kept beyond a change of that
    // buffer.
    template <class Element>
    static const Element* Listed(Entity asker, Entity body)
    {
        const auto& buffer = World().Get<std::vector<Element>>(asker);
        const auto found = std::ranges::find(buffer, body, &Element::entity);
        return found == buffer.end() ? nullptr : &*found;
    }
    void Judge(bool isListed, float gap)
    {
        if (std::abs(gap) < graze)
            return;
        EXPECT_EQ(isListed, gap < 0) << "gap " << gap;
        hits += isListed;
    }

    SeededRandom random{7};
    int hits = 0;
};

TEST_F(CastColliderSystemTest, RandomScenesAgreeWithBruteForce)
{
    for (int scene = 0; scene < 40; scene++)
    {
        SCOPED_TRACE(scene);
        const std::vector<Entity> bodies = Scatter();
        const Vec3f from = DrawPoint(-5, 5), to = DrawPoint(-5, 5);
        // The view takes `to` as a direction, the ray and the sphere take it as their end point.
        const CastViewData view = {Draw(-40, 300), to, Draw(1, 6), from};
        const float radius = Draw(0, 2);
        const Entity asker = Make({}, CastRayData{from, to, true}, view,
                                  CastColliderData{ColliderType::Sphere, from, to, radius});
        const Entity single = Make({}, CastRayData{from, to});
        RunFrames(1);

        float nearest = INFINITY;
        for (const Entity body : bodies)
        {
            const float gap = LeastGap(body, from, to);
            // A swept sphere touches a body when its centre passes nearer than its radius: least
            // gap 0.8 and radius 1 give -0.2, a hit.
            Judge(Listed<CastHitsData>(asker, body), gap - radius);
            const Vec3f way = Normalised(PlaceOf(body) - from);
            const bool isInCone =
                view.angle <= 0 || Dot(way, Normalised(to)) >= std::cos(view.angle / 2 * degreesToRadians);
            // The cone is tested against the body's place, the reach against its surface. Outside
            // the cone, 1 stands for a miss too clear to be dropped as a graze.
            Judge(Listed<ViewHitsData>(asker, body), isInCone ? Gap(body, from) - view.radius : 1);

            const RayHitsData* hit = Listed<RayHitsData>(asker, body);
            Judge(hit, gap);
            if (!hit)
                continue;
            nearest = std::min(nearest, Distance(from, hit->point));
            // A ray that starts inside counts for the nearest hit, but has no entry point to
            // check.
            if (Gap(body, from) < 0)
                continue;
            // A least gap of 0 means that the hit point is on the surface and that the ray did not
            // enter the body before it.
            EXPECT_NEAR(LeastGap(body, from, hit->point), 0, 1e-3f);
            EXPECT_NEAR(Gap(body, hit->point + hit->normal), 1, 1e-3f);
        }
        const RayHitData* first = World().Find<RayHitData>(single);
        // Both requests must arrive at exactly the same point; without a hit both sides are
        // infinite.
        EXPECT_EQ(first ? Distance(from, first->point) : INFINITY, nearest);
        // A body left over could stop the next scene's single ray, though the loop there would not
        // measure it.
        for (const Entity body : bodies)
            World().Destroy(body);
    }
    EXPECT_GT(hits, 100);
}

// The cube reaches 1 to each side of its way and 1 past the end, to x = 11. The turned box reaches
// down to z = 0.89 and is hit, the unturned one to 1.1. The balls are 0.28 and 0.42 from the
// cube's edge, with radius 0.3. The capsules begin at x = 10.9 and 11.1.
TEST_F(CastColliderSystemTest, ABoxRequestSweepsACubeWithThatEdge)
{
    const Entity diamond = Make({5, 0, 1.6f}, EntityCollider::Box({}, {1, 1, 1}));
    World().Get<LocalTransform>(diamond).rotation = FromEuler({0, 45, 0});
    const std::pair<Entity, bool> cases[] = {
        {diamond, true},
        {Make({5, 0, 1.6f}, EntityCollider::Box({}, {1, 1, 1})), false},
        {Make({5, 1.2f, 1.2f}, EntityCollider::Sphere({}, 0.3f)), true},
        {Make({5, 1.3f, 1.3f}, EntityCollider::Sphere({}, 0.3f)), false},
        {Make({11.2f, -4, 0}, EntityCollider::Capsule(8, 0.3f)), true},
        {Make({11.4f, -4, 0}, EntityCollider::Capsule(8, 0.3f)), false},
        {Make({5, 0, 0}, EntityCollider()), false},
    };
    const Entity asker = Make({}, CastColliderData{ColliderType::Box, {}, {10, 0, 0}, 2});
    RunFrames(1);
    for (const auto& one : cases)
        EXPECT_EQ(Listed<CastHitsData>(asker, one.first) != nullptr, one.second) << &one - cases;
    EXPECT_EQ(World().Get<HitData>(asker).length, 3);
    EXPECT_EQ(World().Get<HitData>(asker).time, Clock::GameTime());
    EXPECT_FALSE(World().Has<CastColliderData>(asker));
}

// Half of 90 degrees is 45, exactly where `edge` stands, so the limit itself is inside. `beyond`
// stands at 46.1 degrees and is left out although its radius still reaches into the cone. The
// asker has no direction to itself and is listed all the same.
TEST_F(CastColliderSystemTest, AViewKeepsWhatIsOnItsEdgeOrAtItsOrigin)
{
    const EntityCollider ball = EntityCollider::Sphere({}, 0.1f);
    const Entity edge = Make({2, 0, 2}, ball), beyond = Make({2.08f, 0, 2}, ball), own = Make({}, ball);
    World().Set(own, CastViewData{90, {0, 0, 3}, 5});
    RunFrames(1);
    EXPECT_TRUE(Listed<ViewHitsData>(own, edge));
    EXPECT_TRUE(Listed<ViewHitsData>(own, own));
    EXPECT_FALSE(Listed<ViewHitsData>(own, beyond));
}

TEST_F(CastColliderSystemTest, ARayMarksWhatItHitsForOneFrameUnlessItScans)
{
    using Marks = std::vector<BeRayHitsData>;
    const Entity body = Make({3, 0, 0}, EntityCollider::Sphere({}, 1));
    const Entity asker = Make({}, CastRayData{{}, {9, 0, 0}, true});
    RunFrames(1);
    EXPECT_TRUE(Listed<BeRayHitsData>(body, asker));
    World().Set(asker, CastRayData{.End = {9, 0, 0}, .isScan = true});
    RunFrames(1);
    // Neither the mark of the frame before nor one from the scan may be there.
    EXPECT_FALSE(World().Has<Marks>(body));
    EXPECT_FALSE(World().Has<CastRayData>(asker));
    EXPECT_THAT(World().Get<RayHitData>(asker).normal, IsAt(-1, 0, 0));
}

}
