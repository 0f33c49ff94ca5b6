#include "screens/battle/BattleWidgets.h"

#include "engine/base/fields/FieldTable.h"
#include "engine/tree/SceneObject.h"
#include "engine/view/ui/layout/Rect.h"
#include "framework/core/messages/SystemInput.h"

#include <algorithm>

namespace {

// In canvas units.
constexpr float aimHeadLength = 48;
constexpr float aimHeadWidth = 58;
constexpr float aimStartWidth = 6;
constexpr float aimEndWidth = 24;
constexpr float aimEdgeWidth = 3;
constexpr int32_t aimSegments = 24;

// A parabola with three control points.
struct AimCurve
{
    Vec2f At(float t) const { return Lerp(Lerp(start, bend, t), Lerp(bend, tip, t), t); }

    Vec2f start;
    Vec2f bend;
    Vec2f tip;
};

Vec2f RightOf(Vec2f direction)
{
    return Normalised(Vec2f{direction.y, -direction.x});
}

// The margin makes it larger all round.
void AddAimArrow(Shape& shape, const AimCurve& curve, float margin, uint32_t color)
{
    const auto add = [&](std::initializer_list<Vec2f> corners) {
        std::vector<FlatVertex> vertices;
        for (const Vec2f corner : corners)
            vertices.push_back({corner, {}, color});
        shape.AddPolygon(vertices);
    };
    const float neckAt = 1 - aimHeadLength / Length(curve.tip - curve.start);
    const Vec2f neck = curve.At(neckAt), ahead = Normalised(curve.tip - neck);
    Vec2f last = curve.start, lastSide = RightOf(curve.bend - curve.start) * (aimStartWidth / 2 + margin);
    for (int32_t i = 1; i <= aimSegments; i++)
    {
        const float share = float(i) / aimSegments;
        const Vec2f point = curve.At(share * neckAt);
        const Vec2f side = RightOf(i == aimSegments ? ahead : point - last) *
                           (Lerp(aimStartWidth, aimEndWidth, share) / 2 + margin);
        add({last - lastSide, last + lastSide, point + side, point - side});
        last = point;
        lastSide = side;
    }
    const Vec2f base = neck - ahead * margin, wing = RightOf(ahead) * (aimHeadWidth / 2 + 1.8f * margin);
    add({base - wing, base + wing, curve.tip + ahead * 2 * margin});
}

}

const FieldTable& AimArrow::Fields()
{
    static const FieldTable table =
        FieldTable::Of<AimArrow>("AimArrow")
            .Base<Graphic>()
            .Add("edgeColor", &AimArrow::edgeColor, "Colour of the line round it");
    return table;
}

void AimArrow::Build(Shape& shape)
{
    const float length = Box().Height();
    if (length <= aimHeadLength)
        return;
    const float upwards = (Object().Rotation() * Vec3f{1, 0, 0}).y;
    const AimCurve curve = {{0, -length / 2}, {upwards * length * 0.3f, 0}, {0, length / 2}};
    AddAimArrow(shape, curve, aimEdgeWidth, PackColor(edgeColor));
    AddAimArrow(shape, curve, 0, PackedColor());
}

const FieldTable& MenuPlace::Fields()
{
    static const FieldTable table =
        FieldTable::Of<MenuPlace>("MenuPlace")
            .Add("below", &MenuPlace::below, "How far its middle hangs below the parent")
            .Add("above", &MenuPlace::above, "How far it stands above it instead");
    return table;
}

void MenuPlace::OnLateUpdate()
{
    const Qel::SystemInput& input = Qel::SystemInput::Get();
    Rect& box = *Object().FindOrAdd<Rect>();
    const Vec3f pin = Object().Parent()->Position() / input.scale;
    const float half = box.Width() / 2;
    const float x = std::max(std::min(pin.x, input.canvasSize.x - half), half);
    box.SetPosition({x - pin.x, pin.y - below - box.Height() / 2 >= 0 ? -below : above});
}

const FieldTable& FrameSize::Fields()
{
    static const FieldTable table = FieldTable::Of<FrameSize>("FrameSize").Base<NodeSize>();
    return table;
}

void FrameSize::OnRefresh(const Qel::ScreenShape& screen)
{
    constexpr float margin = 16, wideMargin = 64;
    const Vec2f size = screen.pixels / screen.scale;
    const float side = std::clamp(margin + (size.x - screen.reference.x) / 2, margin, wideMargin);
    Object().FindOrAdd<Rect>()->SetSize(size - Vec2f{side, margin} * 2);
}
