/*
 * Encrypts and decrypts whole texts with DES in CBC mode through Nettle. Both directions first let
 * one helper check the sizes and build a context of key schedule and start vector. Encrypting pads
 * and then works in place; decrypting checks the padding and cuts it off. The context is made anew
 * for each call, so no chaining state passes from one text to the next.
 */
#include "engine/base/codecs/DesCbc.h"

#include <algorithm>
#include <nettle/cbc.h>
#include <nettle/des.h>

namespace {

const uint8_t* Bytes(std::string_view text)
{
    return reinterpret_cast<const uint8_t*>(text.data());
}

struct Cipher CBC_CTX(des_ctx, DES_BLOCK_SIZE);

// The sizes are checked first because Nettle takes both as bare pointers and reads 8 bytes from
// each.
Result<Cipher> Prepare(std::string_view key, std::string_view start)
{
    if (key.size() != DES_KEY_SIZE || start.size() != DES_BLOCK_SIZE)
        return Error{"DES needs a key and a start vector of 8 bytes each"};
    Cipher cipher;
    // The answer only tells of weak keys, which a service may use all the same.
    des_set_key(&cipher.ctx, Bytes(key));
    std::copy_n(Bytes(start), DES_BLOCK_SIZE, cipher.iv);
    return cipher;
}

}

namespace DesCbc {

Result<std::string> Encrypt(std::string_view key, std::string_view start, std::string_view plain)
{
    auto cipher = Prepare(key, start);
    if (!cipher)
        return Error{cipher.ErrorText()};
    // From 1 to 8, never 0: 13 bytes get three bytes of value 3, and 16 bytes get a whole block of
    // eights. So the last byte always tells how much to cut.
    const size_t padding = DES_BLOCK_SIZE - plain.size() % DES_BLOCK_SIZE;
    std::string text(plain);
    text.append(padding, static_cast<char>(padding));
    auto* bytes = reinterpret_cast<uint8_t*>(text.data());
    CBC_ENCRYPT(&*cipher, des_encrypt, text.size(), bytes, bytes);
    return text;
}

Result<std::string> Decrypt(std::string_view key, std::string_view start, std::string_view coded)
{
    auto cipher = Prepare(key, start);
    if (!cipher)
        return Error{cipher.ErrorText()};
    // Even an empty plain text is coded as one block, so empty input is an error; the check also
    // lets back() below find a byte.
    if (coded.empty() || coded.size() % DES_BLOCK_SIZE != 0)
        return Error{"DES text of " + std::to_string(coded.size()) + " bytes is no whole number of blocks"};
    std::string text(coded.size(), '\0');
    CBC_DECRYPT(&*cipher, des_decrypt, text.size(), reinterpret_cast<uint8_t*>(text.data()), Bytes(coded));
    const size_t padding = static_cast<uint8_t>(text.back());
    // The range is tested first, which keeps the iterator inside the text: at least one block of 8
    // bytes is there.
    const bool isPadded =
        padding >= 1 && padding <= DES_BLOCK_SIZE &&
        std::all_of(text.end() - padding, text.end(), [&](char c) { return c == text.back(); });
    if (!isPadded)
        return Error{"DES text does not end in its padding: wrong key or broken text"};
    text.resize(text.size() - padding);
    return text;
}

}
