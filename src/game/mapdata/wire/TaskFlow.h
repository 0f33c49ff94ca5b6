#pragma once

#include <cstdint>
#include <functional>

namespace Qel::MapData {

// Fetches the server's tasks. Called on the thread of the TaskContainer that drives it.
class TaskFlow
{
public:
    virtual ~TaskFlow() = default;
    // Asks for the next batch.
    virtual void Pre() = 0;
    // Whether to ask again although the last batch has not arrived, so many milliseconds after asking.
    virtual bool Gap(int32_t gapTime) = 0;
    virtual void OnStop() = 0;
};

// One task of the server. It runs on a worker and calls `finish` when it is over.
class TaskBlock
{
public:
    virtual ~TaskBlock() = default;
    virtual void Process(std::function<void(bool success)> finish) = 0;
};

}
