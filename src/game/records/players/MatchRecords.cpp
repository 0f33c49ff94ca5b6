/*
 * Describes what a match reports: the standing of the player and of others, changes shown on the
 * map, and the result. The player's row and the ranking rows share StandingHead, so both carry the
 * same basic fields. The result also works out whether its time is a new record.
 */
#include "game/records/players/MatchRecords.h"

#include "game/records/common/ShowDataInfo.h"
#include "game/records/schema/FieldKinds.h"

namespace game::Corvane {

using namespace project::core;
using namespace project::core::Corvane;

namespace {

// A "recordTime" of 0 stands for no earlier record, so the result counts as new. Otherwise the
// time must be strictly shorter: against a record of 90, 80 is new and 90 is not.
Json IsNewRecord(const Json& end)
{
    return end["recordTime"].ToInt() == 0 || end["time"].ToInt() < end["recordTime"].ToInt();
}

// clang-format off
std::vector<Field> StandingHead()
{
    return {
        String("id", "ID"),
        String("name", "名称"),
        Int("sort", "排行"),
        Int("build", "建筑数"),
        Int("score", "分数"),
    };
}
// clang-format on

}

// clang-format off
const Schema& SelfInfo::fields()
{
    static const Schema schema("SelfInfo", "自身信息", StandingHead(), {
        Int("level", "等级"),
        Int("exp", "经验"),
        Float("expRatio", "经验比例"),
        Vector2("position", "坐标"),
    });
    return schema;
}

const Schema& SortInfo::fields()
{
    // The empty list is deliberate in form: a ranking row is the standing head with nothing added.
    static const Schema schema("SortInfo", "排行信息", StandingHead(), {});
    return schema;
}

const Schema& ChangeMessageInfo::fields()
{
    static const Schema schema("ChangeMessageInfo", "变更消息", {
        String("type", "类型"),
        Int("value", "值"),
        Vector2("position", "坐标"),
    });
    return schema;
}

const Schema& MapEndInfo::fields()
{
    static const Schema schema("MapEndInfo", "地图结果信息", {
        Boolean("win", "胜利"),
        List("results", "奖励", ShowDataInfo::fields),
        Int("recordTime", "记录"),
        Int("time", "时间"),
        Boolean("new", "新纪录").Custom(IsNewRecord),
    });
    return schema;
}

const Schema& ChallengeMapInfo::fields()
{
    static const Schema schema("ChallengeMapInfo", "挑战地图信息", {
        Int("id", "ID"),
        Int("time", "时间"),
    });
    return schema;
}
// clang-format on

}
