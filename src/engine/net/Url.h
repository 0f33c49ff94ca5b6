#pragma once

#include "engine/base/Result.h"

#include <cstdint>
#include <string>
#include <string_view>

// A URL that was read and found sound; any thread.
struct Url
{
    std::string text;
    std::string scheme;    // lower case
    std::string host;      // an IPv6 address without its brackets
    uint16_t port = 0;     // the scheme's own when the text names none
    std::string authority; // host and port as the text names them
    std::string target;    // path and query as a request names them, at least "/"

    static Result<Url> Parse(std::string_view text);
    // What a reference in a reply means, seen from here.
    Result<Url> Resolve(std::string_view reference) const;

    // A text as a value of form data or of a query: UTF-8, a space is "+".
    static std::string Escape(std::string_view value);
};
