#pragma once

#include "framework/attributes/AttrManager.h"
#include "framework/attributes/evaluation/AttrTools.h"
#include "framework/core/interfaces/GameObjects.h"
#include "framework/core/interfaces/GameServices.h"

namespace Qel::Services {

// The object of a run that a process acts on.
enum class AttrTarget : uint8_t
{
    None = 0,
    First = 1,
    Second = 2,
    FirstMaster = 3,
    SecondMaster = 4
};

// Where an operand comes from. Value, Attr, Prop and Buff are the number itself.
enum class AttrComputeTarget : uint8_t
{
    First = 0,
    Second = 1,
    Logic = 2,
    Runtime = 3,
    Var = 4,
    Value = 5,
    Attr = 6,
    Prop = 7,
    Buff = 8,
    FirstMaster = 9,
    SecondMaster = 10
};

// The attributes and rules of battle scenes, and the indexes that the process stream of the room reports.
// They are set up by one thread before rules run.
class AttrService final : public AttrManager, public AttrComputeInterface, public SceneService<AttrService>
{
public:
    // Runs the rules of this service.
    const AttrTools tools{*this, *this};

    // What is added counts from the next End on.
    void AddRealtimeIndex(uint16_t index) { pendingRealtime.push_back(index); }
    void AddProcessData(uint16_t index) { pendingProcessData.push_back(index); }
    // Puts processes and indexes in force. Realtime indexes count until the next End, the others for good.
    void End();
    const std::vector<uint16_t>& GetRealtime() const { return realtimeIndex; }
    const std::vector<uint16_t>& GetProcessData() const { return processData; }
    bool ContainsProcessData(uint16_t index) const;

    // None when the target is missing or does not live.
    static Life* GetLife(Control* first, Control* second, AttrTarget o);

    int32_t ParseComputeTarget(const AttrCompute& compute, std::span<const int32_t> vars,
                               std::span<const int32_t> logicParam, std::span<const int32_t> runtimeParam,
                               AttrEnv& attrEnv) const override;

    void OnInit() override {}
    void OnUpdate() override {}

private:
    std::vector<uint16_t> pendingProcessData;
    std::vector<uint16_t> pendingRealtime;
    std::vector<uint16_t> processData;
    std::vector<uint16_t> realtimeIndex;
};

// An object of a run as the control that the rules of battle scenes need. Throws DataError for another kind;
// none stays none.
Control* ToControl(AttrObject* object);

}
