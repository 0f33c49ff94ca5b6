/*
 * Takes an element from the pool, places it, gives it a registry slot and only then activates it;
 * destroying it frees the slot first.
 */
#include "game/objects/services/ElementService.h"

#include "game/objects/bases/BaseElement.h"
#include "game/objects/services/PooledComponent.h"

namespace Qel {

SceneObject* ElementService::Place(std::string_view name, Vec3f position, Quat rotation)
{
    LogTools::Info("MakeElement name->{0}", name);
    auto* element = PooledComponent<BaseElement>(ObjectService::single()->MakeElement(name));
    if (!element)
        return nullptr;
    element->Object().SetPlace(position, rotation);
    element->Init(Add(*element));
    element->Object().SetActive(true);
    return &element->Object();
}

void ElementService::DestroyElement(Element& element)
{
    // Remove asks the element for its index, so it runs before the object is given back.
    Remove(element);
    ObjectService::single()->DestroyObj(element.GetSceneObject());
}

}
