#pragma once

#include "framework/client/logic/streams/StreamReader.h"
#include "framework/client/logic/streams/StreamWriter.h"

namespace Qel::Corvane::Logic {

// Samples values that are written every frame at a lower rate, and replays them at the other end.
class StreamQueue
{
public:
    explicit StreamQueue(int samplesASecond) : sampleRate(samplesASecond) {}

    // The first value of a frame decides whether the whole frame is kept.
    void SendNext(Value value);
    void Serialize(StreamWriter& writer);

    void Deserialize(StreamReader& reader);
    bool HasQueuedObjects() const { return next.has_value(); }
    // After the last sample it comes again; nil when there is none.
    Value ReceiveNext();

    void Reset();

private:
    void BeginWritePackage();

    int sampleRate;
    ValueArray objects; // sample after sample
    int sampleCount = 0;
    std::optional<int> objectsPerSample; // learnt from the first sample
    std::optional<double> lastSampleTime;
    int64_t lastFrame = -1;
    bool isWriting = false;
    std::optional<size_t> next;
};

}
