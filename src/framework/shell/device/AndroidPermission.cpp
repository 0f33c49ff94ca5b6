/*
 * Runs permission requests one at a time. BindCallback either starts a request or puts it on a
 * stack; Request makes it the current one and asks the device. When the program comes back to the
 * front, OnResume reads the outcome through Has, tells the callback and lets Next start a waiting
 * request. All share one State, and a request is shown only if Has was called for it before with
 * Remember::Yes.
 */
#include "framework/shell/device/AndroidPermission.h"

#include "engine/base/Log.h"
#include "engine/host/Device.h"
#include "framework/shell/Game.h"

#include <map>
#include <vector>

namespace Qel {

std::span<const EnumName> NamesOf(PermissionDefine)
{
    static constexpr EnumName names[] = {{0, "_"}, {1, "ExternalStorageWrite"}};
    return names;
}

namespace AndroidPermission {

namespace {

constexpr std::string_view externalStorageWrite = "android.permission.WRITE_EXTERNAL_STORAGE";

struct State
{
    std::map<PermissionDefine, PermissionResult> results;
    std::map<PermissionDefine, std::function<void(PermissionResult)>> callbacks;
    std::vector<PermissionDefine> stack; // the last one is next
    // While this is not "_", a request is open and new ones go on the stack.
    PermissionDefine current = PermissionDefine::_;
    Connection resumed;
};

State& GetState()
{
    static State state;
    return state;
}

// Shows the next request that still needs an answer.
void Next()
{
    State& state = GetState();
    // Request sets it again if it really asks; otherwise the loop goes on with the stack.
    state.current = PermissionDefine::_;
    while (state.current == PermissionDefine::_ && !state.stack.empty())
    {
        const PermissionDefine define = state.stack.back();
        state.stack.pop_back();
        Request(define);
    }
    if (state.current == PermissionDefine::_)
        state.resumed.Disconnect();
}

void OnResume()
{
    const PermissionDefine define = GetState().current;
    Log::NotAnError("permission onResume:{0}", define);
    if (define == PermissionDefine::_)
        return;
    // Not remembered, so a first refusal reads as Again here while the stored state stays Try.
    const PermissionResult result = Has(define, Remember::No);
    if (const auto callback = GetState().callbacks[define])
        callback(result);
    // After Again the request stays current, so the callback may call Request once more and no
    // other gets in between.
    if (result == PermissionResult::Ok || result == PermissionResult::Refuse)
        Next();
}

}

PermissionDefine ToDefine(std::string_view permission)
{
    return permission == externalStorageWrite ? PermissionDefine::ExternalStorageWrite : PermissionDefine::_;
}

std::string_view ToPermission(PermissionDefine define)
{
    return define == PermissionDefine::ExternalStorageWrite ? externalStorageWrite : "";
}

PermissionResult Has(PermissionDefine define, Remember remember)
{
    auto& results = GetState().results;
    const auto known = results.find(define);
    PermissionResult result = PermissionResult::Try;
    // Depends on the order of the enum: Ok and Refuse are final and are answered without the
    // device.
    if (known != results.end() && known->second <= PermissionResult::Refuse)
        result = known->second;
    else if (Device::HasPermission(ToPermission(define)))
        result = PermissionResult::Ok;
    else if (known != results.end())
        result = known->second == PermissionResult::Try ? PermissionResult::Again : PermissionResult::Refuse;
    // Remembering moves the state on: three such calls without the permission store Try, Again and
    // then Refuse.
    if (remember == Remember::Yes)
        results[define] = result;
    return result;
}

void BindCallback(PermissionDefine define, std::function<void(PermissionResult)> callback)
{
    State& state = GetState();
    Log::NotAnError("permission callback:{0}", define);
    state.callbacks[define] = std::move(callback);
    if (state.current != PermissionDefine::_)
    {
        state.stack.push_back(define);
        return;
    }
    state.resumed = Game::single->OnResumeEvent.Add(OnResume);
    Request(define);
}

void Request(PermissionDefine define)
{
    Log::NotAnError("permission request:{0}", define);
    const auto& results = GetState().results;
    const auto known = results.find(define);
    const bool mayAsk = known != results.end() && known->second >= PermissionResult::Try;
    if (!mayAsk || Device::HasPermission(ToPermission(define)))
        return;
    GetState().current = define;
    Device::AskPermission(ToPermission(define));
}

}

}
