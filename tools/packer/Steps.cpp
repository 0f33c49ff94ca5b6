#include "tools/packer/Steps.h"

std::span<const Step> Steps()
{
    static constexpr Step steps[] = {
        {"settings", PackSettings},  {"texts", PackText},        {"tables", PackTable},
        {"templates", PackTemplate}, {"scenes", PackScene},      {"textures", PackTexture},
        {"sprites", PackSprite},     {"drawings", PackDrawings}, {"materials", PackMaterial},
        {"meshes", PackMesh},        {"sounds", PackSound},      {"mixers", PackMixer},
        {"fonts", PackFont},         {"maps", PackMaps},         {"graphs", PackGraph},
    };
    return steps;
}
