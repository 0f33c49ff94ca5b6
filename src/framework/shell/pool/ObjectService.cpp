/*
 * Hands out scene objects and takes them back through a pool. GetObj first asks CacheService for
 * one under the key and otherwise copies the template; methods such as MakeOn then set parent and
 * place. DestroyObj puts the object back under its name, so the name must stay equal to the key
 * for the next GetObj to find it. PoolUse marks an object when it is made and counts its returns.
 */
#include "framework/shell/pool/ObjectService.h"

#include "engine/base/Log.h"
#include "engine/tree/entities/EntitySystems.h"
#include "engine/tree/templates/ObjectCopy.h"
#include "engine/tree/templates/Template.h"
#include "framework/client/logic/sync/SyncService.h"
#include "framework/shell/content/Resource.h"
#include "framework/shell/pool/CacheService.h"
#include "framework/shell/pool/PoolUse.h"

namespace Qel {

EntityWorld& ObjectService::EntityManager()
{
    if (!IsInWorld())
        throw std::logic_error("there is no entity world");
    return *EntitySystems::World();
}

bool ObjectService::IsInWorld()
{
    return EntitySystems::World() != nullptr;
}

Referable* ObjectService::SyncObjectOf(uint32_t id)
{
    const auto esse = Corvane::Logic::SyncService::Get(id);
    return esse ? esse->GetSyncObject() : nullptr;
}

ObjectService& ObjectService::SetContainer(SceneObject* obj)
{
    container = obj;
    return *this;
}

const SceneObject* ObjectService::GetTmpObj(std::string_view type, std::string_view name) const
{
    // The path has a slash where the pool key has a hyphen: "Effects/Boom" and "Effects-Boom".
    const Template* found = Resource::LoadAsset<Template>(std::string(type).append("/").append(name));
    return found ? &found->Root() : nullptr;
}

std::string ObjectService::GetCacheKey(std::string_view type, std::string_view name)
{
    return std::string(type).append("-").append(name);
}

SceneObject* ObjectService::GetObj(std::string_view type, std::string_view name)
{
    const std::string key = GetCacheKey(type, name);
    if (SceneObject* pooled = CacheService::single()->GetCache(key))
        return pooled;
    const SceneObject* tmpl = GetTmpObj(type, name);
    if (!tmpl)
    {
        Log::Error("GetObj miss: {0}", key);
        return nullptr;
    }
    SceneObject* copy = Instantiate(*tmpl, nullptr, key);
    // Only for a new copy: a pooled one still has its mark, with the scale from when it was made.
    PoolUse::Begin(*copy);
    return copy;
}

SceneObject* ObjectService::MakeInContainer(std::string_view type, std::string_view name)
{
    SceneObject* object = GetObj(type, name);
    if (object)
        object->SetParent(container.Get());
    return object;
}

SceneObject* ObjectService::MakeOn(std::string_view type, std::string_view name, SceneObject* target)
{
    SceneObject* object = GetObj(type, name);
    if (!object)
        return nullptr;
    object->SetParent(target ? target : container.Get());
    // A pooled object still has the place of its last use.
    object->SetLocalPosition({});
    object->SetLocalRotation({});
    return object;
}

SceneObject* ObjectService::MakeEffect(std::string_view name, Vec3f position, Quat rotation)
{
    SceneObject* object = MakeInContainer("Effects", name);
    if (object)
        object->SetPlace(position, rotation);
    return object;
}

Component* ObjectService::MakeEmpty(const ComponentType& type, std::string_view name, Vec3f position,
                                    Quat rotation)
{
    // The type is not part of the key, so an object from the pool may lack this component; it is
    // added below, and those of earlier uses stay.
    const std::string key = GetCacheKey("Empty", name);
    SceneObject* object = CacheService::single()->GetCache(key);
    if (!object)
    {
        object = SceneObject::New(key);
        PoolUse::Begin(*object);
    }
    object->SetParent(container.Get());
    object->SetPlace(position, rotation);
    Component* found = object->Find(type);
    return found ? found : object->Add(type);
}

SceneObject& ObjectService::MakeCopy(const SceneObject& tmpl, Vec3f position, Quat rotation)
{
    // Made without a key and without PoolUse::Begin, so the copy is not marked as one from the
    // pool.
    SceneObject* copy = Instantiate(tmpl);
    copy->SetParent(container.Get());
    copy->SetPlace(position, rotation);
    return *copy;
}

void ObjectService::DestroyObj(SceneObject* obj)
{
    if (!obj)
        return;
    obj->SetActive(false);
    // Before PoolUse::End, which sets the local scale back and so undoes what the change of parent
    // did to it.
    obj->SetParent(nullptr, SceneObject::Keep::World);
    // Last, so that what OnDisable has started ends too.
    PoolUse::End(*obj);
    CacheService::single()->SetCache(obj->Name(), obj);
}

}
