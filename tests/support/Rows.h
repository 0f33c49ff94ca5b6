#pragma once

#include "engine/base/values/MessagePack.h"
#include "tools/packer/TableValue.h"

// Rows of a table as the program reads them, from the text that an author writes.
inline Value Rows(std::string_view text)
{
    const Result<Json> json = Json::Parse(text);
    if (!json)
        throw std::logic_error(json.ErrorText());
    return *MessagePack::Read(MessagePack::Write(TableValue(*json)));
}
