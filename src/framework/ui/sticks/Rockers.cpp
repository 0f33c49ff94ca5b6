#include "framework/ui/sticks/Rockers.h"

#include "engine/view/ui/graphics/Image.h"
#include "framework/core/geometry/MathTools.h"
#include "framework/core/messages/SystemInput.h"

namespace Qel {

const FieldTable& RockerHelper::Fields()
{
    static const FieldTable table =
        FieldTable::Of<RockerHelper>("RockerHelper")
            .Base<AllowHelper>()
            .Add("size", &RockerHelper::size, "Diameter of the knob's way, in pixels");
    return table;
}

void RockerHelper::OnPress(const PointerEvent& event)
{
    if (!allow || finger || !IsUsable())
        return;
    finger = event.id;
    centre = event.position;
    Publish(true, {});
    ShowKnob(centre, {});
    Emit(UIEvent::Enter);
}

void RockerHelper::OnDrag(const PointerEvent& event)
{
    if (finger != event.id || Identical(event.delta, {}))
        return;
    const float radius = std::max(size / 2, 0.0f);
    const Vec2f offset = MoveTowards(Vec2f(), event.position - centre, radius);
    Publish(true, radius > 0 ? offset / radius : Vec2f());
    ShowKnob(event.position, offset);
    Emit(UIEvent::Move);
}

void RockerHelper::OnRelease(const PointerEvent& event)
{
    if (finger == event.id)
        Release();
}

// Leave comes with the pointer's release in the next frame, if the stick still exists by then.
void RockerHelper::OnDisable()
{
    if (finger)
        Publish(false, {});
}

void RockerHelper::Release()
{
    if (!std::exchange(finger, {}))
        return;
    Publish(false, {});
    ShowRest();
    Emit(UIEvent::Leave);
}

const FieldTable& RockerInputHelper::Fields()
{
    static const FieldTable table =
        FieldTable::Of<RockerInputHelper>("RockerInputHelper")
            .Base<RockerHelper>()
            .Add("body", &RockerInputHelper::body, "The base")
            .Add("item", &RockerInputHelper::item, "The knob, a child of the base")
            .Add("left", &RockerInputHelper::left, "It is the left stick, not the right one")
            .Add("hide", &RockerInputHelper::hide, "The knob is there only while it is held");
    return table;
}

void RockerInputHelper::OnStart()
{
    if (hide)
        SetActive(item, false);
}

void RockerInputHelper::Publish(bool isHeld, Vec2f axes)
{
    SystemInput& input = SystemInput::Get();
    (left ? input.lo : input.ro) = isHeld;
    (left ? input.lh : input.rh) = axes.x;
    (left ? input.lv : input.rv) = axes.y;
}

void RockerInputHelper::ShowKnob(Vec2f pointer, Vec2f offset)
{
    centre = pointer - offset;
    body->Object().SetPosition(MathTools::ToUIVector3(centre));
    item->Object().SetPosition(MathTools::ToUIVector3(pointer));
    item->Object().SetActive(true);
}

void RockerInputHelper::ShowRest()
{
    body->Object().SetLocalPosition({});
    item->Object().SetLocalPosition({});
    item->Object().SetActive(!hide);
}

const FieldTable& ScreenRockerInputHelper::Fields()
{
    static const FieldTable table =
        FieldTable::Of<ScreenRockerInputHelper>("ScreenRockerInputHelper").Base<RockerHelper>();
    return table;
}

void ScreenRockerInputHelper::Publish(bool isHeld, Vec2f axes)
{
    SystemInput& input = SystemInput::Get();
    input.so = isHeld;
    input.sh = axes.x;
    input.sv = axes.y;
}

}
