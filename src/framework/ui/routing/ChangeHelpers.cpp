/*
 * Plays a list of changes as flights that each end in a value. The manager gives each record an
 * item, reused or copied, and sets the item's parent before its data, because the data can already
 * lead to a call back to the manager. Inside the item, a ChangeShowHelper goes from Image to Value
 * to End, driven by the notices of its two animations. A line is taken when the value is about to
 * show, and Finish gives the line and the item back through Recovery.
 */
#include "framework/ui/routing/ChangeHelpers.h"

#include "engine/tree/templates/ObjectCopy.h"
#include "engine/view/scene/Camera.h"
#include "framework/ui/motion/AnimationManagerHelper.h"
#include "framework/ui/motion/SimpleAnimationHelper.h"
#include "framework/ui/movers/Followers.h"

namespace Qel {

const FieldTable& ChangeManageHelper::Fields()
{
    static const FieldTable table =
        FieldTable::Of<ChangeManageHelper>("ChangeManageHelper")
            .Base<NodeHelper>()
            .Add("item", &ChangeManageHelper::item, "Copied for each record; it has a ChangeItemHelper")
            .Add("lineHeight", &ChangeManageHelper::lineHeight,
                 "Values that show at once stand so far below each other");
    return table;
}

ChangeItemHelper* ChangeManageHelper::TakeItem()
{
    while (!tmp.empty())
    {
        ChangeItemHelper* free = tmp.front().Get();
        tmp.pop_front();
        if (free)
            return free;
    }
    const Ref<ChangeItemHelper> source = item ? item->Find<ChangeItemHelper>() : nullptr;
    // Tested on the template before it is copied, so that no copy is left behind without a helper
    // to return.
    if (!needed.Get(*this, source, "item"))
        return nullptr;
    SceneObject* made = Instantiate(*item, &Object());
    made->SetActive(true);
    return made->Find<ChangeItemHelper>();
}

void ChangeManageHelper::Recovery(ChangeItemHelper* played)
{
    // The slot is emptied and not erased: the others would otherwise move up in the list, and
    // their index would no longer match the place where they stand.
    std::ranges::replace(lines, Ref<ChangeItemHelper>(played), Ref<ChangeItemHelper>());
    tmp.emplace_back(played);
}

float ChangeManageHelper::TakeLine(ChangeItemHelper& shown)
{
    // The first empty slot is used again before the list grows. With slots 0 and 2 taken and a
    // lineHeight of 30, the next one gets slot 1 and stands 30 lower; the one after it gets slot 3
    // and 90.
    auto line = std::ranges::find_if(lines, [](const auto& taken) { return !taken; });
    if (line == lines.end())
        line = lines.emplace(line);
    *line = &shown;
    return float(line - lines.begin()) * lineHeight;
}

void ChangeManageHelper::BindList(const Json& array)
{
    for (size_t i = 0; i < array.Count(); i++)
        if (ChangeItemHelper* shown = TakeItem())
        {
            BindEvent(shown);
            shown->SetParent(this);
            shown->SetData(ObjectOrEmpty(array.At(i)));
            shown->Show();
        }
    if (array.Count() > 0)
        array.Clear();
    // Sent once the records are handed out, without waiting for their items to come back, and for
    // an empty array too.
    Emit(UIEvent::End);
}

const FieldTable& ChangeItemHelper::Fields()
{
    static const FieldTable table =
        FieldTable::Of<ChangeItemHelper>("ChangeItemHelper")
            .Base<NodeHelper>()
            .Add("anim", &ChangeItemHelper::anim, "Tweens that play beside the flight");
    return table;
}

void ChangeItemHelper::Show()
{
    if (anim)
        anim->Forward();
}

void ChangeItemHelper::OnRecovery()
{
    if (parent)
        parent->Recovery(this);
}

const FieldTable& ChangeShowHelper::Fields()
{
    static const FieldTable table =
        FieldTable::Of<ChangeShowHelper>("ChangeShowHelper")
            .Base<NodeHelper>()
            .Add("camera", &ChangeShowHelper::camera, "The camera of the map; else the main one")
            .Add("end", &ChangeShowHelper::end, "Where it flies to")
            .Add("body", &ChangeShowHelper::body, "Its parent during the flight, such as a lower canvas")
            .Add("anim", &ChangeShowHelper::anim, "The flight; its positions are not local")
            .Add("endEffect", &ChangeShowHelper::endEffect, "Shown at the arrival")
            .Add("helper", &ChangeShowHelper::helper, "The item that it belongs to")
            .Add("image", &ChangeShowHelper::image, "There during the flight")
            .Add("value", &ChangeShowHelper::value, "Plays after the flight; its object is there meanwhile");
    return table;
}

void ChangeShowHelper::BindText(std::string_view text)
{
    if (!needed.Get(*this, anim, "anim") || !needed.Get(*this, end, "end"))
        return Finish();
    const Camera* view = camera ? camera.Get() : Camera::Main();
    anim->end = end->Position();
    // Without a camera, or with a text that gives no cell, it starts at its end: the flight covers
    // no distance, but the steps after it still run.
    anim->start = view ? CellOnScreen(*view, text).value_or(anim->end) : anim->end;
    anim->SetNotice(this);
    // Set before Forward, because OnStart and OnEnd go by it.
    status = Status::Image;
    anim->Forward();
}

void ChangeShowHelper::OnStart(const std::string& /*key*/)
{
    // The value's animation reports here as well; its start comes with the status Value and must
    // not bring the image back.
    if (status != Status::Image)
        return;
    if (body)
        Object().SetParent(body.Get(), ::SceneObject::Keep::World);
    if (needed.Get(*this, image, "image"))
        image->SetActive(true);
    Object().SetActive(true);
}

void ChangeShowHelper::OnEnd(const std::string& /*key*/)
{
    // The first end, with the status Image, leads on to the value; the second, with Value,
    // finishes the record.
    if (status == Status::Value)
        return Finish();
    if (status != Status::Image)
        return;
    if (endEffect)
        endEffect->Show();
    SetActive(image, false);
    if (body && helper)
        Object().SetParent(&helper->Object(), ::SceneObject::Keep::World);
    if (!needed.Get(*this, value, "value"))
        return Finish();
    status = Status::Value;
    // Taken at the arrival and not at the start, so records in flight hold no line and the order
    // of arrival decides who stands on top.
    if (helper)
        Object().SetLocalPosition(Object().LocalPosition() - Vec3f{0, helper->TakeLine(), 0});
    value->SetNotice(this);
    value->Object().SetActive(true);
    value->Forward();
}

void ChangeShowHelper::Finish()
{
    // With End set, late notices from either animation do nothing until BindText starts the next
    // flight. Recovery comes last, since from then on the item can be taken for another record.
    status = Status::End;
    Object().SetActive(false);
    SetActive(value, false);
    if (needed.Get(*this, helper, "helper"))
        helper->OnRecovery();
}

}
