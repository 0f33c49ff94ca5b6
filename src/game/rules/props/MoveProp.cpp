/*
 * Declares and ties the fields of two groups, one for objects that move and one for those that
 * stand. Both follow the same path: DefineField names the keys for the schema, and Fields gives
 * the table by which Prop reads a record and updates single keys.
 */
#include "game/rules/props/MoveProp.h"

#include "game/mapdata/fields/FieldsDefine.h"
#include "game/rules/props/PropFields.h"

namespace Qel::MapData::Strategy {

void MoveProp::DefineField(FieldsDefine& fd)
{
    namespace K = DefineType;
    // The chess form leaves out Ignore, LastRegion and BehaviorPattern.
    fd.BindNotice({K::Direction, K::Plan, K::PlanIndex, K::Positions, K::Visible, K::CanVisible, K::Ignore,
                   K::LastRegion, K::Speed, K::SpeedChange, K::MoveStatus, K::BehaviorPattern})
        .BindChess({K::Direction, K::Plan, K::PlanIndex, K::Positions, K::Visible, K::CanVisible, K::Speed,
                    K::SpeedChange, K::MoveStatus});
}

PropFields MoveProp::Fields() const
{
    using PropTable::Always, PropTable::Field;
    // The constructor asks for 12 slots, one for each line, so a new field also changes that
    // count. Plan and Positions count as changed whenever they are sent: the same Plan again makes
    // UpdateField return true, while a Speed of 400 sent over a stored 400 returns false.
    static constexpr PropField fields[] = {
        Field<&MoveProp::Direction, PropTable::Direction>(DefineType::Direction),
        Field<&MoveProp::Plan, Always>(DefineType::Plan),
        Field<&MoveProp::PlanIndex>(DefineType::PlanIndex),
        Field<&MoveProp::Positions, Always>(DefineType::Positions),
        Field<&MoveProp::Visible>(DefineType::Visible),
        Field<&MoveProp::CanVisible>(DefineType::CanVisible),
        Field<&MoveProp::Ignore>(DefineType::Ignore),
        Field<&MoveProp::LastRegion>(DefineType::LastRegion),
        Field<&MoveProp::Speed>(DefineType::Speed),
        Field<&MoveProp::SpeedChange>(DefineType::SpeedChange),
        Field<&MoveProp::Status>(DefineType::MoveStatus),
        Field<&MoveProp::BehaviorPattern>(DefineType::BehaviorPattern),
    };
    return fields;
}

void FixProp::DefineField(FieldsDefine& fd)
{
    namespace K = DefineType;
    // Notice and chess share one list, in the order of the table in Fields.
    const FieldNames names = {K::Direction, K::Positions, K::BuildMode, K::Obvious};
    fd.BindNotice(names).BindChess(names);
}

PropFields FixProp::Fields() const
{
    using PropTable::Field;
    // An update with an empty Direction counts as a change even if the stored value is equal.
    static constexpr PropField fields[] = {
        Field<&FixProp::Direction, PropTable::Direction>(DefineType::Direction),
        Field<&FixProp::Positions, PropTable::Always>(DefineType::Positions),
        Field<&FixProp::BuildMode>(DefineType::BuildMode),
        Field<&FixProp::Obvious>(DefineType::Obvious),
    };
    return fields;
}

}
