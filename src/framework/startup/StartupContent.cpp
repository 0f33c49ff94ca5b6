#include "framework/startup/StartupContent.h"

#include "engine/tree/Classes.h"
#include "framework/shell/developer/ConsoleLog.h"
#include "framework/shell/developer/DeviceInfo.h"
#include "framework/startup/scenes/BaseUISpace.h"

void Qel::StartupContent::Register()
{
    Classes::AddComponent<BaseUISpace>();
    Classes::AddComponent<ConsoleLog>();
    Classes::AddComponent<DeviceInfo>();
}
