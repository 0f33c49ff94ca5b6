/*
 * Computes the MD5 digest of bytes in one go with Nettle, on a context of its own.
 */
#include "engine/base/codecs/Md5.h"

#include <nettle/md5.h>

std::array<uint8_t, 16> Md5(std::string_view bytes)
{
    md5_ctx context;
    md5_init(&context);
    md5_update(&context, bytes.size(), reinterpret_cast<const uint8_t*>(bytes.data()));
    std::array<uint8_t, 16> digest;
    md5_digest(&context, digest.size(), digest.data());
    return digest;
}
