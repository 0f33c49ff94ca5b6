/*
 * Gives scene objects entities when the sender starts. OnStart hands over to MyBaker, which
 * creates the entities, keeps them in the sender's list and passes plain handles to the receiving
 * components.
 */
#include "framework/ui/media/EntitySender.h"

#include "engine/tree/SceneObject.h"
#include "engine/tree/entities/EntitySystems.h"

const FieldTable& EntitySender::Fields()
{
    static const FieldTable table =
        FieldTable::Of<EntitySender>("EntitySender")
            .Add("EntityReceivers", &EntitySender::EntityReceivers, "Objects whose components get an entity");
    return table;
}

void EntitySender::OnStart()
{
    MyBaker::Bake(*this);
}

void MyBaker::Bake(EntitySender& sender)
{
    EntityWorld* world = EntitySystems::World();
    if (!world)
        return;
    // The sender's own entity must be the first in the list, because the loop below finds it with
    // front().
    world->Set<SentEntity>(sender.entities.emplace_back(OwnedEntity::Create()));
    for (const Ref<SceneObject>& receiver : sender.EntityReceivers)
    {
        if (!receiver)
            continue;
        // A receiver that is the sender's own object shares the tagged entity. Each other entry
        // gets a new one, even if the same object is listed twice.
        const Entity entity = receiver.Get() == &sender.Object()
                                  ? sender.entities.front().Get()
                                  : sender.entities.emplace_back(OwnedEntity::Create()).Get();
        for (IReceiveEntity* component : receiver->FindAll<IReceiveEntity>())
            component->SetReceivedEntity(entity);
    }
}
