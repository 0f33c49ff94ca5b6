#pragma once

#include <cstdint>
#include <memory>

namespace Qel::MapData::Strategy {

class MapDataOutput;

// One change of the map on its way to the scene.
class QueueItem
{
public:
    virtual ~QueueItem() = default;
    virtual void Send(MapDataOutput& output) = 0;
};

class ProcessQueue
{
public:
    virtual ~ProcessQueue() = default;
    virtual void PushQueueItem(std::unique_ptr<QueueItem> item) = 0;
};

// What the executors need of the feed.
class ProcessQueueManager
{
public:
    virtual ~ProcessQueueManager() = default;

    virtual ProcessQueue& CurrentQueue() = 0;
    // Whether the range includes the present view level.
    virtual bool ContainLevel(uint16_t range) const = 0;
};

}
