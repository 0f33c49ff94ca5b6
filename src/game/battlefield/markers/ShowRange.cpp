#include "game/battlefield/markers/ShowRange.h"

#include "engine/base/fields/FieldTable.h"
#include "engine/tree/SceneObject.h"
#include "framework/core/hex/HexCube.h"

const FieldTable& ShowRange::Fields()
{
    static const FieldTable table =
        FieldTable::Of<ShowRange>("ShowRange").Add("radius", &ShowRange::radius, "World units for each step");
    return table;
}

void ShowRange::SetOffset(Vec2i p)
{
    point = p;
    Object().SetPosition(Qel::HexCube::FromOffset(p).ToPosition());
}

void ShowRange::SetSize(int32_t s)
{
    size = s;
    const float width = radius * 2 * float(s);
    Object().SetLocalScale({width, 1, width});
}

bool ShowRange::IsTouch(Vec2i p) const
{
    return Qel::HexCube::Distance(Qel::HexCube::FromOffset(point), Qel::HexCube::FromOffset(p)) < float(size);
}

void ShowRange::Show()
{
    show = true;
    Object().SetActive(true);
}

void ShowRange::Hide()
{
    show = false;
    Object().SetActive(false);
}
