#pragma once

#include "engine/base/fields/FieldTable.h"
#include "engine/base/maths/Vectors.h"

namespace Qel {

// The settings of a tween whose end points are drawn anew for each run, around the authored ones.
class RandomEnds
{
public:
    static const FieldTable& Fields();

protected:
    void Remember(Vec3f start, Vec3f end);
    void Draw(Vec3f& start, Vec3f& end) const;

private:
    // In the plane z = 0.
    Vec3f GetPoint(Vec3f centre, float radiusMin, float radiusMax) const;

    bool randomStart = false;
    bool randomEnd = false;
    float radiusStartMin = 0;
    float radiusStartMax = 0;
    float radiusEndMin = 0;
    float radiusEndMax = 0;
    float angle = 360;
    float offsetAngle = 0;

    Vec3f startCentre;
    Vec3f endCentre;
};

}
