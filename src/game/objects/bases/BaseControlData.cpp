/*
 * Carries each change to a control's numbers onward. An increment goes into the local data first,
 * then into the network slot of the same index if the network object is registered. After that, an
 * entry for the room is built if the room watches the index. UpdateExt differs in that its slots
 * live in the network object alone and never touch the local data. InitData and OnInitData pass
 * the whole set through a stream.
 */
#include "engine/base/Log.h"
#include "framework/attributes/AttrService.h"
#include "framework/client/logic/channels/RoomConnect.h"
#include "game/objects/bases/BaseControl.h"
#include "game/objects/services/DataService.h"
#include "game/objects/space/InfoKey.h"

// How a control keeps its data in step with its network object and the room.
namespace Qel {

namespace {

bool IsWatchedByRoom(int32_t dataIndex)
{
    return Services::AttrService::single()->ContainsProcessData(uint16_t(dataIndex));
}

}

int32_t BaseControl::AddToData(uint8_t dataIndex, int32_t increment)
{
    // Adding in 64 bits avoids signed overflow. The cast back wraps, so 2147483647 plus 1 is
    // stored as -2147483648.
    const auto value = int32_t(int64_t(data->Get(dataIndex)) + increment);
    data->Set(dataIndex, value);
    UpdateFormat(dataIndex, value);
    return value;
}

Value BaseControl::DataEntry(Value dataIndex, Value value) const
{
    return ProcessEntry(InfoKey::DataKey,
                        ValueArray{std::move(dataIndex), std::move(value), detail.refInfo.id});
}

void BaseControl::Report(ValueArray entries) const
{
    namespace RoomConnect = Corvane::Logic::RoomConnect;
    // Entries that fail these tests are dropped, not kept for later.
    if (!entries.empty() && (IsMainPlayer() || IsAiPlayer()) && RoomConnect::inRoom())
        RoomConnect::Process(std::move(entries));
}

void BaseControl::UpdateData(uint8_t dataIndex, int32_t increment)
{
    const int32_t value = AddToData(dataIndex, increment);
    OnUpdateData(dataIndex);
    if (!IsWatchedByRoom(dataIndex))
        return;
    ::Log::NotAnError("updateData: {0} -> {1}", dataIndex, increment);
    Report(ValueArray(1, DataEntry(dataIndex, value)));
}

void BaseControl::UpdateData(std::string_view key, int32_t increment)
{
    UpdateData(Services::AttrService::single()->DataIndex(key), increment);
}

void BaseControl::UpdateData(std::span<const uint8_t> dataIndexes, std::span<int32_t> values)
{
    // Checked before the loop, so that nothing has changed when it throws.
    if (values.size() < dataIndexes.size())
        throw std::logic_error("there are fewer values than data indexes");
    ValueArray entries;
    for (size_t i = 0; i < dataIndexes.size(); i++)
    {
        const uint8_t dataIndex = dataIndexes[i];
        // The increment is replaced by the new total: data at 10 with a value of 5 leaves 15 in
        // both. An index listed twice is raised twice.
        values[i] = AddToData(dataIndex, values[i]);
        if (IsWatchedByRoom(dataIndex))
        {
            ::Log::NotAnError("updateData:{0}", dataIndex);
            entries.push_back(DataEntry(dataIndex, values[i]));
        }
        OnUpdateData(dataIndex);
    }
    Report(std::move(entries));
}

void BaseControl::UpdateData(std::span<const std::string> keys, std::span<int32_t> values)
{
    std::vector<uint8_t> dataIndexes;
    for (const std::string& key : keys)
        dataIndexes.push_back(Services::AttrService::single()->DataIndex(key));
    UpdateData(dataIndexes, values);
}

void BaseControl::UpdateExt(uint8_t kind, int32_t category, float change)
{
    const int32_t slot = DataService::single()->GetIndex(kind, category);
    // An index such as -1 must stop here, since the cast below would turn it into slot 65535.
    if (!std::in_range<uint16_t>(slot))
        return;
    // Without a registered network object nothing is stored, and the change itself is used as the
    // value.
    const float value = Esse() ? esse->ChangeData(uint16_t(slot), change) : change;
    OnUpdateData(slot);
    if (!IsWatchedByRoom(slot))
        return;
    ::Log::NotAnError("updateData:{0}", slot);
    Report(ValueArray(1, DataEntry(slot, value)));
}

void BaseControl::InitData(StreamWriter& writer)
{
    for (int32_t i = 0; i < data->Length(); i++)
        writer.SendNext(data->Get(i));
}

void BaseControl::OnInitData(StreamReader& reader)
{
    // The stream carries no length, so both sides need data of the same length, in the same order.
    for (int32_t i = 0; i < data->Length(); i++)
        data->Set(i, reader.ReceiveNext<int32_t>());
    OnInitData();
}

}
