/*
 * Reads groups of rules from rows and writes them back as values or text. A group reads its logics
 * as nested rows, and each logic reads its parameters, conditions and computations in that order.
 */
#include "framework/attributes/definitions/AttrGroup.h"

#include "framework/attributes/definitions/RecordTexts.h"
#include "framework/core/tables/RowReader.h"

namespace Qel {

AttrLogic::AttrLogic(const Value& cells)
{
    RowReader row(cells);
    param = row.List<int32_t>("param");
    // Nil leaves the optional empty, which differs from a list that is present but has no entries.
    if (const Value conditions = row.Array("condition"); !conditions.IsNil())
        conditionList = RowReader::Items<AttrCondition>(conditions, "slot 1 condition: item");
    computeList = row.List<AttrCompute>("compute");
}

std::string AttrLogic::ToString() const
{
    return Format("AttrLogic: conditionList->{0} computeList->{1} ",
                  conditionList ? RecordTexts::ToString("AttrConditionList", *conditionList) : "",
                  RecordTexts::ToString("AttrComputeList", computeList));
}

Value AttrLogic::ToObject() const
{
    return ValueArray{RecordTexts::ToObject(param),
                      conditionList ? RecordTexts::ToObject(*conditionList) : Value(),
                      RecordTexts::ToObject(computeList)};
}

AttrGroup::AttrGroup(const Value& cells)
{
    RowReader row(cells);
    refInfo.id = row.Integer("id");
    type = row.Byte("type");
    varLength = row.Byte("varLength");
    logicList = row.List<AttrLogic>("logicList");
}

std::string AttrGroup::ToString() const
{
    return Format("AttrLogicGroup:{0} type->{1} logicList->{2}", refInfo.ToString(), type,
                  RecordTexts::ToString("AttrLogicList", logicList));
}

Value AttrGroup::ToObject() const
{
    // Holds three cells: varLength is read between type and the logics but is not written here.
    return ValueArray{refInfo.id, type, RecordTexts::ToObject(logicList)};
}

}
