#pragma once

#include "engine/base/Result.h"
#include "engine/base/values/Value.h"

#include <cstdint>
#include <span>
#include <string>
#include <string_view>

// MessagePack as tables and wire use it: integers leave in their shortest form whatever kind they were held
// in, and come back in the smallest kind that fits. Any thread.
namespace MessagePack {

// Throws std::logic_error for an object value whose record has no wire form.
void Write(const Value& value, std::string& out);
std::string Write(const Value& value);

// Reads one value from the front of the bytes and moves them past it; on an error they stay where they were.
Result<Value> Read(std::span<const uint8_t>& bytes);
Result<Value> Read(std::string_view bytes);

// The head of an array whose items are written and read one by one behind it.
void WriteArrayHead(size_t size, std::string& out);
Result<size_t> ReadArrayHead(std::span<const uint8_t>& bytes);

}
