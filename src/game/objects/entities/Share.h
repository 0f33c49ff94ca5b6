#pragma once

namespace Qel {

// How much of a time or length has passed. What takes none is complete at once.
constexpr float Share(float part, float whole)
{
    return whole > 0 ? part / whole : 1;
}

}
