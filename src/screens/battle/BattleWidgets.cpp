/*
 * Draws the aiming arrow and fits the build menu and the frame to the screen. AimArrow lays out a
 * curve that AddAimArrow walks twice, first wider for the edge and then plain on top. MenuPlace
 * works in pixels at each late update and turns the result back into canvas units for its box;
 * FrameSize derives its size when the screen is refreshed.
 */
#include "screens/battle/BattleWidgets.h"

#include "engine/base/fields/FieldTable.h"
#include "engine/tree/SceneObject.h"
#include "engine/view/scene/Camera.h"
#include "engine/view/ui/layout/Rect.h"
#include "framework/core/messages/SystemInput.h"
#include "framework/ui/conditions/BindHelper.h"
#include "framework/ui/overlays/OverlayCover.h"
#include "game/battlefield/elements/BuildElement.h"
#include "game/battlefield/panels/BuildPanel.h"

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
    // Gives start at 0 and tip at 1. The curve does not pass through bend: at 0.5 it lies halfway
    // between bend and the middle of the other two.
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
    // Share of the curve left to the shaft: a distance of 240 gives 1 - 48 / 240 = 0.8. Build
    // rejects lengths up to 48, which would make it zero or negative.
    const float neckAt = 1 - aimHeadLength / Length(curve.tip - curve.start);
    const Vec2f neck = curve.At(neckAt), ahead = Normalised(curve.tip - neck);
    Vec2f last = curve.start, lastSide = RightOf(curve.bend - curve.start) * (aimStartWidth / 2 + margin);
    for (int32_t i = 1; i <= aimSegments; i++)
    {
        const float share = float(i) / aimSegments;
        const Vec2f point = curve.At(share * neckAt);
        // The last piece takes the head's direction, so that the shaft meets the base of the head
        // squarely.
        const Vec2f side = RightOf(i == aimSegments ? ahead : point - last) *
                           (Lerp(aimStartWidth, aimEndWidth, share) / 2 + margin);
        add({last - lastSide, last + lastSide, point + side, point - side});
        last = point;
        lastSide = side;
    }
    // The slanted sides need more than the bare margin to show an edge: with 3, the half width
    // grows from 29 to 34.4 and the tip moves 6 ahead.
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
    // How far the box's own right axis points up: 0 while the box stands upright, 1 when it is
    // turned so that right is up. A length of 200 then puts bend 60 to that side, and the middle
    // of the curve 30.
    const float upwards = (Object().Rotation() * Vec3f{1, 0, 0}).y;
    const AimCurve curve = {{0, -length / 2}, {upwards * length * 0.3f, 0}, {0, length / 2}};
    AddAimArrow(shape, curve, aimEdgeWidth, PackColor(edgeColor));
    AddAimArrow(shape, curve, 0, PackedColor());
}

const FieldTable& MenuPlace::Fields()
{
    static const FieldTable table =
        FieldTable::Of<MenuPlace>("MenuPlace")
            .Add("covers", &MenuPlace::covers, "It hangs over the place of none of these")
            .Add("changes", &MenuPlace::changes, "The choices that stand beside the others")
            .Add("below", &MenuPlace::below, "How far its middle hangs below the ring")
            .Add("above", &MenuPlace::above, "How far it stands above the plate instead")
            .Add("changesHigh", &MenuPlace::changesHigh, "Where the changes are while it hangs")
            .Add("changesLow", &MenuPlace::changesLow, "Where they are beside the plate");
    return table;
}

void MenuPlace::OnLateUpdate()
{
    const SceneObject* pinned = Object().Parent()->Find<Qel::BindHelper>()->GetObj();
    const auto* build = pinned ? pinned->Find<Velkarn::Elements::BuildElement>() : nullptr;
    if (!build || !build->Panel)
        return;
    const Qel::SystemInput& input = Qel::SystemInput::Get();
    const auto onScreen = [&](Vec3f offset) {
        const Vec3f point = Camera::Main()->WorldToScreen(build->GetPosition() + offset);
        return Vec2f{point.x, point.y};
    };
    constexpr Vec3f ringEnd = {0, 0, -0.85f};
    Rect& box = *Object().FindOrAdd<Rect>();
    const Vec2f half = box.Size() * (input.scale / 2), foot = onScreen({});
    // The lower limit is applied last, so a box wider than the screen keeps its left edge in view.
    // On a screen 1000 wide with half.x at 150, a foot at 950 gives 850.
    const float x = std::max(std::min(foot.x, input.screenSize.x - half.x), half.x);
    float y = onScreen(ringEnd).y - below * input.scale;
    const Extent hanging = {Vec2f{x, y} - half, Vec2f{x, y} + half};
    const bool hangs = y >= half.y && std::ranges::none_of(covers, [&](const auto& cover) {
                           return cover->Box().Touches(hanging);
                       });
    if (!hangs)
        y = build->Panel->PlateBox(onScreen({0, build->GetHeight(), 0})).high.y + above * input.scale;
    // The position counts from foot, where the parent is pinned, hence the subtraction; dividing
    // by the scale turns pixels into canvas units.
    box.SetPosition((Vec2f{x, y} - foot) / input.scale);
    // At the edge of the screen they would cover the plate.
    changes->SetPosition({0, hangs || x != foot.x ? changesHigh : changesLow});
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
    // Half the extra width goes to each side: 60 units over the reference give 16 + 30 = 46, 200
    // give the limit of 64, and a narrower screen keeps 16.
    const float side = std::clamp(margin + (size.x - screen.reference.x) / 2, margin, wideMargin);
    Object().FindOrAdd<Rect>()->SetSize(size - Vec2f{side, margin} * 2);
}
