#pragma once

#include "engine/base/calls/Signal.h"
#include "engine/run/Routine.h"
#include "game/mapdata/blocks/Block.h"

#include <optional>
#include <vector>

namespace Qel {

class BlockNotice
{
public:
    virtual ~BlockNotice() = default;
    virtual Routine OnKeep(Block block) = 0;
    virtual Routine OnUpdateBefore(Block block) = 0;
    virtual Routine OnAddBlock(Block block) = 0;
    virtual Routine OnRemoveBlock(Block block) = 0;
    virtual Routine OnUpdateAfter(Block block) = 0;
};

// Keeps the 3 x 3 blocks round a moving point, or the 2 x 2 nearest to it. This is the algorithm of both
// block managers: it works out the events of an update, and they raise them. Main thread.
//
// An update reports UpdateBefore, the added blocks, the removed ones and UpdateAfter; a point that stays in
// its block and margin reports Keep. After a change of size, strips of the area are reported in place of
// blocks.
class BlockStream
{
public:
    // Gaps are half sizes, wraps the margins. The notice must outlive the manager, or the next Init.
    void Init(int32_t xGap, int32_t zGap, int32_t xWrap, int32_t zWrap, BlockNotice* notice = nullptr);
    void Init(int32_t xGap, int32_t zGap, int32_t wrap, BlockNotice* notice = nullptr)
    {
        Init(xGap, zGap, wrap, wrap, notice);
    }
    void Init(int32_t gap, int32_t wrap) { Init(gap, gap, wrap); }

    // Within the `number` x `number` blocks round the centre.
    bool Contains(Vec3i point, int32_t number) const;
    // The block of a point: at an even position for the first, at an odd one for the others. With a gap of 0
    // it is the empty block.
    Block Center(Vec3f location) const;
    Block Center(Vec2i location) const;
    Block Location(int32_t x, int32_t z) const;

    Block center;
    Vec2i Gap;
    Vec2i GapWrap;
    Block Middle; // at the origin, with the size that the blocks of the set have

protected:
    enum class Style
    {
        Sync,
        Stepped
    };
    enum class Job
    {
        None,
        Center,
        Simple,
        Resize
    };
    enum class Kind
    {
        Keep,
        UpdateBefore,
        Add,
        Remove,
        UpdateAfter
    };
    struct Event
    {
        Kind kind;
        Block block;
    };

    // One job under way. While an update's events are being raised, further points and sizes are only noted.
    class Pass
    {
    public:
        Pass(BlockStream& stream, Job job);
        Pass(const Pass&) = delete;
        ~Pass();
        // What must follow once the events are raised.
        Job Next() const;

        std::vector<Event> events;

    private:
        BlockStream& stream;
        Job job;
        bool updates = false;
    };

    explicit BlockStream(Style style) : style(style) {}

    // Both store what they are given and return the job that it calls for.
    Job TakePoint(Vec3f point, Job job);
    Job TakeGaps(int32_t xGap, int32_t zGap, int32_t xWrap, int32_t zWrap);

    // The notice's routine for the event; none without a notice.
    std::optional<Routine> Notify(const Event& event) const;

    // The manager's signal for a kind of event.
    template <class Manager>
    static auto& SignalOf(Manager& manager, Kind kind)
    {
        const std::array signals = {&manager.OnKeepEvent, &manager.OnUpdateBeforeEvent,
                                    &manager.OnAddBlockEvent, &manager.OnRemoveBlockEvent,
                                    &manager.OnUpdateAfterEvent};
        return *signals[static_cast<size_t>(kind)];
    }

private:
    void SetGaps(int32_t xGap, int32_t zGap, int32_t xWrap, int32_t zWrap);
    bool HasGaps() const { return Gap.x != 0 && Gap.y != 0 && GapWrap.x != 0 && GapWrap.y != 0; }
    bool CanReport() const { return style == Style::Stepped || HasGaps(); }
    Block At(Vec2i blockPosition) const;

    // Returns whether it began an update.
    bool Follow(Job job, std::vector<Event>& events);
    bool KeepsGroup() const;
    void Resize(std::vector<Event>& events);
    void Replace(std::span<const BlockDirection> group, Block size, std::vector<Event>& events);
    static void Diff(RectI before, RectI after, std::vector<Event>& events);

    const Style style;
    BlockNotice* notice = nullptr;
    std::vector<Vec2i> currentSet;
    Vec3f currentPosition; // the last point given
    Vec3f position;        // the point from which the centre was computed
    BlockDirection direction = BlockDirection::Center;
    bool init = false;
    bool waitUpdate = false;
    bool updateInit = false; // the size changed during an update
    bool updateCenter = false;
    bool updateSimple = false;
};

}
