#pragma once

#include "engine/base/values/Value.h"
#include "game/skills/ai/AiCodes.h"

#include <vector>

// What an AI unit may do, and when. Each record is read from a positional array, and ToObject writes that
// array again. A missing slot, or one of a wrong kind, throws DataError.
namespace Qel {

// Measures some candidates, keeps those that compare well, and asks for a number of them.
struct AiPrerequisite
{
    explicit AiPrerequisite(const Value& objects);
    Value ToObject() const;

    AI_INFO type;
    AiPrerequisiteTarget target;
    int32_t select; // an AI_BASE_SELECT or an attribute id
    AiPrerequisiteCompute filter;
    int32_t value;
    int32_t number; // at least so many; 0 for none at all, below 0 for any number
    AiPrerequisiteSort sort;
};

// Holds when all of them do.
struct AiPrerequisiteList
{
    explicit AiPrerequisiteList(const Value& objects);
    Value ToObject() const;

    std::vector<AiPrerequisite> prerequisites;
};

struct AiCommand
{
    AiCommand(const Value& objects, int32_t index);
    Value ToObject() const;

    AI_COMMAND command;
    int32_t relationId; // the skill
    AI_COMMAND_FLAG flag;
    int32_t index;
    bool executing = false;
    bool isError = false; // it failed once and is never chosen again
    // It may run when one of them holds.
    std::vector<AiPrerequisiteList> prerequisites;
};

// No system acts on behaviours, and a model does not read its own.
struct AiBehavior
{
    explicit AiBehavior(const Value& objects);
    Value ToObject() const;

    int32_t behavior;
    bool status;
    std::vector<AiPrerequisiteList> prerequisites;
};

struct AiModel
{
    explicit AiModel(const Value& objects);
    Value ToObject() const;

    int32_t scanRadius;
    int32_t partnerRadius; // no system applies these two
    int32_t attackRadius;
    std::vector<AiCommand> commands;
};

// Each unit has its own, because the commands record how they ran.
struct AiSoul
{
    explicit AiSoul(const Value& objects);
    Value ToObject() const;

    // The current one; none when there is no model for the key.
    AiModel* model() { return size_t(modelKey) < models.size() ? &models[size_t(modelKey)] : nullptr; }
    void ChangeModel(AiModelKey aiModelKey) { modelKey = aiModelKey; }

    std::vector<AiModel> models;
    AiModelKey modelKey = AiModelKey::Standby;
};

}
