/*
 * Checks an Ed25519 signature over bytes with Nettle, after decoding the key.
 */
#include "engine/base/codecs/Signature.h"

#include "engine/base/codecs/Base64.h"

#include <nettle/eddsa.h>

bool IsSigned(std::string_view bytes, std::string_view signature, std::string_view publicKey)
{
    const auto key = Base64::Decode(publicKey);
    // The verifier gets key and signature without lengths and reads fixed sizes, so both are
    // measured first.
    if (!key || key->size() != ED25519_KEY_SIZE || signature.size() != ED25519_SIGNATURE_SIZE)
        return false;
    const auto at = [](std::string_view text) { return reinterpret_cast<const uint8_t*>(text.data()); };
    return ed25519_sha512_verify(at(*key), bytes.size(), at(bytes), at(signature)) == 1;
}
