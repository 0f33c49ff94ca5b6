/*
 * Turns lists of packets into MessagePack and back. On the wire a list is an array with one inner
 * array of four slots per packet: type, id, namespace path and data. The reading helpers consume
 * the span they are given by reference, so each starts where the one before stopped, and they
 * report trouble by throwing DataError, which Read turns into an Error.
 */
#include "framework/client/network/NsData.h"

#include "engine/base/values/MessagePack.h"

namespace Qel::Corvane::Network {

namespace {

// More than any server has to say at once.
constexpr size_t mostPackets = 1 << 16;

template <class T>
T Need(Result<T> read)
{
    if (!read)
        throw DataError(read.ErrorText());
    return *std::move(read);
}

// Most are small, and then they are their own byte.
int32_t ReadNumber(std::span<const uint8_t>& bytes)
{
    // A byte below 0x80 is a whole MessagePack number: 0x05 is 5. 300 comes as 0xcd 0x01 0x2c and
    // takes the general way, as does an empty span.
    if (bytes.empty() || bytes[0] >= 0x80)
        return Need(MessagePack::Read(bytes)).ToInt32();
    const uint8_t number = bytes[0];
    bytes = bytes.subspan(1);
    return number;
}

// The slots are read one by one: an array round each packet would be thrown away at once.
void ReadPacket(std::span<const uint8_t>& bytes, NsData& packet)
{
    const size_t size = Need(MessagePack::ReadArrayHead(bytes));
    if (size > 0)
        packet.type = DataType(Value(ReadNumber(bytes)).ToByte());
    if (size > 1)
        packet.id = ReadNumber(bytes);
    if (size > 2)
        packet.nsp = Need(MessagePack::Read(bytes));
    if (!packet.nsp.IsNil() && packet.nsp.GetKind() != Value::Kind::Bytes)
        throw DataError("the path of a namespace is no bytes");
    if (size > 3)
        packet.data = Need(MessagePack::Read(bytes));
    // Further slots are read just to move past them, or the next packet would start in the middle
    // of this one.
    for (size_t slot = 4; slot < size; slot++)
        Need(MessagePack::Read(bytes));
}

}

std::span<const EnumName> NamesOf(DataType)
{
    static constexpr EnumName names[] = {{0, "Connect"}, {1, "Disconnect"}, {2, "Event"},
                                         {3, "Ack"},     {4, "Error"},      {5, "Protocol"}};
    return names;
}

void NsDataArray::Write(const std::vector<NsData>& packets, std::string& out)
{
    MessagePack::WriteArrayHead(packets.size(), out);
    for (const NsData& packet : packets)
    {
        MessagePack::WriteArrayHead(4, out);
        MessagePack::Write(uint8_t(packet.type), out);
        MessagePack::Write(packet.id, out);
        MessagePack::Write(packet.nsp, out);
        MessagePack::Write(packet.data, out);
    }
}

Result<void> NsDataArray::Read(std::string_view text, std::vector<NsData>& packets)
{
    packets.clear();
    std::span<const uint8_t> bytes(reinterpret_cast<const uint8_t*>(text.data()), text.size());
    try
    {
        size_t left = Need(MessagePack::ReadArrayHead(bytes));
        if (left > mostPackets)
            return Error{"too many packets in one frame"};
        for (; left > 0; left--)
        {
            constexpr uint8_t nil = 0xc0;
            // A nil in place of a packet uses up its turn but adds nothing, so three entries with
            // one nil give two packets.
            if (!bytes.empty() && bytes[0] == nil)
                bytes = bytes.subspan(1);
            else
                ReadPacket(bytes, packets.emplace_back());
        }
        return {};
    }
    catch (const DataError& error)
    {
        packets.clear();
        return Error{error.what()};
    }
}

}
