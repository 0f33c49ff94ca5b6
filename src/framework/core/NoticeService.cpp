/*
 * Passes notices to the receiver held by a shared service; OnDestroy swaps in a new service, while
 * pointers that single() handed out earlier keep the old one alive.
 */
#include "framework/core/NoticeService.h"

namespace Qel {

static std::shared_ptr<NoticeService>& Current()
{
    static auto current = std::make_shared<NoticeService>();
    return current;
}

std::shared_ptr<NoticeService> NoticeService::single()
{
    return Current();
}

void NoticeService::Notice(const std::string& type, const std::string& category, int32_t value) const
{
    // It may set its successor.
    if (const Receiver told = receiver)
        told(type, category, value);
}

void NoticeService::OnDestroy()
{
    Current() = std::make_shared<NoticeService>();
}

}
