/*
 * Converts AI models between positional arrays and records. The constructors nest: a soul reads
 * models, a model its commands, a command its prerequisite lists, and WriteAiList goes the same
 * way back through ToObject. The slot numbers are the format, so a constructor and its ToObject
 * have to change together. How commands ran and which model is current are not written.
 */
#include "game/skills/ai/AiSoul.h"

#include "engine/base/Log.h"

namespace Qel {

namespace {

template <class T = int32_t>
T AiSlot(const Value& objects, size_t slot)
{
    // The number is not checked against the enum, so an unknown code is kept and code that
    // switches on it needs a way out for it.
    return static_cast<T>(objects.At(slot).ToInt32());
}

template <class Record>
std::vector<Record> ReadAiList(const Value& list)
{
    // An empty array is accepted and gives no records.
    if (!list.IsArray())
        list.Refuse("a list");
    std::vector<Record> records;
    // A command's index is its place in the list: the third one gets 2, the size before it is
    // added. AiSystem counts on this when it works out the next index.
    for (const Value& item : list.Items())
        if constexpr (std::is_same_v<Record, AiCommand>)
            records.emplace_back(item, int32_t(records.size()));
        else
            records.emplace_back(item);
    return records;
}

template <class Record>
Value WriteAiList(const std::vector<Record>& records)
{
    ValueArray list;
    for (const Record& record : records)
        list.push_back(record.ToObject());
    return list;
}

}

// Slots 4 and 5 are easily mixed up. With 5 in slot 4 and 1 in slot 5, at least one candidate must
// have a value that compares well with 5.
AiPrerequisite::AiPrerequisite(const Value& objects)
    : type(AiSlot<AI_INFO>(objects, 0)), target(AiSlot<AiPrerequisiteTarget>(objects, 1)),
      select(AiSlot(objects, 2)), filter(AiSlot<AiPrerequisiteCompute>(objects, 3)),
      value(AiSlot(objects, 4)), number(AiSlot(objects, 5)), sort(AiSlot<AiPrerequisiteSort>(objects, 6))
{
    Log::Info("ai prerequisite {0} {1} {2} {3} {4} {5} {6}", int32_t(type), target, select, filter, value,
              number, sort);
}

Value AiPrerequisite::ToObject() const
{
    return ValueArray{int32_t(type), int32_t(target), select, int32_t(filter), value, number, int32_t(sort)};
}

AiPrerequisiteList::AiPrerequisiteList(const Value& objects)
    : prerequisites(ReadAiList<AiPrerequisite>(objects))
{
}

Value AiPrerequisiteList::ToObject() const
{
    return WriteAiList(prerequisites);
}

AiCommand::AiCommand(const Value& objects, int32_t index)
    : command(AiSlot<AI_COMMAND>(objects, 0)), relationId(AiSlot(objects, 1)),
      flag(AiSlot<AI_COMMAND_FLAG>(objects, 2)), index(index)
{
    Log::Info("ai command {0} {1} {2}", int32_t(command), relationId, int32_t(flag));
    // Read after the log call, so that the command's line comes before those of its prerequisites.
    prerequisites = ReadAiList<AiPrerequisiteList>(objects.At(3));
}

Value AiCommand::ToObject() const
{
    return ValueArray{int32_t(command), relationId, int32_t(flag), WriteAiList(prerequisites)};
}

// Authored arrays have their lists in slot 3, written ones in slot 2.
AiBehavior::AiBehavior(const Value& objects)
    : behavior(AiSlot(objects, 0)), status(objects.At(1).ToBool()),
      prerequisites(ReadAiList<AiPrerequisiteList>(objects.At(objects.Size() > 3 ? 3 : 2)))
{
}

Value AiBehavior::ToObject() const
{
    // Three slots are written, and this size is how the constructor knows to look for the lists in
    // slot 2.
    return ValueArray{behavior, status, WriteAiList(prerequisites)};
}

// Members are initialised in the order of their declaration, so the radii are read before the
// commands although the commands are in slot 0.
AiModel::AiModel(const Value& objects)
    : scanRadius(AiSlot(objects, 1)), partnerRadius(AiSlot(objects, 2)), attackRadius(AiSlot(objects, 3)),
      commands(ReadAiList<AiCommand>(objects.At(0)))
{
}

Value AiModel::ToObject() const
{
    return ValueArray{WriteAiList(commands), scanRadius, partnerRadius, attackRadius};
}

AiSoul::AiSoul(const Value& objects) : models(ReadAiList<AiModel>(objects.At(0)))
{
}

Value AiSoul::ToObject() const
{
    // The outer array has a single element, the list of models, because the constructor reads that
    // list from slot 0.
    return ValueArray(1, WriteAiList(models));
}

}
