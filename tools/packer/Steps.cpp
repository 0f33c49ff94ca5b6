#include "tools/packer/Steps.h"

std::span<const Step> Steps()
{
    static constexpr Step steps[] = {
        {"settings", PackSettings},  {"texts", PackText},   {"tables", PackTable},
        {"templates", PackTemplate}, {"scenes", PackScene},
        {"fonts", PackFont},
    };
    return steps;
}
