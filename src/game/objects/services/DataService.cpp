/*
 * Sorts the live controls by side into two cached lists and looks up data slots by type and
 * category.
 */
#include "game/objects/services/DataService.h"

#include "engine/base/Clock.h"
#include "game/objects/services/ControlService.h"

namespace Qel {

const DataService::Objects& DataService::Refresh(CachedList& list, bool ownSide) const
{
    // With a refreshTime of 2, a list built at 10.0 serves up to 12.0.
    if (!list.objects.empty() && Clock::GameTime() - list.lastTime <= refreshTime)
        return list.objects;
    list = {{}, Clock::GameTime()};
    const auto controls = ControlService::single();
    for (int32_t slot = 0; slot < controls->SlotCount(); slot++)
        if (Control* control = controls->At(slot))
        {
            const int32_t side = control->GetIdentity();
            // A side below 1 stays out of the others, but enters the own list when it equals
            // PlayerIdentity.
            if (ownSide ? side == PlayerIdentity : side >= 1 && side != PlayerIdentity)
                list.objects.push_back(control);
        }
    return list.objects;
}

int32_t DataService::GetIndex(uint8_t type, int32_t category) const
{
    const auto found = map.find({type, category});
    return found == map.end() ? -1 : found->second;
}

}
