/*
 * Adds another set's handlers to this one; log and registerRefresh are replaced only if the other
 * has them.
 */
#include "framework/ui/NodeReports.h"

namespace Qel {

void NodeReports::Merge(const NodeReports& other)
{
    clicks.Merge(other.clicks);
    changes.Merge(other.changes);
    events.Merge(other.events);
    if (other.log)
        log = other.log;
    if (other.registerRefresh)
        registerRefresh = other.registerRefresh;
}

}
