/*
 * Turns event contents into arrays of slots and back, where the place of a slot alone says what it
 * holds. Object writes the slots in the order in which Parse of the same record reads them, so the
 * two must change together. Nested records go through Wire::Forms and Wire::Records, and positions
 * are packed as bytes.
 */
#include "game/rules/payloads/Messages.h"

#include "framework/client/logic/streams/SerializeInt.h"

namespace Qel::MapData::Strategy {

using Corvane::Logic::SerializeInt::Byte2Vector;
using Corvane::Logic::SerializeInt::Bytes2Vectors;
using Corvane::Logic::SerializeInt::Vector2Byte;

namespace {

// Gives nil for a slot that the form does not have, so that a shorter form can still be read.
Value SlotOrNil(const Value& form, size_t index)
{
    const Value* slot = form.Find(index);
    return slot ? *slot : Value();
}

}

ChangeInfo::ChangeInfo(const Value& form)
    : Change(*Qel::Change::Parse(form.At(0))), Mode(static_cast<ChangeMode>(form.At(1).ToByte()))
{
}

Value ChangeInfo::Object() const
{
    return ValueArray{Qel::Change(Change).Object(), Wire::Byte(Mode)};
}

ChangeTarget::ChangeTarget(const Value& form)
    : Target(BaseData::Get(form.At(0))), ChangeList(Wire::Records<ChangeInfo>(form.At(1)))
{
}

Value SkillMessage::Object() const
{
    return ValueArray{Vector2Byte(Center), SkillId, Wire::Forms(TargetList), Vector2Byte(PositionList),
                      DirectId};
}

void SkillMessage::Parse(const Value& form)
{
    // Centre and skill are read directly, while slots 2 to 4 may be left out.
    Center = Byte2Vector(form.At(0));
    SkillId = form.At(1).ToInt32();
    TargetList = Wire::Records<ChangeTarget>(SlotOrNil(form, 2));
    PositionList = Bytes2Vectors(SlotOrNil(form, 3));
    DirectId = SlotOrNil(form, 4).ToInt32();
}

Value TouchMessage::Object() const
{
    // SkillId and DirectId stay out of the form, so Parse leaves them as they were.
    return ValueArray{Vector2Byte(Center), Number};
}

void TouchMessage::Parse(const Value& form)
{
    Center = Byte2Vector(form.At(0));
    Number = form.At(1).ToInt32();
}

Value BuffMessage::Object() const
{
    return ValueArray{Vector2Byte(Center), BuffId, Wire::Forms(ChangeList)};
}

void BuffMessage::Parse(const Value& form)
{
    Center = Byte2Vector(form.At(0));
    BuffId = form.At(1).ToInt32();
    ChangeList = Wire::Records<ChangeInfo>(form.At(2));
}

Value ReadyMessage::Object() const
{
    // The direct goes last, although the struct declares it before the lists. Targets are bare
    // objects here, without the changes that a SkillMessage adds to each.
    return ValueArray{Vector2Byte(Center), SkillId, Wire::Forms(TargetList), Vector2Byte(PositionList),
                      DirectId};
}

void ReadyMessage::Parse(const Value& form)
{
    Center = Byte2Vector(form.At(0));
    SkillId = form.At(1).ToInt32();
    // The loop appends, so without this a message that is parsed twice would keep its earlier
    // targets.
    TargetList.clear();
    for (const Value& target : form.At(2).Items())
        TargetList.push_back(BaseData::Get(target));
    PositionList = Bytes2Vectors(form.At(3));
    DirectId = SlotOrNil(form, 4).ToInt32();
}

// The member Value hides the type of that name inside this struct, hence the leading colons.
DataChange::DataChange(const ::Value& form)
    : Type(form.At(0).ToText()), Key(form.At(1).ToText()), Value(form.At(2).ToInt32())
{
}

Value BuildMessage::Object() const
{
    throw std::logic_error("BuildMessage.Object is not implemented");
}

void BuildMessage::Parse(const Value&)
{
    throw std::logic_error("BuildMessage.Parse is not implemented");
}

}
