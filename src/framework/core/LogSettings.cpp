/*
 * Builds the table of log switches on the first call and returns the same one from then on. A new
 * switch needs a line here and one in LogTools::LoadSettings, or it stays without effect.
 */
#include "framework/core/LogSettings.h"

namespace Qel {

const FieldTable& LogSettings::Fields()
{
    static const FieldTable table =
        FieldTable::Of<LogSettings>("LogSettings")
            .Add("process", &LogSettings::process, "Write the steps that the program goes through")
            .Add("data", &LogSettings::data, "Write what is sent, received, loaded and kept")
            .Add("info", &LogSettings::info, "Write general notes")
            .Add("action", &LogSettings::action, "Write what the player does")
            .Add("warn", &LogSettings::warn, "Write what looks wrong and is coped with")
            .Add("error", &LogSettings::error, "Write what failed");
    return table;
}

}
