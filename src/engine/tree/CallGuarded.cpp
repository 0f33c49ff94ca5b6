/*
 * Turns a component's failure into one text of callback, class and object path, and logs it only
 * while a mutex-guarded set does not hold that text yet.
 */
#include "engine/tree/CallGuarded.h"

#include "engine/base/Log.h"
#include "engine/base/text/TypeName.h"
#include "engine/tree/SceneObject.h"

#include <mutex>
#include <set>

namespace {

// Objects are also made while the window opens, on another thread.
std::mutex mutex;
std::set<std::string> logged;

std::string PathOf(const SceneObject& object)
{
    return object.Parent() ? PathOf(*object.Parent()) + "/" + object.Name() : object.Name();
}

}

void LogFailure(std::string_view callback, const Component& component) noexcept
{
    // Siblings of one name and class share a place, so only the first failure among them is
    // logged.
    const std::string place =
        Format("{0} of {1} at {2}", callback, TypeName(typeid(component)), PathOf(component.Object()));
    const std::lock_guard lock(mutex);
    if (logged.insert(place).second)
        Log::CaughtException(place);
}

void ForgetFailures()
{
    const std::lock_guard lock(mutex);
    logged.clear();
}
