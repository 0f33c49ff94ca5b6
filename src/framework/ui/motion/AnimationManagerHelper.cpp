/*
 * Passes playback commands on to a set of tweens and nested groups. ForEachTween visits the tweens
 * first and then the groups, and each group repeats the walk over its own members. A group must
 * therefore not contain itself, directly or through another, because nothing here ends such a
 * recursion. Parts in map are looked up by key and walked in the same way.
 */
#include "framework/ui/motion/AnimationManagerHelper.h"

#include <algorithm>

namespace Qel {

namespace {

// The callable is applied to both tweens and groups, so it may use only methods that both types
// have.
template <class Call>
void ForEachTween(const std::vector<Ref<AnimationHelper>>& tweens,
                  const std::vector<Ref<AnimationManagerHelper>>& groups, Call call)
{
    // Empty references are skipped, so a list may have gaps.
    for (const Ref<AnimationHelper>& tween : tweens)
        if (tween)
            call(*tween);
    for (const Ref<AnimationManagerHelper>& group : groups)
        if (group)
            call(*group);
}

}

const FieldTable& AnimationManagerHelper::AnimationManagerItem::Fields()
{
    static const FieldTable table =
        FieldTable::Of<AnimationManagerHelper::AnimationManagerItem>("AnimationManagerItem")
            .Add("key", &AnimationManagerHelper::AnimationManagerItem::key, "What it is played by")
            .Add("list", &AnimationManagerHelper::AnimationManagerItem::list, "Its tweens")
            .Add("managerList", &AnimationManagerHelper::AnimationManagerItem::managerList, "Its groups");
    return table;
}

const FieldTable& AnimationManagerHelper::Fields()
{
    static const FieldTable table =
        FieldTable::Of<AnimationManagerHelper>("AnimationManagerHelper")
            .Add("list", &AnimationManagerHelper::list, "The tweens")
            .Add("managerList", &AnimationManagerHelper::managerList, "Groups that play along")
            .Add("map", &AnimationManagerHelper::map, "Parts that are played by key");
    return table;
}

void AnimationManagerHelper::Play(std::string_view key)
{
    // The first item with the key wins, and an unknown key plays nothing.
    const auto found = std::ranges::find(map, key, &AnimationManagerItem::key);
    if (found != map.end())
        ForEachTween(found->list, found->managerList, [](auto& it) { it.Forward(); });
}

void AnimationManagerHelper::Forward()
{
    ForEachTween(list, managerList, [](auto& it) { it.Forward(); });
}

void AnimationManagerHelper::Backward()
{
    ForEachTween(list, managerList, [](auto& it) { it.Backward(); });
}

void AnimationManagerHelper::Pause()
{
    ForEachTween(list, managerList, [](auto& it) { it.Pause(); });
}

void AnimationManagerHelper::Stop()
{
    ForEachTween(list, managerList, [](auto& it) { it.Stop(); });
}

void AnimationManagerHelper::SetNotice(AnimationHelper::Notice* notice)
{
    const auto set = [notice](auto& it) { it.SetNotice(notice); };
    ForEachTween(list, managerList, set);
    // Keyed parts get the notice too, so it is already in place when Play starts one by key.
    for (const AnimationManagerItem& item : map)
        ForEachTween(item.list, item.managerList, set);
}

}
