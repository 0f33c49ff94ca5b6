#pragma once

#include "framework/shell/pool/PoolUse.h"
#include "game/battlefield/elements/BattleElement.h"
#include "game/objects/parts/GridPathPart.h"

class Json;
class UnitPanel;
class UnitSkin;

namespace Qel::MapData::Strategy {
class Unit;
}

namespace Velkarn::Elements {

// A squad. It walks the path of its record, keeps the cells' lists of units up to date, meets other squads,
// and puts off its death until the shots at it have landed.
class UnitElement : public BattleElement, public virtual Qel::Move, public Qel::GridPathPart::Notice
{
public:
    using Unit = Qel::MapData::Strategy::Unit;

    enum class Status : int32_t
    {
        None,
        Init,
        Idle,
        Moving,
        Destroy
    };

    static const FieldTable& Fields();

    // The longest that its death waits for shots, in seconds.
    float willDestroyTime = 2;
    int32_t rotateSpeed = 5;

    // Kept from its first opening on.
    Ref<UnitPanel> Panel;
    // Where the current step ends.
    Vec3f destination;
    // Its place in MoveProp.Positions by the last Move event; the offline match advances it.
    int32_t moveIndex = 0;
    // It is in an encounter; the outcome has arrived; that was a win.
    bool battle = false;
    bool battlend = false;
    bool win = false;
    int32_t battleNum = 0;
    Status status = Status::None;
    // The record that it shows again when the present one goes.
    std::shared_ptr<Unit> covered;

    const std::shared_ptr<Unit>& Data() const { return data; }
    const std::shared_ptr<Unit>& GetUnitData() const { return data; }
    ::UnitSkin& UnitSkin() const { return *unitSkin; }
    Qel::GridPathPart& PathPart() const { return *pathPart; }
    // The cell that lists it.
    Vec2i Offset() const { return lastOffset; }
    bool IsIdle() const { return status == Status::Idle; }
    bool IsDestroy() const { return status == Status::Destroy; }
    bool IsEnd() const { return IsIdle() || IsDestroy(); }
    bool IsBusy() const { return battle || willDestroy || battlend || destroy; }
    // In MoveProp.Positions; -1 for a cell that is not there.
    int32_t FindIndex(Vec2i cell) const;
    // Where the rest of its way first goes aside: -1 is left, 1 right, and 0 nowhere.
    int32_t NextSide() const;
    bool LeavePoint(Vec2i cell) const { return FindIndex(cell) < moveIndex; }
    Json GetBuffList() const;

    virtual void InitData(const std::shared_ptr<Unit>& unit);
    virtual void UpdateData(const std::shared_ptr<Unit>& unit, const UpdateResult& result);
    void OnMessage(const EventMessage& message) override;
    // Puts it on the cell without a walk.
    void SetUp(Vec2i cell);
    // Plays its death, and carries out a destroy that was put off.
    void BeDestroy();
    void Battle(const SkillMessage& message) { Attack(message); }
    void Show() override;
    void Hide() override;
    void Select() override;
    void Cancel() override;

    // The steps of an encounter, for BattleShow.
    void Ready();
    void Find(const UnitElement& other);
    void Near();
    void Safety();
    void Battle();
    // It ends with an outcome, or without.
    void Continue();
    void Leave();

    Value GetId() const override;
    int32_t GetTotal() const override;
    int32_t GetNumber() const override;
    // A visible member, the leader first; none if there is no such member.
    Qel::Skin* GetObject() const override { return GetObject(0); }
    Qel::Skin* GetObject(int32_t member) const override { return GetCastObject(member); }
    Qel::CastSkin* GetCastObject() const override { return GetCastObject(0); }
    Qel::CastSkin* GetCastObject(int32_t member) const override;
    SceneObject* GetHit(Qel::Cast* cast) override { return GetHit(0, cast); }
    SceneObject* GetHit(int32_t member, Qel::Cast* cast) override;
    void SignChange(Qel::Cast* cast, const Qel::Skill& skill, int32_t i) override;
    void OnHit(const Qel::Skill& skill, int32_t time) override;
    void OnChange(Qel::Change& change) override;
    using BattleElement::OnChange;

    float GetMoveSpeed() const override;
    float GetRotateSpeed() const override { return float(rotateSpeed); }
    float GetKeepRadius() const override { return 0; }
    void OnMoveStart() override;
    void OnMoveStop() override;
    void OnReach(Vec2i cell) override;
    void OnDestination(Vec3f point) override;
    void OnThrough(Vec2i cell) override;
    void OnStartUp() override {}

protected:
    virtual void DoDestroy();
    void OnCast(Qel::BaseEngine& engine, const Qel::Skill& skill, const Direct* direct) override;
    bool LogsEveryAttack() const override { return true; }
    void ShowPanel() override;
    void HidePanel() override;
    void ShowBuffs() override;
    void Step() override;
    void OnInit() override;
    void OnRecovery() override;
    void OnDestroyElement() override;

private:
    void OnMoveEvent(int32_t at);
    void OnWaitEvent(int32_t at, uint8_t mode);
    void OnDestroyEvent();
    void ShowSide();
    void ShowHealth();
    void SetPace(float factor);
    void WalkOn(float factor);
    void EndEncounter(bool survives);
    void RefreshRoute();
    // Squads that rest on one cell stand side by side.
    static void ShareCell(Vec2i cell);
    void StandAt(Vec3f middle);
    // Squads that march together go side by side. One may still be in the cell that another has just left.
    void ShareWay(Vec2i lastCell);
    bool MarchesWith(const UnitElement& other) const;
    void SetLane(float aside);

    std::shared_ptr<Unit> data;
    Ref<::UnitSkin> unitSkin;
    Ref<Qel::GridPathPart> pathPart;
    Qel::PoolRef<Qel::BaseEngine> readyEngine;
    Vec2i lastOffset;
    // The speed that the members were last given, and by how much they exceed it.
    float moveSpeed = 0;
    float pace = 1;
    bool rests = false;
    // From the middle of its cell; none until it has formed up there.
    std::optional<Vec3f> place;
    // How far to the right of its way it marches.
    float lane = 0;
    // The route line that it has on the map. The record's plan may have changed since.
    std::vector<Vec2i> shownPlan;
    int32_t shownPlanIndex = 0;
};

}
