#pragma once

#include "engine/base/Ref.h"
#include "framework/client/logic/map/ChessData.h"
#include "game/session/executors/ProcessNotice.h"
#include "game/session/feed/ProcessQueue.h"

namespace Qel::MapData::Strategy {

class DataRender;

// A queued change of an object that an executor holds. Sending it applies the change, notifies the owner and,
// with `render`, calls the scene. A unit that is ignored is not in the scene.
class QueueNotice : public QueueItem
{
public:
    QueueNotice(std::shared_ptr<DataRender> data, std::optional<Corvane::Logic::UpdatePublicData> change,
                bool render, Ref<ProcessNotice> notice, const ProcessQueueManager& levels)
        : data(std::move(data)), change(std::move(change)), render(render), notice(notice), levels(levels)
    {
    }

protected:
    bool IsUnit() const;
    bool IsIgnored() const;
    // Plays the message if the view level is in its range.
    void Play(MapDataOutput& output, const std::optional<Corvane::Logic::EventMessage>& message) const;
    template <auto... operations>
    void Notify(const auto&... rest) const;

    const std::shared_ptr<DataRender> data;
    const std::optional<Corvane::Logic::UpdatePublicData> change;
    const bool render;
    const Ref<ProcessNotice> notice;

private:
    const ProcessQueueManager& levels;
};

class QueueNoticeCreate final : public QueueNotice
{
public:
    using QueueNotice::QueueNotice;
    void Send(MapDataOutput& output) override;
};

class QueueNoticeUpdate final : public QueueNotice
{
public:
    using QueueNotice::QueueNotice;
    void Send(MapDataOutput& output) override;
};

class QueueNoticeDestroy final : public QueueNotice
{
public:
    using QueueNotice::QueueNotice;
    void Send(MapDataOutput& output) override;
};

}
