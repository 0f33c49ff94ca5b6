/*
 * Passes each notice to the current receiver and drops it when there is none.
 */
#include "framework/core/messages/NoticeService.h"

namespace Qel {

void NoticeService::Notice(const std::string& type, const std::string& category, int32_t value) const
{
    // It may set its successor.
    if (const Receiver told = receiver)
        told(type, category, value);
}

}
