#pragma once

#include "engine/base/Ref.h"
#include "engine/base/fields/FieldCodec.h"
#include "engine/base/json/Json.h"

#include <functional>
#include <memory>
#include <string>
#include <string_view>
#include <vector>

class FieldTable;

// One thing that content may set on a record: a line in its class's table, with a sentence for authors.
struct TableField
{
    std::string_view name;
    std::string_view help;
    // "int", "text", "list of text" ...: for dumps and error texts.
    std::string kind;
    std::function<void(void* record, const Json& value, FieldContext& context)> read;
    std::function<Json(const void* record, FieldContext& context)> write;
    std::function<void(void* to, const void* from, FieldContext& context)> copy;
    // Of a nested record, also one in a list.
    const FieldTable* record = nullptr;
};

// The fields of one class. The same table serves settings assets, stored records, templates, scenes, the
// content check and dumps:
//
//     const FieldTable& SoundSettings::Fields()
//     {
//         static const FieldTable table = FieldTable::Of<SoundSettings>("SoundSettings")
//             .Add("music", &SoundSettings::music, "Volume of the music at the first start, 0 to 100")
//             .Add("effects", &SoundSettings::effects, "Volume of the effects at the first start, 0 to 100");
//         return table;
//     }
class FieldTable
{
public:
    template <class T>
    class Builder;

    template <class T>
    static Builder<T> Of(std::string_view className);

    std::string_view ClassName() const { return className; }
    // Own fields after those of the bases.
    const std::vector<TableField>& Fields() const { return fields; }
    const TableField* Find(std::string_view name) const;

    // Sets the members that the object names and leaves the others at their value. What is unknown or of a
    // wrong kind is reported to the context, with the nearest valid name, and skipped.
    void Read(void* record, const Json& object, FieldContext& context) const;
    // Writes every field, also those that have their default value.
    Json Write(const void* record, FieldContext& context) const;
    void Copy(void* to, const void* from, FieldContext& context) const;
    // The record within a component. The table may be that of any of its bases, so the address can differ.
    void* RecordIn(const Referable& object) const { return recordIn(const_cast<Referable&>(object)); }

private:
    void ReportUnknown(std::string_view name, FieldContext& context) const;

    std::string_view className;
    std::vector<TableField> fields;
    void* (*recordIn)(Referable& object) = nullptr;
};

template <class T>
class FieldTable::Builder
{
public:
    explicit Builder(std::string_view className)
    {
        table.className = className;
        if constexpr (std::is_polymorphic_v<T>)
            table.recordIn = [](Referable& object) -> void* { return dynamic_cast<T*>(&object); };
    }

    template <class Member, class Owner>
    Builder& Add(std::string_view name, Member Owner::* member, std::string_view help)
    {
        const auto at = [member](auto* record) -> auto& { return static_cast<T*>(record)->*member; };
        const auto in = [member](const void* record) -> const Member& {
            return static_cast<const T*>(record)->*member;
        };
        table.fields.push_back({name, help, FieldCodec<Member>::Kind(),
                                [at](void* record, const Json& value, FieldContext& context) {
                                    FieldCodec<Member>::Read(at(record), value, context);
                                },
                                [in](const void* record, FieldContext& context) {
                                    return FieldCodec<Member>::Write(in(record), context);
                                },
                                [at, in](void* to, const void* from, FieldContext& context) {
                                    FieldCodec<Member>::Copy(at(to), in(from), context);
                                },
                                RecordOf<Member>()});
        return *this;
    }

    // Includes the fields of a base class that has a table.
    template <class B>
    Builder& Base()
    {
        for (const TableField& field : B::Fields().Fields())
            table.fields.push_back(
                {field.name, field.help, field.kind,
                 [read = field.read](void* record, const Json& value, FieldContext& context) {
                     read(static_cast<B*>(static_cast<T*>(record)), value, context);
                 },
                 [write = field.write](const void* record, FieldContext& context) {
                     return write(static_cast<const B*>(static_cast<const T*>(record)), context);
                 },
                 [copy = field.copy](void* to, const void* from, FieldContext& context) {
                     copy(static_cast<B*>(static_cast<T*>(to)),
                          static_cast<const B*>(static_cast<const T*>(from)), context);
                 },
                 field.record});
        return *this;
    }

    operator FieldTable() const { return table; }

private:
    template <class Member>
    static const FieldTable* RecordOf()
    {
        if constexpr (requires { Member::Fields(); })
            return &Member::Fields();
        else if constexpr (requires { typename Member::value_type; })
            return RecordOf<typename Member::value_type>();
        else
            return nullptr;
    }

    FieldTable table;
};

template <class T>
FieldTable::Builder<T> FieldTable::Of(std::string_view className)
{
    return Builder<T>(className);
}
