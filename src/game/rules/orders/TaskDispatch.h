#pragma once

namespace Qel::Corvane::Logic {
struct TaskItem;
}

namespace Qel::MapData::Strategy {

class RulesExecutor;

namespace TaskDispatch {

// Works out one task of the server, on a worker, and sends the results through the executor. A task that is
// broken throws DataError; one of an unknown type, or a touch, does nothing.
//
// The item is the one from whose time the executor counts its delays: an attack that destroys the attacker
// moves that time on by the ping before the destroy.
void Task(RulesExecutor& executor, Corvane::Logic::TaskItem& item);

}

}
