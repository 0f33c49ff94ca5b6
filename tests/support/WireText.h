#pragma once

#include "engine/base/text/Text.h"
#include "engine/base/values/MessagePack.h"
#include "tests/support/CodecPeer.h"

// Values in the text form of tests/peers/codec-peer, so that another library has the last word on the wire.
namespace WireText {

// What that library reads from our bytes.
inline std::string Read(const Value& value)
{
    return CodecPeer::Ask("msgpack-read", {MessagePack::Write(value)}).at(0).bytes;
}

inline std::string BytesOf(const std::string& text)
{
    const CodecPeer::Answer answer = CodecPeer::Ask("msgpack-write", {text}).at(0);
    if (!answer.accepted)
        throw std::logic_error(answer.bytes + " in " + text);
    return answer.bytes;
}

// What we read from that library's bytes.
inline Value Written(const std::string& text)
{
    return *MessagePack::Read(BytesOf(text));
}

// The text of a slot that carries a record as bytes.
inline std::string Packed(const std::string& text)
{
    return "<" + Text::Hex(BytesOf(text)) + ">";
}

// Without that library, for whole conversations: texts stand in single quotes, and bytes that hold an array
// are shown as that array behind a "#".
inline std::string Unfolded(const Value& value)
{
    if (value.IsNil())
        return "nil";
    if (value.IsText())
        return "'" + value.ToText() + "'";
    if (value.GetKind() == Value::Kind::Bytes)
    {
        std::span<const uint8_t> rest = value.BytesView();
        const std::string hex = Text::Hex(std::string(rest.begin(), rest.end()));
        const Result<Value> packed = MessagePack::Read(rest);
        return packed && packed->IsArray() && rest.empty() ? "#" + Unfolded(*packed) : "<" + hex + ">";
    }
    if (!value.IsArray())
        return Text::Lower(value.ToText());
    std::string items;
    for (const Value& item : value.Items())
        items += (items.empty() ? "" : ",") + Unfolded(item);
    return "[" + items + "]";
}

}
