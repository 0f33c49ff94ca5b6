#pragma once

#include "engine/base/text/EnumNames.h"

#include <cstdint>
#include <functional>
#include <string_view>

namespace Qel {

enum class PermissionDefine : int32_t
{
    _,
    ExternalStorageWrite
};
std::span<const EnumName> NamesOf(PermissionDefine);

enum class PermissionResult : int32_t
{
    Ok,
    Refuse, // for good
    Try,    // not asked yet
    Again   // not granted, but may be asked again
};

// What the player lets the program do. Requests are shown one at a time; the answer is there when the program
// comes back to the front. Main thread.
namespace AndroidPermission {

// "_" for an unknown name.
PermissionDefine ToDefine(std::string_view permission);
std::string_view ToPermission(PermissionDefine define);

enum class Remember : bool
{
    No,
    Yes
};
// A permission is asked for only after its state was remembered.
PermissionResult Has(PermissionDefine define, Remember remember);

// Requests it, now or after those that wait, and tells each answer to the callback.
void BindCallback(PermissionDefine define, std::function<void(PermissionResult)> callback);
void Request(PermissionDefine define);

}

}
