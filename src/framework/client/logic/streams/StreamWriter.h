#pragma once

#include "engine/base/Pool.h"
#include "framework/client/logic/streams/SerializeTypes.h"
#include "framework/client/network/frames/MessageWriter.h"

namespace Qel::Corvane::Logic {

// A list of values whose places are their meaning, and the body of a message.
class StreamWriter final : public Network::DataPacket
{
public:
    static constexpr uint8_t smallLength = 15;
    static constexpr uint8_t largeLength = 50;

    // From the pool, empty, and back with the last hold.
    using Holder = Pool<StreamWriter>::Holder;
    static Holder Get(uint8_t maxLength = smallLength);

    explicit StreamWriter(uint8_t maxLength = smallLength) : maxLength(maxLength) {}

    // What has no room is logged and lost.
    void SendNext(Value value);
    template <class T>
    void Serialize(const T& value)
    {
        SendNext(ToStream(value));
    }

    size_t Count() const { return values.size(); }
    Value ToArray() const { return ValueArray(values); }
    void Clear() { values.clear(); }

    void Packet(std::string& out) override;

private:
    uint8_t maxLength;
    ValueArray values;
};

}
