#pragma once

#include "engine/base/Ref.h"
#include "engine/base/json/Json.h"
#include "engine/base/maths/Vectors.h"
#include "engine/base/text/EnumNames.h"

#include <concepts>
#include <string>
#include <typeinfo>
#include <vector>

struct Color;

// What a reference may point to.
struct ReferenceKind
{
    const std::type_info& type;
    bool (*includes)(const Referable& target);
};

// What reading, writing and copying fields needs from the place they stand in.
class FieldContext
{
public:
    virtual ~FieldContext() = default;

    // Gets each mistake in the content, told with its class and field, and its line if that is known. The
    // default logs it.
    virtual void Report(const std::string& text);
    // The line of a member or item in the file that is read; 0 for unknown. The content check asks
    // JsonPlaces.
    virtual int LineOf(const Json& holder, size_t index);

    // For field types: reports what is wrong with the value that is being read, as in "must be int".
    void ReportHere(const std::string& text);

    // What a reference in the file stands for: an object or component of the same file by its local id, an
    // asset by its name. Absent references are legal and give none.
    virtual Referable* Resolve(const Json& reference, const ReferenceKind& wanted);
    virtual Json Refer(Referable* target);
    // The counterpart of a target while an object tree is copied; the target itself when it is outside.
    virtual Referable* Counterpart(Referable* target);

private:
    friend class FieldPlace;

    // What is being read: a member or item of the holder.
    struct Place
    {
        std::string_view className;
        std::string_view field;
        const Json* holder = nullptr;
        size_t index = 0;
    };
    Place place;
};

// While it lives, mistakes are told with this place.
class FieldPlace
{
public:
    FieldPlace(FieldContext& context, std::string_view className, std::string_view field, const Json& holder,
               size_t index);
    // An item of the field that is being read.
    FieldPlace(FieldContext& context, const Json& list, size_t index);
    ~FieldPlace();
    FieldPlace(const FieldPlace&) = delete;
    FieldPlace& operator=(const FieldPlace&) = delete;

private:
    FieldContext& context;
    const FieldContext::Place outer;
};

// How one kind of member is read from content, written and copied. A new kind is one more specialisation.
template <class T>
struct FieldCodec;

// The plain kinds: what a field of them reports when the value is of another kind is in FieldCodec.cpp.
template <class T>
struct PlainFieldCodec
{
    static std::string Kind();
    static void Read(T& member, const Json& value, FieldContext& context);
    static Json Write(const T& member, FieldContext&);
    static void Copy(T& to, const T& from, FieldContext&) { to = from; }
};

template <>
struct FieldCodec<bool> : PlainFieldCodec<bool>
{
};
template <>
struct FieldCodec<uint8_t> : PlainFieldCodec<uint8_t>
{
};
template <>
struct FieldCodec<int32_t> : PlainFieldCodec<int32_t>
{
};
template <>
struct FieldCodec<int64_t> : PlainFieldCodec<int64_t>
{
};
template <>
struct FieldCodec<float> : PlainFieldCodec<float>
{
};
template <>
struct FieldCodec<double> : PlainFieldCodec<double>
{
};
template <>
struct FieldCodec<std::string> : PlainFieldCodec<std::string>
{
};
template <>
struct FieldCodec<Vec2i> : PlainFieldCodec<Vec2i>
{
};
template <>
struct FieldCodec<Vec2f> : PlainFieldCodec<Vec2f>
{
};
template <>
struct FieldCodec<Vec3f> : PlainFieldCodec<Vec3f>
{
};
template <>
struct FieldCodec<Vec4f> : PlainFieldCodec<Vec4f>
{
};
// "#RRGGBB", "#RRGGBBAA" or four numbers.
template <>
struct FieldCodec<Color> : PlainFieldCodec<Color>
{
};
// Free JSON, as it stands.
template <>
struct FieldCodec<Json> : PlainFieldCodec<Json>
{
};

// The value of a name, or none with a report of the nearest valid name.
bool ReadEnumName(const Json& value, std::span<const EnumName> names, int& out, FieldContext& context);

template <NamedEnum E>
struct FieldCodec<E>
{
    static std::string Kind() { return "name"; }
    static void Read(E& member, const Json& value, FieldContext& context)
    {
        if (int found = 0; ReadEnumName(value, NamesOf(member), found, context))
            member = static_cast<E>(found);
    }
    static Json Write(const E& member, FieldContext&) { return Json(NameOf(member)); }
    static void Copy(E& to, const E& from, FieldContext&) { to = from; }
};

template <class T>
struct FieldCodec<std::vector<T>>
{
    static std::string Kind() { return "list of " + FieldCodec<T>::Kind(); }
    static void Read(std::vector<T>& member, const Json& value, FieldContext& context)
    {
        if (!value.IsArray())
            return context.ReportHere("must be a " + Kind());
        member.clear();
        for (size_t i = 0; i < value.Count(); i++)
        {
            T item{};
            const FieldPlace place(context, value, i);
            FieldCodec<T>::Read(item, value.At(i), context);
            member.push_back(std::move(item));
        }
    }
    static Json Write(const std::vector<T>& member, FieldContext& context)
    {
        Json list = Json::Array();
        for (const T& item : member)
            list.Append(FieldCodec<T>::Write(item, context));
        return list;
    }
    static void Copy(std::vector<T>& to, const std::vector<T>& from, FieldContext& context)
    {
        to.assign(from.size(), T{});
        for (size_t i = 0; i < from.size(); i++)
            FieldCodec<T>::Copy(to[i], from[i], context);
    }
};

template <class T>
struct FieldCodec<Ref<T>>
{
    static std::string Kind() { return "reference"; }
    static void Read(Ref<T>& member, const Json& value, FieldContext& context)
    {
        constexpr auto includes = [](const Referable& target) {
            return dynamic_cast<const T*>(&target) != nullptr;
        };
        Referable* target = value.IsNone() ? nullptr : context.Resolve(value, {typeid(T), includes});
        member = Ref<T>(dynamic_cast<T*>(target));
        if (target && !member)
            context.ReportHere("refers to something of another kind: " + value.Write());
    }
    static Json Write(const Ref<T>& member, FieldContext& context)
    {
        return context.Refer(dynamic_cast<Referable*>(member.Get()));
    }
    static void Copy(Ref<T>& to, const Ref<T>& from, FieldContext& context)
    {
        to = Ref<T>(dynamic_cast<T*>(context.Counterpart(dynamic_cast<Referable*>(from.Get()))));
    }
};

// A nested record that describes itself.
template <class T>
    requires requires { T::Fields(); }
struct FieldCodec<T>
{
    static std::string Kind() { return std::string(T::Fields().ClassName()); }
    static void Read(T& member, const Json& value, FieldContext& context)
    {
        T::Fields().Read(&member, value, context);
    }
    static Json Write(const T& member, FieldContext& context) { return T::Fields().Write(&member, context); }
    static void Copy(T& to, const T& from, FieldContext& context) { T::Fields().Copy(&to, &from, context); }
};
