#include "framework/startup/StartupContent.h"

#include "engine/tree/Classes.h"
#include "framework/shell/ConsoleLog.h"
#include "framework/shell/DeviceInfo.h"
#include "framework/startup/BaseUISpace.h"

void Qel::StartupContent::Register()
{
    Classes::AddComponent<BaseUISpace>();
    Classes::AddComponent<ConsoleLog>();
    Classes::AddComponent<DeviceInfo>();
}
