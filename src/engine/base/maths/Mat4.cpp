/*
 * Builds, multiplies and inverts 4x4 matrices and applies them to points and directions. The code
 * indexes columns first, so elements 12 to 14 are the translation.
 */
#include "engine/base/maths/Mat4.h"

#include <algorithm>
#include <cmath>
#include <utility>

// Applying the product is applying b first, then a.
Mat4 operator*(const Mat4& a, const Mat4& b)
{
    Mat4 product;
    for (int column = 0; column < 4; ++column)
        for (int row = 0; row < 4; ++row)
        {
            float sum = 0;
            for (int i = 0; i < 4; ++i)
                sum += a.m[i * 4 + row] * b.m[column * 4 + i];
            product.m[column * 4 + row] = sum;
        }
    return product;
}

// Each of the first three columns is a scaled, then rotated axis. With scale (2, 1, 1) and a yaw
// of 90, the x column is about (0, 0, -2).
Mat4 Placement(Vec3f position, Quat rotation, Vec3f scale)
{
    const Vec3f x = rotation * Vec3f{scale.x, 0, 0};
    const Vec3f y = rotation * Vec3f{0, scale.y, 0};
    const Vec3f z = rotation * Vec3f{0, 0, scale.z};
    return {{x.x, x.y, x.z, 0, y.x, y.y, y.z, 0, z.x, z.y, z.z, 0, position.x, position.y, position.z, 1}};
}

Mat4 Inverse(const Mat4& matrix)
{
    // Gauss and Jordan, a column at a time: what turns the matrix into the unit turns the unit into the
    // inverse.
    double left[4][4];
    double right[4][4] = {{1, 0, 0, 0}, {0, 1, 0, 0}, {0, 0, 1, 0}, {0, 0, 0, 1}};
    // Columns land in the rows of left. The inverse of a transposed matrix is the transposed
    // inverse, so copying back the same way restores the layout.
    std::copy_n(matrix.m, 16, &left[0][0]);
    for (int step = 0; step < 4; ++step)
    {
        // Dividing by the largest candidate keeps rounding errors small and avoids a zero pivot
        // while another row has a usable one.
        int largest = step;
        for (int i = step + 1; i < 4; ++i)
            if (std::abs(left[i][step]) > std::abs(left[largest][step]))
                largest = i;
        if (left[largest][step] == 0)
            return {{}};
        std::swap(left[step], left[largest]);
        std::swap(right[step], right[largest]);
        // Kept aside because the loop below overwrites this very element.
        const double pivot = left[step][step];
        for (int i = 0; i < 4; ++i)
        {
            left[step][i] /= pivot;
            right[step][i] /= pivot;
        }
        for (int other = 0; other < 4; ++other)
        {
            // A share of 0 keeps the pivot row from being subtracted from itself.
            const double share = other == step ? 0 : left[other][step];
            for (int i = 0; i < 4; ++i)
            {
                left[other][i] -= share * left[step][i];
                right[other][i] -= share * right[step][i];
            }
        }
    }
    Mat4 inverse;
    std::copy_n(&right[0][0], 16, inverse.m);
    return inverse;
}

Vec3f TransformPoint(const Mat4& matrix, Vec3f point)
{
    const float* m = matrix.m;
    const Vec3f moved = TransformDirection(matrix, point) + Vec3f{m[12], m[13], m[14]};
    const float depth = m[3] * point.x + m[7] * point.y + m[11] * point.z + m[15];
    // The bottom row gives 1 for a Placement, so the division matters only with perspective. At
    // depth 0 the point stays undivided.
    return depth == 0 ? moved : moved / depth;
}

// Leaves out the translation and the divide; scale still changes the length.
Vec3f TransformDirection(const Mat4& matrix, Vec3f direction)
{
    const float* m = matrix.m;
    return Vec3f{m[0], m[1], m[2]} * direction.x + Vec3f{m[4], m[5], m[6]} * direction.y +
           Vec3f{m[8], m[9], m[10]} * direction.z;
}
