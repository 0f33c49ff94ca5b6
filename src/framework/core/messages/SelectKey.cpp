/*
 * Parses the key into steps at the first Get or IsEmpty and keeps them for later calls. The codec
 * at the end reads and writes the setting as JSON, either a text or an object.
 */
#include "framework/core/messages/SelectKey.h"

#include "engine/base/text/Format.h"

namespace Qel {

void SelectKey::Init() const
{
    if (init)
        return;
    init = true;
    isEmpty = key.empty() || key == "-1" || type == "-1";
    if (!isEmpty)
        steps = NodePath(key);
}

Json SelectKey::Get(const Json& object) const
{
    Init();
    // An empty setting has no steps, so the object comes back whole; a caller that wants to tell
    // this apart must ask IsEmpty.
    return FollowPath(object, steps);
}

bool SelectKey::IsEmpty() const
{
    Init();
    return isEmpty;
}

std::string SelectKey::ToString() const
{
    return Format("{0}->{1}", type, key);
}

}

template <>
std::string PlainFieldCodec<Qel::SelectKey>::Kind()
{
    return "path";
}

template <>
void PlainFieldCodec<Qel::SelectKey>::Read(Qel::SelectKey& member, const Json& value, FieldContext& context)
{
    if (!value.IsText() && !value.IsObject())
        return context.Report("expects a path such as \"user.name\"");
    // Assigning a new SelectKey also drops the steps parsed from the earlier key.
    member = Qel::SelectKey(value.IsText() ? value.ToText() : value["key"].ToText());
    member.type = value["type"].ToText();
}

template <>
Json PlainFieldCodec<Qel::SelectKey>::Write(const Qel::SelectKey& member, FieldContext&)
{
    // Without a type the short form is enough, and it reads back as the same key.
    if (member.type.empty())
        return Json(member.key);
    return Json::Object({{"type", member.type}, {"key", member.key}});
}
