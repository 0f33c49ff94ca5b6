#pragma once

#include "engine/base/fields/FieldTable.h"
#include "engine/tree/assets/Asset.h"

// What the scene shows and plays, as content knows it.
namespace ViewContent {

// Component classes, asset kinds and the room's steps of the frame. Once, at the start.
void Register();

// Textures are PNG or JPEG files; the others are JSON:
//     sprite    { "texture": "ui/panel", "corner": [0, 0], "size": [64, 64], "border": [12, 12, 12, 12] }
//     material  { "blend": "Fade", "queue": 3000, "_Color": "#FF5A48", "_MainTex": "dots", "_Radius": 2.5 }
//               { "pass": "Blur", "_Radius": 2 }
//     mesh      { "solids": [ { "prism": [6, 0.62, 0.62, 0.1], "color": "#D8CBD8" },
//                             { "prism": [6, 0.31, 0, 0.38], "at": [0, 0.6, 0], "part": 1 } ] }
Result<std::unique_ptr<Asset>> ReadTexture(std::string_view name, std::string_view bytes);
Result<std::unique_ptr<Asset>> ReadSprite(std::string_view name, std::string_view text);
Result<std::unique_ptr<Asset>> ReadMaterial(std::string_view name, std::string_view text);
Result<std::unique_ptr<Asset>> ReadMesh(std::string_view name, std::string_view text);
const FieldTable& MeshFields();

}
