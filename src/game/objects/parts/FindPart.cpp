/*
 * Searches around the owner by way of components on its entity: CastViewData is the question, and
 * ViewHitsData is the answer to the one before. Results therefore belong to the radius and angle
 * of the earlier call, and a call right after Stop finds nothing. FindElement and FindObject share
 * this one question, so each may receive hits that the other asked for.
 */
#include "game/objects/parts/FindPart.h"

#include "engine/tree/entities/EntityWorld.h"
#include "framework/shell/pool/ObjectService.h"
#include "game/objects/entities/CastData.h"
#include "game/objects/entities/EntityData.h"
#include "game/objects/services/ControlService.h"

namespace Qel {

const FieldTable& FindPart::Fields()
{
    static const FieldTable table = FieldTable::Of<FindPart>("FindPart");
    return table;
}

std::vector<Entity> FindPart::Search(float radius, float angle)
{
    EntityWorld& world = ObjectService::EntityManager();
    std::vector<Entity> found;
    // The hits are copied out first, because Stop removes the component that holds them.
    if (const auto* hits = world.Find<std::vector<ViewHitsData>>(self->GetEntity()))
        for (const ViewHitsData& hit : *hits)
            found.push_back(hit.entity);
    // Without this, a question not answered by the next call would bring the same hits again.
    Stop();
    // The view is fixed at the owner's place and forward axis as of this call.
    world.Set(self->GetEntity(),
              CastViewData{angle, self->GetRotation() * Vec3f{0, 0, 1}, radius, self->GetPosition()});
    return found;
}

std::vector<RealObject*> FindPart::FindElement(float radius, float angle)
{
    std::vector<RealObject*> elements;
    for (const Entity entity : Search(radius, angle))
        if (Control* control = ControlService::single()->Get(entity))
            elements.push_back(control);
    if (elementNotice && !elements.empty())
        elementNotice->FindElement(elements);
    return elements;
}

std::vector<BaseObject> FindPart::FindObject(float radius)
{
    std::vector<BaseObject> objects;
    for (const Entity entity : Search(radius, 360))
        if (ObjectService::EntityManager().Has<UnknowData>(entity))
            objects.emplace_back(entity);
    if (objectNotice && !objects.empty())
        objectNotice->FindObject(objects);
    return objects;
}

void FindPart::Stop()
{
    ObjectService::EntityManager().Remove<std::vector<ViewHitsData>>(self->GetEntity());
    ObjectService::EntityManager().Remove<CastViewData>(self->GetEntity());
}

}
