#pragma once

#include "game/records/schema/Schema.h"

namespace project::core::Corvane {

// An amount of something that is granted, spent or shown, with the texts of its row.
struct ShowDataInfo
{
    static const Schema& fields();
    // Marks each line as received or not. Returns the list.
    static Json Handle(const Json& list, bool received);
};

}
