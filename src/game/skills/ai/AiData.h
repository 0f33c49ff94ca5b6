#pragma once

#include "engine/tree/entities/Entity.h"
#include "game/skills/ai/AiCodes.h"

// The records on the entity of an AI unit. A unit waits for a group, leads one, or is a member. Only leaders
// scan; members judge with what their leader has seen.
namespace Qel {

struct AiData
{
    int32_t scanRadius = 0;
    int32_t partnerRadius = 0;
    int32_t maxIndex = 0; // of the model's last command
    Entity group = {};    // the leader; none for a leader
};

// The command to judge next.
struct AiSelectData
{
    int32_t commandIndex = 0;
    bool filter = false; // not before a second has passed
    double time = 0;
};

// The command that was chosen last.
struct AiLastCommandData
{
    int32_t commandIndex = -1;
    Entity entity = {}; // its target
    double time = 0;
};

enum class AiBrainState : uint8_t
{
    Wait,    // for a group
    Judge,   // looks for a command
    WaitRun, // for AiExecSystem
    Run      // for one second
};

struct AiBrainStateData
{
    AiBrainState state = AiBrainState::Wait;

    friend bool operator==(AiBrainStateData, AiBrainStateData) = default;
};

// While a cast readies or runs, the unit neither judges nor starts a command.
struct AiLockStateData
{
};

// A command is running, which AiExecSystem refreshes.
struct AiRunStateData
{
};

struct AiTeamData
{
    AI_COMMAND aiCommand = {};
};

// Marks a leader.
struct AiGroupData
{
    double time = 0; // of its last scan
};

struct AiWaitGroupData
{
};

// Elements of a leader's buffers: all that it saw, its enemies, and its partners including itself.
struct AiTargetBuffer
{
    Entity entity = {};
};

struct AiEnemyBuffer
{
    Entity entity = {};
};

struct AiPartnerBuffer
{
    Entity entity = {};
};

}
