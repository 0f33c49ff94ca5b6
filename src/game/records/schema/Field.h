#pragma once

#include "engine/base/json/Json.h"
#include "engine/base/values/Value.h"

namespace project::core {

class Schema;
// A nested schema is named by its function, so the order of first use does not matter.
using SchemaOf = const Schema& (*)();

enum class FieldType : int32_t
{
    String,
    Int,
    BigInt,
    Byte,
    Float,
    Boolean,
    Struct,
    List,
    Map,
    MapList,
    ListList,
    Vector2,   // two packed integers, decoded as "x,y"
    Times,     // server seconds, decoded as local seconds; 0 is no time
    Timestamp, // the same from server milliseconds
    None,
    Duration // milliseconds, decoded as seconds
};

// One slot of a record. A slot whose value is computed or looked up keeps its position, but its element is
// not read. FieldKinds.h has the functions that schemas are written with.
struct Field
{
    using Converter = Json (*)(const ::Value& element);
    // Hooks get the record so far: the members of the fields before theirs.
    using Handler = Json (*)(const Json& record);
    using Check = bool (*)(const Json& record);
    using Action = void (*)(const Json& record, const Json& value);

    enum class Source : uint8_t
    {
        Element,
        Ignore,      // null, for a page to fill in
        Referer,     // a row of the static table dataType
        RefererList, // a row for each item of the member dataKey
        Relation,    // an entry of the relation dataType, or 0
        Custom,      // what handle returns
        Default
    };

    // Not inline: a thousand fields are made and copied.
    Field(std::string_view key, std::string_view label, FieldType type);
    Field(const Field& other);
    ~Field();

    Field& Ignore();
    Field& Default(Json value);
    Field& Custom(Handler compute);
    // The row whose key is the text of an earlier member; a fixed row; a row for each item of a member.
    Field& Referer(std::string_view table, std::string_view keyMember);
    Field& RefererRow(std::string_view table, std::string_view rowKey);
    Field& RefererList(std::string_view table, std::string_view keysMember);
    Field& Relation(std::string_view relation, std::string_view keyMember);
    // The relation's name is in a member too.
    Field& RelationNamedBy(std::string_view nameMember, std::string_view keyMember);
    // The decoded map replaces the relation.
    Field& SetRelation(std::string_view relation);
    // Without it, the record has no such member.
    Field& Only(Check condition);
    Field& Fix(Json (*change)(const Json& value));
    Field& After(Action action);
    // A row that was looked up is evaluated again.
    Field& Refreshed();
    Field& TypeBy(FieldType (*choose)(const Json& record));
    Field& FieldsBy(SchemaOf (*choose)(const Json& record));
    Field& Sample(Json value);
    // Logs the element before it is decoded.
    Field& Debug();

    // These throw DataError for an element that does not fit.
    Json Value(const ::Value& element) const;
    // One item of a list or map.
    Json Parse(const ::Value& element) const;
    Json Mock() const;

    static Json String(const ::Value& element);
    static Json Int(const ::Value& element);
    static Json BigInt(const ::Value& element);
    static Json Byte(const ::Value& element);
    static Json Float(const ::Value& element);
    static Json Boolean(const ::Value& element);
    static Json Vector2(const ::Value& element);
    static Json Times(const ::Value& element);
    static Json Timestamp(const ::Value& element);
    static Json Duration(const ::Value& element);
    // An empty object, whatever the element is.
    static Json Object(const ::Value& element);
    // The element as it came, without a schema. Bytes become a list of numbers.
    static Json Plain(const ::Value& element);
    // A list of bytes as UTF-8.
    static std::string ObjectToString(const ::Value& array);

    std::string_view key;
    std::string_view label;
    FieldType type;
    Source source = Source::Element;
    bool debug = false;
    bool needRefresh = false;
    bool setRelation = false;
    bool sourceType = false; // dataType is the member that holds the name
    bool sourceKey = false;  // dataKey is the member that holds the key
    std::string_view dataType;
    std::string_view dataKey;
    Json defaultValue;
    Json mock;
    SchemaOf fields = nullptr;
    Converter parse = nullptr;
    Json (*fix)(const Json& value) = nullptr;
    Check check = nullptr;
    Handler handle = nullptr;
    Action after = nullptr;
    FieldType (*custormType)(const Json& record) = nullptr;
    SchemaOf (*custormFields)(const Json& record) = nullptr;
};

}
