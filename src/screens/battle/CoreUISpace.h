#pragma once

#include "engine/base/calls/Payload.h"
#include "framework/core/hex/HexCube.h"
#include "framework/core/messages/SystemValue.h"
#include "framework/shell/pool/PoolUse.h"
#include "framework/startup/scenes/MobileGameUISpace.h"
#include "game/battlefield/space/GameUiSpace.h"

class BehaviourGraph;
class CoreGameSpace;
class DragSelect;
class DragSelectNode;
class FreeCamera;

namespace Qel {
class BindHelper;
class SkillShow;
struct GridInfo;
}

namespace Qel::MapData::Strategy {
struct Direct;
}

namespace Velkarn::Elements {
class BuildElement;
class UnitElement;
}

// The input of every battle scene. A press on free land pans the camera, a tap selects, a drag from an own
// building aims its troops, and a drag from the page's skill bar aims a skill. It gives no order itself: each
// step goes to the page as a CoreSystemMessage, and the page steers it with a CoreSystemEvent.
class CoreUISpace : public Qel::MobileGameUISpace, public GameUiSpace
{
public:
    static const FieldTable& Fields();

    Ref<FreeCamera> freeCamera;
    Ref<CoreGameSpace> gameSpace;
    Ref<DragSelectNode> dragSelectNode;
    Ref<DragSelect> dragSelect;
    Ref<Qel::SkillShow> skillShow;
    Ref<Qel::BindHelper> BindHelper;
    Ref<BehaviourGraph> board;

    // The ground at a pixel of the screen, and the cell that is meant there.
    Vec3f GetRealPoint(Vec2f v) const;
    Qel::HexCube GetHexCube(Vec2f v) const;

    void Init() override { OnInit(); }
    void Connect() override { OnConnect(); }
    void Reconnect() override { OnReconnect(); }
    void InitSize(int32_t /*x*/, int32_t /*y*/) override {}
    void SetIdentity(int32_t id) override;
    // Goes back to the scene before.
    void MapLost() override;

    void OnInit() override;
    void OnConnect() override;
    void OnReconnect() override;
    void OnUpdate() override;

protected:
    virtual void ChangeLevel(int32_t l);

    void ScreenDragEnter() override;
    void ScreenDrag(float x, float y) override;
    void ScreenDragExit() override;
    void ScreenTouch(float x, float y) override;
    void ScreenClick(float x, float y) override;
    void ScreenRightClick(float x, float y) override;
    void ScreenMove(float x, float y) override;
    void ScreenMoveExit() override { gliding = false; }
    void ScreenBoundary(float x, float y) override;
    void ScreenSize(float size) override;
    void ScreenBack() override;

private:
    using BuildElement = Velkarn::Elements::BuildElement;
    using UnitElement = Velkarn::Elements::UnitElement;

    enum class DragStatus
    {
        None,
        Start,  // what was pressed is not known yet
        Drag,   // pans the camera
        Select, // aims a skill
        Build   // aims troops
    };
    // What a skill would be cast at: a build, a unit, a road cell or nothing.
    struct Target
    {
        BuildElement* build = nullptr;
        UnitElement* unit = nullptr;
        const Qel::GridInfo* road = nullptr;
    };

    void Send(Qel::SystemValue message, const Payload& payload = {}) const;
    void BindCamera();

    // CoreUISpaceDrag.cpp
    void CancelSelection();
    void ClassifyPress();
    void FinishSteps();
    void AimTroops(Vec2f pixel);
    void ReleaseTroops();
    BuildElement* HeldOwnBuild() const;

    // CoreUISpaceSkill.cpp
    void StartAiming(int32_t id);
    Target FindTarget() const;
    void AimSkill(Vec2f pixel);
    void ReleaseSkill();

    int32_t level = 0;
    DragStatus dragStatus = DragStatus::None;
    Qel::HexCube dragStart;
    // Pixels of the press and of its last step.
    Vec2f dragStartP;
    Vec2f dragP;
    // The pan goes on after its release.
    bool gliding = false;

    // What the press was on, which a tap selects.
    Qel::PoolRef<BuildElement> selectBuild;
    Qel::PoolRef<UnitElement> selectUnit;
    Qel::PoolRef<BuildElement> selfBuild;
    Qel::PoolRef<BuildElement> targetBuild;

    // A row of the design tables.
    const Qel::MapData::Strategy::Direct* direct = nullptr;
    // None while the pointer is over the interface.
    std::optional<Vec2i> selectCell;
};
