/*
 * Holds the parts of the slot registry that do not depend on its object type: definition rows kept
 * by id, and the step from an entity to its slot.
 */
#include "game/objects/services/SlotRegistry.h"

#include "engine/base/text/Format.h"
#include "engine/tree/entities/EntityWorld.h"
#include "framework/shell/pool/ObjectService.h"
#include "game/objects/entities/EntityData.h"

namespace Qel {

void DefinitionRows::Add(const Value& row)
{
    const int32_t id = row.At(0).ToInt32();
    if (!rows.emplace(id, row).second)
        throw std::logic_error(Format("the object definition {0} was added twice", id));
}

ObjectInfo DefinitionRows::Get(int32_t id) const
{
    const auto found = rows.find(id);
    if (found == rows.end())
        throw std::logic_error(Format("there is no object definition {0}", id));
    return ObjectInfo(found->second);
}

int32_t SlotOfEntity(Entity entity)
{
    const EntityData* data = ObjectService::EntityManager().Find<EntityData>(entity);
    // SlotRegistry::At converts -1 to a huge size_t, past the end of its list, so Get returns none
    // for such an entity.
    return data ? data->index : -1;
}

}
