/*
 * Builds the schemas for legion records and works out the fields that are derived from others: who
 * commands, who may expel, leave or resign, and why a post is out of reach. Each schema is a
 * function-local static, made on the first call and shared afterwards. The derived fields start
 * from the record at hand, but those about the player also read OwnUser() and, for member rows,
 * the LEGION_INFO relation. Their answers are therefore only as current as that shared data.
 */
#include "game/records/legions/Legions.h"

#include "game/records/common/Conditions.h"
#include "game/records/common/Hooks.h"
#include "game/records/definitions/ConfigInfo.h"
#include "game/records/players/Users.h"
#include "game/records/schema/FieldKinds.h"
#include "game/records/schema/RecordStores.h"

namespace project::core::Corvane {

namespace {

Json IsOpenToApply(const Json& legion)
{
    // "allowApply" is the reverse of the record's "isApply": once "isApply" is true, the legion is
    // no longer open to the player.
    return !legion["isApply"].ToBool();
}

Json IsCommandedByPlayer(const Json& legion)
{
    return IsSameId(OwnUser()["userId"], legion["master"]["userId"]);
}

Json IsPlayerCommander(const Json& /*member*/)
{
    // The row is ignored, so the members of one list all get the same answer. It is taken from the
    // legion held as LEGION_INFO, because a member row has no "master" of its own.
    return IsCommandedByPlayer(RecordStores::GetRelationData(RelationData::LEGION_INFO));
}

Json IsOwnMemberRow(const Json& member)
{
    return IsSameId(OwnUser()["userId"], member["user"]["userId"]);
}

Json HoldsPost(const Json& member)
{
    // Any title that is not empty makes the member a manager; which title it is does not matter.
    return !member["title"].ToText().empty();
}

Json MayExpel(const Json& member)
{
    // Both flags are derived fields of LegionUserInfo and stand ahead of this one in the list;
    // keep them there. If the player commands, "isMaster" is true on every row: another member's
    // row gives true, the player's own row gives false.
    return member["isMaster"].ToBool() && !member["isSelf"].ToBool();
}

Json MayLeave(const Json& member)
{
    return member["isSelf"].ToBool() && !member["isMaster"].ToBool();
}

Json MayResign(const Json& member)
{
    // Together with MayLeave this splits the player's own row by "isMaster": a commander may
    // resign but not leave, anyone else may leave but not resign. Both are false on the rows of
    // others.
    return member["isSelf"].ToBool() && member["isMaster"].ToBool();
}

Json MaySelect(const Json& member)
{
    return !member["isMaster"].ToBool();
}

Json PostError(const Json& post)
{
    // Reads the derived "satisfy", so that field has to stay ahead of "error" in
    // LegionManagerInfo. A post whose conditions are met gets an empty text; otherwise the text is
    // made from its "require" list.
    return post["satisfy"].ToBool() ? Json("") : DataRelationInfo::GetError(post["require"]);
}

std::vector<Field> WithoutRelations(std::vector<Field> fields)
{
    // The vector came in by value, so clearing the flag here leaves the caller's fields as they
    // were.
    for (Field& field : fields)
        field.setRelation = false;
    return fields;
}

// clang-format off
std::vector<Field> LegionHead()
{
    // A new vector is made on each call. That lets LegionInfo switch off the relations in its copy
    // while ownFields() and LegionDetailInfo keep theirs.
    return {
        String("id", "Id"),
        String("title", "title"),
        String("notice", "notice"),
        Int("identity", "identity").Fix(SideNumber),
        String("icon", "icon"),
        Struct("master", "司令信息", SimpleUser::fields),
        Map("sciences", "科技", Field::Int).SetRelation("legion_science"),
        Map("data", "数据", Field::Int).SetRelation("legion"),
        Map("total", "统计", Field::Int).SetRelation("legion_total"),
        Vector2("position", "驻地"),
        Map("resourceRatio", "资源兑换率", ResourceRatioInfo::fields),
        Boolean("autoJoin", "自动加入"),
        Boolean("isApply", "申请状态"),
        Boolean("isOffice", "官方"),
    };
}
// clang-format on

}

const Schema& LegionInfo::ownFields()
{
    // Takes key and label from fields(), but a fresh LegionHead() with its relations still on.
    // back() picks "allowApply" because it is the last field there; a field added after it would
    // be carried over in its place.
    static const Schema schema(fields().UI_KEY, fields().UI_LABEL, LegionHead(), {fields().Fields().back()});
    return schema;
}

// clang-format off
const Schema& ResourceRatioInfo::fields()
{
    static const Schema schema("ResourceRatioInfo", "资源兑换", {
        String("resource", "资源"),
        Int("ratio", "比率"),
        String("target", "兑换目标"),
    });
    return schema;
}

const Schema& LegionInfo::fields()
{
    static const Schema schema("LegionInfo", "军团信息", WithoutRelations(LegionHead()), {
        Boolean("allowApply", "允许申请").Custom(IsOpenToApply),
    });
    return schema;
}

const Schema& LegionDetailInfo::fields()
{
    // "isMaster" is judged here by the "master" of the record being decoded, whereas
    // LegionUserInfo judges it by the stored LEGION_INFO.
    static const Schema schema("LegionDetailInfo", "军团详细信息", LegionHead(), {
        Struct("xpInfo", "xp信息", ConfigData::XPFields).RefererRow(ConfigData::type, ConfigData::legionXPKey),
        Boolean("isMaster", "司令").Custom(IsCommandedByPlayer),
    });
    return schema;
}

const Schema& LegionUserInfo::fields()
{
    static const Schema schema("LegionUserInfo", "军团用户信息", {
        Struct("user", "用户信息", OtherUser::fields),
        String("title", "管理称谓"),
        Map("data", "数据", Field::Int),
        Boolean("isSelf", "自己").Custom(IsOwnMemberRow),
        Boolean("isMaster", "司令").Custom(IsPlayerCommander),
        Boolean("isManager", "管理").Custom(HoldsPost),
        Boolean("allowOut", "允许踢出").Custom(MayExpel),
        Boolean("allowLeave", "允许退出").Custom(MayLeave),
        Boolean("allowRelieve", "允许卸任").Custom(MayResign),
        Boolean("allowSelect", "允许选择").Custom(MaySelect),
    });
    return schema;
}

const Schema& LegionApplyUserInfo::fields()
{
    static const Schema schema("LegionApplyUserInfo", "军团用户申请信息", {
        Struct("user", "用户信息", OtherUser::fields),
        Map("data", "数据", Field::Int),
    });
    return schema;
}

const Schema& LegionManagerUser::fields()
{
    static const Schema schema("LegionManagerUser", "军团管理用户信息", {
        String("key", "Key").Sample("1"),
        Struct("user", "用户信息", OtherUser::fields),
    });
    return schema;
}

const Schema& LegionManagerInfo::fields()
{
    static const Schema schema("LegionManagerInfo", "军团管理信息", {
        String("key", "Key").Sample("1"),
        String("title", "管理称谓").Sample("司令"),
        List("require", "条件", CompareDataRelationReachInfo::fields),
        String("allowPeople", "人员管理").Sample(true),
        String("allowBuild", "建筑管理").Sample(true),
        String("allowOrder", "订单管理").Sample(true),
        String("allowTask", "任务管理").Sample(true),
        String("allowCommand", "命令管理").Sample(true),
        String("allowBattle", "战役管理").Sample(true),
        Struct("user", "用户信息", OtherUser::fields).Ignore(),
        Boolean("satisfy", "满足条件").Custom(Availability::Conforms),
        String("error", "错误").Custom(PostError),
    });
    return schema;
}
// clang-format on

}
