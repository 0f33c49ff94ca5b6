/*
 * Pairs each content folder with the function that packs its files and, for some, one that lists
 * their fields; elsewhere that pointer stays null. The array is static, so the returned span stays
 * valid.
 */
#include "tools/packer/Steps.h"

std::span<const Step> Steps()
{
    static constexpr Step steps[] = {
        {"settings", PackSettings, SettingsTables},
        {"texts", PackText},
        {"tables", PackTable},
        {"templates", PackTemplate},
        {"scenes", PackScene},
        {"textures", PackTexture},
        {"sprites", PackSprite, SpriteTables},
        {"drawings", PackDrawings, DrawingTables},
        {"materials", PackMaterial},
        {"meshes", PackMesh, MeshTables},
        {"sounds", PackSound, NoteTables},
        {"mixers", PackMixer},
        {"fonts", PackFont},
        {"maps", PackMaps, MapTables},
        {"graphs", PackGraph},
    };
    return steps;
}
