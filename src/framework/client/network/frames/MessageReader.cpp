/*
 * Decodes the body as MessagePack. Without a body the result is a default Value; nil passes too,
 * and anything else but an array throws.
 */
#include "framework/client/network/frames/MessageReader.h"

#include "engine/base/values/MessagePack.h"

namespace Qel::Corvane::Network {

Value MessageReader::ReadObject()
{
    const auto bytes = ReadBytes();
    if (!bytes)
        return {};
    auto value = MessagePack::Read(*bytes);
    if (!value)
        throw DataError(value.ErrorText());
    if (!value->IsArray() && !value->IsNil())
        throw DataError("the message is no array");
    return *std::move(value);
}

}
