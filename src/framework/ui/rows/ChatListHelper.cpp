/*
 * Turns the message arrays of a bound object into chat bubbles, or into a view of the newest
 * message. On a bind the channel's name picks an array. The list then drops the bubbles that have
 * left its front and appends the messages it does not hold yet, so a bubble lives across binds and
 * is matched by the identity of its Json node. The height is summed from the bubbles afterwards,
 * and decides both the size of the box and the scroll position. The second class keeps no list and
 * hands the last element to a single item.
 */
#include "framework/ui/rows/ChatListHelper.h"

#include "engine/tree/templates/ObjectCopy.h"
#include "engine/view/ui/controls/ScrollView.h"
#include "engine/view/ui/layout/LineLayout.h"
#include "engine/view/ui/layout/Rect.h"

#include <algorithm>

namespace Qel {

namespace {

// A channel that is missing or is not an array gives an empty array, so the callers can count and
// bind without a check of their own.
Json MessagesOf(const Json& channels, std::string_view channel)
{
    return channels[channel].IsArray() ? channels[channel] : Json::Array();
}

}

const FieldTable& ChatListHelper::Fields()
{
    // Built at the first call and shared by later ones, as a function-local static.
    static const FieldTable table =
        FieldTable::Of<ChatListHelper>("ChatListHelper")
            .Base<NodeHelper>()
            .Add("other", &ChatListHelper::other,
                 "Copied for the messages of others; it has a ChatItemHelper")
            .Add("self", &ChatListHelper::self, "Copied for the player's own")
            .Add("content", &ChatListHelper::content,
                 "Where the messages go, with a VerticalLayout; else the own object")
            .Add("empty", &ChatListHelper::empty, "There while there is no message")
            .Add("rect", &ChatListHelper::rect, "The box that grows; else the content's")
            .Add("refresh", &ChatListHelper::refresh, "Report pulls beyond the ends as PullUp and PullDown")
            .Add("selfKey", &ChatListHelper::selfKey,
                 "Path in each message of whether it is the player's own")
            .Add("channelKey", &ChatListHelper::channelKey, "Path of the channel's name")
            .Add("offsetHeight", &ChatListHelper::offsetHeight, "Height of the view port");
    return table;
}

void ChatListHelper::Init()
{
    NodeHelper::Init();
    // The content must be settled before the rect, which is looked up on it when none was set.
    if (!content)
        content = &Object();
    if (!rect)
        rect = content->FindOrAdd<Rect>();
}

void ChatListHelper::OnStart()
{
    ScrollView* scroll = refresh ? Object().Find<ScrollView>() : nullptr;
    if (!scroll)
        return;
    // The position runs from 0 to 1 within the content. A drag that ends at 1.05 emits PullDown,
    // one at -0.05 PullUp, and one at 0.4 nothing.
    pulled = scroll->dragEnded.Add([this, scroll] {
        if (const float place = scroll->NormalisedPosition().y; place < 0 || place > 1)
            Emit(place < 0 ? UIEvent::PullUp : UIEvent::PullDown);
    });
}

void ChatListHelper::BindObject(const Json& object)
{
    const std::string wanted = channelKey.Get(object).ToText();
    // The exchange stores the new name and hands back the old one, so the comparison is with the
    // channel of the previous bind.
    if (std::exchange(channel, wanted) != wanted)
    {
        DropBefore({});
        rect->SetPosition({rect->Position().x, 0});
    }
    BindList(MessagesOf(dataKey.Get(object), channel));
}

// Bubbles are compared by node, not by text, so two equal messages stay distinct. With a, b and c
// in the list and c as the oldest, a and b go. If no bubble holds the node, the search ends at the
// end of the list and the whole list goes.
void ChatListHelper::DropBefore(const Json& oldest)
{
    const auto isOldest = [&](const Bubble& bubble) { return bubble.message.IsSameNode(oldest); };
    const auto kept = std::ranges::find_if(list, isOldest);
    // The objects are destroyed before their entries are erased, since the entries are the way to
    // reach them. An entry whose item is already gone is just erased.
    for (auto bubble = list.begin(); bubble != kept; ++bubble)
        if (bubble->item)
            bubble->item->Object().DestroyNow();
    list.erase(list.begin(), kept);
}

// Returns false, with nothing copied or listed, if the template for this sender is not set or has
// no ChatItemHelper.
bool ChatListHelper::Append(const Json& message)
{
    const bool isOwn = selfKey.Get(message).ToBool();
    const Ref<SceneObject>& source = isOwn ? self : other;
    const Ref<ChatItemHelper> bubble = source ? source->Find<ChatItemHelper>() : nullptr;
    if (!needed.Get(*this, bubble, isOwn ? "self" : "other"))
        return false;
    ChatItemHelper& made = *Instantiate(*source, content.Get())->Find<ChatItemHelper>();
    list.push_back({&made, message});
    // The bubble has its width and its event binding before the message arrives.
    made.Box().SetWidth(rect->Width());
    BindEvent(&made);
    made.SetData(message);
    made.Show();
    return true;
}

void ChatListHelper::BindList(const Json& array)
{
    // After this the front of the list matches the front of the array, so the list's size is also
    // the index of the first new message. With five bubbles and an array that lost two messages
    // and gained one, three bubbles stay and index 3 is appended.
    DropBefore(array[0]);
    const size_t known = list.size();
    // Their senders may have another name by now.
    for (const Bubble& bubble : list)
        if (bubble.item)
            bubble.item->AutoRefresh();
    // It stops at the first failure instead of skipping the message, because a gap would break the
    // match between places in the list and in the array.
    for (size_t i = known; i < array.Count(); i++)
        if (!Append(ObjectOrEmpty(array[i])))
            break;
    SetActive(empty, list.empty());
    // Measured after the appends, so that the new bubbles count. With a height of 900 and a view
    // port of 600, a new message moves the box to 300, which brings the end of the list into view.
    const float height = GetHeight();
    rect->SetHeight(height);
    // Other refreshes leave the player where he is reading.
    if (list.size() > known && height > float(offsetHeight))
        rect->SetPosition({0, height - float(offsetHeight)});
}

// Three bubbles of 40 with a spacing of 10 and a padding of 5 at both ends give 120 + 20 + 10 =
// 150. A bubble whose item is gone adds no height but still counts for the spacing.
float ChatListHelper::GetHeight() const
{
    float height = 0;
    for (const Bubble& bubble : list)
        height += bubble.item ? bubble.item->GetHeight() : 0;
    const LineLayout* line = content ? content->Find<LineLayout>() : nullptr;
    // The test for an empty list also keeps the unsigned size() - 1 below from wrapping round.
    if (!line || list.empty())
        return height;
    return height + line->Spacing() * float(list.size() - 1) + line->Padding().y + line->Padding().w;
}

const FieldTable& ChatNewHelper::Fields()
{
    static const FieldTable table =
        FieldTable::Of<ChatNewHelper>("ChatNewHelper")
            .Base<NodeHelper>()
            .Add("item", &ChatNewHelper::item, "Shows the message; hidden while there is none")
            .Add("channelKey", &ChatNewHelper::channelKey, "Path of the channel's name");
    return table;
}

void ChatNewHelper::BindObject(const Json& object)
{
    BindList(MessagesOf(dataKey.Get(object), channelKey.Get(object).ToText()));
}

void ChatNewHelper::BindList(const Json& array)
{
    if (!needed.Get(*this, item, "item"))
        return;
    // With no message the item is hidden and keeps its old data, since there is no last element to
    // give it.
    item->Object().SetActive(array.Count() > 0);
    if (array.Count() > 0)
        item->SetData(ObjectOrEmpty(array[array.Count() - 1]));
}

}
