/*
 * Converts between world, view, clip space and pixels for a camera that looks along its own z axis
 * with y up. All projections rest on the half height of the picture, and the width follows from
 * the pixels, whose height must not be 0. WorldToScreen and ScreenToRay work without the matrices,
 * so a change to the projection has to be made in both places.
 */
#include "engine/view/scene/Lens.h"

#include <cmath>

namespace {

float HalfHeight(const Lens& lens)
{
    // For perspective this is the half height at distance 1: 60 degrees give tan 30, about 0.577.
    return lens.orthographic ? lens.orthographicSize : std::tan(lens.fieldOfView * 0.5f * degreesToRadians);
}

float Aspect(const Lens& lens)
{
    return float(lens.pixels.x) / float(lens.pixels.y);
}

}

Mat4 Lens::WorldToView() const
{
    return Inverse(Placement(position, rotation, {1, 1, 1}));
}

Mat4 Lens::ViewToClip() const
{
    const float up = 1 / HalfHeight(*this);
    const float depth = farthest - nearest;
    Mat4 clip;
    clip.m[0] = up / Aspect(*this);
    clip.m[5] = up;
    if (orthographic)
    {
        // Depth runs from -1 at the nearest plane to 1 at the farthest, as in the perspective case
        // below.
        clip.m[10] = 2 / depth;
        clip.m[14] = -(farthest + nearest) / depth;
        return clip;
    }
    clip.m[10] = (farthest + nearest) / depth;
    // Takes the depth over into w, by which the result is divided later. For w to be the depth
    // alone, the last element has to be 0.
    clip.m[11] = 1;
    clip.m[14] = -2 * farthest * nearest / depth;
    clip.m[15] = 0;
    return clip;
}

Vec3f Lens::WorldToScreen(Vec3f point) const
{
    const Vec3f seen = Inverse(rotation) * (point - position);
    float scale = float(pixels.y) * 0.5f / HalfHeight(*this);
    // The sign of the depth is kept, which mirrors points behind the camera. The tiny number
    // avoids a division by zero in the camera's own plane.
    if (!orthographic)
        scale /= seen.z == 0 ? 1e-6f : seen.z;
    return {seen.x * scale + float(pixels.x) * 0.5f, seen.y * scale + float(pixels.y) * 0.5f, seen.z};
}

Ray Lens::ScreenToRay(Vec2f pixel) const
{
    const float scale = HalfHeight(*this) * 2 / float(pixels.y);
    const Vec3f aside = {(pixel.x - float(pixels.x) * 0.5f) * scale,
                         (pixel.y - float(pixels.y) * 0.5f) * scale, 0};
    if (orthographic)
        return {position + rotation * (aside + Vec3f{0, 0, nearest}), rotation * Vec3f{0, 0, 1}};
    // At depth 1, so multiplying by nearest lands on the nearest plane. Normalising before that
    // would put the start on a sphere instead.
    const Vec3f ahead = aside + Vec3f{0, 0, 1};
    return {position + rotation * (ahead * nearest), Normalised(rotation * ahead)};
}

float Lens::Horizon(float fadeEnd) const
{
    const Vec3f forward = rotation * Vec3f{0, 0, 1};
    const float level = Length(Vec2f{forward.x, forward.z});
    // No horizon can be computed here: looking up puts it below the picture, anything else above
    // it.
    if (orthographic || level == 0)
        return forward.y > 0 ? -1 : 2;
    if (fadeEnd > position.y && position.y > 0)
    {
        // The ground point at distance fadeEnd: from a height of 3 with a fadeEnd of 5 it lies 4
        // away along the ground. Dividing by level makes up for the shortened horizontal part of
        // forward.
        const float away = std::sqrt(fadeEnd * fadeEnd - position.y * position.y) / level;
        const Vec3f end = {position.x + forward.x * away, 0, position.z + forward.z * away};
        return WorldToScreen(end).y / float(pixels.y);
    }
    // The slope of the view against the half height: with 60 degrees, looking 30 degrees down
    // gives 1, the top edge, and 30 degrees up gives 0.
    return 0.5f - 0.5f * forward.y / level / HalfHeight(*this);
}
