/*
 * Exchanges records with the other clients from the frame loop. BeforeFrame decides whether a tick
 * is due, and UpdateAll gathers records from the registered objects and hands them to the service
 * in batches. Calls sent that way wait in ownCalls until UpdateFrame runs them here. In the other
 * direction OnRecord sorts records into the object's bufferQueue by frame number, and AfterFrame
 * or ApplyAll takes them out through ApplyFrame. localFrameNo stamps outgoing records and moves on
 * in UpdateFrame.
 */
#include "framework/client/logic/sync/SyncTick.h"

#include "engine/base/Log.h"
#include "framework/client/logic/sync/SyncState.h"

#include <algorithm>
#include <bit>

namespace Qel::Corvane::Logic {

namespace {

namespace QueueType {

// One bit for each part that can follow the head, in the order of the parts. Kind 5 means info and
// data without a call.
enum Bit : uint8_t
{
    Info = 1,
    Message = 2,
    Data = 4
};

}

constexpr size_t recordHead = 3;

}

void SyncTick::Reset()
{
    localFrameNo = 0;
    lastSyncDataFrameStep = 0;
    ownCalls.clear();
}

void SyncTick::BeforeFrame(int64_t time)
{
    constexpr int syncDataFrame = 20;
    if (time < nextTime)
        return;
    nextTime += ConnectManager::frameInterval;
    // After Reset the step climbs from 0, so ticks 1 to 20 are plain and tick 21 is forced. It
    // restarts at 1, which makes tick 41 the next forced one.
    const bool force = lastSyncDataFrameStep >= syncDataFrame;
    lastSyncDataFrameStep = force ? 1 : lastSyncDataFrameStep + 1;
    UpdateAll(force);
}

void SyncTick::UpdateAll(bool force)
{
    constexpr size_t maxQueue = 25;
    if (!service.online)
        service.objects.DropOrphans();
    ValueArray batch;
    for (const EssePtr& esse : service.objects.All())
    {
        RunGuarded("sync tick", [&] {
            if (Value record = service.objects.IsRegistered(*esse) ? WriteRecord(esse, force) : Value();
                !record.IsNil())
                batch.push_back(std::move(record));
        });
        // Sixty records leave as 25, 25 and, after the loop, 10. The exchange leaves an empty
        // batch to go on with.
        if (batch.size() >= maxQueue)
            service.SendQueue(std::exchange(batch, {}));
    }
    if (!batch.empty())
        service.SendQueue(std::move(batch));
    service.objects.SendDestroys();
}

Value SyncTick::WriteRecord(const EssePtr& esse, bool force)
{
    // Its scene has ended, and what is left of it would break the others' copies.
    if (!esse->initbehaviour)
        return {};
    const Value info = esse->OnInfoWrite(force);
    const Value call = esse->OnMessageWrite();
    // Data alone does not make a record: it is asked for only beside an info or a call.
    if (info.IsNil() && call.IsNil())
        return {};
    if (!call.IsNil())
        ownCalls.emplace_back(esse, call);
    const Value data = esse->OnDataWrite(force);
    if (!data.IsNil())
        esse->version = localFrameNo;

    ValueArray record = {esse->Id(), 0, localFrameNo};
    uint8_t kind = 0;
    for (const auto& [bit, part] :
         {std::pair(QueueType::Info, &info), {QueueType::Message, &call}, {QueueType::Data, &data}})
        if (!part->IsNil())
        {
            kind |= bit;
            record.push_back(*part);
        }
    record[1] = kind;
    return record;
}

void SyncTick::UpdateFrame()
{
    localFrameNo++;
    // Calls queued while these run land in a fresh list and wait for the next frame. An earlier
    // call may have removed the object, hence the check.
    for (const auto& [esse, call] : std::exchange(ownCalls, {}))
        if (service.objects.IsRegistered(*esse))
            RunGuarded("own call", OnMessage, *esse, call);
}

void SyncTick::OnRecord(const Value& record)
{
    const uint32_t id = FromStream<uint32_t>(record.At(0));
    const uint8_t kind = record.At(1).ToByte();
    const uint8_t number = record.At(2).ToByte();
    // Kinds go up to 7. Kind 5 has two bits set, so its record needs at least 3 + 2 entries;
    // ApplyRecord counts on that.
    if (kind >= 2 * QueueType::Data || record.Size() < recordHead + size_t(std::popcount(kind)))
        throw DataError("the parts of a sync record do not match its kind");
    const EssePtr esse = service.objects.Get(id);
    if (!esse)
    {
        // Usual for a moment after each destruction.
        if (ConnectManager::IsDebug())
            ::Log::Info("Sync record for the unknown id {0}", id);
        return;
    }
    auto& frames = esse->bufferQueue;
    const auto known = std::ranges::find(frames, number, &NetworkEsse::ReceivedFrame::number);
    (known != frames.end() ? *known : frames.emplace_back(number)).records.push_back(record);
}

void SyncTick::AfterFrame(int64_t time)
{
    constexpr int64_t half = ConnectManager::frameInterval / 2;
    if (!service.online)
        return;
    for (const EssePtr& esse : service.objects.All())
    {
        auto& frames = esse->bufferQueue;
        if (frames.empty() || esse->nextTime > time)
            continue;
        const uint8_t number = frames.front().number;
        const ValueArray records = std::exchange(frames.front().records, {});
        // The last frame stays: more of its records may come.
        if (frames.size() > 1)
            frames.pop_front();
        // The more frames wait, the faster they are applied.
        esse->nextTime += half + half / int64_t(frames.size());
        ApplyFrame(*esse, number, records);
    }
}

void SyncTick::ApplyAll(NetworkEsse& esse)
{
    // The queue is emptied before anything runs, and nextTime is not consulted.
    for (const auto& frame : std::exchange(esse.bufferQueue, {}))
        ApplyFrame(esse, frame.number, frame.records);
}

void SyncTick::ApplyFrame(NetworkEsse& esse, uint8_t number, const ValueArray& records)
{
    esse.laterFrameNo = number;
    esse.laterLocalFrameNo = localFrameNo;
    for (const Value& record : records)
        if (service.objects.IsRegistered(esse))
            RunGuarded("sync record", ApplyRecord, esse, record);
}

void SyncTick::ApplyRecord(NetworkEsse& esse, const Value& record)
{
    const uint8_t kind = record.At(1).ToByte();
    StreamReader parts;
    parts.SetReadStream(record, recordHead);
    if (kind & QueueType::Info)
    {
        const Value& info = parts.ReceiveNext();
        const Vec3f position = FromStream<Vec3f>(info.At(0));
        const Value& values = info.At(2);
        esse.Level = info.At(1).ToByte();
        esse.position = position;
        esse.OnInfoRead(values);
    }
    // This comes before the data, because the call's version is compared with the one that the
    // data is about to replace.
    if (kind & QueueType::Message)
        OnMessage(esse, parts.ReceiveNext());
    if (kind & QueueType::Data)
        OnUpdateData(esse, parts.ReceiveNext(), record.At(2).ToByte());
}

// A waiting object that gets a call for another version moves to Process, and a later call with
// the matching version moves it to Success. Other combinations leave the status alone. The call
// itself is passed on in each case.
void SyncTick::OnMessage(NetworkEsse& esse, const Value& part)
{
    const uint8_t code = part.At(0).ToByte();
    const bool isSameVersion = part.At(2).ToByte() == esse.version;
    if (esse.syncStatus == SyncStatus::Process && isSameVersion)
        esse.syncStatus = SyncStatus::Success;
    else if (esse.syncStatus == SyncStatus::PreProcess && !isSameVersion)
        esse.syncStatus = SyncStatus::Process;
    esse.OnMessageRead(code & methodMask, part.At(1));
}

// Data only brings a waiting client up to date; after that the calls keep the copies in step.
void SyncTick::OnUpdateData(NetworkEsse& esse, const Value& part, uint8_t version)
{
    // Checked first, so that a mismatched part changes neither the version nor the status.
    if (part.At(0).Size() != part.At(1).Size())
        throw DataError("data slots and their values are not equally many");
    esse.version = version;
    if (std::exchange(esse.syncStatus, SyncStatus::Success) == SyncStatus::PreProcess)
        esse.OnDataRead(part.At(0), part.At(1));
}

}
