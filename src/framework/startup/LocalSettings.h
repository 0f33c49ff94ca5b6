#pragma once

#include "engine/base/fields/FieldTable.h"

#include <string>

namespace Qel {

// "settings.json" beside the program: which servers it uses.
struct EnvironmentSetting
{
    std::string environment;
    std::string gameLink; // host and port, as the next
    std::string centerLink;
    std::string protocol; // "ws" or "wss"

    static const FieldTable& Fields();
};

// "user_settings.json" beside the program: who plays.
struct UserSetting
{
    std::string userName;
    std::string token;
    std::string userId;

    static const FieldTable& Fields();
};

}
