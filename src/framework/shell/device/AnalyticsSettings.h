/*
 * Holds the switch by which AnalyticsManager::Init registers its own provider.
 */
#pragma once

#include "engine/base/fields/FieldTable.h"

namespace Qel {

struct AnalyticsSettings
{
    bool engine = true;

    static const FieldTable& Fields();
};

}
