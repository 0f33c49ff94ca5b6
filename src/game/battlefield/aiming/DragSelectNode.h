#pragma once

#include "framework/core/hex/HexCube.h"
#include "framework/core/interfaces/GameObjects.h"
#include "framework/shell/pool/PoolUse.h"
#include "game/battlefield/ground/RoadShow.h"

class ArrowRenderer;

namespace Qel::MapData::Strategy {
class Build;
}

namespace Velkarn::Elements {
class BuildElement;
class UnitElement;
}

// Previews the order that a drag from one of the player's elements would give: an arrow and the route to a
// build, a line to a cell or unit, or the arc of a throw. It only shows, and answers what it shows. Once the
// dragged element is gone, nothing more is shown.
class DragSelectNode : public Component
{
public:
    using Build = Qel::MapData::Strategy::Build;
    using BuildElement = Velkarn::Elements::BuildElement;
    using UnitElement = Velkarn::Elements::UnitElement;

    enum class Type
    {
        Node,
        Cover,
        Unit,
        Build
    };
    enum class Status
    {
        Disabled,
        Target,
        Node,
        Throw
    };

    static const FieldTable& Fields();

    Ref<LineRenderer> moveLine;
    Ref<LineRenderer> disabledLine;
    Ref<LineRenderer> attackLine;
    Ref<LineRenderer> throwLine;
    Ref<ArrowRenderer> arrowRenderer;
    Ref<SceneObject> arrowRendererItem;
    std::vector<Ref<ArrowRenderer>> arrowRendererList;
    Ref<SceneObject> end;
    Ref<SceneObject> arrow;
    Ref<SceneObject> point;
    Ref<SceneObject> cover;
    Ref<SceneObject> tag;
    Vec3f tagOffset;
    Ref<SceneObject> ring;
    Color green = RelationColors::own;
    Color blue = RelationColors::ally;
    Color red = RelationColors::enemy;
    Color none = FromHex(0xC6BEDF);
    Ref<Material> material;
    Vec3f offset;
    int32_t throwTimes = 0;
    Ref<RoadShow> roadShow;

    // Arms a drag; nothing shows yet.
    void Ready(Qel::HexCube hex, Qel::Element& unit);
    void Cancel();
    void Show();
    void Hide();

    void SelectNone(Vec3f p);
    void SelectDisabled(Qel::HexCube hex);
    void SelectNode(Qel::HexCube hex);
    void SelectUnit(UnitElement& unit);
    void SelectBuild(BuildElement& build);
    void SelectThrow(Qel::HexCube hex, const Qel::Skill& skill);

    // Each leg starts where the one before it ends.
    void ShowRoads(std::span<const std::vector<Vec2i>> roads) const;
    void SetRelation(Relation r) const;
    void ChangeColor(Color c) const;
    // One arrow to each.
    void SetBuilds(std::span<const std::shared_ptr<Build>> builds);
    void SetBuildList(const std::vector<std::shared_ptr<Build>>& list) { SetBuilds(list); }

    bool IsTarget() const { return status == Status::Target; }
    bool IsDisabled() const { return status == Status::Disabled; }
    bool IsUnit() const { return type == Type::Unit; }
    bool IsBuild() const { return type == Type::Build; }
    bool IsPartner() const;
    bool IsShow() const { return show; }
    bool IsOpen() const { return open; }

private:
    // False if the dragged element is gone.
    bool Begin(Status newStatus, Type newType);
    void ShowMarkers(bool withPoint, bool withArrow, bool withCover) const;
    void ShowTag(bool on) const;
    void ClearLines() const;
    // Clears the other lines.
    void DrawLine(LineRenderer& line, Vec3f to) const;
    Vec3f EndAt(Qel::HexCube hex);

    Qel::HexCube startHex;
    Qel::HexCube endHex;
    Qel::PoolRef<Qel::Element> selfElement;
    Qel::PoolRef<UnitElement> targetUnitElement;
    Qel::PoolRef<BuildElement> targetBuildElement;
    bool show = false;
    bool open = false;
    Type type = Type::Node;
    Status status = Status::Disabled;
};
