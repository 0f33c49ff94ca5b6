#pragma once

#include "engine/base/fields/FieldTable.h"

#include <string>

namespace Qel {

// The manager server, its data files and the worker of server tasks.
struct ManagerSettings
{
    std::string authToken;
    std::string userToken;
    std::string roomUrl;
    std::string roomMap;
    std::string dataUrl;
    std::string userUrl;
    std::string dataVersionUrl;
    std::string dataDir;
    std::string managerDataDir;
    std::string dataFile;
    std::string mapApi;
    int32_t taskGap = 0;
    int32_t taskMin = 0;
    int32_t taskMax = 0;

    static const FieldTable& Fields();
};

}
