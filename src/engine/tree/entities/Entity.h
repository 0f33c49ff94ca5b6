#pragma once

#include <cstdint>

// A thing that consists of nothing but its records in an EntityWorld. The default one is none.
struct Entity
{
    int32_t index = 0;
    int32_t version = 0;

    friend constexpr bool operator==(Entity, Entity) = default;
};
