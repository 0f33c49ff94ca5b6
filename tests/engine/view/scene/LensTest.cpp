/*
 * Checks Lens in two ways: 500 seeded random cases compare WorldToScreen with the plain matrix
 * product and send a ray back through the pixel found, and two fixed lenses pin down where the
 * horizon stands. The fixed seed brings the same cases in each run. Screen y grows upwards, so 720
 * is the top edge.
 */
#include "engine/view/scene/Lens.h"
#include "engine/base/maths/Random.h"

#include <gtest/gtest.h>

namespace {

float Draw(SeededRandom& random, int below)
{
    return float(random.Next(-below * 100, below * 100)) / 100;
}

TEST(Lens, WorldToScreenIsThePlainProjection)
{
    SeededRandom random(7);
    for (int i = 0; i < 500; i++)
    {
        const Lens lens{.position = {Draw(random, 9), Draw(random, 9), Draw(random, 9)},
                        .rotation = FromEuler({Draw(random, 80), Draw(random, 180), Draw(random, 20)}),
                        .fieldOfView = 36,
                        .orthographic = i % 3 == 0,
                        .pixels = {1280, 720}};
        const Vec3f point = {Draw(random, 20), Draw(random, 20), Draw(random, 20)};
        const Vec3f shown = lens.WorldToScreen(point);

        const Mat4 matrix = lens.ViewToClip() * lens.WorldToView();
        // Elements lie column by column, so a row is every fourth one, and 12 + r holds the
        // translation.
        const auto row = [&](int r) {
            return matrix.m[r] * point.x + matrix.m[4 + r] * point.y + matrix.m[8 + r] * point.z +
                   matrix.m[12 + r];
        };
        const float depth = TransformPoint(lens.WorldToView(), point).z;
        // Close to depth 0 the perspective division blows up. Points well behind the lens are
        // still compared.
        if (std::abs(depth) < 0.5f)
            continue;
        EXPECT_NEAR(shown.z, depth, 1e-3f);
        EXPECT_NEAR(shown.x, (row(0) / row(3) + 1) * 640, 0.1f + std::abs(shown.x) * 1e-4f);
        EXPECT_NEAR(shown.y, (row(1) / row(3) + 1) * 360, 0.1f + std::abs(shown.y) * 1e-4f);

        if (depth < lens.nearest)
            continue;
        // The ray through that pixel meets the point again.
        const Ray ray = lens.ScreenToRay({shown.x, shown.y});
        EXPECT_NEAR(Length(ray.direction), 1, 1e-5f);
        // With a direction of length 1 the dot product is the distance along the ray.
        const Vec3f met = ray.At(Dot(point - ray.origin, ray.direction));
        EXPECT_LT(Distance(met, point), 0.01f);
    }
}

TEST(Lens, KnowsWhereTheHorizonLies)
{
    const Lens level{.fieldOfView = 30, .pixels = {1280, 720}};
    EXPECT_NEAR(level.Horizon(), 0.5f, 1e-5f);
    Lens lowered = level;
    // Half of the 30 degree view is 15, so this tilt puts the horizon on the top edge.
    lowered.rotation = FromEuler({15, 0, 0});
    EXPECT_NEAR(lowered.Horizon(), 1, 1e-4f);
    EXPECT_NEAR(lowered.WorldToScreen({0, 0, 1e6f}).y, 720, 0.1f);
}

}
