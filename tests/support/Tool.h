/*
 * Runs a shell command on the given input and returns its output, or throws if it cannot start or
 * fails.
 */
#pragma once

#include "engine/base/files/Files.h"
#include "tests/support/TestFolder.h"

#include <cstdio>
#include <stdexcept>
#include <string>
#include <string_view>

// What a stock tool writes to its output for an input.
inline std::string RunTool(const std::string& command, std::string_view input = {})
{
    const TestFolder folder;
    if (!Files::Write(folder / "input", input))
        throw std::runtime_error("no room for the input of " + command);
    // popen gives a pipe in one direction only, so the input comes from a file. The parentheses
    // hand it to the whole command, even one joined by ";".
    FILE* pipe = popen(("(" + command + ") < " + folder / "input").c_str(), "r");
    std::string output;
    char buffer[4096];
    while (const size_t count = pipe ? fread(buffer, 1, sizeof buffer, pipe) : 0)
        output.append(buffer, count);
    if (!pipe || pclose(pipe) != 0)
        throw std::runtime_error(command + " failed: " + output);
    return output;
}
