#pragma once

#include <string_view>

// The kinds of reference data that pages register; see RefData.
namespace Qel::UIKey {

inline constexpr std::string_view DATA_KEY = "dataKey";
inline constexpr std::string_view EVENT_KEY = "eventKey";
inline constexpr std::string_view REFRESH_KEY = "refreshKey";
inline constexpr std::string_view LOCAL_KEY = "localKey";
inline constexpr std::string_view ICON_KEY = "iconKey";
inline constexpr std::string_view ATTR_KEY = "attrKey";

}

// Log categories.
namespace Qel::LogInfoType {

inline constexpr std::string_view UI = "UI";
inline constexpr std::string_view DATA = "DATA";

}
