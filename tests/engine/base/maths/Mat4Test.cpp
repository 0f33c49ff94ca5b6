/*
 * Checks that placements combine from parent to child and can be undone by the inverse.
 */
#include "engine/base/maths/Mat4.h"

#include <gtest/gtest.h>

namespace {

void ExpectNear(Vec3f a, Vec3f b)
{
    EXPECT_LT(Distance(a, b), 1e-5f) << a.x << " " << a.y << " " << a.z;
}

}

TEST(Mat4, PlaceAndUndo)
{
    const Mat4 parent = Placement({1, 2, 3}, FromEuler({0, 90, 0}), {2, 2, 2});
    // The point (0, 1, 0) becomes (0, 3, 1) in the parent's space, is doubled to (0, 6, 2), turned
    // to (2, 6, 0) and moved to (3, 8, 3). A direction skips the moves.
    const Mat4 child = parent * Placement({0, 0, 1}, {}, {1, 3, 1});
    ExpectNear(TransformPoint(child, {0, 1, 0}), {3, 8, 3});
    ExpectNear(TransformDirection(child, {0, 0, 1}), {2, 0, 0});
    ExpectNear(TransformPoint(Inverse(child), {3, 8, 3}), {0, 1, 0});
    // Nothing comes back from an object scaled to nothing, and nothing breaks.
    ExpectNear(TransformPoint(Inverse(Placement({1, 2, 3}, {}, {0, 0, 0})), {5, 5, 5}), {0, 0, 0});
}
