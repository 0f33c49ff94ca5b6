#pragma once

#include "engine/base/values/MessagePack.h"

// A value that travels inside another one, as bytes of MessagePack.
namespace Qel::Corvane::Logic::Packed {

inline Value Write(const Value& value)
{
    return Value::Bytes(MessagePack::Write(value));
}

// Throws DataError.
inline Value Read(const Value& packed)
{
    std::span<const uint8_t> bytes = packed.BytesView();
    Result<Value> value = MessagePack::Read(bytes);
    if (!value)
        throw DataError(value.ErrorText());
    return *std::move(value);
}

}
