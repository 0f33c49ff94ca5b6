#include "framework/attributes/definitions/AttrGroup.h"

#include "framework/attributes/definitions/RecordTexts.h"
#include "framework/core/tables/RowReader.h"

namespace Qel {

AttrLogic::AttrLogic(const Value& cells)
{
    RowReader row(cells);
    param = row.List<int32_t>("PARAM");
    conditionList = row.List<AttrCondition>("CONDITION");
    computeList = row.List<AttrCompute>("COMPUTE");
}

std::string AttrLogic::ToString() const
{
    return Format("AttrLogic: conditionList->{0} computeList->{1} ",
                  RecordTexts::ToString("AttrConditionList", conditionList),
                  RecordTexts::ToString("AttrComputeList", computeList));
}

Value AttrLogic::ToObject() const
{
    return ValueArray{RecordTexts::ToObject(param), RecordTexts::ToObject(conditionList),
                      RecordTexts::ToObject(computeList)};
}

AttrGroup::AttrGroup(const Value& cells)
{
    RowReader row(cells);
    refInfo.id = row.Integer("ID");
    type = row.Byte("TYPE");
    varLength = row.Byte("VAR_LENGTH");
    logicList = row.List<AttrLogic>("LOGIC_LIST");
}

std::string AttrGroup::ToString() const
{
    return Format("AttrLogicGroup:{0} type->{1} logicList->{2}", refInfo.ToString(), type,
                  RecordTexts::ToString("AttrLogicList", logicList));
}

Value AttrGroup::ToObject() const
{
    return ValueArray{refInfo.id, type, RecordTexts::ToObject(logicList)};
}

}
