/*
 * Holds the one Android in use and wraps listeners so that their callbacks run on the main thread.
 */
#include "engine/host/Android.h"

#include "engine/host/DesktopAndroid.h"
#include "engine/run/MainThread.h"

namespace {

std::unique_ptr<Android>& Current()
{
    static std::unique_ptr<Android> current;
    return current;
}

}

Value Android::Listener(std::string interfaceName,
                        std::map<std::string, Object::Callback, std::less<>> callbacks)
{
    Object listener = {std::move(interfaceName), {}};
    for (auto& [name, callback] : callbacks)
        listener.callbacks[name] = [callback = std::move(callback)](const ValueArray& arguments) {
            // Callback and arguments are copied into the job, since it may run after the caller's
            // array and the listener are gone.
            MainThread::Post([callback, arguments] { callback(arguments); });
        };
    return Value::Object(std::make_shared<const Object>(std::move(listener)));
}

Android& Android::Get()
{
    // Made on first use, and again after Use was given null.
    if (!Current())
        Current() = std::make_unique<DesktopAndroid>();
    return *Current();
}

void Android::Use(std::unique_ptr<Android> android)
{
    // Destroys the previous one, so a reference kept from an earlier Get no longer holds.
    Current() = std::move(android);
}
