#pragma once

#include "framework/core/hex/HexCube.h"
#include "game/battlefield/markers/Marker.h"

// A marker on one cell.
class SelectNode : public Marker
{
public:
    static const FieldTable& Fields();

    Vec3f offset;
    Qel::HexCube node;

    void Select(Qel::HexCube hex);
    bool IsShow() const;
};

// A marker on each cell of a range. Markers are made on demand and reused.
class ShowNode : public Component
{
public:
    static const FieldTable& Fields();

    Ref<SceneObject> item;

    void Refresh(Vec2i p, int32_t range);
    void Cancel() const;
    // Whether the cell is among those last shown.
    bool In(Vec2i p) const;

private:
    std::vector<Ref<SceneObject>> list;
    std::vector<Vec2i> hexList;
};
