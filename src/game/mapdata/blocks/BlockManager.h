#pragma once

#include "game/mapdata/blocks/BlockStream.h"

namespace Qel {

// Raises all events of an update inside the call. A notice is called, but its routines are not run.
class BlockSyncManager : public BlockStream
{
public:
    BlockSyncManager() : BlockStream(Style::Sync) {}

    // Follow the point with 3 x 3 blocks, or with 2 x 2.
    void UpdateCenter(Vec3f point) { Run(TakePoint(point, Job::Center)); }
    void UpdateSimple(Vec3f point) { Run(TakePoint(point, Job::Simple)); }

    // Changes the size of the blocks.
    void Update(int32_t xGap, int32_t zGap, int32_t xWrap, int32_t zWrap);
    void Update(int32_t xGap, int32_t zGap, int32_t wrap) { Update(xGap, zGap, wrap, wrap); }
    void Update(int32_t gap, int32_t wrap) { Update(gap, gap, wrap); }

    Signal<Block> OnKeepEvent;
    Signal<Block> OnUpdateBeforeEvent;
    Signal<Block> OnAddBlockEvent;
    Signal<Block> OnRemoveBlockEvent;
    Signal<Block> OnUpdateAfterEvent;

private:
    void Run(Job job);
};

// The same as routines, which the caller runs: each event waits for the notice's routine, then for that of
// the last handler. The manager must outlive them.
class BlockManager : public BlockStream
{
public:
    using BlockDelegate = ResultSignal<std::optional<Routine>, Block>;

    BlockManager() : BlockStream(Style::Stepped) {}

    Routine UpdateCenter(Vec3f point);
    Routine UpdateSimple(Vec3f point);

    // Does nothing before the first point.
    Routine Update(int32_t xGap, int32_t zGap, int32_t xWrap, int32_t zWrap);
    Routine Update(int32_t xGap, int32_t zGap, int32_t wrap) { return Update(xGap, zGap, wrap, wrap); }
    Routine Update(int32_t gap, int32_t wrap) { return Update(gap, gap, wrap); }

    BlockDelegate OnKeepEvent;
    BlockDelegate OnUpdateBeforeEvent;
    BlockDelegate OnAddBlockEvent;
    BlockDelegate OnRemoveBlockEvent;
    BlockDelegate OnUpdateAfterEvent;

private:
    Routine Run(Job job);
};

// The game's own two; they end in Frame::Finish.
namespace BlockTools {

BlockManager& Manager();
BlockSyncManager& SyncManager();

}

}
