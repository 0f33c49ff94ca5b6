/*
 * Makes, registers and removes controls, and maps typed keys to their definitions. The MakeControl
 * overloads differ in where the object and its ObjectInfo come from, but all end in Start, which
 * registers, initialises and activates. Those that take a name get a pooled object through Take
 * and return null when it yields no control. DestroyControl undoes the registration and ends the
 * pool use.
 */
#include "game/objects/services/ControlService.h"

#include "game/objects/bases/BaseControl.h"
#include "game/objects/services/PooledComponent.h"

namespace Qel {

std::span<const EnumName> NamesOf(ControlType)
{
    static constexpr EnumName names[] = {{0, "Target"}, {1, "Object"}};
    return names;
}

int32_t ControlService::MakeKey(ControlType type, int32_t id)
{
    // The type's tag is merged into the id's bits, and GetInfo splits them again at bit 12. An id
    // must therefore lie between 0 and 4095, or it would run into the tag.
    if (type == ControlType::Target)
        return id | targetKey;
    return type == ControlType::Object ? id | objectKey : 0;
}

std::optional<ObjectInfo> ControlService::GetInfo(int32_t key) const
{
    // The upper four of sixteen bits choose the table and the lower twelve the entry: targetKey |
    // 0x123 asks for target 0x123. Other tags, such as that of key 0, give an empty result.
    switch (key & 0xF000)
    {
    case targetKey:
        return GetTarget(key & 0xFFF);
    case objectKey:
        return GetObject(key & 0xFFF);
    default:
        return {};
    }
}

BaseControl* ControlService::Take(std::string_view name, Vec3f position, Quat rotation)
{
    auto* control = PooledComponent<BaseControl>(ObjectService::single()->MakeControl(name));
    if (control)
        control->Object().SetPlace(position, rotation);
    return control;
}

BaseControl* ControlService::Start(BaseControl& control, const ObjectInfo& info, ObjectControl kind,
                                   SceneObject* master)
{
    // Add runs first, as its result is an argument of Init, and the object becomes active only
    // after Init is done.
    control.Init(info, kind, master, Add(control));
    control.Object().SetActive(true);
    return &control;
}

BaseControl* ControlService::MakeControl(SceneObject& obj)
{
    BaseControl* control = obj.Find<BaseControl>();
    return control ? Start(*control, control->detail, ObjectControl::Base, nullptr) : nullptr;
}

BaseControl* ControlService::MakeControl(std::string_view name, ObjectControl kind, Vec3f position,
                                         Quat rotation, SceneObject* master)
{
    BaseControl* control = Take(name, position, rotation);
    return control ? Start(*control, control->detail, kind, master) : nullptr;
}

BaseControl* ControlService::MakeControl(std::string_view name, std::string_view skinName, ObjectControl kind,
                                         Vec3f position, Quat rotation, SceneObject* master)
{
    BaseControl* control = Take(name, position, rotation);
    if (!control)
        return nullptr;
    // Written into the control's own detail before Start, which passes that same detail on to
    // Init.
    control->detail.skin = skinName;
    return Start(*control, control->detail, kind, master);
}

BaseControl* ControlService::MakeControl(std::string_view name, ObjectInfo objInfo, ObjectControl kind,
                                         Vec3f position, Quat rotation, SceneObject* master)
{
    BaseControl* control = Take(name, position, rotation);
    if (!control)
        return nullptr;
    // The base info comes from the pooled object and replaces the caller's. The parameter is a
    // copy, so the caller's ObjectInfo stays as it was.
    objInfo.baseInfo = control->detail.baseInfo;
    return Start(*control, objInfo, kind, master);
}

BaseControl* ControlService::MakeControl(const ObjectInfo& objInfo, const ComponentType& type,
                                         ObjectControl kind, Vec3f position, Quat rotation,
                                         SceneObject* master)
{
    const std::string name = "element" + std::to_string(objInfo.refInfo.id);
    Component* made = ObjectService::single()->MakeEmpty(type, name, position, rotation);
    if (auto* control = dynamic_cast<BaseControl*>(made))
        return Start(*control, objInfo, kind, master);
    // The object exists by now, so it is destroyed before the throw and does not stay behind in
    // the scene.
    made->Object().Destroy();
    throw std::logic_error(std::string(type.name) + " is no control");
}

void ControlService::DestroyControl(BaseControl& control)
{
    // Taken out of the register first, so that whatever the deactivation sets off no longer finds
    // it there.
    Remove(control);
    control.Object().SetActive(false);
    PoolUse::End(control.Object());
}

void ControlService::TellAll(void (Control::*event)())
{
    // Goes by slot and reads the count anew each time, so an event may add or remove controls
    // during the walk. Empty slots are skipped.
    for (int32_t slot = 0; slot < SlotCount(); slot++)
        if (Control* control = At(slot))
            (control->*event)();
}

void ControlService::OnInit()
{
    Reset();
    targets = {};
}

}
