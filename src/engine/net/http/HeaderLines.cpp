/*
 * Looks up a header value by its name, line by line; a line without a colon is passed over.
 */
#include "engine/net/http/HeaderLines.h"

#include "engine/base/text/Text.h"

std::string_view HeaderLines::Find(std::string_view name) const
{
    for (const std::string_view line : lines)
    {
        const size_t colon = line.find(':');
        if (colon != std::string_view::npos && Text::EqualIgnoringCase(line.substr(0, colon), name))
            return Text::Trim(line.substr(colon + 1));
    }
    return {};
}
