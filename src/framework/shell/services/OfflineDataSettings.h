#pragma once

#include "engine/base/fields/FieldTable.h"

#include <string>

namespace Qel {

// The service that tells server addresses, states and offline maps.
struct OfflineDataSettings
{
    std::string Key;
    std::string Url;
    std::string Service;
    std::string Env;

    static const FieldTable& Fields();
};

}
