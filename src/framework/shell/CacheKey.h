#pragma once

#include <string_view>

// Keys of the program's own store, for what players choose.
namespace Qel::CacheKey {

inline constexpr std::string_view ALL = "ALL";
inline constexpr std::string_view BGM = "BGM";
inline constexpr std::string_view EFF = "EFF";
inline constexpr std::string_view LANGUAGE = "language";
inline constexpr std::string_view QUALITY = "quality";
inline constexpr std::string_view FULL = "full";
inline constexpr std::string_view RESOLUTION = "resolution";
inline constexpr std::string_view SIZE = "size";
inline constexpr std::string_view FRAME_RATE = "frameRate";
inline constexpr std::string_view NEW_STEP = "newStep"; // of the guide

}

// What the keys of kept replies and tables begin with.
namespace Qel::CachePrefix {

inline constexpr std::string_view API = "api"; // deleted when the language changes
inline constexpr std::string_view REFERER = "referer";
inline constexpr std::string_view RELATION = "relation";

}
