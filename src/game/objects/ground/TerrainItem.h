#pragma once

#include "engine/base/fields/FieldTable.h"
#include "engine/tree/Component.h"

#include <vector>

namespace Qel {

class TerrainMesh;

class TerrainElement
{
public:
    virtual ~TerrainElement() = default;

    virtual std::vector<Ref<TerrainMesh>> GetMesh() const = 0;
};

// One part of a terrain item.
struct TerrainItemInfo
{
    static const FieldTable& Fields();

    Vec3f offset; // worked out by FormatItemInfo
    Vec3f info;
    Vec3f point;
    int32_t r = 0;
};

// A thing that stands on a terrain. Orientations count quarter turns, 0 to 3.
class TerrainItem : public Component, public TerrainElement
{
public:
    static const FieldTable& Fields();

    float radius = 0;
    std::vector<TerrainItemInfo> infos;
    std::vector<Ref<TerrainMesh>> Meshes;
    int32_t r = 0;
    int32_t ori = 0;

    std::vector<Ref<TerrainMesh>> GetMesh() const override { return Meshes; }
    void SetOri(int32_t orientation);
    void AddOri(int32_t turns) { SetOri(turns + r); }
    // The parts as they lie when the item's parent has this orientation.
    std::vector<TerrainItemInfo> getItemInfos(int32_t parentOrientation = 0) const;
    static TerrainItemInfo FormatItemInfo(int32_t orientation, TerrainItemInfo itemInfo);
};

}
