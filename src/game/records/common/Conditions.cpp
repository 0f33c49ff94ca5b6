/*
 * Works out, for conditions and costs that a record lists, how much the player has, whether that
 * suffices, and the format arguments for the entry's texts. A schema hook fills "value" from the
 * record stores, then the "ok" hook compares it with "number". List checks and error lookups
 * afterwards read only the stored "ok". The Availability hooks sit on top and combine the
 * "require" and "consume" lists of a whole record, so the entries must be decoded before those
 * hooks run.
 */
#include "game/records/common/Conditions.h"

#include "engine/base/text/Format.h"
#include "framework/core/settings/ReplaceTools.h"
#include "game/records/definitions/AccountRows.h"
#include "game/records/definitions/ItemRows.h"
#include "game/records/definitions/StaticTables.h"
#include "game/records/schema/FieldKinds.h"
#include "game/records/schema/RecordStores.h"

namespace project::core::Corvane {

namespace {

std::string EntrySprite(const Json& entry)
{
    return Qel::ReplaceTools::GetSprite(entry["type"].ToText(), entry["id"].ToText());
}

// Two arguments suffice here because RelationTextInfo has no "value" to show beside the number.
Json AmountArguments(const Json& entry)
{
    return Format("{0},{1}", EntrySprite(entry), entry["number"].ToInt());
}

Json EntryArguments(const Json& entry)
{
    // The needed number comes before the owned value: with number 5 and value 3 the text is the
    // sprite followed by ",5,3". Language formats rely on this order.
    return Format("{0},{1},{2}", EntrySprite(entry), entry["number"].ToInt(), entry["value"].ToInt());
}

bool IsItemCost(const Json& entry)
{
    return entry["type"].TextView() == "item";
}

bool IsAttributeCost(const Json& entry)
{
    // Defined as the negation so that an entry fits exactly one of the two predicates; a missing
    // type therefore counts as an attribute.
    return !IsItemCost(entry);
}

// The player's items are in the relation "prop".
Json OwnedAmount(const Json& entry)
{
    // A type other than "item" is itself the name of the relation, so only items need translating.
    return RecordStores::GetRelationData(IsItemCost(entry) ? "prop" : entry["type"].ToText(),
                                         entry["id"].ToText());
}

Json IsCostMet(const Json& entry)
{
    // The entry is an object here, so this takes the single-entry branch and ignores any "compare"
    // mode.
    return DataRelationInfo::CompareResult(entry);
}

Json IsConditionMet(const Json& entry)
{
    return CompareDataRelationInfo::CompareResult(entry);
}

// Missing when all are met.
Json FirstUnmet(const Json& list)
{
    // Trusts the stored "ok" and compares nothing again, so a changed "value" has no effect until
    // "ok" is refreshed too.
    for (size_t i = 0; i < list.Count(); i++)
        if (!list[i]["ok"].ToBool())
            return list[i];
    return {};
}

// clang-format off
std::vector<Field> ConditionHead()
{
    // Shared by both condition schemas, which append their own texts and computed fields to it.
    return {
        String("type", "类型,找寻map"),
        String("id", "id,map的id"),
        Int("number", "动态数字"),
        Byte("compare", "比较模式"),
        String("languageKey", "语言包key"),
    };
}
// clang-format on

}

bool DataRelationInfo::CompareResult(const Json& entryOrList)
{
    // A single entry is compared afresh: 5 of 5 is met, 4 of 5 is not. Anything that is not an
    // object is treated as a list.
    if (entryOrList.IsObject())
        return entryOrList["value"].ToInt() >= entryOrList["number"].ToInt();
    return FirstUnmet(entryOrList).IsMissing();
}

Json DataRelationInfo::GetError(const Json& list)
{
    // When nothing is unmet, the member of a missing value is missing as well, so no separate
    // check is needed.
    const Json text = FirstUnmet(list)["text"];
    // An unmet entry without a text also gives null, so null alone does not prove that everything
    // is met.
    return text.IsMissing() ? nullptr : text;
}

bool CompareDataRelationInfo::CompareResult(const Json& entryOrList)
{
    // The entries' "ok" already reflects their own modes, so a list needs no mode handling here.
    if (!entryOrList.IsObject())
        return DataRelationInfo::CompareResult(entryOrList);
    const int32_t value = entryOrList["value"].ToInt();
    const int32_t number = entryOrList["number"].ToInt();
    // The position in this array is the mode number, so the order must not change.
    const bool byMode[] = {value == number, value > number, value < number, value >= number, value <= number};
    // A negative mode turns into a huge index and so falls under the out-of-range case below.
    const auto mode = static_cast<size_t>(entryOrList["compare"].ToInt());
    // The range test comes first and keeps the index within the array. With value 3 and number 5,
    // mode 2 is met, mode 3 is not, and mode 7 is met whatever the numbers are.
    return mode >= std::size(byMode) || byMode[mode];
}

Json Availability::Conforms(const Json& record)
{
    return CompareDataRelationInfo::CompareResult(record["require"]);
}

Json Availability::CanPay(const Json& record)
{
    return DataRelationInfo::CompareResult(record["consume"]);
}

Json Availability::Satisfies(const Json& record)
{
    return Conforms(record).ToBool() && CanPay(record).ToBool();
}

Json Availability::FirstError(const Json& record)
{
    const Json condition = DataRelationInfo::GetError(record["require"]);
    // Costs are looked at only if the conditions gave no message.
    return condition.IsNone() ? DataRelationInfo::GetError(record["consume"]) : condition;
}

// clang-format off
const Schema& RelationTextInfo::fields()
{
    static const Schema schema("DataRelationTextInfo", "描述格式信息", {
        String("type", "类型,找寻map"),
        String("id", "id,map的id"),
        Int("number", "动态数字"),
        String("languageKey", "语言包key"),
        String("text", "格式"),
        String("content", "集合").Custom(AmountArguments),
    });
    return schema;
}

const Schema& DataRelationBaseInfo::fields()
{
    static const Schema schema("DataRelationBaseInfo", "", {
        String("type", "类型,找寻map"),
        String("key", "key"),
        Int("value", "动态数字"),
    });
    return schema;
}

const Schema& DataRelationReachInfo::fields()
{
    // The two Only predicates exclude each other, so an entry is linked either to an item row or
    // to an attribute row, not both.
    static const Schema schema("DataRelationReachInfo", "关系达到信息", {
        String("type", "类型,找寻map"),
        String("id", "id,map的id"),
        Int("number", "动态数字"),
        String("languageKey", "语言包key"),
        String("reach", "达成格式"),
        String("un_reach", "未达成格式"),
        String("text", "错误消息"),
        Struct("prop", "道具信息", PropInfo::fields).Only(IsItemCost).Referer(PropData.type, "id"),
        Struct("data", "数据信息", RelationGroupInfo::fields)
            .Only(IsAttributeCost)
            .Referer(RelationGroupData.type, "id"),
        Int("value", "当前数字").Custom(OwnedAmount),
        Boolean("ok", "符合").Custom(IsCostMet),
        String("content", "集合").Custom(EntryArguments),
    });
    return schema;
}

const Schema& CompareDataRelationReachInfo::fields()
{
    // The value does not go through OwnedAmount, so the change from "item" to "prop" made for
    // costs does not apply to conditions.
    static const Schema schema("CompareDataRelationReachInfo", "比较关系达成信息", ConditionHead(), {
        String("reach", "达成格式"),
        String("un_reach", "未达成格式"),
        String("text", "错误消息"),
        Int("value", "当前数字").RelationNamedBy("type", "id"),
        Boolean("ok", "符合").Custom(IsConditionMet),
        String("content", "集合").Custom(EntryArguments),
    });
    return schema;
}

const Schema& CompareDataRelationTextInfo::fields()
{
    static const Schema schema("CompareDataRelationTextInfo", "比较关系错误信息", ConditionHead(), {
        String("text", "错误消息"),
        Int("value", "当前数字").RelationNamedBy("type", "id"),
        Boolean("ok", "符合").Custom(IsConditionMet),
        String("content", "集合").Custom(EntryArguments),
    });
    return schema;
}
// clang-format on

}
