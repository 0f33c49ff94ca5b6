#pragma once

#include "engine/tree/entities/Entity.h"
#include "framework/core/interfaces/GameObjects.h"

namespace Qel {

// A game object that is only an entity. Reading a record that the entity lacks throws std::logic_error.
class BaseObject : public virtual CoreObject
{
public:
    explicit BaseObject(Entity entity) : entity(entity) {}
    void Replace(Entity other) { entity = other; }

    bool IsAuto() const override { return false; }
    bool IsExist() const override { return true; }
    int32_t GetIndex() const override { return 0; }
    Value GetId() const override { return 0; }
    Entity GetEntity() const override { return entity; }
    // It has none: throws std::logic_error.
    std::string GetName() const override;

    // From its UnknowData.
    int32_t GetBaseType() const;
    float GetRadius() const;
    float GetHeight() const;

    virtual Vec3f GetPosition() const;
    virtual Quat GetRotation() const;
    void SetPosition(Vec3f position);
    void SetRotation(Quat rotation);
    // It has no presentation apart from the entity.
    void UpdatePosition(Vec3f position) { SetPosition(position); }
    void UpdateRotation(Quat rotation) { SetRotation(rotation); }

private:
    Entity entity;
};

}
