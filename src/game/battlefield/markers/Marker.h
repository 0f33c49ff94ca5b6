#pragma once

#include "engine/base/maths/Color.h"
#include "engine/base/maths/Vectors.h"
#include "engine/tree/Component.h"

#include <optional>

class FieldTable;
enum class Identity;
enum class Relation;

// Something on the map that its owner shows and hides.
class Marker : public Component
{
public:
    void Show();
    void Hide();
    // False until the first Show, even if its object is active.
    bool IsShow() const { return show; }

private:
    bool show = false;
};

namespace Markers {

// None for Relation::None.
std::optional<Color> ByRelation(Relation r, Color self, Color partner, Color enemy);
// None for Identity::None.
std::optional<Color> ByIdentity(Identity i, Color red, Color green, Color blue);
// Sets the material colour of every renderer on the object and below it.
void Tint(const SceneObject& object, Color color);
// Below the point, just above the route lines.
constexpr Vec3f OnGround(Vec3f point)
{
    return {point.x, 0.03f, point.z};
}
// Scales a flat marker to reach `size` - 1 cells beyond its own, if `step` is its scale for one cell.
void CoverCells(SceneObject& marker, float size, float step);

}
