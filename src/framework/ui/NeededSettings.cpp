/*
 * Logs a widget's missing setting, once for each name.
 */
#include "framework/ui/NeededSettings.h"

#include "engine/base/Log.h"
#include "engine/tree/SceneObject.h"

#include <algorithm>

namespace Qel {

void NeededSettings::LogMissing(const Component& widget, std::string_view name)
{
    if (std::ranges::find(logged, name) != logged.end())
        return;
    // Only a view is stored, so the name's characters must outlive this object, as those of a
    // literal do.
    logged.push_back(name);
    Log::Error("{0} on \"{1}\": \"{2}\" is not set", widget.Type().name, widget.Object().Name(), name);
}

}
