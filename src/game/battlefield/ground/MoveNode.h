#pragma once

#include "engine/view/renderers/LineRenderer.h"
#include "game/battlefield/ground/RelationColors.h"
#include "game/objects/parts/GridPathPart.h"

enum class Relation;
enum class Identity;

namespace Qel {
class BaseElement;
}

// Draws a unit's way on the ground: from the unit along the cells of the legs that are known, then through
// the rest of its plan to a marker. What lies behind the unit is dropped as it walks.
class MoveNode : public Component, public Qel::GridPathPart::PathNotice
{
public:
    using Cells = Qel::GridPathPart::Cells;

    static const FieldTable& Fields();

    Ref<LineRenderer> line;
    Ref<SceneObject> end;
    Vec3f offset = {0, 0.02f, 0};
    Color green = RelationColors::own;
    Color blue = RelationColors::ally;
    Color red = RelationColors::enemy;

    void Init(Qel::BaseElement& u);
    // Also listens to the path part.
    void Init(Qel::BaseElement& u, Qel::GridPathPart& g);
    // None changes nothing.
    void SetRelation(Relation r);
    void ChangeColor(Color c);
    void SetIdentity(Identity) {}

    void StartPath(Cells ps, int32_t i, Cells pps, int32_t pi) override;
    void UpdatePath(Cells ps, int32_t i, Cells pps, int32_t pi) override;
    void RefreshPath(Cells ps, int32_t i, Cells pps, int32_t pi) override { UpdatePath(ps, i, pps, pi); }
    void AddPath(Cells ps, int32_t pi) override;
    void Change(int32_t i, int32_t pi) override;
    void Arrive() override;
    void Stop(Vec2i p) override;

    // Draws one path at once, without following anybody.
    void ShowPath(Cells ps);
    // Empties the line until the next frame.
    void Cancel();
    void Clear();
    // How many points the line of a leg has from its cell i on.
    static int32_t ComputeLine(Cells l, int32_t i);
    // Appends the plan from that position on, without rounding its corners.
    void MakePlanLine(int32_t pi);
    // One frame of a line that grows towards the marker, in place of the whole one.
    void UpdateTo();

    void OnStart() override;
    void OnUpdate() override;
    void OnDestroy() override;

private:
    enum class Status
    {
        Idle,
        Moving,
        Stopped
    };
    struct Leg
    {
        std::vector<Vec2i> cells;
        // For each cell, the number of points in `list` once the line has passed it.
        std::vector<int32_t> listIndex;
    };

    Vec3f UnitPosition() const;
    void SetActive(bool active);
    void MakeLine(size_t from, size_t leg, bool add);
    void MakePlanLine(size_t leg, Vec2i previous);
    void UpdateForm();
    void Draw(std::vector<Vec3f> points);

    Ref<Qel::BaseElement> unit;
    Ref<Qel::GridPathPart> pathPart;
    Status status = Status::Idle;
    bool isMove = false;
    std::vector<Leg> legs; // one for each position of the plan; empty while unknown
    std::vector<Vec2i> planPositions;
    int32_t index = -1;
    int32_t pIndex = -1;
    std::vector<Vec3f> list;  // along the known legs
    std::vector<Vec3f> pList; // on through the plan
    size_t fromIndex = 0;     // the first point of `list` that is drawn

    // Of UpdateTo.
    size_t toIndex = 0;
    double toTime = 0;
    bool endTo = false;
};
