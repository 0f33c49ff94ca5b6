/*
 * Turns a system error code into an error that starts with the path, as in "/a/b: Permission
 * denied".
 */
#pragma once

#include "engine/base/Result.h"

#include <cerrno>
#include <string>
#include <system_error>

inline Error FileError(const std::string& path, int code = errno)
{
    return {path + ": " + std::generic_category().message(code)};
}

// Success for the code 0.
inline Result<void> FileResult(const std::string& path, int code)
{
    return code ? FileError(path, code) : Result<void>();
}
