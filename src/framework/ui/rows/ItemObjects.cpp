/*
 * Keeps copies of a template by position, creating one at its first use and hiding it afterwards
 * instead of destroying it.
 */
#include "framework/ui/rows/ItemObjects.h"

#include "engine/tree/templates/ObjectCopy.h"

namespace Qel {

SceneObject& ItemObjects::Show(size_t place, const SceneObject& source, SceneObject& parent)
{
    objects.resize(std::max(objects.size(), place + 1));
    // Checked before the copy is made and activated, since afterwards the change could not be
    // seen.
    hasChanged |= !objects[place] || !objects[place]->IsActive();
    if (!objects[place])
        objects[place] = Instantiate(source, &parent);
    objects[place]->SetActive(true);
    return *objects[place];
}

void ItemObjects::HideFrom(size_t place)
{
    for (; place < objects.size(); place++)
        if (objects[place] && objects[place]->IsActive())
        {
            hasChanged = true;
            objects[place]->SetActive(false);
        }
}

}
