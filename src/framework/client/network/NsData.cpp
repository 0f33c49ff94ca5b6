#include "framework/client/network/NsData.h"

#include "engine/base/MessagePack.h"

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

// The slots are read one by one: an array round each packet would be thrown away at once.
void ReadPacket(std::span<const uint8_t>& bytes, NsData& packet)
{
    const size_t size = Need(MessagePack::ReadArrayHead(bytes));
    for (size_t slot = 0; slot < size; slot++)
    {
        Value value = Need(MessagePack::Read(bytes));
        if (slot == 0)
            packet.type = DataType(value.ToByte());
        else if (slot == 1)
            packet.id = value.ToInt32();
        else if (slot == 2 && (value.IsNil() || value.GetKind() == Value::Kind::Bytes))
            packet.nsp = std::move(value);
        else if (slot == 2)
            throw DataError("the path of a namespace is no bytes");
        else if (slot == 3)
            packet.data = std::move(value);
    }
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
