#pragma once

#include "engine/base/Result.h"

#include <cstdint>
#include <string>
#include <string_view>

// The parts of a web address or deep link. Ill-formed text gives an error.
struct Uri
{
    std::string text;   // as it was given
    std::string scheme; // lower case, as the host
    std::string host;   // without the brackets of an IPv6 address
    uint16_t port = 0;  // the scheme's own when the text names none; 0 when there is none
    std::string path;   // at least "/" when there is a host
    std::string query;  // without the "?"

    static Result<Uri> Parse(std::string_view text);

    // Percent codes for one path segment, or one query or form value.
    static std::string Escape(std::string_view text);
    // The reverse; what is no percent code stays.
    static std::string Unescape(std::string_view text);
    // The reverse for query and form values, in which others write a space as "+".
    static std::string UnescapeForm(std::string_view text);

    friend bool operator==(const Uri&, const Uri&) = default;
};
