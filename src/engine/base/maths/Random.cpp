/*
 * Draws repeatable numbers from a seeded table, and unrepeatable bytes from the system.
 * SeededRandom does the drawing; the functions in Random wrap one shared generator, seeded from
 * the system at first use, in a lock. The order of operations on the table fixes the sequence, so
 * a change there changes the numbers that a seed gives.
 */
#include "engine/base/maths/Random.h"

#include "engine/base/text/Text.h"

#include <cerrno>
#include <cmath>
#include <cstdlib>
#include <limits>
#include <mutex>
#include <stdexcept>
#include <sys/random.h>

namespace {

constexpr int32_t modulus = 2147483647;

// Seeds far from zero leave the range on the way, where every step wraps in 32 bits.
int32_t Subtract(int32_t a, int32_t b)
{
    // Unsigned subtraction wraps by definition, where signed overflow would be undefined.
    const auto rest = static_cast<int32_t>(static_cast<uint32_t>(a) - static_cast<uint32_t>(b));
    return rest < 0 ? rest + modulus : rest;
}

struct Shared
{
    std::mutex mutex;
    SeededRandom generator{[] {
        uint32_t seed = 0;
        Random::SystemBytes({reinterpret_cast<uint8_t*>(&seed), sizeof seed});
        return static_cast<int32_t>(seed);
    }()};
};

Shared& GetShared()
{
    // Never deleted, so it still works while other static objects are destroyed at exit.
    static Shared& shared = *new Shared;
    return shared;
}

}

SeededRandom::SeededRandom(int32_t seed)
{
    // The smallest int32 has no positive counterpart, so abs can't take it. A seed and its
    // negative give the same sequence.
    const int32_t size = seed == std::numeric_limits<int32_t>::min() ? modulus : std::abs(seed);
    int32_t last = 161803398 - size;
    table[55] = last;
    int32_t next = 1;
    for (int i = 1; i < 55; ++i)
    {
        // 21 and 55 share no factor, so i from 1 to 54 reaches each place from 1 to 54 once: 21,
        // 42, 8 and so on. Place 55 was filled above.
        const int place = 21 * i % 55;
        table[place] = next;
        next = Subtract(last, next);
        last = table[place];
    }
    // Works in place, so later entries already use changed ones; the loop order is part of the
    // result.
    for (int round = 0; round < 4; ++round)
        for (int i = 1; i < 56; ++i)
            table[i] = Subtract(table[i], table[1 + (i + 30) % 55]);
}

int32_t SeededRandom::Next()
{
    // Both indices run round 1 to 55 and skip place 0. The first draw uses 1 and 22.
    first = first == 55 ? 1 : first + 1;
    second = second == 55 ? 1 : second + 1;
    auto drawn =
        static_cast<int32_t>(static_cast<uint32_t>(table[first]) - static_cast<uint32_t>(table[second]));
    // Keeps the result below the modulus, so that the shares taken from it stay below 1.
    if (drawn == modulus)
        --drawn;
    if (drawn < 0)
        drawn += modulus;
    return table[first] = drawn;
}

int32_t SeededRandom::Next(int32_t below)
{
    if (below < 0)
        throw std::logic_error("A random number can't be below " + std::to_string(below));
    return Next(0, below);
}

int32_t SeededRandom::Next(int32_t from, int32_t below)
{
    // In 64 bits, because the span between two int32 values may not fit in 32.
    const int64_t size = int64_t(below) - from;
    // Drawn even for an empty range, so each call moves the sequence on by one. From 10 below 16,
    // a share of 0.7 gives 10 + 4 = 14.
    const double share = Next() * (1.0 / modulus);
    return size <= 0 ? from
                     : static_cast<int32_t>(from + static_cast<int64_t>(share * static_cast<double>(size)));
}

namespace Random {

void Seed(int32_t seed)
{
    Shared& shared = GetShared();
    std::lock_guard lock(shared.mutex);
    shared.generator = SeededRandom(seed);
}

int32_t Range(int32_t from, int32_t below)
{
    Shared& shared = GetShared();
    std::lock_guard lock(shared.mutex);
    return shared.generator.Next(from, below);
}

float Range(float from, float to)
{
    Shared& shared = GetShared();
    std::lock_guard lock(shared.mutex);
    // Dividing by the largest draw, not the modulus, is what lets the upper end come up.
    return static_cast<float>(std::lerp(double(from), double(to), shared.generator.Next() / (modulus - 1.0)));
}

void SystemBytes(std::span<uint8_t> bytes)
{
    while (!bytes.empty())
    {
        // May deliver fewer bytes than asked or be interrupted by a signal, hence the loop.
        const ssize_t count = getrandom(bytes.data(), bytes.size(), 0);
        if (count > 0)
            bytes = bytes.subspan(static_cast<size_t>(count));
        else if (errno != EINTR)
            std::abort(); // A token that can be guessed is worse than no program.
    }
}

// Independent of the shared generator, so Seed does not make these texts repeat.
std::string UniqueText()
{
    char bytes[16];
    SystemBytes({reinterpret_cast<uint8_t*>(bytes), sizeof bytes});
    return Text::Hex({bytes, sizeof bytes});
}

}
