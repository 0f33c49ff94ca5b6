/*
 * Draws an aiming arrow in one of two ways. Set fixes the two ends; then Create draws a finished
 * Bézier arc at once, or Make hands a throw to an entity in the EntityWorld and OnUpdate lengthens
 * the line frame by frame from wherever that entity is. Both ways share one line and one head, so
 * a flight has to be over before Create is called, or OnUpdate goes on appending its trail to the
 * arc.
 */
#include "game/battlefield/aiming/ArrowShow.h"

#include "engine/base/Clock.h"
#include "engine/base/Log.h"
#include "engine/tree/SceneObject.h"
#include "engine/tree/entities/EntityTransforms.h"
#include "engine/tree/entities/EntityWorld.h"
#include "framework/core/geometry/MathTools.h"
#include "framework/shell/pool/ObjectService.h"
#include "game/battlefield/markers/Marker.h"
#include "game/objects/entities/TrailData.h"
#include "game/rules/battle/Global.h"
#include "game/skills/shots/Ballistics.h"

#include <cmath>

const FieldTable& ArrowShow::Fields()
{
    static const FieldTable table =
        FieldTable::Of<ArrowShow>("ArrowShow")
            .Add("speed", &ArrowShow::speed, "Gives the time of a throw")
            .Add("totalTimeMax", &ArrowShow::totalTimeMax, "The longest throw, in seconds")
            .Add("red", &ArrowShow::red, "The tint for an enemy")
            .Add("green", &ArrowShow::green, "For the green side")
            .Add("blue", &ArrowShow::blue, "For an ally")
            .Add("arg", &ArrowShow::arg, "The larger, the flatter the standing arc")
            .Add("offset", &ArrowShow::offset, "Pulls both ends inwards")
            .Add("max", &ArrowShow::max, "The line's width at its tail")
            .Add("min", &ArrowShow::min, "At its head")
            .Add("gravity", &ArrowShow::gravity, "Of a throw; negative downwards")
            .Add("lineRenderer", &ArrowShow::lineRenderer, "The arc or trail")
            .Add("spriteRenderer", &ArrowShow::spriteRenderer, "Tinted with the line")
            .Add("arrow", &ArrowShow::arrow, "The head");
    return table;
}

void ArrowShow::Init()
{
    entity = OwnedEntity::Create();
}

void ArrowShow::Set(Vec3f s, Vec3f e)
{
    // An offset of 1 on ends 4 apart leaves 2 between them; an offset above half the distance
    // makes them change sides.
    const Vec3f pull = Normalised(e - s) * offset;
    start = s + pull;
    end = e - pull;
}

Vec3f ArrowShow::GetThreePoint(Vec3f a, Vec3f b) const
{
    using Qel::MathTools::ToVector2, Qel::MathTools::ToVector3;
    return ToVector3(GetThreePoint(ToVector2(a), ToVector2(b)));
}

// The result lies |b - a| / |arg| away from a: with arg 2 and a way of (10, 0) it is a + (2.24,
// -4.47). A negative arg mirrors it to the other side of the way, because the division cancels the
// sign of the cosine but not that of the sine.
Vec2f ArrowShow::GetThreePoint(Vec2f a, Vec2f b) const
{
    // Avoids the division by zero below; a control point on a leaves the curve straight.
    if (arg == 0)
        return a;
    // The way from a to b, turned by the angle whose tangent is `arg`, and divided by `arg`.
    const Vec2f way = b - a;
    const float cosine = std::copysign(1 / std::hypot(1.0f, arg), arg);
    const float sine = std::sqrt(1 - cosine * cosine);
    return a + Vec2f{way.x * cosine + way.y * sine, way.y * cosine - way.x * sine} / arg;
}

void ArrowShow::Create() const
{
    Draw(Qel::MathTools::GetBezierList(start, GetThreePoint(start, end), end, 20));
}

void ArrowShow::Draw(std::vector<Vec3f> points) const
{
    // Needs at least two points, as the head is turned along the last segment. It has to come
    // before the move, which takes the points away.
    arrow->SetPlace(end, LookRotation(Normalised(points.back() - points[points.size() - 2])));
    lineRenderer->points = std::move(points);
    lineRenderer->startWidth = max;
    lineRenderer->endWidth = min;
}

void ArrowShow::Make()
{
    if (!entity)
        Init();
    time = 0;
    // At speed 5, ends 3 apart take 0.6 s. Ends 20 apart would take 4 s and are cut to
    // totalTimeMax.
    totalTime = speed > 0 ? std::min(totalTimeMax, Distance(start, end) / speed) : 0;
    const Vec3f direction = Normalised(end - start);
    // The direction has length 1, so the throw is aimed one unit short of the end.
    const auto [angle, force] = Qel::Ballistics::GetAngleAndForceWithTime(start, end - direction, totalTime);
    // If either the angle or the force is infinite or NaN, the sum is not finite.
    if (totalTime <= 0 || !std::isfinite(angle + force))
    {
        // A flight that this call interrupts still has its throw data on the entity, and End
        // removes it.
        End();
        return Draw({start, end});
    }
    Log::NotAnError("{0} {1} {2} {3} {4} {5} {6} {7}", angle, force, start, end, speed, totalTimeMax,
                    direction, totalTime);
    lineRenderer->points.clear();
    arrow->SetPlace(start, LookRotation(direction));
    EntityWorld& world = Qel::ObjectService::EntityManager();
    // The entity is reused and still stands where the last throw left it, so its place is reset
    // before the new throw data is added.
    world.Set(entity, LocalTransform{.position = start});
    world.Set(entity, Qel::NextTranslation{start});
    world.Set(entity, Qel::CastThrowTrailData{.origin = start,
                                              .direction = direction,
                                              .speed = force,
                                              .angle = angle,
                                              .gravity = gravity,
                                              .nextTime = 0.1f});
    ing = true;
}

void ArrowShow::OnUpdate()
{
    if (!ing)
        return;
    time += Clock::FrameTime();
    // The motion is not worked out here: the trail just records where the entity stands in each
    // frame.
    const auto& place = Qel::ObjectService::EntityManager().Get<LocalTransform>(entity);
    lineRenderer->points.push_back(place.position);
    // The tail widens from min to max during the flight. Make starts a flight only with a
    // totalTime above 0, so the division holds. The last frame may overshoot: 1.1 s of 1 s gives
    // 0.215 for a max of 0.2.
    lineRenderer->startWidth = LerpUnclamped(min, max, time / totalTime);
    lineRenderer->endWidth = min;
    arrow->SetPlace(place.position, place.rotation);
    if (totalTime <= time)
        End();
}

// Leaves the trail and the head as they are. It may be called before the first throw, when there
// is no entity yet.
void ArrowShow::End()
{
    ing = false;
    if (entity)
        Qel::ObjectService::EntityManager().Remove<Qel::CastThrowTrailData>(entity);
}

void ArrowShow::SetRelation(Relation r) const
{
    if (r == Relation::Enemy || r == Relation::Partner)
        ChangeColor(r == Relation::Enemy ? red : blue);
}

void ArrowShow::SetIdentity(Identity i) const
{
    if (const auto color = Markers::ByIdentity(i, red, green, blue))
        ChangeColor(*color);
}

void ArrowShow::ChangeColor(Color color) const
{
    lineRenderer->OwnMaterial()->SetColor(color);
    spriteRenderer->OwnMaterial()->SetColor(color);
}
