#pragma once

#include "game/objects/ground/TerrainBase.h"

namespace Qel {

// The terrain "Base": an empty rectangle from the origin to (x, y), which is complete at once.
class PlainTerrain : public TerrainBase
{
public:
    static const FieldTable& Fields();

    void Create() override;
    void Open() override { BuildProcess(100); }
    Vec3f GetRandomPoint(SeededRandom& source) const override;
    // The same on every client.
    Vec3f GetBirthPoint(int32_t index) const override;
};

}
