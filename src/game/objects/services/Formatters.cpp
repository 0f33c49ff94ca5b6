/*
 * Turns skills, buffs, statuses and controls into MessagePack bytes and back. Definitions travel
 * as their id and are looked up in EngineService on reading, so the reading end must have loaded
 * them too. Controls travel as the id of their sync object and are found again through
 * SyncService. A status nests the bytes of its buff and caster inside its own.
 */
#include "game/objects/services/Formatters.h"

#include "engine/base/values/MessagePack.h"
#include "framework/attributes/definitions/Skill.h"
#include "framework/client/logic/sync/SyncService.h"
#include "game/objects/services/EngineService.h"

namespace Qel {

namespace {

Value PackedBytes(const Value& value)
{
    return Value::Bytes(MessagePack::Write(value));
}

Value UnpackedBytes(const Value& bytes)
{
    std::span<const uint8_t> rest = bytes.BytesView();
    const Result<Value> value = MessagePack::Read(rest);
    if (!value)
        throw DataError(value.ErrorText());
    return *value;
}

template <class Record>
Value PackedId(const std::shared_ptr<const Record>& record)
{
    // Refused while writing, since a null record has no id to send.
    if (!record)
        throw DataError("a missing definition cannot be sent");
    return PackedBytes(record->refInfo.id);
}

}

const SkillFormatter SkillFormatter::instance;
const BuffFormatter BuffFormatter::instance;
const StatusFormatter StatusFormatter::instance;

Value SkillFormatter::Serialize(const std::shared_ptr<const Skill>& skill) const
{
    return PackedId(skill);
}

std::shared_ptr<const Skill> SkillFormatter::Deserialize(const Value& bytes) const
{
    return EngineService::single()->GetSkill(UnpackedBytes(bytes).ToInt32());
}

Value BuffFormatter::Serialize(const std::shared_ptr<const Buff>& buff) const
{
    return PackedId(buff);
}

std::shared_ptr<const Buff> BuffFormatter::Deserialize(const Value& bytes) const
{
    return EngineService::single()->GetBuff(UnpackedBytes(bytes).ToInt32());
}

Value StatusFormatter::Serialize(const Status& status) const
{
    // Buff and caster are packed bytes already, so they end up wrapped twice; Deserialize hands
    // slots 1 and 2 to the same formatters to undo the inner layer.
    return PackedBytes(ValueArray{status.time, BuffFormatter::instance.Serialize(status.buff),
                                  ControlFormatter<DataObject>::instance.Serialize(status.cast),
                                  status.number});
}

Status StatusFormatter::Deserialize(const Value& bytes) const
{
    const Value slots = UnpackedBytes(bytes);
    // Designated initialisers must follow the order of declaration in Status, so cast comes last
    // although it travels in slot 2.
    return {.time = slots.At(0).ToInt32(),
            .buff = BuffFormatter::instance.Deserialize(slots.At(1)),
            .number = slots.At(3).ToInt32(),
            .cast = ControlFormatter<DataObject>::instance.Deserialize(slots.At(2))};
}

Value SerializeControl(const Control* control)
{
    if (!control || !control->GetSync())
        throw DataError("only a synchronised control can be sent");
    return PackedBytes(control->GetSync()->Id());
}

Referable* DeserializeControl(const Value& bytes)
{
    const auto esse =
        Corvane::Logic::SyncService::Get(Corvane::Logic::FromStream<uint32_t>(UnpackedBytes(bytes)));
    // ControlFormatter passes this null on as none, but refuses an object of the wrong kind.
    return esse ? esse->GetSyncObject() : nullptr;
}

void RegisterObjectFormatters()
{
    using Corvane::Logic::SerializeTypes::Register;
    Register(SkillFormatter::instance);
    Register(BuffFormatter::instance);
    Register(StatusFormatter::instance);
    // StatusFormatter calls the DataObject variant directly, so that one works without being
    // registered here.
    Register(ControlFormatter<Control>::instance);
    Register(ControlFormatter<Cast>::instance);
    Register(ControlFormatter<Life>::instance);
}

}
