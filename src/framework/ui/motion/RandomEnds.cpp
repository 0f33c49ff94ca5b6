/*
 * Picks random end points in a ring sector around remembered centres. Remember has to run before
 * Draw, because Draw overwrites the caller's points and the centres are the only copy of the
 * authored ones.
 */
#include "framework/ui/motion/RandomEnds.h"

#include "engine/base/maths/Random.h"
#include "framework/core/geometry/MathTools.h"

#include <cmath>

namespace Qel {

const FieldTable& RandomEnds::Fields()
{
    static const FieldTable table =
        FieldTable::Of<RandomEnds>("RandomEnds")
            .Add("randomStart", &RandomEnds::randomStart, "Draw the start for each run")
            .Add("randomEnd", &RandomEnds::randomEnd, "Draw the end for each run")
            .Add("radiusStartMin", &RandomEnds::radiusStartMin, "Least distance from the authored start")
            .Add("radiusStartMax", &RandomEnds::radiusStartMax, "Greatest distance from it")
            .Add("radiusEndMin", &RandomEnds::radiusEndMin, "Least distance from the authored end")
            .Add("radiusEndMax", &RandomEnds::radiusEndMax, "Greatest distance from it")
            .Add("angle", &RandomEnds::angle, "Width of the sector, in degrees")
            .Add("offsetAngle", &RandomEnds::offsetAngle, "Where the sector begins, from +x towards +y");
    return table;
}

void RandomEnds::Remember(Vec3f start, Vec3f end)
{
    startCentre = start;
    endCentre = end;
}

void RandomEnds::Draw(Vec3f& start, Vec3f& end) const
{
    // An end that is not random is left as the caller has it.
    if (randomStart)
        start = GetPoint(startCentre, radiusStartMin, radiusStartMax);
    if (randomEnd)
        end = GetPoint(endCentre, radiusEndMin, radiusEndMax);
}

Vec3f RandomEnds::GetPoint(Vec3f centre, float radiusMin, float radiusMax) const
{
    const float radius = Random::Range(radiusMin, radiusMax);
    // The sector runs from offsetAngle to offsetAngle plus angle: 90 and 45 give directions from
    // 45 to 135 degrees.
    const double radians = MathTools::Radians(Random::Range(0.0f, angle) + offsetAngle);
    // A centre of (10, 20), a radius of 5 and 90 degrees give (10, 25, 0); the centre's z is
    // dropped.
    return {centre.x + float(std::cos(radians)) * radius, centre.y + float(std::sin(radians)) * radius, 0};
}

}
