#pragma once

#include <array>
#include <cstdint>
#include <string_view>

// MD5 as others ask for it in their checks; it protects nothing.
std::array<uint8_t, 16> Md5(std::string_view bytes);
