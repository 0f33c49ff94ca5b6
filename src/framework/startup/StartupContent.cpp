/*
 * Adds the two UI spaces, the console log and the device info to Classes as component types, so
 * that scenes can hold them.
 */
#include "framework/startup/StartupContent.h"

#include "engine/tree/Classes.h"
#include "framework/shell/developer/ConsoleLog.h"
#include "framework/shell/developer/DeviceInfo.h"
#include "framework/startup/scenes/BaseUISpace.h"
#include "framework/startup/scenes/MobileGameUISpace.h"

void Qel::StartupContent::Register()
{
    Classes::AddComponent<BaseUISpace>();
    Classes::AddComponent<MobileGameUISpace>();
    Classes::AddComponent<ConsoleLog>();
    Classes::AddComponent<DeviceInfo>();
}
