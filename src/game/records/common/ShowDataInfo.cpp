/*
 * Decodes lines that show an amount of an item, a piece of equipment or an attribute, and gives
 * them a uniform title, content and quality. The line's type decides which table row is attached
 * and under which member. The three display hooks then read from that member, so the row must be
 * attached before they run.
 */
#include "game/records/common/ShowDataInfo.h"

#include "game/records/definitions/AccountRows.h"
#include "game/records/definitions/ItemRows.h"
#include "game/records/definitions/StaticTables.h"
#include "game/records/schema/FieldKinds.h"

namespace project::core::Corvane {

namespace {

bool ShowsProp(const Json& line)
{
    return line["type"].TextView() == "prop";
}

bool ShowsEquip(const Json& line)
{
    return line["type"].TextView() == "equip";
}

bool IsAttributeType(const Json& type)
{
    // Both types take their texts from the same attribute table and share the member "data".
    return type.TextView() == "user" || type.TextView() == "legion";
}

bool ShowsAttribute(const Json& line)
{
    return IsAttributeType(line["type"]);
}

Json ShownMember(const Json& line, std::string_view name)
{
    const Json type = line["type"];
    if (IsAttributeType(type))
        return line["data"][name];
    // For these two types the member has the same name as the type, so the type serves as the key.
    if (type.TextView() == "prop" || type.TextView() == "equip")
        return line[type.TextView()][name];
    // An unknown type gives empty text instead of failing.
    return "";
}

Json ShownTitle(const Json& line)
{
    return ShownMember(line, "name");
}

Json ShownContent(const Json& line)
{
    return ShownMember(line, "desc");
}

Json ShownQuality(const Json& line)
{
    // Attribute rows have no quality field, so 0 stands in for it. A line of an unknown type still
    // gets the empty text.
    return ShowsAttribute(line) ? Json(0) : ShownMember(line, "quality");
}

}

Json ShowDataInfo::Handle(const Json& list, bool received)
{
    // Entries that are not objects are skipped, as they cannot hold the flag.
    for (size_t i = 0; i < list.Count(); i++)
        if (list[i].IsObject())
            list[i].Set("receive", received);
    return list;
}

// clang-format off
const Schema& ShowDataInfo::fields()
{
    static const Schema schema("DataShowInfo", "数据信息", {
        String("type", "类型,找寻map"),
        String("id", "id,map的id"),
        Int("number", "动态数字"),
        Struct("prop", "道具信息", PropInfo::fields).Only(ShowsProp).Referer(PropData.type, "id"),
        Struct("equip", "装备信息", EquipInfo::fields).Only(ShowsEquip).Referer(EquipData.type, "id"),
        Struct("data", "数据信息", RelationGroupInfo::fields)
            .Only(ShowsAttribute)
            .Referer(RelationGroupData.type, "id"),
        String("receive", "是否领取").Default(false),
        String("title", "标题").Custom(ShownTitle),
        String("content", "内容").Custom(ShownContent),
        String("quality", "质量").Custom(ShownQuality),
    });
    return schema;
}
// clang-format on

}
