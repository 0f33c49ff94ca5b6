/*
 * Routes the manager channel's notices to the maps that they concern. An allocation parses the
 * map's id, makes an executor and files it in a shared table; later object notices look up that
 * executor and go to the process bound to it, and a release takes it out again. One observer hears
 * of allocations, switches and releases. The process must be bound on the map's own executor,
 * since the one from Instance is not in the table.
 */
#include "game/session/executors/ManagerExecutor.h"

#include "engine/base/Log.h"
#include "framework/client/logic/map/CooperateConnect.h"
#include "framework/core/LogTools.h"

#include <charconv>
#include <ranges>

namespace Qel::MapData::Strategy {

namespace CooperateConnect = Corvane::Logic::CooperateConnect;
using Corvane::Logic::UpdatePublicData;

namespace {

struct ManagedMaps
{
    // Keyed by the bare map id, which is the first part of the allocated id.
    std::unordered_map<std::string, std::shared_ptr<ManagerExecutor>> executors;
    Ref<OnManagerNotice> observer;
};

ManagedMaps& Managed()
{
    static ManagedMaps& maps = *new ManagedMaps;
    return maps;
}

bool ReadIdPart(const std::string& text, int32_t& number)
{
    // The whole text must be one number that fits: "12" gives 12, while "12a", an empty text and a
    // value beyond int32_t fail. A failed read may still have changed `number`.
    const char* end = text.data() + text.size();
    const auto [rest, error] = std::from_chars(text.data(), end, number);
    return error == std::errc() && rest == end;
}

}

ManagerExecutor& ManagerExecutor::Instance()
{
    static ManagerExecutor& executor = *new ManagerExecutor;
    return executor;
}

void ManagerExecutor::BindOnNotice(Ref<Strategy::OnManagerNotice> onNotice)
{
    Managed().observer = onNotice;
}

std::shared_ptr<ManagerExecutor> ManagerExecutor::FindExecutor(const std::string& mapNoId)
{
    const auto found = Managed().executors.find(mapNoId);
    return found == Managed().executors.end() ? nullptr : found->second;
}

void ManagerExecutor::Clear()
{
    Managed().executors.clear();
}

void ManagerExecutor::BindManagerProcess(Ref<ManagerProcess> consumer)
{
    Log::NotAnError("bind manager proocess");
    process = consumer;
}

void ManagerExecutor::ApplyManager(int32_t second, std::function<void(bool)> callback)
{
    CooperateConnect::ApplyManager(second, life.Guard([callback = std::move(callback)](bool granted) {
        if (granted)
            callback(true);
        else
            LogTools::Error("[ Executor ] Apply manager fail");
    }));
}

void ManagerExecutor::IdleManager(std::function<void(const std::optional<std::string>&)> callback)
{
    CooperateConnect::IdleManager(
        life.Guard([callback = std::move(callback)](const std::optional<std::string>& node, bool ok) {
            if (ok)
                callback(node);
            else
                LogTools::Error("[ Executor ] Idle fail");
        }));
}

Ref<ManagerProcess> ManagerExecutor::ProcessOf(const std::string& mapNoId)
{
    // Null for a map that is not in the table as well as for one with no process yet; the callers
    // drop the notice in both cases.
    const auto executor = FindExecutor(mapNoId);
    return executor ? executor->process : nullptr;
}

void ManagerExecutor::OnManagerCreate(const std::string& mapNoId, uint8_t managerType, const Value& managerId,
                                      uint8_t type, const Value& id, const Value& obj)
{
    if (const auto consumer = ProcessOf(mapNoId))
        consumer->OnCreateData({{DataType(managerType), managerId}, DataType(type), id, obj});
}

void ManagerExecutor::OnManagerUpdate(const std::string& mapNoId, uint8_t managerType, const Value& managerId,
                                      uint8_t type, const Value& id, const Value& obj)
{
    if (const auto consumer = ProcessOf(mapNoId))
        consumer->OnUpdateData(
            {{{DataType(managerType), managerId}, DataType(type), id, UpdatePublicData(obj)}});
}

void ManagerExecutor::OnManagerDelete(const std::string& mapNoId, uint8_t managerType, const Value& managerId,
                                      uint8_t type, const Value& id, const Value& obj)
{
    if (const auto consumer = ProcessOf(mapNoId))
        consumer->OnDeleteData(
            {{{DataType(managerType), managerId}, DataType(type), id, UpdatePublicData(obj)}});
}

void ManagerExecutor::OnManagerRelease(const std::string& mapNoId)
{
    Log::NotAnError("on manager release:{0}", mapNoId);
    // The map leaves the table before the observer hears of it, so FindExecutor no longer finds it
    // there. An unknown or already released id gives an empty handle, and no notice goes out.
    const auto released = Managed().executors.extract(mapNoId);
    if (released && Managed().observer)
        Managed().observer->OnReleaseManager(mapNoId);
}

void ManagerExecutor::OnSwitchManager(const std::string& node)
{
    if (Managed().observer)
        Managed().observer->OnSwitchManager(node);
}

void ManagerExecutor::OnAllocManager(const std::string& mapNoId)
{
    Log::NotAnError("Alloc manager:{0}", mapNoId);
    std::vector<std::string> parts;
    for (const auto part : std::views::split(mapNoId, '/'))
        parts.emplace_back(part.begin(), part.end());

    const auto executor = std::make_shared<ManagerExecutor>();
    // The size is tested first, which makes the indexes valid. "7/1/20/3/x" sets Mode 1, MapId 20,
    // No 3 and Content x under the id 7; "7" alone leaves the numbers at 0; "7/1" is refused, and
    // so is an empty id, which splits into no parts.
    const bool isFull = parts.size() >= 5 && ReadIdPart(parts[1], executor->Mode) &&
                        ReadIdPart(parts[2], executor->MapId) && ReadIdPart(parts[3], executor->No);
    if (!isFull && parts.size() != 1)
        return Log::Error("The id of the allocated map is ill-formed: {0}", mapNoId);
    if (isFull)
        executor->Content = parts[4];
    executor->SetCurrentMapNoId(parts[0]);
    // A repeated allocation replaces the executor, so a process has to be bound again. Filing
    // comes before the observer's call, so the observer can already look the executor up.
    Managed().executors[parts[0]] = executor;
    if (Managed().observer)
        Managed().observer->OnAllocManager(executor);
}

}
