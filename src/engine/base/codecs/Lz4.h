#pragma once

#include "engine/base/Result.h"

#include <cstddef>
#include <string>
#include <string_view>

// LZ4 blocks without a frame: who stores one keeps its unpacked size beside it.
namespace Lz4 {

std::string Pack(std::string_view bytes);
// The block must give exactly that many bytes.
Result<std::string> Unpack(std::string_view block, size_t size);

}
