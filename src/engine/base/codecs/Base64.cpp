/*
 * Turns bytes into base64 text and back with Nettle, in the standard and the URL alphabet. The
 * public functions choose the alphabet by how they set up the context, and two shared helpers do
 * the work. The URL pair also cuts the padding after encoding and puts it back before decoding.
 */
#include "engine/base/codecs/Base64.h"

#include <nettle/base64.h>

namespace {

std::string EncodeWith(base64_encode_ctx& context, std::string_view bytes)
{
    // Room for the worst case, cut to the real length below. A single byte gives one character in
    // the update and three in the final step, two of them padding.
    std::string text(BASE64_ENCODE_LENGTH(bytes.size()) + BASE64_ENCODE_FINAL_LENGTH, '\0');
    size_t length = base64_encode_update(&context, text.data(), bytes.size(),
                                         reinterpret_cast<const uint8_t*>(bytes.data()));
    length += base64_encode_final(&context, text.data() + length);
    text.resize(length);
    return text;
}

Result<std::string> DecodeWith(base64_decode_ctx& context, std::string_view text)
{
    std::string bytes(BASE64_DECODE_LENGTH(text.size()), '\0');
    // The update overwrites this with the number of bytes that it wrote.
    size_t length = bytes.size();
    // The library skips blanks.
    const bool isRead = text.find_first_of(" \t\r\n\v\f") == text.npos &&
                        base64_decode_update(&context, &length, reinterpret_cast<uint8_t*>(bytes.data()),
                                             text.size(), text.data()) &&
                        base64_decode_final(&context);
    if (!isRead)
        return Error{"no valid base64 text"};
    bytes.resize(length);
    return bytes;
}

}

namespace Base64 {

std::string Encode(std::string_view bytes)
{
    base64_encode_ctx context;
    base64_encode_init(&context);
    return EncodeWith(context, bytes);
}

Result<std::string> Decode(std::string_view text)
{
    base64_decode_ctx context;
    base64_decode_init(&context);
    return DecodeWith(context, text);
}

std::string EncodeUrl(std::string_view bytes)
{
    base64_encode_ctx context;
    base64url_encode_init(&context);
    std::string text = EncodeWith(context, bytes);
    // Holds for empty text too: npos + 1 is 0.
    text.resize(text.find_last_not_of('=') + 1);
    return text;
}

Result<std::string> DecodeUrl(std::string_view text)
{
    if (text.ends_with('='))
        return Error{"padding where none belongs"};
    base64_decode_ctx context;
    base64url_decode_init(&context);
    // Fills up to a multiple of four, as the decoder wants it: 6 characters get two signs, 8 get
    // none.
    return DecodeWith(context, std::string(text).append((4 - text.size() % 4) % 4, '='));
}

}
