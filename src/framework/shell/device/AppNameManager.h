#pragma once

#include "framework/shell/device/AppNameSettings.h"

#include <string_view>

// The folders in which the phones look for the title in a language.
namespace Qel::AppNameManager {

inline std::string_view GetIos(AppNameLanguage language)
{
    return language == AppNameLanguage::China ? "zh-Hans" : "en";
}
inline std::string_view GetAndroid(AppNameLanguage language)
{
    return language == AppNameLanguage::China ? "zh" : "en";
}

}
