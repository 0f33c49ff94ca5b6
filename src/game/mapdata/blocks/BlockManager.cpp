/*
 * Turns the events worked out by BlockStream into calls, first on the notice and then on the
 * matching signal. Both managers loop over passes until Next returns None; BlockSyncManager raises
 * everything before it returns, while BlockManager yields the routines it gets back, so an update
 * can stretch over time.
 */
#include "game/mapdata/blocks/BlockManager.h"

#include "engine/tree/ProcessWide.h"

namespace Qel {

void BlockSyncManager::Update(int32_t xGap, int32_t zGap, int32_t xWrap, int32_t zWrap)
{
    Run(TakeGaps(xGap, zGap, xWrap, zWrap));
}

void BlockSyncManager::Run(Job job)
{
    while (job != Job::None)
    {
        const Pass pass(*this, job);
        for (const Event& event : pass.events)
        {
            Notify(event);
            SignalOf(*this, event.kind).Raise(event.block);
        }
        // Next is asked while the pass lives. The pass then ends with this iteration and clears
        // waitUpdate, or Follow would refuse the next job.
        job = pass.Next();
    }
}

Routine BlockManager::UpdateCenter(Vec3f point)
{
    co_yield Run(TakePoint(point, Job::Center));
}

Routine BlockManager::UpdateSimple(Vec3f point)
{
    co_yield Run(TakePoint(point, Job::Simple));
}

Routine BlockManager::Update(int32_t xGap, int32_t zGap, int32_t xWrap, int32_t zWrap)
{
    co_yield Run(TakeGaps(xGap, zGap, xWrap, zWrap));
}

Routine BlockManager::Run(Job job)
{
    while (job != Job::None)
    {
        const Pass pass(*this, job);
        for (const Event& event : pass.events)
        {
            if (std::optional<Routine> routine = Notify(event))
                co_yield *std::move(routine);
            if (std::optional<Routine> routine = SignalOf(*this, event.kind).Raise(event.block))
                co_yield *std::move(routine);
        }
        job = pass.Next();
    }
}

BlockManager& BlockTools::Manager()
{
    return ProcessWide<BlockManager>::Get();
}

BlockSyncManager& BlockTools::SyncManager()
{
    return ProcessWide<BlockSyncManager>::Get();
}

}
