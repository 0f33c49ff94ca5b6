#pragma once

#include "framework/core/interfaces/GameObjects.h"
#include "framework/core/interfaces/GameServices.h"
#include "game/objects/services/SlotRegistry.h"

#include <optional>

struct ComponentType;

namespace Qel {

class BaseControl;

enum class ControlType : int32_t
{
    Target,
    Object
};
std::span<const EnumName> NamesOf(ControlType);

// Makes controls and keeps track of them and of their definitions.
class ControlService final : public SceneService<ControlService>, public SlotRegistry<Control>
{
public:
    // A key names a definition on the wire: one of these tags, and an id below 4096.
    static constexpr int32_t objectKey = 0x8000;
    static constexpr int32_t targetKey = 0xC000;

    // 0 for an unknown type.
    static int32_t MakeKey(ControlType type, int32_t id);
    // None for a key without a tag.
    std::optional<ObjectInfo> GetInfo(int32_t key) const;
    void SetTarget(const Value& row) { targets.Add(row); }
    ObjectInfo GetTarget(int32_t targetId) const { return targets.Get(targetId); }

    // Starts the control on an object of the scene.
    BaseControl* MakeControl(SceneObject& obj);
    // From a template in "Controls", or none if that is missing. A given definition gets the template's body.
    BaseControl* MakeControl(std::string_view name, ObjectControl kind, Vec3f position, Quat rotation,
                             SceneObject* master = nullptr);
    BaseControl* MakeControl(std::string_view name, std::string_view skinName, ObjectControl kind,
                             Vec3f position, Quat rotation, SceneObject* master = nullptr);
    BaseControl* MakeControl(std::string_view name, ObjectInfo objInfo, ObjectControl kind, Vec3f position,
                             Quat rotation, SceneObject* master = nullptr);
    // On an empty object. Throws std::logic_error if the class is no BaseControl.
    BaseControl* MakeControl(const ObjectInfo& objInfo, const ComponentType& type, ObjectControl kind,
                             Vec3f position, Quat rotation, SceneObject* master = nullptr);
    // For BaseControl; everybody else calls its Recovery. The object is not pooled.
    void DestroyControl(BaseControl& control);

    // To every control, in slot order.
    void OnReady() { TellAll(&Control::OnReady); }
    void OnFinish() { TellAll(&Control::OnFinish); }

    void OnInit() override;
    void OnUpdate() override {}

private:
    static BaseControl* Take(std::string_view name, Vec3f position, Quat rotation);
    BaseControl* Start(BaseControl& control, const ObjectInfo& info, ObjectControl kind, SceneObject* master);
    void TellAll(void (Control::*event)());

    DefinitionRows targets;
};

}
