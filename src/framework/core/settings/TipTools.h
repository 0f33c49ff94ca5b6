#pragma once

#include "engine/base/fields/FieldTable.h"

#include <string>
#include <vector>

namespace Qel {

struct TipSettings
{
    std::vector<std::string> tipItems;

    static const FieldTable& Fields();
};

// The tips that loading screens show in turn. The stored place goes on over restarts. Main thread.
namespace TipTools {

TipSettings LoadSettings();
// The first tip when the place is outside the list, and "" when there are none.
std::string Get();
std::string Next();
int32_t GetIndex();
void SetIndex(int32_t index);

}

}
