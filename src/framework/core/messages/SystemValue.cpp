/*
 * Hands out ids from one shared counter while an id table is being built, at the first call of its
 * Ids().
 */
#include "framework/core/messages/SystemValue.h"

#include "framework/core/messages/SystemEvent.h"
#include "framework/core/messages/SystemMessage.h"

#include <atomic>

namespace Qel {

SystemValue SystemValue::Gain()
{
    static std::atomic<int32_t> last = 0;
    // Counting starts at 1, so 0 stays with default values.
    return SystemValue(++last);
}

const SystemMessage& SystemMessage::Ids()
{
    static const SystemMessage ids;
    return ids;
}

const SystemEvent& SystemEvent::Ids()
{
    static const SystemEvent ids;
    return ids;
}

}
