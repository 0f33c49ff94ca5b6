/*
 * Describes what gives the player something: achievements, messages, activities, supply and
 * advertisements. Messages of players and legions share MessageHead and pass their received flag
 * on to the rewards they carry. Activities join nested prize lists into one, and supply adds up
 * its amounts, so the page gets values ready to show.
 */
#include "game/records/players/Rewards.h"

#include "game/records/common/Conditions.h"
#include "game/records/common/ShowDataInfo.h"
#include "game/records/schema/FieldKinds.h"

namespace project::core::Corvane {

namespace {

// Runs on the received flag but works on the message's "receive" list, passing the flag to the
// reward helper. The list must therefore be in the message by then.
void MarkMessageReward(const Json& message, const Json& received)
{
    ShowDataInfo::Handle(message["receive"], received.ToBool());
}

// Removes one level of nesting and keeps the order: [[a, b], [c]] becomes [a, b, c]. An empty
// inner list adds nothing, and no lists at all give an empty array.
Json Flattened(const Json& lists)
{
    const Json all = Json::Array();
    for (size_t i = 0; i < lists.Count(); i++)
        for (size_t j = 0; j < lists[i].Count(); j++)
            all.Append(lists[i][j]);
    return all;
}

// Adds the "number" of all entries, whatever they are: 100 of one good and 50 of another give 150.
// The sum is kept in 64 bits because several 32-bit amounts can exceed that range. An empty list
// gives 0.
Json SupplyTotal(const Json& supply)
{
    const Json amounts = supply["receive"];
    int64_t total = 0;
    for (size_t i = 0; i < amounts.Count(); i++)
        total += amounts[i]["number"].ToInt();
    return total;
}

// clang-format off
std::vector<Field> MessageHead()
{
    return {
        String("id", "id"),
        String("title", "标题"),
        String("content", "内容"),
        List("receive", "奖励", ShowDataInfo::fields),
    };
}
// clang-format on

}

// clang-format off
const Schema& Reward::fields()
{
    static const Schema schema("Reward", "奖励结构", {
        Int("gold", "金币"),
    });
    return schema;
}

const Schema& UserAchievementInfo::fields()
{
    static const Schema schema("UserAchievementInfo", "用户成就数据", {
        Int("id", "id"),
        String("date", "日期"),
        Int("goal", "当前"),
        Int("receive", "领取奖励"),
    });
    return schema;
}

const Schema& AchievementInfo::fields()
{
    // The last three fields concern the player's own progress and default to null, which keeps
    // "not known" apart from false or 0.
    static const Schema schema("AchievementInfo", "成就数据结构", {
        Int("id", "id"),
        String("key", "key"),
        Int("type", "类型"),
        String("name", "名称"),
        String("desc", "描述"),
        String("icon", "图标"),
        Int("goal", "目标"),
        Int("score", "积分"),
        Int("sort", "排序"),
        Struct("reward", "奖励", Reward::fields),
        Boolean("over", "完成").Default(nullptr),
        Struct("info", "信息", UserAchievementInfo::fields).Default(nullptr),
        Int("userGoal", "用户完成").Default(nullptr),
    });
    return schema;
}

const Schema& UserMessage::fields()
{
    // "receive" comes with the head and so precedes "receive_status", whose hook needs it.
    static const Schema schema("UserMessage", "用户消息", MessageHead(), {
        Boolean("status", "状态"),
        Boolean("receive_status", "奖励状态").After(MarkMessageReward),
        Times("createTime", "创建时间"),
    });
    return schema;
}

const Schema& LegionMessage::fields()
{
    // Differs from UserMessage in "status", which is text here and a boolean there, so code that
    // handles both can't treat it alike.
    static const Schema schema("LegionMessage", "军团消息", MessageHead(), {
        String("status", "状态"),
        Boolean("receive_status", "奖励状态").After(MarkMessageReward),
        Times("createTime", "创建时间"),
    });
    return schema;
}

const Schema& ActivityInfo::fields()
{
    // "receive" is declared as a list of lists, but after Flattened a reader sees a single list of
    // prizes and can't tell the groups apart.
    static const Schema schema("ActivityInfo", "活动信息", {
        Int("id", "id"),
        String("key", "标题"),
        Int("max", "保底次数"),
        List("consume", "消耗", DataRelationReachInfo::fields),
        ListList("receive", "奖励", ShowDataInfo::fields).Fix(Flattened),
        Boolean("satisfy", "满足条件").Custom(Availability::CanPay),
    });
    return schema;
}

const Schema& UserActivityInfo::fields()
{
    static const Schema schema("UserActivityInfo", "用户活动记录", {
        Struct("activity", "activity", ActivityInfo::fields),
        Int("current", "当前次数"),
        Boolean("isFree", "免费"),
    });
    return schema;
}

const Schema& UserSupplyInfo::fields()
{
    // "receiveValue" sums the "receive" list, not the hourly or daily gains beside it.
    static const Schema schema("UserSupplyInfo", "用户军备信息", {
        List("hourlyReceive", "每小时收益", RelationTextInfo::fields),
        List("dailyReceive", "每日收益", RelationTextInfo::fields),
        List("receive", "当前累计收益", RelationTextInfo::fields),
        Int("receiveValue", "当前累计收益值").Custom(SupplyTotal),
    });
    return schema;
}

const Schema& AdInfo::fields()
{
    static const Schema schema("AdInfo", "广告信息", {
        Int("plane", "平台"),
        String("brand", "品牌"),
    });
    return schema;
}
// clang-format on

}
