/*
 * Keeps two stacks of plain functions, one for the end of a scene and one for the finish. Running
 * a stack pops and calls the newest until none is left, so an ending added by another still runs
 * in the same pass.
 */
#include "engine/tree/Endings.h"

#include "engine/base/Log.h"

#include <mutex>
#include <vector>

namespace {

class EndingList
{
public:
    void Add(void (*end)())
    {
        const std::lock_guard lock(mutex);
        calls.push_back(end);
    }

    // One at a time: a destructor may bring another instance back, which must end too.
    void Run()
    {
        while (const auto end = TakeNewest())
            RunGuarded("ending", end);
    }

private:
    auto TakeNewest() -> void (*)()
    {
        // Held only while taking, not during the call, which may itself add an ending and need the
        // mutex.
        const std::lock_guard lock(mutex);
        if (calls.empty())
            return nullptr;
        const auto end = calls.back();
        calls.pop_back();
        return end;
    }

    std::mutex mutex;
    std::vector<void (*)()> calls;
};

constinit EndingList sceneEndings;
constinit EndingList processEndings;

}

void Endings::AtSceneEnd(void (*end)())
{
    sceneEndings.Add(end);
}

void Endings::AtFinish(void (*end)())
{
    processEndings.Add(end);
}

void Endings::EndScene()
{
    sceneEndings.Run();
}

void Endings::Finish()
{
    processEndings.Run();
}
