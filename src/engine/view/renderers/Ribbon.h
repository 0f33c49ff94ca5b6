#pragma once

#include "engine/base/maths/Color.h"
#include "engine/base/maths/Vectors.h"

#include <span>

class Material;
class SceneView;

struct RibbonPoint
{
    Vec3f position; // in the world
    float width = 0;
    Color color;
};

enum class RibbonFacing
{
    Camera,
    Up // lies flat
};

// Adds a band through the points to the view. Their colours are multiplied with the material's, which runs
// from its main colour to its second one. Without a material the band is see-through. The shift orders the
// layers of one thing. A band that ends where it begins is closed.
void AddRibbon(SceneView& view, std::span<const RibbonPoint> points, RibbonFacing facing,
               const Material* material, int queueShift = 0);
