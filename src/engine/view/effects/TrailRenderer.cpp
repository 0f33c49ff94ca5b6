/*
 * Records where its object has been as the points of a line, newest first, with the time of each
 * in a parallel list. Both lists must grow and shrink together. A late update moves the head to
 * the object and drops old points from the tail.
 */
#include "engine/view/effects/TrailRenderer.h"

#include "engine/base/Clock.h"
#include "engine/tree/SceneObject.h"

const FieldTable& TrailRenderer::Fields()
{
    static const FieldTable table =
        FieldTable::Of<TrailRenderer>("TrailRenderer")
            .Base<LineRenderer>()
            .Add("time", &TrailRenderer::time, "Seconds for which the way stays visible")
            .Add("minDistance", &TrailRenderer::minDistance, "The least distance between two corners");
    return table;
}

void TrailRenderer::Clear()
{
    points.clear();
    times.clear();
}

void TrailRenderer::OnLateUpdate()
{
    const double now = Clock::GameTime();
    // Points that came from elsewhere have no times yet and count as passed now.
    times.resize(points.size(), now);
    // The first point follows the object until it is far enough from the second to stay behind.
    if (points.size() < 2 || Distance(points[0], points[1]) >= minDistance)
    {
        points.emplace(points.begin());
        times.emplace(times.begin());
    }
    points[0] = Object().Position();
    times[0] = now;
    // With time 0.25 at second 10, points from before 9.75 go. The head always stays.
    while (times.size() > 1 && times.back() < now - time)
    {
        points.pop_back();
        times.pop_back();
    }
}

void TrailRenderer::OnDisable()
{
    Clear();
    LineRenderer::OnDisable();
}
