/*
 * Builds JSON records from positional values, from earlier records or from samples. Parse, Refresh
 * and Mock differ in the read function that they give to Build, which walks the schema in order
 * and lets Fill store one member at a time. Lookups and hooks see the record as far as it has been
 * filled, so a field must come after the members that it depends on. An exception on the way puts
 * back the relations that were replaced.
 */
#include "game/records/schema/Define.h"

#include "engine/base/Log.h"
#include "game/records/schema/RecordStores.h"

namespace project::core::Define {

namespace {

using Source = Field::Source;

Json OrNull(Json value)
{
    return value.IsMissing() ? Json(nullptr) : std::move(value);
}

// The result has one entry for each key, in order, with null where no row is found, so positions
// still match those of the keys.
Json RowsOf(const Field& field, const Json& keys)
{
    if (!keys.IsArray())
        return nullptr;
    const Json rows = Json::Array();
    for (size_t i = 0; i < keys.Count(); i++)
        rows.Append(OrNull(RecordStores::GetRefererData(field.dataType, keys[i].ToText())));
    return rows;
}

Json Computed(const Field& field, const Json& record)
{
    if (field.source == Source::Custom)
        return field.handle(record);
    if (field.source == Source::Default)
        return field.defaultValue;
    if (field.source == Source::RefererList)
        return RowsOf(field, record[field.dataKey]);
    // For RelationNamedBy("kind", "id") and a record with kind "a" and id 7, this looks up entry
    // "7" of relation "a". Without the two flags, dataType and dataKey are the name and the key
    // themselves.
    const std::string name = field.sourceType ? record[field.dataType].ToText() : std::string(field.dataType);
    const std::string key = field.sourceKey ? record[field.dataKey].ToText() : std::string(field.dataKey);
    return field.source == Source::Referer ? RecordStores::GetRefererData(name, key)
                                           : RecordStores::GetRelationData(name, key);
}

// The field with the kind and the nested schema that it has in this record.
Field Chosen(Field field, const Json& record)
{
    if (field.custormType)
        field.type = field.custormType(record);
    if (field.custormFields)
        field.fields = field.custormFields(record);
    return field;
}

// The order of the steps counts: the value is stored, the after hook may change the record, the
// refresh works on what is then in the member, and the relation gets the final result. A result
// that is not an object sets the relation to null.
template <class Read>
void Fill(const Json& record, size_t member, const Field& field, const Read& read)
{
    if (field.source != Source::Element && field.source != Source::Ignore)
        record.SetAt(member, OrNull(Computed(field, record)));
    // An ignored field keeps what the hook of an earlier one has put there.
    else if (field.source == Source::Element || record.At(member).IsMissing())
        record.SetAt(member, OrNull(read(field)));

    if (field.after)
        field.after(record, record.At(member));
    if (field.needRefresh)
        record.SetAt(member, Refresh(field, record.At(member)));
    if (field.setRelation)
        RecordStores::SetRelationData(field.dataType,
                                      record.At(member).IsObject() ? record.At(member) : nullptr);
}

// read(field, slot) supplies the values that are not computed.
template <class Read>
Json Build(const Schema& schema, const Read& read)
{
    RecordStores::Transaction transaction;
    Json record = schema.NewRecord();
    size_t member = 0; // falls behind the slot where a field is left out
    size_t slot = 0;
    const auto readSlot = [&](const Field& field) { return read(field, slot); };
    for (const Field& field : schema.Fields())
    {
        // With fields a, b and c and b left out, removing member 1 moves c there, so c is written
        // to member 1 but still read from slot 2.
        if (field.check && !field.check(record))
            record.RemoveAt(member);
        else if (field.custormType || field.custormFields)
            Fill(record, member++, Chosen(field, record), readSlot);
        else
            Fill(record, member++, field, readSlot);
        slot++;
    }
    transaction.Commit();
    return record;
}

Json Fixed(const Field& field, Json read)
{
    // Computed values do not come through here. The hook must cope with null, which is what an
    // absent slot gives.
    return field.fix ? field.fix(read) : read;
}

Json ReadElement(const Field& field, const Value* element)
{
    if (field.debug)
        Log::Error("{0}:{1}", field.key, element && !element->IsNil() ? FormatArgument(*element) : "");
    if (!element || field.source == Source::Ignore)
        return nullptr;
    try
    {
        return field.Value(*element);
    }
    catch (const DataError& error)
    {
        // Nested structs add their keys on the way out, so an error in b inside a reads "a": "b":
        // and then the reason.
        throw DataError(Format("\"{0}\": {1}", field.key, error.what()));
    }
}

}

Json Parse(const Schema& fields, const Value& record)
{
    if (record.IsNil())
        return nullptr;
    const std::span<const Value> elements = record.Items();
    if (elements.empty())
        return Json::Object();
    return Build(fields, [elements](const Field& field, size_t slot) {
        return Fixed(field, ReadElement(field, slot < elements.size() ? &elements[slot] : nullptr));
    });
}

Json ParseList(const Schema& fields, const Value& records)
{
    // The records commit their own transactions, but this outer one can still undo them: if the
    // third fails, the relations set by the first two are put back.
    RecordStores::Transaction transaction;
    const Json list = List(records, [&fields](const Value& record) { return Parse(fields, record); });
    transaction.Commit();
    return list;
}

Json List(const Value& array, const Decoder& decode)
{
    if (array.IsNil())
        return nullptr;
    Json list = Json::Array();
    for (const Value& item : array.Items())
        list.Append(OrNull(decode(item)));
    return list;
}

Json Map(const Value& map, const Decoder& decode)
{
    if (map.IsNil())
        return nullptr;
    Json object = Json::Object();
    for (const auto& [name, value] : map.Entries())
    {
        if (!name.IsText())
            name.Refuse("a text, as the keys of a map are");
        object.Set(name.TextView(), OrNull(decode(value)));
    }
    return object;
}

Json Map(const Value& rows, std::string_view key, const Decoder& decode)
{
    if (rows.IsNil())
        return nullptr;
    Json table = Json::Object();
    for (const Value& packed : rows.Items())
    {
        const Json row = decode(packed);
        table.Set(row[key].ToText(), row);
    }
    return table;
}

Json Map(const Value& rows, std::string_view key1, std::string_view key2, const Decoder& decode)
{
    if (rows.IsNil())
        return nullptr;
    Json table = Json::Object();
    for (const Value& packed : rows.Items())
    {
        const Json row = decode(packed);
        const std::string outer = row[key1].ToText();
        // Rows with the keys (1, a), (1, b) and (2, a) give 1 with a and b, and 2 with a. inner
        // refers to the object inside table, so setting a row in it is enough.
        const Json inner = table.Has(outer) ? table[outer] : table.Set(outer, Json::Object());
        inner.Set(row[key2].ToText(), row);
    }
    return table;
}

Json Refresh(const Schema& fields, const Json& record)
{
    // Old members are found by name, since fields left out make positions differ from slots.
    return Build(fields, [&record](const Field& field, size_t) { return Refresh(field, record[field.key]); });
}

static Json RefreshUnlessNull(const Schema& fields, const Json& record)
{
    // A null record must stay null; Build would make a full one of it.
    return record.IsObject() ? Refresh(fields, record) : record;
}

Json Refresh(const Field& field, const Json& value)
{
    if (!field.fields)
        return value;
    if (field.type == FieldType::Struct)
        return RefreshUnlessNull(field.fields(), value);
    if (field.type == FieldType::Map && value.IsObject())
        return RefreshAll(field.fields(), value);
    // The same list is changed and returned, so the old record sees the new items too. MapList and
    // ListList values are returned as they are.
    if (field.type == FieldType::List && value.IsArray())
        for (size_t i = 0; i < value.Count(); i++)
            value.SetAt(i, RefreshUnlessNull(field.fields(), value[i]));
    return value;
}

Json RefreshAll(const Schema& fields, const Json& records)
{
    Json refreshed = Json::Object();
    for (size_t i = 0; i < records.Count(); i++)
        refreshed.Set(records.NameAt(i), RefreshUnlessNull(fields, records.At(i)));
    return refreshed;
}

Json Mock(const Schema& fields)
{
    // Lookups, hooks and relations work as in Parse, so mocking a schema with SetRelation replaces
    // the stored relation.
    return Build(fields, [](const Field& field, size_t) { return Fixed(field, field.Mock()); });
}

}
