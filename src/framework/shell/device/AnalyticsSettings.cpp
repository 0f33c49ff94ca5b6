/*
 * Lists the setting under the name "engine", with its description, in a table built at the first
 * call.
 */
#include "framework/shell/device/AnalyticsSettings.h"

namespace Qel {

const FieldTable& AnalyticsSettings::Fields()
{
    static const FieldTable table =
        FieldTable::Of<AnalyticsSettings>("AnalyticsSettings")
            .Add("engine", &AnalyticsSettings::engine, "Hand events to the platform layer's own provider");
    return table;
}

}
