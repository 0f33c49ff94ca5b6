/*
 * Turns the calls of Show and Hide into a visible change when the verdict differs from the last
 * one, or at each call if again is set. Switch makes the change: it toggles objects or plays
 * tweens, then binds the nodes for the new state, and resizes at the end. Since last starts as
 * Unknown, the first call acts whichever it is.
 */
#include "framework/ui/conditions/ShowHelper.h"

#include "engine/base/Log.h"
#include "engine/tree/SceneObject.h"
#include "framework/ui/NeededSettings.h"
#include "framework/ui/motion/AnimationManagerHelper.h"
#include "framework/ui/sizes/AdaptiveSize.h"

namespace Qel {

const FieldTable& ShowHelper::Fields()
{
    static const FieldTable table =
        FieldTable::Of<ShowHelper>("ShowHelper")
            .Base<CompareHelper>()
            .Add("showItem", &ShowHelper::showItem, "There while the condition holds; else the own object")
            .Add("hideItem", &ShowHelper::hideItem, "There while it does not")
            .Add("simple", &ShowHelper::simple,
                 "False: play the tweens beside it forward and backward instead")
            .Add("not", &ShowHelper::again, "Act at every refresh, not only when the verdict changes")
            .Add("showList", &ShowHelper::showList, "Nodes that are bound when it is shown")
            .Add("hideList", &ShowHelper::hideList, "Nodes that are bound when it is hidden")
            .Add("list", &ShowHelper::list, "Nodes that get the verdict")
            .Add("adaptiveSize", &ShowHelper::adaptiveSize, "Sized anew after each change");
    return table;
}

void ShowHelper::Show()
{
    if (debug)
        ::Log::Info("{0} Show", Object().Name());
    // Comes before the check, so the children get the data at every Show, even when nothing
    // switches.
    SetChildData(data);
    if (last != Shown::Yes || again)
        Switch(true);
}

void ShowHelper::Hide()
{
    if (debug)
        ::Log::Info("{0} Hide", Object().Name());
    if (last != Shown::No || again)
        Switch(false);
}

void ShowHelper::PlayTweens(bool forward)
{
    // A group takes precedence; a single tween is played only if no group is found.
    if (AnimationManagerHelper* group = Object().Find<AnimationManagerHelper>())
        forward ? group->Forward() : group->Backward();
    else if (AnimationHelper* tween = Object().Find<AnimationHelper>())
        forward ? tween->Forward() : tween->Backward();
}

void ShowHelper::Switch(bool shown)
{
    // The old state is kept because the tween branch below needs it after last has been
    // overwritten.
    const Shown before = std::exchange(last, shown ? Shown::Yes : Shown::No);
    if (simple)
    {
        SetActive(hideItem, !shown);
        (showItem ? *showItem : Object()).SetActive(shown);
    }
    else
    {
        // Only a return from a known No activates the object; from Unknown it keeps the state it
        // has. Hiding does not deactivate it here, it just plays the tween backward.
        if (shown && before == Shown::No)
            Object().SetActive(true);
        PlayTweens(shown);
    }
    SetChildData(data, shown ? showList : hideList);
    for (const Ref<NodeHelper>& node : list)
        if (node)
            node->SetValue(shown);
    // Done last, so that the size is taken after the objects and nodes above have changed.
    if (adaptiveSize)
        adaptiveSize->Refresh();
}

}
