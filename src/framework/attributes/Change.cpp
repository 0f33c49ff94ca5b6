/*
 * Hands out pooled changes and carries them to and from message rows. Make resets what the last
 * holder left, Parse fills such a change from a row, and Object writes the cells in the order in
 * which Parse reads them.
 */
#include "framework/attributes/Change.h"

#include "framework/attributes/definitions/RecordTexts.h"
#include "framework/core/tables/RowReader.h"

namespace Qel {

Change::Holder Change::Make()
{
    static Pool<Change> pool;
    Holder change = pool.Take();
    change->Bind(ChangeType::None, 0, 0);
    change->specialList.clear();
    change->times = 0;
    // Object prefers values that are present to the single value, so old ones would end up in the
    // next message.
    change->values.reset();
    return change;
}

Change::Holder Change::Parse(const Value& cells)
{
    Holder change = Make();
    RowReader row(cells);
    change->index = row.Integer("index");
    change->type = static_cast<ChangeType>(row.ConvertedByte("type"));
    change->specialList = row.List<int32_t>("special ids");
    if (const Value values = row.Array("values"); !values.IsNil())
    {
        change->values = RowReader::Items<int32_t>(values, "value");
        // The first entry doubles as the single value: a list of 7 and 9 gives value 7. An empty
        // list gives 0.
        change->value = change->values->empty() ? 0 : change->values->front();
    }
    return change;
}

void Change::Bind(ChangeType newType, int32_t newValue, int32_t newIndex)
{
    type = newType;
    value = newValue;
    index = newIndex;
}

Value Change::Object()
{
    if (!values)
        values = {value};
    return ValueArray{index, static_cast<uint8_t>(type), RecordTexts::ToObject(specialList),
                      RecordTexts::ToObject(*values)};
}

std::string Change::ToString() const
{
    return Format("Change: type->{0} value->{1} index->{2}", type, value, index);
}

}
