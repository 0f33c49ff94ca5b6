/*
 * Holds an object's fighting state as a table of fields, which serves both for reading a whole
 * record and for access by name. Two fields need their own reading rule: the combat time is moved
 * to the local clock, and the squad's healths are unpacked from a compact form.
 */
#include "game/rules/props/BattleProp.h"

#include "framework/client/Client.h"
#include "game/mapdata/fields/FieldsDefine.h"
#include "game/mapdata/wire/DynamicList.h"
#include "game/rules/props/PropFields.h"

namespace Qel::MapData::Strategy {

namespace {

// Unlike other times, it is corrected even when it is 0.
struct CombatRule : PropTable::ServerTime
{
    static void Read(const Value& wire, int64_t& into)
    {
        into = Corvane::Client::FixMillisecond(wire.ToInt64());
    }
};

struct PackedHealthsRule : PropTable::Always
{
    static void Read(const Value& wire, std::vector<int32_t>& into)
    {
        // Nil means no members and is not handed to the unpacker.
        into = wire.IsNil() ? std::vector<int32_t>() : DynamicIntArray::Parse(wire);
    }
};

}

// A nil record leaves the defaults of the members.
BattleProp::BattleProp(const Value& record)
{
    // "healths" may be left out, and the last field is never in a record.
    if (!record.IsNil())
        ReadFields(*this, Fields().first(6), record, 5);
}

void BattleProp::DefineField(FieldsDefine& fd)
{
    namespace K = DefineType;
    // LastBeAttackTarget is not bound here, although the table below gives access to it by name.
    const FieldNames names = {K::Health, K::AllHealth, K::Combat, K::Interfere, K::AttackTarget, K::Healths};
    fd.BindNotice(names).BindChess(names);
}

PropFields BattleProp::Fields() const
{
    using PropTable::Always, PropTable::Field;
    // The order is that of the slots in a record. The constructor takes the first six, so a new
    // field that is sent must stand before LastBeAttackTarget and raise that number. The table is
    // static because the returned view must outlive the call.
    static constexpr PropField fields[] = {
        Field<&BattleProp::Health>(DefineType::Health),
        Field<&BattleProp::AllHealth>(DefineType::AllHealth),
        Field<&BattleProp::Combat, CombatRule>(DefineType::Combat),
        Field<&BattleProp::Interfere>(DefineType::Interfere),
        Field<&BattleProp::AttackTarget, Always>(DefineType::AttackTarget),
        Field<&BattleProp::Healths, PackedHealthsRule>(DefineType::Healths),
        Field<&BattleProp::LastBeAttackTarget, Always>(DefineType::LastBeAttackTarget),
    };
    return fields;
}

}
