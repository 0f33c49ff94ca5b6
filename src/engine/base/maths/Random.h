#pragma once

#include <array>
#include <cstdint>
#include <span>
#include <string>

// The subtractive generator that rules, layouts and matches draw from: the same seed gives the same
// numbers on every machine. One owner, no lock.
class SeededRandom
{
public:
    explicit SeededRandom(int32_t seed);

    // 0 .. 2147483646
    int32_t Next();
    // [0, below); 0 for 0. Throws std::logic_error below 0.
    int32_t Next(int32_t below);
    // [from, below); from when the range is empty.
    int32_t Next(int32_t from, int32_t below);

private:
    std::array<int32_t, 56> table{};
    int32_t first = 0;
    int32_t second = 21;
};

// The generator that all parts of the program share; any thread.
namespace Random {

void Seed(int32_t seed);
// [from, below); from when the range is empty.
int32_t Range(int32_t from, int32_t below);
// [from, to], both ends included.
float Range(float from, float to);

// Random bytes of the system: for tokens, unique texts and boundaries.
void SystemBytes(std::span<uint8_t> bytes);
// 32 lower-case hex digits from 128 random bits of the system.
std::string UniqueText();

}
