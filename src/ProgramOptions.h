#pragma once

#include "engine/base/Result.h"

#include <cstdint>
#include <optional>
#include <span>
#include <string>

// What the command line says about this run.
struct ProgramOptions
{
    bool help = false;
    bool headless = false;
    bool log = false;
    std::optional<int64_t> frames;
    std::string screenshot;
    std::string input;
    std::optional<int64_t> seed;
    std::string data;
    std::string scene = "Start";

    static Result<ProgramOptions> Read(std::span<const char* const> arguments);
    // All flags, a line each.
    static std::string Help();
};
