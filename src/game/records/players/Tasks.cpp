/*
 * Describes sign-in days and tasks, with the users and legions that contribute to them. Functions
 * attached to the fields derive the display values from the raw ones: the state of a day, the
 * current day, progress pairs, whether a task is full, and its position. Sign-in rewards are
 * marked from the flag of their day. The detail records wrap one TaskInfo together with its
 * contributors.
 */
#include "game/records/players/Tasks.h"

#include "engine/base/text/Format.h"
#include "game/records/common/Hooks.h"
#include "game/records/common/ShowDataInfo.h"
#include "game/records/legions/Legions.h"
#include "game/records/maps/MapNodes.h"
#include "game/records/players/Users.h"
#include "game/records/schema/FieldKinds.h"

namespace project::core::Corvane {

namespace {

// The day is the owning record and supplies the flag, so "receive" must be filled before "reward".
void MarkDayReward(const Json& day, const Json& reward)
{
    ShowDataInfo::Handle(reward, day["receive"].ToBool());
}

// A day has three states. Until it is complete it shows its number, so day 3 gives "第3天"; then it
// can be claimed, and once received it shows as signed. "complete" is tested first, so "receive"
// has no effect on an incomplete day.
Json SignDayStatus(const Json& day)
{
    if (!day["complete"].ToBool())
        return Format("第{0}天", day["day"].ToInt());
    return day["receive"].ToBool() ? "已签到" : "可领取";
}

// The last day that is complete, or else the first.
Json CurrentSignDay(const Json& calendar)
{
    const Json days = calendar["list"];
    // Walks from the back, so the first hit is the latest complete day: with days 1 to 3 of 7
    // complete, day 3 is returned. The index is unsigned, and testing it before the decrement ends
    // the loop at 0 and also skips an empty list.
    for (size_t i = days.Count(); i-- > 0;)
        if (days[i]["complete"].ToBool())
            return days[i];
    return days[0];
}

// The kind of "target" depends on the task: type 0 has coordinates, and other types get no fixed
// kind.
FieldType TaskTargetType(const Json& task)
{
    return task["type"].ToInt() == 0 ? FieldType::Vector2 : FieldType::None;
}

// Compares the people who have joined with the number wanted, so 5 of 5 is full and 4 of 5 is not.
Json IsTaskFull(const Json& task)
{
    return task["current"].ToInt() == task["people"].ToInt();
}

// Pairs the work done with the work needed; TaskPeople does the same for the members.
Json TaskProgress(const Json& task)
{
    return NumberPair(task["num"], task["total"]);
}

Json TaskPeople(const Json& task)
{
    return NumberPair(task["current"], task["people"]);
}

// Repeats "target" under a field that is declared as a vector, whereas the kind of "target" itself
// varies with the task type.
Json TaskPosition(const Json& task)
{
    return task["target"];
}

}

// clang-format off
const Schema& SignTaskInfo::fields()
{
    static const Schema schema("SignTaskInfo", "签到任务信息", {
        String("id", "Id"),
        Int("day", "天"),
        Boolean("complete", "是否完成"),
        Boolean("receive", "是否领取"),
        List("reward", "奖励", ShowDataInfo::fields).After(MarkDayReward),
        String("status", "状态").Custom(SignDayStatus),
    });
    return schema;
}

const Schema& SignTaskWrap::fields()
{
    // "current" is picked from "list" and described by the same schema, so it has the same fields
    // as the list's entries.
    static const Schema schema("SignTaskWrap", "签到任务结构", {
        String("id", "签到id"),
        List("list", "列表", SignTaskInfo::fields),
        Int("day", "连续天数"),
        Struct("current", "当前日期", SignTaskInfo::fields).Custom(CurrentSignDay),
    });
    return schema;
}

const Schema& TaskInfo::fields()
{
    // Two pairs of counts must not be mixed up: "num" and "total" measure progress, while
    // "current" and "people" count members. "type" is listed before "target" because it decides
    // the target's kind.
    static const Schema schema("TaskInfo", "任务信息", {
        String("id", "Id"),
        String("key", "key"),
        String("title", "标题"),
        String("desc", "描述"),
        Int("type", "类型"),
        Int("num", "完成数"),
        Int("total", "任务总数"),
        Int("current", "当前人数"),
        Int("people", "任务总人数"),
        String("completeText", "完成文字"),
        String("uncompleteText", "未完成文字"),
        Boolean("complete", "是否完成"),
        List("reward", "奖励", ShowDataInfo::fields),
        Int("endTime", "结束时间"),
        None("target", "目标").TypeBy(TaskTargetType),
        Struct("assist", "辅助系统", UnitNode::fields).Ignore(),
        String("mapKey", "地图查询key"),
        Boolean("status", "显示"),
        Int("sort", "排序"),
        Boolean("full", "是否满员").Custom(IsTaskFull),
        String("value", "值").Custom(TaskProgress),
        String("peopleValue", "人员值").Custom(TaskPeople),
        Vector2("position", "坐标").Custom(TaskPosition),
        String("tag", "标签").Ignore(),
    });
    return schema;
}

const Schema& TaskUserInfo::fields()
{
    static const Schema schema("TaskUserInfo", "军团用户信息", {
        Struct("user", "用户信息", OtherUser::fields),
        Int("contribute", "贡献"),
    });
    return schema;
}

const Schema& TaskLegionInfo::fields()
{
    static const Schema schema("TaskLegionInfo", "军团信息", {
        Struct("legion", "军团信息", LegionInfo::fields),
        Int("contribute", "贡献"),
    });
    return schema;
}

const Schema& TaskLegionDetail::fields()
{
    static const Schema schema("TaskLegionDetail", "军团任务详情", {
        Struct("info", "任务信息", TaskInfo::fields),
        List("users", "用户", TaskUserInfo::fields),
    });
    return schema;
}

const Schema& TaskForceDetail::fields()
{
    // Contributors are whole legions here, while TaskLegionDetail lists single users.
    static const Schema schema("TaskForceDetail", "势力任务详情", {
        Struct("info", "任务信息", TaskInfo::fields),
        List("legions", "军团", TaskLegionInfo::fields),
    });
    return schema;
}

const Schema& TaskTemplateInfo::fields()
{
    static const Schema schema("TaskTemplateInfo", "任务信息", {
        String("id", "Id"),
        Int("type", "类型"),
        String("title", "标题"),
        String("desc", "描述"),
    });
    return schema;
}

const Schema& TaskProcessInfo::fields()
{
    // Identifies a task by type and id and carries just its progress, without the texts and
    // rewards of TaskInfo.
    static const Schema schema("TaskProcessInfo", "任务进度信息", {
        Int("type", "任务类型"),
        String("id", "id"),
        Int("process", "process"),
    });
    return schema;
}
// clang-format on

}
