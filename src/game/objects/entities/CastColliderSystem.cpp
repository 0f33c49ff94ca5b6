/*
 * Answers the shape, ray and cone requests that stand on entities. Each pass first drops the ray
 * marks of the pass before, then refreshes the bodies and works through the three kinds of
 * request. Answers and removals are recorded as commands for the end of the simulation, so the
 * records do not change while the queries run over them.
 */
#include "game/objects/entities/CastColliderSystem.h"

#include "engine/base/Clock.h"
#include "engine/tree/entities/EntityTransforms.h"
#include "game/objects/entities/CastData.h"
#include "game/objects/entities/CastTrailSystem.h"

namespace {

using RayMarks = std::vector<Qel::BeRayHitsData>;

// Writes the found entities and their number together, so that a reader can trust HitData::length
// for the buffer. Finding nothing still gives an empty buffer and a length of 0, which tells the
// asker that the request was answered.
template <class Element>
void AnswerWithBuffer(EntityCommands& answers, Entity asker, const std::vector<Entity>& found)
{
    std::vector<Element> buffer;
    for (const Entity entity : found)
        buffer.push_back({entity});
    answers.Set(0, asker, std::move(buffer));
    answers.Set(0, asker, Qel::HitData{int32_t(found.size()), Clock::GameTime()});
}

}

std::vector<std::type_index> CastColliderSystem::After() const
{
    // Projectiles must have flown first, or the hits would be tested against their places in the
    // last frame.
    return {typeid(CastTrailSystem)};
}

void CastColliderSystem::OnUpdate(EntityWorld& world)
{
    EntityCommands& answers = world.At(EntityWorld::Moment::EndOfSimulation);
    // Comes before the early return, so that marks also vanish in a frame without requests, and
    // before the rays, so that a new mark is recorded after the removal.
    world.Query<RayMarks>().Each(
        [&](Entity entity, const RayMarks&) { answers.Remove<RayMarks>(0, entity); });

    const size_t requests = world.Query<Qel::CastColliderData>().Count() +
                            world.Query<Qel::CastRayData>().Count() +
                            world.Query<Qel::CastViewData>().Count();
    // Without requests the refresh of all bodies is spared.
    if (requests == 0)
        return;
    bodies.Refresh(world);
    AnswerColliders(world, answers);
    AnswerRays(world, answers);
    AnswerViews(world, answers);
}

void CastColliderSystem::AnswerColliders(EntityWorld& world, EntityCommands& answers) const
{
    world.Query<Qel::CastColliderData>().Each([&](Entity asker, const Qel::CastColliderData& cast) {
        AnswerWithBuffer<Qel::CastHitsData>(answers, asker,
                                            cast.type == ColliderType::Box
                                                ? bodies.CastCube(cast.Start, cast.End, cast.radius)
                                                : bodies.CastSphere(cast.Start, cast.End, cast.radius));
        // Taken away with the answer, or the same request would be answered again in the next
        // frame.
        answers.Remove<Qel::CastColliderData>(0, asker);
    });
}

void CastColliderSystem::AnswerRays(EntityWorld& world, EntityCommands& answers) const
{
    world.Query<Qel::CastRayData>().Each([&](Entity asker, const Qel::CastRayData& ray) {
        const auto mark = [&](const EntityHits::Hit& hit) {
            if (!ray.isScan)
                answers.Set(0, hit.entity, RayMarks{{asker, hit.point, hit.normal}});
        };
        if (ray.multiple)
        {
            std::vector<Qel::RayHitsData> buffer;
            for (const EntityHits::Hit& hit : bodies.CastRay(ray.Start, ray.End))
            {
                buffer.push_back({hit.entity, hit.point, hit.normal});
                mark(hit);
            }
            // Written even when it is empty, unlike the single hit below, which leaves the asker's
            // record alone on a miss.
            answers.Set(0, asker, std::move(buffer));
        }
        else if (const auto hit = bodies.Nearest(ray.Start, ray.End))
        {
            answers.Set(0, asker, Qel::RayHitData{hit->point, hit->normal, hit->entity});
            mark(*hit);
        }
        answers.Remove<Qel::CastRayData>(0, asker);
    });
}

void CastColliderSystem::AnswerViews(EntityWorld& world, EntityCommands& answers) const
{
    // Rounding must not drop what stands exactly on the edge of the cone.
    constexpr float slackDegrees = 1e-4f;
    world.Query<Qel::CastViewData>().Each([&](Entity asker, const Qel::CastViewData& view) {
        // Start and end are equal, so this finds what lies within the radius; the cone is then cut
        // out of it.
        std::vector<Entity> found = bodies.CastSphere(view.origin, view.origin, view.radius);
        std::erase_if(found, [&](Entity entity) {
            const LocalTransform* place = world.Find<LocalTransform>(entity);
            // Without a place its direction cannot be measured, so it is dropped even when the
            // whole sphere is searched.
            if (!place)
                return true;
            const float aside = AngleBetween(view.direction, Normalised(place->position - view.origin));
            // The angle is the full opening: with 90, an entity stays up to 45 degrees from the
            // direction.
            return view.angle > 0 && aside > view.angle / 2 + slackDegrees;
        });
        AnswerWithBuffer<Qel::ViewHitsData>(answers, asker, found);
        answers.Remove<Qel::CastViewData>(0, asker);
    });
}
