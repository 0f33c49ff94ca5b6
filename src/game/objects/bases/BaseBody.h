#pragma once

#include "engine/tree/Component.h"
#include "engine/tree/entities/OwnedEntity.h"
#include "framework/core/interfaces/GameObjects.h"

class FieldTable;

namespace Qel {

struct BaseInfo;

// What elements and controls have in common: a slot in a registry, an entity that holds their place, a skin.
class BaseBody : public Component, public virtual RealObject
{
public:
    static const FieldTable& Fields();

    int32_t index = 0;
    bool exist = false;
    bool isAuto = false;
    bool debug = false;
    Ref<SceneObject> skin;

    bool IsAuto() const final { return isAuto; }
    bool IsExist() const final { return exist; }
    bool IsDebug() const final { return debug; }
    int32_t GetIndex() const final { return index; }
    Value GetId() const override { return 0; }
    Entity GetEntity() const override { return entity; }
    SceneObject* GetSceneObject() const final { return &Object(); }
    DataObject* GetData() const override { return nullptr; }

    int32_t GetTotal() const override { return 1; }
    int32_t GetNumber() const override { return 1; }
    // The skin component, if there is one.
    Skin* GetObject() const override { return skinComponent.Get(); }
    Skin* GetObject(int32_t /*member*/) const override { return skinComponent.Get(); }

    // Of the entity. Without one, they read the scene object and write nothing.
    Vec3f GetPosition() const override;
    Quat GetRotation() const override;
    void SetPosition(Vec3f position) override;
    void SetRotation(Quat rotation) override;
    // Moves the scene object, not the entity.
    void UpdatePosition(Vec3f position) override;

    // Gives the entity a collider and, if the definition asks for it, the scene object a rigid body.
    void InitBase(const BaseInfo& info) { InitBase(info, entity); }
    void InitBase(const BaseInfo& info, Entity target);

    void OnFieldsSet() override;

protected:
    // Creates the entity if there is none, and puts it where the scene object is.
    void PlaceEntity();
    // Does nothing while there is a skin.
    void MakeSkin(std::string_view skinName);
    void ReturnSkin();

    OwnedEntity entity;

private:
    Ref<Skin> skinComponent;
};

}
