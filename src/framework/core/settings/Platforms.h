#pragma once

#include "engine/base/text/EnumNames.h"

#include <cstdint>

// The platforms that sign players in and the networks that show ads, with the numbers that the device's own
// kits use. They stand here since the record of a distribution channel names them.
namespace Qel::SocialManager {

enum class Platform : int32_t
{
    Token,
    GameCenter,
    Wechat,
    Facebook,
    GooglePlay,
    Mi,
    Huawei,
    Uc,
    TapCn,
    TapIo,
    Steam
};
std::span<const EnumName> NamesOf(Platform);

}

namespace Qel::AdManager {

enum class Platform : int32_t
{
    GoogleMobile,
    Iron,
    YomobGoogle,
    YomobChina,
    Mi,
    Huawei,
    Uc,
    TapADN
};
std::span<const EnumName> NamesOf(Platform);

}
