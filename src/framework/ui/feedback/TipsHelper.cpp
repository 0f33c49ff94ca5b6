/*
 * Holds both ends of a tip. TipsItemHelp looks up its texts at a click and reports them as a
 * change. TipsHelper puts the bubble at the pointer when its value turns true, hands its data to
 * the children, and reports Close at a click. Neither calls the other.
 */
#include "framework/ui/feedback/TipsHelper.h"

#include "engine/tree/SceneObject.h"
#include "engine/view/ui/controls/Button.h"
#include "engine/view/ui/layout/Rect.h"
#include "framework/core/messages/SystemInput.h"
#include "framework/core/texts/Localization.h"

namespace Qel {

const FieldTable& TipsHelper::Fields()
{
    static const FieldTable table = FieldTable::Of<TipsHelper>("TipsHelper")
                                        .Base<NodeHelper>()
                                        .Add("tipsItem", &TipsHelper::tipsItem, "The bubble");
    return table;
}

void TipsHelper::OnStart()
{
    clicked = Object().FindOrAdd<Button>()->clicked.Add([this] { Close(); });
}

void TipsHelper::BindBool(bool value)
{
    Object().SetActive(value);
    if (!value)
        return;
    const Vec2f pointer = SystemInput::Get().cp;
    // Without a tipsItem the tip still shows and gets its data, but nothing is moved.
    if (needed.Get(*this, tipsItem, "tipsItem"))
        tipsItem->Object().SetPosition({pointer.x, pointer.y, 0});
    SetChildData(data);
}

const FieldTable& TipsItemHelp::Fields()
{
    static const FieldTable table =
        FieldTable::Of<TipsItemHelp>("TipsItemHelp")
            .Base<NodeHelper>()
            .Add("localTitle", &TipsItemHelp::localTitle, "Key of the title's local text")
            .Add("localDesc", &TipsItemHelp::localDesc, "Key of the description's local text");
    return table;
}

void TipsItemHelp::OnStart()
{
    clicked = Object().FindOrAdd<Button>()->clicked.Add([this] { Show(); });
}

void TipsItemHelp::Show()
{
    const Json tip = Json::Object();
    // An empty key leaves its entry out, so with neither key set an empty object is reported.
    if (!localTitle.empty())
        tip.Set("title", Localization::Instance().GetLocalValue(localTitle));
    if (!localDesc.empty())
        tip.Set("desc", Localization::Instance().GetLocalValue(localDesc));
    Change(tip);
}

}
