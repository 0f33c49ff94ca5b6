#pragma once

#include "engine/base/fields/FieldTable.h"
#include "engine/tree/Component.h"
#include "engine/tree/entities/OwnedEntity.h"

#include <vector>

// Implemented by components that want the entity of their object.
class IReceiveEntity
{
public:
    virtual ~IReceiveEntity() = default;

    virtual void SetReceivedEntity(Entity entity) = 0;
};

// Tags the entity of a sender.
struct SentEntity
{
};

// When it starts, makes an entity for itself and for each receiver and hands those over. They end with it.
class EntitySender : public Component
{
public:
    static const FieldTable& Fields();

    void OnStart() override;
    void OnDestroy() override { entities.clear(); }

private:
    friend struct MyBaker;

    std::vector<Ref<SceneObject>> EntityReceivers;
    std::vector<OwnedEntity> entities;
};

struct MyBaker
{
    static void Bake(EntitySender& sender);
};
