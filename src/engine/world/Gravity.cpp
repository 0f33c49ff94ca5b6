/*
 * Remembers the Gravity enabled last and gives its vector while it is active; otherwise Current
 * returns the standard, even if an earlier component is still active.
 */
#include "engine/world/Gravity.h"

namespace {

Ref<Gravity> latestGravity;

}

const FieldTable& Gravity::Fields()
{
    static const FieldTable table = FieldTable::Of<Gravity>("Gravity").Add(
        "vector", &Gravity::vector, "Acceleration in units a second, each second");
    return table;
}

Vec3f Gravity::Current()
{
    return latestGravity && latestGravity->IsActive() ? latestGravity->vector : standard;
}

void Gravity::OnEnable()
{
    latestGravity = this;
}
