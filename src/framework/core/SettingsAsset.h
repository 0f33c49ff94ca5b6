#pragma once

#include "engine/base/Log.h"
#include "engine/base/files/Resources.h"

#include <string_view>
#include <utility>

namespace Qel {

// The packaged settings named like their class. Missing ones are told and read as a record with its defaults.
template <class T>
T LoadSettingsAsset()
{
    const std::string_view name = T::Fields().ClassName();
    if (const auto found = Resources::Settings<T>(name))
        return std::move(*found);
    ::Log::Error("{0} is not exist (Resources)", name);
    return {};
}

}
