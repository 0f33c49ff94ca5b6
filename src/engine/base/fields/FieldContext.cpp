/*
 * Holds the default behaviour of a FieldContext and the bookkeeping of where a mistake is.
 * FieldPlace objects nest like a stack: each saves the current place, sets its own and restores
 * the old one when it dies, while ReportHere puts the innermost one before the text.
 */
#include "engine/base/Log.h"
#include "engine/base/fields/FieldCodec.h"

void FieldContext::Report(const std::string& text)
{
    Log::Warning(text);
}

int FieldContext::LineOf(const Json&, size_t)
{
    return 0;
}

void FieldContext::ReportHere(const std::string& text)
{
    std::string where;
    if (const int line = place.holder ? LineOf(*place.holder, place.index) : 0)
        where = "line " + std::to_string(line) + ": ";
    if (!place.field.empty())
        where.append(place.className).append(".").append(place.field).append(" ");
    // What stands in the place of a secret is not shown, whatever its kind.
    const bool isSecret = place.field == "token" || place.field == "Token";
    // When ", not " is absent, find gives npos and substr keeps the whole text.
    Report(where + (isSecret ? text.substr(0, text.find(", not ")) : text));
}

Referable* FieldContext::Resolve(const Json&, const ReferenceKind&)
{
    return nullptr;
}

Json FieldContext::Refer(Referable*)
{
    return nullptr;
}

Referable* FieldContext::Counterpart(Referable* target)
{
    return target;
}

// Stores views and a pointer, not copies: the names and the holder must outlive this object.
FieldPlace::FieldPlace(FieldContext& context, std::string_view className, std::string_view field,
                       const Json& holder, size_t index)
    : context(context), outer(context.place)
{
    context.place = {className, field, &holder, index};
}

// Keeps class and field of the enclosing place, so a bad item is told under its list's field, with
// the line looked up by list and index.
FieldPlace::FieldPlace(FieldContext& context, const Json& list, size_t index)
    : FieldPlace(context, context.place.className, context.place.field, list, index)
{
}

FieldPlace::~FieldPlace()
{
    context.place = outer;
}
