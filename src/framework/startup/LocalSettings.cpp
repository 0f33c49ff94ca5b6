#include "framework/startup/LocalSettings.h"

namespace Qel {

const FieldTable& EnvironmentSetting::Fields()
{
    static const FieldTable table =
        FieldTable::Of<EnvironmentSetting>("EnvironmentSetting")
            .Add("environment", &EnvironmentSetting::environment, "Name of the environment")
            .Add("gameLink", &EnvironmentSetting::gameLink, "Host and port of the game server")
            .Add("centerLink", &EnvironmentSetting::centerLink, "Host and port of the center server")
            .Add("protocol", &EnvironmentSetting::protocol, "ws or wss");
    return table;
}

const FieldTable& UserSetting::Fields()
{
    static const FieldTable table = FieldTable::Of<UserSetting>("UserSetting")
                                        .Add("userName", &UserSetting::userName, "Name of the player")
                                        .Add("token", &UserSetting::token, "Signs the player in")
                                        .Add("userId", &UserSetting::userId, "Id of the player");
    return table;
}

}
