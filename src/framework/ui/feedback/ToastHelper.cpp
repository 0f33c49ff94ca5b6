/*
 * Keeps a pool of notices and plays one when the bound number grows. BindFloat asks GetItem for a
 * notice, binds the data and calls Show; after the delay, Play starts the tweens. The start of
 * anim activates the object, and its end calls Dismiss, which makes the notice free again.
 */
#include "framework/ui/feedback/ToastHelper.h"

#include "engine/tree/templates/ObjectCopy.h"
#include "framework/ui/motion/AnimationManagerHelper.h"

#include <algorithm>

namespace Qel {

const FieldTable& ToastItemHelper::Fields()
{
    static const FieldTable table =
        FieldTable::Of<ToastItemHelper>("ToastItemHelper")
            .Base<NodeHelper>()
            .Add("time", &ToastItemHelper::time, "Seconds before it appears")
            .Add("anim", &ToastItemHelper::anim, "The tween during which it is shown")
            .Add("group", &ToastItemHelper::group, "More tweens that play along");
    return table;
}

void ToastItemHelper::Show()
{
    if (!needed.Get(*this, anim, "anim"))
        return;
    // Set before the delay, so that GetItem does not take a waiting notice for a free one.
    busy = true;
    anim->SetNotice(this);
    CallLater("Play", time, [this] { Play(); });
}

// Show registers the notice with anim alone, so the end of anim hides it even if group plays
// longer.
void ToastItemHelper::Play()
{
    if (group)
        group->Forward();
    if (anim)
        anim->Forward();
}

void ToastItemHelper::Dismiss()
{
    busy = false;
    CancelCalls("Play");
    if (anim)
        anim->Cancel();
    Object().SetActive(false);
}

const FieldTable& ToastHelper::Fields()
{
    static const FieldTable table =
        FieldTable::Of<ToastHelper>("ToastHelper")
            .Base<NodeHelper>()
            .Add("item", &ToastHelper::item, "Copied for each notice; it has a ToastItemHelper")
            .Add("max", &ToastHelper::max,
                 "The oldest notice gives way when there are more; 0 for any number")
            .Add("kindKey", &ToastHelper::kindKey, "Path of a notice's kind, of which only the newest shows");
    return table;
}

ToastItemHelper* ToastHelper::GetItem(const std::string& kind)
{
    std::erase_if(notices, [](const Ref<ToastItemHelper>& notice) { return !notice; });
    const auto alike = std::ranges::find_if(notices, [&](const auto& notice) {
        return notice->IsBusy() && !kind.empty() && notice->kind == kind;
    });
    if (alike != notices.end())
    {
        (*alike)->Dismiss();
        // The list runs from the oldest use to the newest: A, B, C with A taken again becomes B,
        // C, A.
        std::rotate(alike, alike + 1, notices.end());
        return notices.back().Get();
    }
    auto free = std::ranges::find_if(notices, [](const auto& notice) { return !notice->IsBusy(); });
    // With max 3 and three busy notices, the first in the list is the oldest and gives way. The
    // test of max comes before the cast, which would turn a negative into a huge number.
    if (free == notices.end() && max > 0 && notices.size() >= size_t(max))
    {
        free = notices.begin();
        (*free)->Dismiss();
    }
    if (free != notices.end())
    {
        std::rotate(free, free + 1, notices.end());
        notices.back()->Object().SetSiblingIndex(Object().ChildCount());
        return notices.back().Get();
    }
    const Ref<ToastItemHelper> source = item ? item->Find<ToastItemHelper>() : nullptr;
    if (!needed.Get(*this, source, "item"))
        return nullptr;
    return notices.emplace_back(Instantiate(*item, &Object())->Find<ToastItemHelper>()).Get();
}

void ToastHelper::BindFloat(float value)
{
    // lastTime starts at 0, so a value of 0 shows nothing; the negated test also turns away NaN.
    if (!(value > lastTime))
        return;
    lastTime = value;
    const std::string kind = kindKey.IsEmpty() ? "" : kindKey.Get(data).ToText();
    if (ToastItemHelper* notice = GetItem(kind))
    {
        notice->kind = kind;
        BindEvent(notice);
        notice->SetData(data);
        notice->Show();
    }
}

}
