/*
 * Describes the props and equipment a player owns or has in use, and compares the effects of two
 * pieces of equipment. Each row finds its definition in the static tables through "propId" or
 * "equipId". A comparison turns both effect lists into attribute tables, subtracts them in both
 * directions and writes the results back into the effects.
 */
#include "game/records/players/OwnedItems.h"

#include "game/records/common/ShowTexts.h"
#include "game/records/definitions/ItemRows.h"
#include "game/records/definitions/StaticTables.h"
#include "game/records/schema/FieldKinds.h"
#include "game/records/schema/RecordStores.h"

namespace project::core::Corvane {

namespace {

// Feats arrive as bare ids. The id goes through an integer and back to text because the lookup
// takes a text key.
Json FeatRow(const Value& id)
{
    return RecordStores::GetRefererData(EquipFeatData.type, std::to_string(id.ToInt32()));
}

}

void UserEquipInfo::CompareEffect(const Json& pair)
{
    CompareEffect(pair["old"], pair["new"]);
}

// Each side gets its own difference, so the signs are opposite. With attack 30 in a and 20 in b,
// a's effect gets 10 and b's gets -10, both with a "compareAbs" of 10.
void UserEquipInfo::CompareEffect(const Json& a, const Json& b)
{
    const Json attributesA = GetAttr(a["effect"]);
    const Json attributesB = GetAttr(b["effect"]);
    SaveCompare(a["effect"], Compare(attributesA, attributesB));
    SaveCompare(b["effect"], Compare(attributesB, attributesA));
}

// The result is keyed by attribute, so effects are matched by "attr" and their order in the two
// lists doesn't matter.
Json UserEquipInfo::GetAttr(const Json& effects)
{
    const Json contents = Json::Object();
    for (size_t i = 0; i < effects.Count(); i++)
        contents.Set(effects[i]["attr"].ToText(), effects[i]["content"]);
    return contents;
}

// Walks the keys of a alone, so an attribute found just in b is left out here; CompareEffect
// covers it with the swapped call. The first operand is widened to 64 bits so that the subtraction
// can't overflow 32 bits.
Json UserEquipInfo::Compare(const Json& a, const Json& b)
{
    const Json differences = Json::Object();
    for (size_t i = 0; i < a.Count(); i++)
        differences.Set(a.NameAt(i), int64_t(a.At(i).ToInt()) - b[a.NameAt(i)].ToInt());
    return differences;
}

// Entries that aren't objects are skipped, as they have no attribute to look up or to write to.
void UserEquipInfo::SaveCompare(const Json& effects, const Json& differences)
{
    for (size_t i = 0; i < effects.Count(); i++)
        if (const Json effect = effects[i]; effect.IsObject())
        {
            const int64_t difference = differences[effect["attr"].ToText()].ToInt64();
            effect.Set("compare", difference);
            effect.Set("compareAbs", std::abs(difference));
        }
}

// clang-format off
const Schema& UserPropInfo::fields()
{
    static const Schema schema("UserPropInfo", "用户道具信息", {
        Int("id", "Id"),
        Int("propId", "道具id"),
        Int("number", "数量"),
        Struct("info", "信息", PropInfo::fields).Referer(PropData.type, "propId"),
    });
    return schema;
}

const Schema& PropInUserInfo::fields()
{
    static const Schema schema("PropInUserInfo", "使用中道具信息", {
        Int("propId", "道具id"),
        Int("number", "数量"),
        Struct("info", "信息", PropInfo::fields).Referer(PropData.type, "propId"),
    });
    return schema;
}

const Schema& UserEquipInfo::fields()
{
    static const Schema schema("UserEquipInfo", "用户装备信息", {
        Int("id", "Id"),
        Int("equipId", "装备id"),
        List("feats", "特技列表", FeatRow),
        List("effect", "效果", ShowAttrCompareTextInfo::fields),
        String("unitId", "部队"),
        Struct("info", "信息", EquipInfo::fields).Referer(EquipData.type, "equipId"),
    });
    return schema;
}

const Schema& EquipInUserInfo::fields()
{
    // Matches UserEquipInfo except for "unitId", which is not part of this row.
    static const Schema schema("EquipInUserInfo", "使用中装备信息", {
        Int("id", "Id"),
        Int("equipId", "装备id"),
        List("feats", "特技列表", FeatRow),
        List("effect", "效果", ShowAttrCompareTextInfo::fields),
        Struct("info", "信息", EquipInfo::fields).Referer(EquipData.type, "equipId"),
    });
    return schema;
}
// clang-format on

}
