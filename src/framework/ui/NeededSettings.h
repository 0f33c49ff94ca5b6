#pragma once

#include "engine/tree/SceneObject.h"

#include <string_view>
#include <vector>

namespace Qel {

// Checks the references that a widget cannot do without, and logs each missing one only once.
class NeededSettings
{
public:
    // None when it is not set.
    template <class T>
    T* Get(const Component& widget, const Ref<T>& setting, std::string_view name)
    {
        if (!setting)
            LogMissing(widget, name);
        return setting.Get();
    }

private:
    void LogMissing(const Component& widget, std::string_view name);

    std::vector<std::string_view> logged;
};

// For the references that are optional.
template <class T>
void SetActive(const Ref<T>& optional, bool active)
{
    if (!optional)
        return;
    if constexpr (std::is_base_of_v<Component, T>)
        optional->Object().SetActive(active);
    else
        optional->SetActive(active);
}

}
