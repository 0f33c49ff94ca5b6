/*
 * Declares the table rows for account levels, attributes and guides, and looks up attributes by
 * key. Such a lookup takes two steps: the table turns the key into an id, and the id selects the
 * value in a player's or legion's data. Account levels also get their supply effects copied out of
 * the effect list into named members.
 */
#include "game/records/definitions/AccountRows.h"

#include "engine/base/text/Format.h"
#include "framework/core/settings/ReplaceTools.h"
#include "game/records/common/ShowTexts.h"
#include "game/records/schema/FieldKinds.h"

namespace project::core::Corvane {

namespace {

// The effects that are supplies get the mark of their currency and a member of their own.
void AddSupplies(const Json& level, const Json& effects)
{
    // Pairs the supply's key with its currency; two supplies share crystal. A supply's key is also
    // the name of its member in AccountLevel, so both must stay the same.
    static constexpr std::pair<std::string_view, std::string_view> currencies[] = {
        {"goldSupplyHourly", "gold"}, {"crystalSupplyHourly", "crystal"}, {"crystalSupplyDaily", "crystal"}};
    for (size_t i = 0; i < effects.Count(); i++)
        for (const auto& [supply, currency] : currencies)
            if (const Json effect = effects[i]; effect["attr"] == Format("language:{0}", supply))
            {
                // Puts the currency mark in front as the first argument, so "50" becomes the mark
                // followed by ",50". This changes the entry in the list as well, and a second run
                // over the same list would add the mark twice.
                effect.Set("content",
                           Format("{0},{1}", Qel::ReplaceTools::Get(currency), effect["content"].ToText()));
                // If two effects name the same supply, the later one stays.
                level.Set(supply, effect);
            }
}

}

std::optional<std::string> RelationGroupInfo::GetId(const Json& group, std::string_view key)
{
    for (size_t i = 0; i < group.Count(); i++)
        if (const Json row = group.At(i); row["key"] == key)
            return row["id"].ToText();
    // No value tells an unknown key apart from a row whose id is empty.
    return std::nullopt;
}

int32_t RelationGroupInfo::GetValue(const Json& group, const Json& data, std::string_view key,
                                    int32_t defaultValue)
{
    const auto id = GetId(group, key);
    // The id is tested before it is used. If the key belongs to id 12, the value is data["12"]; a
    // stored 0 is returned as 0, and the default applies only when the key is unknown or the data
    // holds nothing for it.
    return id && !data[*id].IsNone() ? data[*id].ToInt() : defaultValue;
}

// clang-format off
const Schema& AccountLevel::fields()
{
    // The supply members are filled by AddSupplies once the effects are decoded, not from the
    // row's own data.
    static const Schema schema("AccountLevel", "账号等级信息", {
        Int("id", "id"),
        Int("level", "当前等级"),
        List("effect", "升级效果", ShowAttrTextInfo::fields).After(AddSupplies),
        Struct("goldSupplyHourly", "每小时金币收益", ShowAttrTextInfo::fields).Ignore(),
        Struct("crystalSupplyHourly", "每小时钻石收益", ShowAttrTextInfo::fields).Ignore(),
        Struct("crystalSupplyDaily", "每天钻石收益", ShowAttrTextInfo::fields).Ignore(),
    });
    return schema;
}

const Schema& RelationGroupInfo::fields()
{
    static const Schema schema("RelationGroupInfo", "属性结构", {
        Int("id", "id"),
        String("key", "key"),
        String("name", "名称"),
        String("desc", "描述 "),
    });
    return schema;
}

const Schema& GuideInfo::fields()
{
    static const Schema schema("GuideInfo", "引导信息", {
        String("id", "ID"),
        String("key", "key"),
        String("type", "类型"),
        List("list", "列表", GuideItem::fields),
    });
    return schema;
}

const Schema& GuideItem::fields()
{
    static const Schema schema("GuideItem", "引导项", {
        String("key", "key"),
        String("name", "名称"),
        String("desc", "描述"),
    });
    return schema;
}
// clang-format on

}
