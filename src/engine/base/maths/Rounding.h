#pragma once

#include <cstdint>

// The only ways to get from a real number to a whole one: a plain cast is undefined out of range.

// Halves to the even neighbour.
double RoundEven(double value);
// Halves away from zero.
double RoundAway(double value);

// NaN, infinity and out-of-range values give the smallest integer.
int32_t TruncToInt32(double value);
int64_t TruncToInt64(double value);

// Keeps the lowest byte.
constexpr uint8_t WrapByte(int64_t value)
{
    return static_cast<uint8_t>(value);
}
// Keeps the lowest 32 bits: sums and products of int32 that wrap.
constexpr int32_t WrapInt32(int64_t value)
{
    return static_cast<int32_t>(value);
}

// The remainder that has the sign of the divisor: ModFloor(-1, 6) is 5. A divisor of 0 gives 0.
constexpr int32_t ModFloor(int32_t value, int32_t divisor)
{
    if (divisor == 0 || divisor == -1)
        return 0;
    const int32_t rest = value % divisor;
    return rest != 0 && (rest < 0) != (divisor < 0) ? rest + divisor : rest;
}
