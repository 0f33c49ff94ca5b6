/*
 * Runs static Android calls on the UI thread and brings failures back to the main thread.
 */
#include "framework/bridges/kits/AndroidSdk.h"

#include "engine/base/Log.h"
#include "engine/host/DesktopAndroid.h"
#include "engine/run/MainThread.h"
#include "framework/bridges/kits/StandIn.h"

namespace Qel::AndroidSdk {

void Post(std::string className, std::string method, ValueArray arguments, std::function<void()> failed)
{
    // Everything is captured by copy, as the lambda may run after Post has returned.
    Android::Get().RunOnUiThread([=] {
        const auto result = Android::Get().CallStatic(className, method, arguments);
        if (result)
            return;
        Log::Error(result.ErrorText());
        if (failed)
            MainThread::Post(failed);
    });
}

void Announce(const std::string& className)
{
    // The cast gives null for any other Android host, which then gets no notice.
    if (dynamic_cast<DesktopAndroid*>(&Android::Get()))
        StandIn::Announce(className);
}

}
