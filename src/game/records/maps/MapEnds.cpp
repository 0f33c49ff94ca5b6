/*
 * Builds the schemas for what is reported when a map ends. The single and PvP forms carry only a
 * group and an id, while the PvE, challenge and endless forms hold totals for the whole map and a
 * "result" list with one row per person. Each of these three has its own row type, because the
 * rows differ in what they record. Every schema is a local static, made on first use.
 */
#include "game/records/maps/MapEnds.h"

#include "game/records/common/Hooks.h"
#include "game/records/common/ShowDataInfo.h"
#include "game/records/schema/FieldKinds.h"

namespace project::core::Corvane {

// clang-format off
const Schema& MapSingleEndInfo::fields()
{
    static const Schema schema("MapSingleEndInfo", "地图结束信息", {
        Int("group", "分组"),
        Int("id", "关系组id"),
    });
    return schema;
}

const Schema& MapPvpEndInfo::fields()
{
    // Same fields as MapSingleEndInfo, but a schema with its own key, so a field added to one does
    // not reach the other.
    static const Schema schema("MapPvpEndInfo", "地图结束信息", {
        Int("group", "分组"),
        Int("id", "关系组id"),
    });
    return schema;
}

const Schema& MapPvePeopleInfo::fields()
{
    // The only row form with "star". "identity" is passed through SideNumber, as in the other two
    // row forms, so all three give sides in the same way.
    static const Schema schema("MapPvePeopleInfo", "地图个人数据", {
        String("nickname", "昵称"),
        String("avatar", "头像"),
        Int("identity", "identity").Fix(SideNumber),
        Int("star", "星级"),
        List("reward", "奖励", ShowDataInfo::fields),
    });
    return schema;
}

const Schema& MapPveEndInfo::fields()
{
    static const Schema schema("MapPveEndInfo", "地图结束信息", {
        Boolean("success", "成功"),
        Int("people", "人数"),
        Int("time", "时长"),
        List("result", "个人", MapPvePeopleInfo::fields),
    });
    return schema;
}

const Schema& MapChallengePeopleInfo::fields()
{
    // The PvE row without "star"; code that shows both kinds must not count on finding it.
    static const Schema schema("MapChallengePeopleInfo", "地图个人数据", {
        String("nickname", "昵称"),
        String("avatar", "头像"),
        Int("identity", "identity").Fix(SideNumber),
        List("reward", "奖励", ShowDataInfo::fields),
    });
    return schema;
}

const Schema& MapChallengeEndInfo::fields()
{
    static const Schema schema("MapChallengeEndInfo", "地图结束信息", {
        Boolean("success", "成功"),
        Int("people", "人数"),
        Int("time", "时长"),
        List("result", "个人", MapChallengePeopleInfo::fields),
    });
    return schema;
}

const Schema& MapEndlessPeopleInfo::fields()
{
    // "time" and "times" stand both here for the person and in MapEndlessEndInfo for the whole
    // map.
    static const Schema schema("MapEndlessPeopleInfo", "地图个人数据", {
        String("userid", "用户id"),
        String("nickname", "昵称"),
        String("avatar", "头像"),
        Int("identity", "identity").Fix(SideNumber),
        Int("time", "时长"),
        Int("times", "波"),
        List("reward", "奖励", ShowDataInfo::fields),
    });
    return schema;
}

const Schema& MapEndlessEndInfo::fields()
{
    // There is no "success" here, unlike in the PvE and challenge results.
    static const Schema schema("MapEndlessEndInfo", "地图结束信息", {
        Int("people", "人数"),
        Int("time", "时长"),
        Int("times", "波"),
        List("result", "个人", MapEndlessPeopleInfo::fields),
    });
    return schema;
}
// clang-format on

}
