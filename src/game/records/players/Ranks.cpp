/*
 * Describes rankings as a score and place, alone or joined with the user or legion they belong to.
 * RankInfo is the shared part, holding the current and the previous period. The player's own
 * places get a dash where there is no rank, while the other rows keep the number.
 */
#include "game/records/players/Ranks.h"

#include "game/records/legions/Legions.h"
#include "game/records/players/Users.h"
#include "game/records/schema/FieldKinds.h"

namespace project::core::Corvane {

namespace {

// A rank below 1 means no place, so 0 becomes "-" while 1 stays. The record itself is changed, and
// a value that isn't an object passes through untouched.
Json DashWhenUnranked(const Json& place)
{
    if (place.IsObject() && place["rank"].ToInt() < 1)
        place.Set("rank", "-");
    return place;
}

}

// clang-format off
const Schema& LeaderboardInfo::fields()
{
    static const Schema schema("LeaderboardInfo", "面板数据结构", {
        Int("rank", "排行"),
        Struct("user", "用户", OtherUser::fields),
        Int("score", "积分"),
    });
    return schema;
}

const Schema& RankInfo::fields()
{
    static const Schema schema("RankInfo", "排行数据结构", {
        Int("rank", "排行"),
        Int("score", "积分"),
        Int("prevRank", "上期排行"),
        Int("prevScore", "上期积分"),
    });
    return schema;
}

const Schema& RankSelf::fields()
{
    // "rank" can be a number or the text "-" in both places, so a reader must accept either.
    // "prevRank" isn't replaced and stays a number.
    static const Schema schema("RankSelf", "自身排行数据结构", {
        Struct("user", "用户排行信息", RankInfo::fields).Fix(DashWhenUnranked),
        Struct("legion", "军团排行信息", RankInfo::fields).Fix(DashWhenUnranked),
    });
    return schema;
}

const Schema& RankUser::fields()
{
    static const Schema schema("RankUser", "用户排行数据结构", {
        Struct("user", "用户数据信息", OtherUser::fields),
        Struct("rank", "排行信息", RankInfo::fields),
    });
    return schema;
}

const Schema& RankLegion::fields()
{
    static const Schema schema("RankLegion", "军团排行数据结构", {
        Struct("legion", "军团数据信息", LegionInfo::fields),
        Struct("rank", "军团排行信息", RankInfo::fields),
    });
    return schema;
}
// clang-format on

}
