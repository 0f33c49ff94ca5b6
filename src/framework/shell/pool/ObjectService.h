#pragma once

#include "engine/tree/SceneObject.h"
#include "framework/core/interfaces/GameServices.h"

#include <string>
#include <string_view>

class EntityWorld;

namespace Qel {

// Makes scene objects from templates, by folder and name, and takes them back for reuse. An object is named
// after its pool key, "Effects-Boom", and returns to the list of its name. If a template is missing, the
// call logs it and returns none.
class ObjectService : public SceneService<ObjectService>
{
public:
    // Throws when there is no default entity world, which is so during shut-down.
    static EntityWorld& EntityManager();
    static bool IsInWorld();
    // The synchronised object with this network id. None if there is none, or if it is no T.
    template <class T>
    static T* GetObject(uint32_t id)
    {
        return dynamic_cast<T*>(SyncObjectOf(id));
    }

    // The parent of what has no other. OnInit replaces the instance, so set it after the last registration.
    ObjectService& SetContainer(SceneObject* obj);
    SceneObject* Container() const { return container.Get(); }

    const SceneObject* GetTmpObj(std::string_view type, std::string_view name) const;
    static std::string GetCacheKey(std::string_view type, std::string_view name);
    // From the pool, or else a new copy. It has no parent.
    SceneObject* GetObj(std::string_view type, std::string_view name);

    template <class T>
    T* MakeBase(std::string_view baseName)
    {
        return ComponentOf<T>(GetObj("Base", baseName));
    }
    // At the origin of the target, or of the container.
    template <class T>
    T* MakePlugin(std::string_view pluginName, SceneObject* target)
    {
        return ComponentOf<T>(MakeOn("Plugins", pluginName, target));
    }
    SceneObject* MakeSkin(std::string_view name, SceneObject* target)
    {
        return MakeOn("Skins", name, target);
    }
    SceneObject* MakeEffect(std::string_view name, SceneObject* target)
    {
        return MakeOn("Effects", name, target);
    }
    // In the container.
    SceneObject* MakeEffect(std::string_view name, Vec3f position, Quat rotation);
    SceneObject* MakeControl(std::string_view name) { return MakeInContainer("Controls", name); }
    SceneObject* MakeElement(std::string_view name) { return MakeInContainer("Elements", name); }
    SceneObject* MakeLogic(std::string_view name) { return MakeInContainer("Logics", name); }
    SceneObject* MakeEngine(std::string_view name) { return MakeInContainer("Engines", name); }
    SceneObject* MakeCover(std::string_view name) { return MakeInContainer("Covers", name); }

    // An object without a template, pooled by its name alone. The component is added if it is missing.
    Component* MakeEmpty(const ComponentType& type, std::string_view name, Vec3f position = {},
                         Quat rotation = {});
    template <class T>
    T* MakeEmpty(std::string_view name, Vec3f position = {}, Quat rotation = {})
    {
        return static_cast<T*>(MakeEmpty(ComponentType::Of<T>(), name, position, rotation));
    }
    // Always a new copy, under the template's own name.
    template <class T>
    T* MakeObj(const SceneObject& tmpl, Vec3f position, Quat rotation)
    {
        return MakeCopy(tmpl, position, rotation).FindOrAdd<T>();
    }

    // Gives the object back, exactly once, and ends its PoolUse. Callbacks that its components guarded end
    // too, so what must serve every use is held by a Connection or set up again in the next.
    void DestroyObj(SceneObject* obj);

    void OnInit() override { OnDestroy(); }
    void OnUpdate() override {}

private:
    static Referable* SyncObjectOf(uint32_t id);
    template <class T>
    static T* ComponentOf(SceneObject* object)
    {
        return object ? object->Find<T>() : nullptr;
    }
    SceneObject* MakeInContainer(std::string_view type, std::string_view name);
    SceneObject* MakeOn(std::string_view type, std::string_view name, SceneObject* target);
    SceneObject& MakeCopy(const SceneObject& tmpl, Vec3f position, Quat rotation);

    Ref<SceneObject> container;
};

}
