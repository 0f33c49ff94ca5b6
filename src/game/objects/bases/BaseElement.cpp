/*
 * Takes an element through one use. Init marks it as existing and places its entity, Recovery ends
 * that use, and a timed call then hands it back to ElementService. Init resets both state flags
 * because the same object serves again.
 */
#include "game/objects/bases/BaseElement.h"

#include "engine/base/Log.h"
#include "game/objects/services/ElementService.h"

namespace Qel {

const FieldTable& BaseElement::Fields()
{
    static const FieldTable table =
        FieldTable::Of<BaseElement>("BaseElement")
            .Base<BaseBody>()
            .Add("key", &BaseElement::key, "Its kind")
            .Add("destroyTime", &BaseElement::destroyTime, "Seconds that it stays after it was recovered")
            .Add("delayDestroy", &BaseElement::delayDestroy, "Whether destroyTime applies to its first use");
    return table;
}

void BaseElement::Init(int32_t slot)
{
    index = slot;
    exist = true;
    recovering = false;
    InitEntity();
    OnInit();
}

void BaseElement::InitEntity()
{
    PlaceEntity();
    OnInitEntity();
}

void BaseElement::Recovery()
{
    // The flag is set before the hook runs, while exist is still true, so an OnRecovery that calls
    // Recovery again returns here.
    if (!exist || std::exchange(recovering, true))
        return;
    // A failing hook must not leave the element on the map for good.
    RunGuarded("OnRecovery", [this] { OnRecovery(); });
    exist = false;
    // With delayDestroy set and a destroyTime of 3 the return waits 3 seconds; otherwise the delay
    // is 0.
    CallLater("Destroy", delayDestroy ? destroyTime : 0, [this] {
        if (!ObjectService::IsInWorld())
            return;
        OnDestroyElement();
        OnDestroyEntity();
    });
}

void BaseElement::OnDestroyElement()
{
    delayDestroy = false;
    ElementService::single()->DestroyElement(*this);
}

void BaseElement::Show()
{
    if (Skin* shown = BaseBody::GetObject())
        shown->Show();
    show = true;
}

void BaseElement::Hide()
{
    if (Skin* shown = BaseBody::GetObject())
        shown->Hide();
    show = false;
}

void BaseElement::Log(const std::string& text)
{
    if (exist)
        ObjectLog::Debug(this, text);
    else
        LogTools::Error("{0} index->{2} {3}", GetName(), GetId(), index, text);
}

}
