#pragma once

#include "engine/tree/SceneObject.h"
#include "framework/core/interfaces/GameObjects.h"
#include "framework/core/interfaces/GameServices.h"
#include "game/objects/services/SlotRegistry.h"

namespace Qel {

// Places elements from the templates in "Elements" and keeps track of them.
class ElementService final : public SceneService<ElementService>, public SlotRegistry<Element>
{
public:
    // None if the template is missing.
    template <class T>
    T* MakeElement(std::string_view name, Vec3f position, Quat rotation)
    {
        SceneObject* object = Place(name, position, rotation);
        return object ? object->Find<T>() : nullptr;
    }
    // From the template "Elements/{type}/{name}".
    template <class T>
    T* MakeElement(std::string_view type, std::string_view name, Vec3f position, Quat rotation)
    {
        return MakeElement<T>(std::string(type).append("/").append(name), position, rotation);
    }
    // For BaseElement; everybody else calls its Recovery.
    void DestroyElement(Element& element);

    void OnInit() override {}
    void OnUpdate() override {}

private:
    SceneObject* Place(std::string_view name, Vec3f position, Quat rotation);
};

}
