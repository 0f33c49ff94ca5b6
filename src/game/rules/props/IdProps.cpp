/*
 * Declares the fields that identify an object for the schemas, and ties their keys to members for
 * reading and updating. OwnerProp declares one list of four keys that serves all three id types,
 * while OwnedIdProp supplies the table, because only there the type of the id is known. The order
 * of a table is the order of the slots in the record, so lines must not be moved.
 */
#include "game/rules/props/IdProps.h"

#include "game/mapdata/fields/FieldsDefine.h"
#include "game/rules/props/PropFields.h"

namespace Qel::MapData::Strategy {

namespace {

// An update without a cell leaves the id as it is.
struct CellIdRule : PropTable::Compared
{
    static bool Changes(Vec2i stored, Vec2i fresh, const Value& wire)
    {
        // Asks the wire value, since the fresh cell alone does not show whether one was sent.
        return !wire.IsNil() && stored != fresh;
    }
};

}

void OpenProp::DefineField(FieldsDefine& fd)
{
    const FieldNames names = {DefineType::Id, DefineType::Open};
    fd.BindNotice(names).BindChess(names);
}

PropFields OpenProp::Fields() const
{
    static constexpr PropField fields[] = {
        PropTable::Field<&OpenProp::Id>(DefineType::Id),
        PropTable::Field<&OpenProp::Open>(DefineType::Open),
    };
    // The result only points at the table, which has to be static to outlive the call.
    return fields;
}

void OwnerProp::DefineField(FieldsDefine& fd)
{
    const FieldNames names = {DefineType::Id, DefineType::Name, DefineType::AccountId, DefineType::LegionId};
    fd.BindNotice(names).BindChess(names);
}

template <class IdType>
PropFields OwnedIdProp<IdType>::Fields() const
{
    using IdRule = std::conditional_t<std::same_as<IdType, Vec2i>, CellIdRule, PropTable::Compared>;
    static constexpr PropField fields[] = {
        PropTable::Field<&OwnedIdProp::Id, IdRule>(DefineType::Id),
        PropTable::Field<&OwnerProp::Name, PropTable::Always>(DefineType::Name),
        PropTable::Field<&OwnerProp::Account>(DefineType::AccountId),
        PropTable::Field<&OwnerProp::Legion>(DefineType::LegionId),
    };
    return fields;
}

// The header declares these three as extern, so their code is made here; another id type needs a
// line in both places.
template class OwnedIdProp<int32_t>;
template class OwnedIdProp<std::string>;
template class OwnedIdProp<Vec2i>;

}
