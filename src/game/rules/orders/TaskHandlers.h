#pragma once

#include "game/rules/orders/RulesExecutor.h"
#include "game/rules/payloads/TaskRecords.h"

// Turn the server's tasks about an object into the batches and schedules that carry them out. What takes time
// comes back as another task: a construction as an update, a lifetime as a destroy.
//
// They read only the loaded tables, so any number of workers may run them at once. A missing row throws
// DataError; what was sent before stays sent. A task without an ability counts as level 0.
namespace Qel::MapData::Strategy::TaskHandlers {

void CreateTask(RulesExecutor& executor, const Strategy::CreateTask& task);
// Resets a node, build, unit or item for the task's scene; other kinds are left alone.
void UpdateTask(RulesExecutor& executor, const Strategy::UpdateTask& task);
// Ends what the object is doing, then deletes it, lets it recover or keeps it, as its setting says.
void DestroyTask(RulesExecutor& executor, const Strategy::DestroyTask& task);
// Releases a direct once, at an object or a cell.
void DirectTask(RulesExecutor& executor, const Strategy::DirectTask& task);

}
