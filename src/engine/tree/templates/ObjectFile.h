#pragma once

#include "engine/base/Result.h"
#include "engine/base/json/Json.h"
#include "engine/tree/SceneObject.h"

#include <memory>
#include <span>
#include <string_view>
#include <vector>

// Trees of objects as readable text: a template is one object, a scene a list of them.
//
//     { "name": "tower", "position": [0, 1, 0],
//       "components": [ { "TowerElement": { "range": 3, "head": "#head" } } ],
//       "children": [ { "name": "head", "id": "head" } ] }
//
// Rotations are degrees about x, y and z. A reference to an object of the same file is "#" and its id, which
// also stands for the object's first component of the wanted class; "#head:2" is its component 2, counted
// from 0. Any other reference is the name of an asset.
//
// An object with a "template" begins as a copy of it and says only what differs. A component of a class that
// the copy has changes that one; a child named like an object anywhere in the copy changes that object; all
// else is added.
//
//     { "template": "Parts/Button", "components": [ { "Rect": { "size": [400, 64] } } ],
//       "children": [ { "name": "Text", "components": [ { "Label": { "text": "Raise" } } ] } ] }
namespace ObjectFile {

// Objects that belong to no scene yet. Unknown fields and classes are logged with file, line and the nearest
// name, and skipped; only text that is no tree of objects at all is an error.
Result<std::vector<std::unique_ptr<SceneObject>>> Read(std::string_view fileName, std::string_view text);

// The list form. Fields that hold their default are left out.
Json Write(std::span<SceneObject* const> roots);

}
