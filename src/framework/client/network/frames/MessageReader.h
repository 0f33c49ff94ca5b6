#pragma once

#include "engine/base/values/Value.h"

#include <cstdint>
#include <optional>
#include <string_view>
#include <utility>

namespace Qel::Corvane::Network {

// One received message while it is handled; its bytes are gone afterwards. The body can be read once, and a
// message without one reads as if that had happened.
class MessageReader
{
public:
    explicit MessageReader(uint8_t code, std::optional<std::string_view> body = {}) : code(code), body(body)
    {
    }

    uint8_t Code() const { return code; }
    // Bytes, or text in UTF-8.
    std::optional<std::string_view> ReadBytes() { return std::exchange(body, {}); }
    // The positional values that most bodies are. Throws DataError for anything else.
    Value ReadObject();

private:
    const uint8_t code;
    std::optional<std::string_view> body;
};

}
