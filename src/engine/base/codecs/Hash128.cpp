/*
 * Makes 128-bit hashes from content by MD5 and turns them into hex text and back.
 */
#include "engine/base/codecs/Hash128.h"

#include "engine/base/codecs/Md5.h"
#include "engine/base/text/Text.h"

#include <charconv>

Hash128 Hash128::Of(std::string_view content)
{
    return {Md5(content)};
}

Hash128 Hash128::FromText(std::string_view text)
{
    Hash128 hash;
    if (text.size() != 32)
        return {};
    for (size_t i = 0; i < hash.bytes.size(); i++)
    {
        const char* digits = text.data() + 2 * i;
        // Two digits make one byte, "7f" giving 127. Parsing stops early at a character that is no
        // hex digit, and the whole hash is then given up.
        if (std::from_chars(digits, digits + 2, hash.bytes[i], 16).ptr != digits + 2)
            return {};
    }
    return hash;
}

std::string Hash128::ToText() const
{
    return Text::Hex({reinterpret_cast<const char*>(bytes.data()), bytes.size()});
}
