#pragma once

#include "engine/base/maths/Random.h"
#include "game/skills/ai/Ai.h"
#include "game/skills/ai/AiSoul.h"
#include "game/skills/ai/CommandPart.h"

// The AI side of a unit: it holds the soul, puts the records for AiSystem on the unit's entity, and carries
// out the chosen commands through the CommandPart beside it. Help, Patrol, Escape, Standby and Sos start
// nothing, and so never end.
class AiPart : public Qel::BasePart, public CommandPart::Notice
{
public:
    static const FieldTable& Fields();

    using BasePart::Init;
    void Init(Qel::AiSoul unitSoul, Qel::Ai& ai);
    // Takes the unit out of grouping and judging. A running command goes on.
    void Stop();
    // None before Init.
    Qel::AiSoul* Soul() { return soul ? &*soul : nullptr; }

    // The three operations of Qel::Ai.
    Qel::AiCommand* GetCommand(int32_t index);
    void OnExecute(int32_t index, Qel::Life* target);
    void OnRefresh();

    void Lock() override;
    void UnLock() override;

private:
    using Result = CommandPart::ProcessResult;

    CommandPart* Commands();
    // Returns false when it cannot be started.
    bool Start(const Qel::AiCommand& command, Qel::Life* target);
    std::optional<Vec3f> StrollGoal();
    void CastBack(Result result);
    template <class Tag>
    void Mark(bool on) const;

    Ref<CommandPart> commandPart;
    Ref<Qel::Ai> self;
    std::optional<Qel::AiSoul> soul;
    SeededRandom random{0};
    int32_t commandIndex = -1;
    int32_t mutx = 0; // commands that were executed and have not ended
};
