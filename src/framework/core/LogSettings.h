#pragma once

#include "engine/base/fields/FieldTable.h"

namespace Qel {

// Which levels of LogTools are written.
struct LogSettings
{
    bool process = false;
    bool data = false;
    bool info = false;
    bool action = false;
    bool warn = false;
    bool error = false;

    static const FieldTable& Fields();
};

}
