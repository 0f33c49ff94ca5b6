#pragma once

#include "engine/base/calls/Signal.h"
#include "framework/ui/rows/ChatItemHelper.h"

namespace Qel {

// The messages of one channel. Its data key leads to an object of arrays by channel name. New ones are
// appended, those that have left the array go, and another channel begins anew.
class ChatListHelper : public NodeHelper
{
public:
    static const FieldTable& Fields();

    float GetHeight() const;
    void OnStart() override;

protected:
    BindDataType bindDataType() const override { return BindDataType::All; }
    void Init() override;
    void BindObject(const Json& object) override;
    void BindList(const Json& array) override;

private:
    struct Bubble
    {
        Ref<ChatItemHelper> item;
        Json message;
    };

    bool Append(const Json& message);
    void DropBefore(const Json& oldest);

    Ref<SceneObject> other;
    Ref<SceneObject> self;
    Ref<SceneObject> content;
    Ref<SceneObject> empty;
    Ref<Rect> rect;
    bool refresh = false;
    SelectKey selfKey;
    SelectKey channelKey;
    int32_t offsetHeight = 0;

    std::string channel;
    std::vector<Bubble> list;
    Connection pulled;
    NeededSettings needed;
};

// Only the newest message of a channel.
class ChatNewHelper : public NodeHelper
{
public:
    static const FieldTable& Fields();

protected:
    BindDataType bindDataType() const override { return BindDataType::All; }
    void BindObject(const Json& object) override;
    void BindList(const Json& array) override;

private:
    Ref<ChatItemHelper> item;
    SelectKey channelKey;

    NeededSettings needed;
};

}
