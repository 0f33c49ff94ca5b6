/*
 * Packs and unpacks single LZ4 blocks in memory, each into a buffer sized beforehand.
 */
#include "engine/base/codecs/Lz4.h"

#include <climits>
#include <lz4.h>
#include <stdexcept>

namespace Lz4 {

std::string Pack(std::string_view bytes)
{
    if (bytes.size() > LZ4_MAX_INPUT_SIZE)
        throw std::logic_error("an LZ4 block holds at most 2 GB");
    // The bound covers data that doesn't shrink; the block is then cut to what was written.
    std::string block(LZ4_compressBound(bytes.size()), '\0');
    block.resize(LZ4_compress_default(bytes.data(), block.data(), bytes.size(), block.size()));
    return block;
}

// A block of 10 bytes may state at most 255 * 10 + 64 = 2614 bytes. The INT_MAX checks come first,
// as the library takes sizes as int.
Result<std::string> Unpack(std::string_view block, size_t size)
{
    // No block can hold more than this: a stated size must not claim memory by itself.
    if (block.size() > INT_MAX || size > INT_MAX || size > 255 * block.size() + 64)
        return Error{"LZ4 block of " + std::to_string(block.size()) + " bytes can't hold " +
                     std::to_string(size)};
    std::string bytes(size, '\0');
    // Broken data gives a negative number, and a block that ends early gives a smaller one.
    if (LZ4_decompress_safe(block.data(), bytes.data(), block.size(), size) != static_cast<int>(size))
        return Error{"broken LZ4 block"};
    return bytes;
}

}
