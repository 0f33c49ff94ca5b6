/*
 * Numbers remote methods by their place in the table and finds the number for a name.
 */
#include "framework/client/logic/sync/Proxy.h"

#include "engine/base/Log.h"

namespace Qel::Corvane::Logic {

MessageCache& MessageCache::Append(Method method)
{
    // The present size becomes the new method's index, which must fit into methodMask.
    if (methods.size() > methodMask)
        throw std::logic_error(className + " has more than 64 remote calls");
    const std::string& name = method.declaration.method;
    ::Log::Info("Method: {0}->{1}, index:{2}, param:{3} ", name, name, methods.size(), method.parameters);
    methods.push_back(std::move(method));
    return *this;
}

std::optional<uint8_t> MessageCache::IndexOf(std::string_view name) const
{
    // Searching from the back finds a class's own method before one of the same name copied from
    // its base.
    for (size_t index = methods.size(); index-- > 0;)
        if (methods[index].declaration.method == name)
            return uint8_t(index);
    return std::nullopt;
}

}
