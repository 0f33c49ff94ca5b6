#include "framework/shell/services/ManagerSettings.h"

namespace Qel {

const FieldTable& ManagerSettings::Fields()
{
    using S = ManagerSettings;
    static const FieldTable table =
        FieldTable::Of<S>("ManagerSettings")
            .Add("authToken", &S::authToken, "Token that requests carry")
            .Add("userToken", &S::userToken, "The program does not read it")
            .Add("roomUrl", &S::roomUrl, "Path of the room request")
            .Add("roomMap", &S::roomMap, "Map that rooms are asked for")
            .Add("dataUrl", &S::dataUrl, "Path of the data request")
            .Add("userUrl", &S::userUrl, "Path of the user request")
            .Add("dataVersionUrl", &S::dataVersionUrl, "Path of the data-version request")
            .Add("dataDir", &S::dataDir, "The program does not read it")
            .Add("managerDataDir", &S::managerDataDir, "The program does not read it")
            .Add("dataFile", &S::dataFile, "The data archive packaged with the program")
            .Add("mapApi", &S::mapApi, "Path in front of all requests of the map service")
            .Add("taskGap", &S::taskGap, "Gap between server tasks")
            .Add("taskMin", &S::taskMin, "Lower bound of server tasks")
            .Add("taskMax", &S::taskMax, "Upper bound of server tasks");
    return table;
}

}
