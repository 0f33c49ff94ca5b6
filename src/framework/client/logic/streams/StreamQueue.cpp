/*
 * Collects the values of chosen frames as samples, sends the collected samples in one go and
 * replays them value by value. The first SendNext of a frame lets BeginWritePackage decide for the
 * whole frame, and Serialize empties the queue for the next batch. On the receiving side
 * ReceiveNext gives nil until Deserialize has brought at least one sample.
 */
#include "framework/client/logic/streams/StreamQueue.h"

#include "engine/base/Clock.h"
#include "engine/base/Log.h"

namespace Qel::Corvane::Logic {

void StreamQueue::BeginWritePackage()
{
    const double now = Clock::RealTime();
    // At a sampleRate of 20, a frame is kept once 0.05 seconds have passed since the last kept
    // one.
    isWriting = !lastSampleTime || now >= *lastSampleTime + 1.0 / sampleRate;
    if (!isWriting)
        return;
    const int count = int(objects.size());
    // This runs before the new frame's values arrive, so count covers finished samples only. With
    // three values a frame, the second sample finds 3 and the third finds 6 / 2 = 3.
    if (sampleCount == 1)
        objectsPerSample = count;
    else if (sampleCount > 1 && objectsPerSample != count / sampleCount)
    {
        ::Log::Warning("The number of objects sent via a stream queue has to be the same each frame");
        ::Log::Warning("Stream queue: values {0}, samples {1} = {2} != {3}", count, sampleCount,
                       count / sampleCount, objectsPerSample.value_or(-1));
    }
    sampleCount++;
    lastSampleTime = now;
}

void StreamQueue::SendNext(Value value)
{
    if (lastFrame != Clock::FrameNumber())
        BeginWritePackage();
    lastFrame = Clock::FrameNumber();
    if (isWriting)
        objects.push_back(std::move(value));
}

void StreamQueue::Serialize(StreamWriter& writer)
{
    // A lone sample has had no successor to measure it, so its size is taken here.
    if (!objects.empty() && !objectsPerSample)
        objectsPerSample = int(objects.size());
    writer.SendNext(sampleCount);
    writer.SendNext(objectsPerSample.value_or(-1));
    for (Value& value : objects)
        writer.SendNext(std::move(value));
    objects.clear();
    sampleCount = 0;
}

void StreamQueue::Deserialize(StreamReader& reader)
{
    objects.clear();
    next.reset();
    sampleCount = reader.ReceiveNext<int32_t>();
    objectsPerSample = reader.ReceiveNext<int32_t>();
    if (sampleCount <= 0 || *objectsPerSample <= 0)
        return;
    // The reader refuses to read past its end, whatever the numbers claim.
    for (int64_t left = int64_t(sampleCount) * *objectsPerSample; left > 0; left--)
        objects.push_back(reader.ReceiveNext());
    next = 0;
}

Value StreamQueue::ReceiveNext()
{
    if (!next)
        return {};
    // Steps back to the start of the last sample: with six values, three a sample, 6 becomes 3.
    if (*next == objects.size())
        *next -= size_t(*objectsPerSample);
    return objects[(*next)++];
}

void StreamQueue::Reset()
{
    *this = StreamQueue(sampleRate);
}

}
