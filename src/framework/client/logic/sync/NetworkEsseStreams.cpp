/*
 * Builds and applies the three parts of an object's record: info from the agent, queued remote
 * calls, and data slots from the observer. SendInfo lets the observed components write into one
 * list, which OnInfoWrite shrinks to a delta; OnInfoRead merges the delta and hands the full list
 * to the components. A remote call passes through Message twice: first it is queued, and after
 * OnMessageRead has invoked the method, the same line lets the body run.
 */
#include "engine/base/Log.h"
#include "framework/client/logic/ConnectManager.h"
#include "framework/client/logic/sync/InfoDelta.h"
#include "framework/client/logic/sync/NetworkEsse.h"
#include "framework/client/logic/sync/Proxy.h"
#include "framework/client/network/Lumbrel.h"

#include <algorithm>

// What a networked object sends and receives: info, calls and data.
namespace Qel::Corvane::Logic {

// Looks at the top level of the array only.
Value NetworkEsse::SerializeStream(Value data)
{
    for (size_t i = 0; i < data.Size(); i++)
        if (data.At(i).GetKind() == Value::Kind::Object)
            data.EditItems()[i] = data.At(i).WireForm();
    return data;
}

Value NetworkEsse::SendInfo()
{
    const StreamWriter::Holder writer = StreamWriter::Get(UINT8_MAX);
    // By index: a component may attach another one, or destroy the object.
    for (size_t i = 0; i < ObservedComponents.size(); i++)
        if (GameObservable* component = ObservedComponents[i].Get())
            component->Send(*writer, messageInfo);
    return writer->ToArray();
}

Value NetworkEsse::OnInfoWrite(bool force)
{
    // In Simulate mode info leaves on forced ticks only.
    if (!isAgent || syncMode == Synchronization::Off || (syncMode == Synchronization::Simulate && !force))
        return {};
    Value delta = InfoDelta::Compress(lastSentInfo, SendInfo());
    // Data leaves only beside another part. Without this, what changed last would never reach who comes late.
    const bool isNeeded = isObserve && slots.IsDue(force);
    // The record is left out when no value differs, the position has hardly moved and no data is
    // waiting for company.
    if (!isNeeded && std::ranges::all_of(delta.Items(), &Value::IsNil) &&
        InfoDelta::AlmostEqual(position, lastPosition))
        return {};
    lastPosition = position;
    // Encoding comes after Compress, which needs the real values to apply its precisions.
    return ValueArray{PositionSerializeFormatter().Serialize(position), Level,
                      SerializeStream(std::move(delta))};
}

void NetworkEsse::OnInfoRead(const Value& data)
{
    if (data.IsNil() || syncMode == Synchronization::Off)
        return;
    // Merging first gives the components a full list, never one with gaps for unchanged values.
    // They share one reader, so each must read just as many values as its counterpart sent, in the
    // same order.
    InfoDelta::Merge(lastReceivedInfo, data);
    StreamReader reader(lastReceivedInfo);
    messageInfo.Update(laterLocalFrameNo, laterFrameNo, ConnectManager::CenterClient().LocalTimestamp());
    for (size_t i = 0; i < ObservedComponents.size(); i++)
        if (GameObservable* component = ObservedComponents[i].Get())
            component->Receive(reader, messageInfo);
}

bool NetworkEsse::Message(std::string_view method, ValueArray vs)
{
    // Clearing the flag at once means that another remote call made from the running body is
    // queued like any other.
    if (std::exchange(syncing, false))
        return true;
    const std::optional<uint8_t> index = messageCache ? messageCache->IndexOf(method) : std::nullopt;
    if (!index)
    {
        ::Log::Error("Method {0}, is missed", method);
        return false;
    }
    const Logic::Message& declaration = messageCache->Find(*index)->declaration;
    // The index takes the low bits of the code and the type is added on top, which is why
    // MessageCache limits the number of methods.
    if (isExcuter(declaration.me) && !isDestroyed)
        bufferMessage.emplace_back(*index | uint8_t(declaration.type), SerializeStream(std::move(vs)));
    return false;
}

Value NetworkEsse::OnMessageWrite()
{
    if (bufferMessage.empty())
        return {};
    auto [code, arguments] = std::move(bufferMessage.front());
    bufferMessage.pop_front();
    return ValueArray{code, std::move(arguments), version};
}

void NetworkEsse::OnMessageRead(uint8_t code, const Value& data)
{
    const size_t sent = data.Size();
    // The listener comes first; if it accepts the call, the method table is not consulted.
    if (StreamReader reader(data); messagebehaviour && messagebehaviour->OnMessage(code, reader))
        return;
    // The code serves as the index as it stands, so the type bits must have been removed by now.
    const MessageCache::Method* method = messageCache ? messageCache->Find(code) : nullptr;
    const bool hasRun = RunGuarded("remote call", [&] {
        if (!method || method->parameters != sent)
            throw DataError("the object has no such method");
        // Set just before the call, so that the method's own Message line returns true.
        syncing = true;
        if (syncObject)
            method->invoke(*syncObject, data);
    });
    // A method may throw or end without asking Message. A flag left on would make the next local
    // call run here instead of being queued.
    syncing = false;
    if (!hasRun)
        ::Log::Error("Message({0}):index {1}, method {2}, send: {3}, need: {4}",
                     messageCache ? messageCache->ClassName() : "", code,
                     method ? method->declaration.method : "", sent, method ? method->parameters : 0);
}

Value NetworkEsse::OnDataWrite(bool force)
{
    return isObserve && syncMode != Synchronization::Off ? slots.TakeChanges(force) : Value();
}

void NetworkEsse::OnDataRead(const Value& indexList, const Value& dataList)
{
    // If this throws, the listener is not told and the slots stay as they were. Otherwise it reads
    // all slots from the start, without the extensions.
    slots.Receive(indexList, dataList);
    if (StreamReader reader(slots.All()); initbehaviour)
        initbehaviour->OnInitData(reader);
}

}
