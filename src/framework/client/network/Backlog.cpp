/*
 * Keeps a running count of bytes against a limit, and estimates what a MessagePack message will
 * take by walking its tags without decoding it. Once the limit is passed the refusal lasts until
 * Reset, even if Drained has emptied the count.
 */
#include "framework/client/network/Backlog.h"

#include "engine/base/values/Value.h"

#include <algorithm>

namespace Qel::Corvane::Network {

size_t Backlog::DecodedSize(std::string_view packed)
{
    // The width of the number behind each tag from 0xc0 on.
    static constexpr uint8_t widths[32] = {0, 0, 0, 0, 1, 2, 4, 0, 0, 0, 4, 8, 1, 2, 4, 8,
                                           1, 2, 4, 8, 0, 0, 0, 0, 0, 1, 2, 4, 2, 4, 2, 4};
    constexpr size_t listOverhead = 32;
    // The packed size covers the text itself, and each value adds one Value. The bytes 92 01 02, a
    // list of two numbers, give 3 + 32 + 3 * sizeof(Value).
    size_t size = packed.size();
    for (size_t at = 0; at < packed.size(); size += sizeof(Value))
    {
        const uint8_t tag = packed[at++];
        if (tag < 0x80 || tag >= 0xe0)
            continue;
        if (tag < 0xa0 || tag >= 0xdc)
            size += listOverhead;
        if (tag < 0xc0)
        {
            at += tag >= 0xa0 ? tag & 31 : 0;
            continue;
        }
        size_t number = 0;
        for (const size_t end = std::min(at + widths[tag - 0xc0], packed.size()); at < end; at++)
            number = number << 8 | uint8_t(packed[at]);
        const bool isLength = (tag >= 0xc4 && tag <= 0xc6) || (tag >= 0xd9 && tag <= 0xdb);
        // Text and binary bodies are skipped, as their bytes are not tags. A length beyond the end
        // just ends the loop.
        at += isLength ? number : 0;
    }
    return size;
}

bool Backlog::HasRoom(size_t bytes)
{
    if (held + bytes > limit)
        isExceeded = true;
    return !isExceeded;
}

bool Backlog::Add(size_t bytes)
{
    // The bytes stay counted even when they do not fit.
    held += bytes;
    return HasRoom(0);
}

void Backlog::Reset()
{
    held = 0;
    isExceeded = false;
}

}
