/*
 * Pairs the numbers of both Platform enums with their names; the numbers follow the order of the
 * enumerators, so a new platform needs its entry here too.
 */
#include "framework/core/settings/Platforms.h"

// The argument only picks the overload. The span points into a static array and stays valid.
std::span<const EnumName> Qel::SocialManager::NamesOf(Platform)
{
    static constexpr EnumName names[] = {{0, "Token"},      {1, "GameCenter"}, {2, "Wechat"}, {3, "Facebook"},
                                         {4, "GooglePlay"}, {5, "Mi"},         {6, "Huawei"}, {7, "Uc"},
                                         {8, "TapCn"},      {9, "TapIo"},      {10, "Steam"}};
    return names;
}

std::span<const EnumName> Qel::AdManager::NamesOf(Platform)
{
    static constexpr EnumName names[] = {{0, "GoogleMobile"}, {1, "Iron"},  {2, "YomobGoogle"},
                                         {3, "YomobChina"},   {4, "Mi"},    {5, "Huawei"},
                                         {6, "Uc"},           {7, "TapADN"}};
    return names;
}
