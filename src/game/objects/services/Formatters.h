#pragma once

#include "framework/attributes/definitions/Status.h"
#include "framework/client/logic/streams/SerializeTypes.h"
#include "framework/core/interfaces/GameObjects.h"

// Codecs that put skills, buffs and controls on the sync stream by their ids, as MessagePack bytes. An
// unknown id reads as none; writing none throws DataError. Main thread.
namespace Qel {

class SkillFormatter final : public Corvane::Logic::SerializeFormatter<std::shared_ptr<const Skill>>
{
public:
    static const SkillFormatter instance;

    Value Serialize(const std::shared_ptr<const Skill>& skill) const override;
    std::shared_ptr<const Skill> Deserialize(const Value& bytes) const override;
};

class BuffFormatter final : public Corvane::Logic::SerializeFormatter<std::shared_ptr<const Buff>>
{
public:
    static const BuffFormatter instance;

    Value Serialize(const std::shared_ptr<const Buff>& buff) const override;
    std::shared_ptr<const Buff> Deserialize(const Value& bytes) const override;
};

// [time, buff, caster, number]; the other members do not travel.
class StatusFormatter final : public Corvane::Logic::SerializeFormatter<Status>
{
public:
    static const StatusFormatter instance;

    Value Serialize(const Status& status) const override;
    Status Deserialize(const Value& bytes) const override;
};

// Throws DataError for anything but a control with a network object.
Value SerializeControl(const Control* control);
Referable* DeserializeControl(const Value& bytes);

// For each interface by which a control is passed.
template <class Kind>
class ControlFormatter final : public Corvane::Logic::SerializeFormatter<Ref<Kind>>
{
public:
    static const ControlFormatter instance;

    Value Serialize(const Ref<Kind>& value) const override
    {
        return SerializeControl(dynamic_cast<const Control*>(value.Get()));
    }
    // Throws DataError for an object of another kind.
    Ref<Kind> Deserialize(const Value& bytes) const override
    {
        Referable* object = DeserializeControl(bytes);
        Kind* found = dynamic_cast<Kind*>(object);
        if (object && !found)
            bytes.Refuse("the id of an object of this kind");
        return found;
    }
};

template <class Kind>
const ControlFormatter<Kind> ControlFormatter<Kind>::instance;

// Registers the three above, and the last for Control, Cast and Life.
void RegisterObjectFormatters();

}
