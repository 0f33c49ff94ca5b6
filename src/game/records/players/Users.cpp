#include "game/records/players/Users.h"

#include "engine/tree/ProcessWide.h"
#include "framework/startup/Project.h"
#include "framework/ui/BasePage.h"
#include "game/records/common/Hooks.h"
#include "game/records/definitions/ConfigInfo.h"
#include "game/records/definitions/StaticTables.h"
#include "game/records/legions/Legions.h"
#include "game/records/schema/FieldKinds.h"

#include <map>

namespace project::core::Corvane {

namespace {

using KnownUsers = std::map<std::string, Json, std::less<>>;

void RenewKnown(const Json& user, const Json& /*handle*/)
{
    const KnownUsers& users = ProcessWide<KnownUsers>::Get();
    const auto known = users.find(user["userId"].TextView());
    if (known == users.end())
        return;
    for (size_t i = 0; i < user.Count(); i++)
        known->second.Set(user.NameAt(i), user.At(i));
    if (Qel::BasePage* page = Qel::Project::CurrentPage())
        page->RefreshUI();
}

Json PresenceType(const Json& status)
{
    if (!status["online"].ToBool())
        return 0;
    if (status["team"].ToBool())
        return 2;
    return status["room"].ToBool() ? 3 : 1;
}

Json PresenceText(const Json& status)
{
    static constexpr const char* texts[] = {"离线", "在线", "组队中", "游戏中"};
    return texts[status["statusType"].ToInt()];
}

Json AllowedActions(const Json& other)
{
    const Json self = OwnUser();
    const bool isFriend = other["status"]["isFriend"].ToBool();
    const bool isWithoutLegion = other["extend"].IsObject() && other["extend"]["legion"].IsNone();
    return Json::Object({{"friend", !isFriend && !IsSameId(self["userId"], other["userId"])},
                         {"message", isFriend},
                         {"legion", isWithoutLegion && self["isMaster"].ToBool()}});
}

Json CommandsLegion(const Json& user)
{
    return IsSameId(user["extend"]["legion"]["master"]["userId"], user["userId"]);
}

Json IsPastNewcomer(const Json& user)
{
    return user["extend"]["singleNo"].ToInt() > 3;
}

// clang-format off
std::vector<Field> UserHead()
{
    return {
        String("userId", "用户Id"),
        String("showId", "展示Id"),
        String("nickName", "昵称").Sample("用户名"),
        String("avatar", "头像").Sample("b_06"),
        String("lastTime", "最后登录时间"),
    };
}
// clang-format on

}

// clang-format off
const Schema& SimpleUser::fields()
{
    static const Schema schema("其他用户数据", "用户简易结构", UserHead(), {});
    return schema;
}

const Schema& OtherStatus::fields()
{
    static const Schema schema("其他用户状态数据", "用户状态结构", {
        Boolean("online", "在线"),
        Boolean("room", "房间"),
        Boolean("team", "组队"),
        Boolean("isFriend", "是否是好友"),
        String("statusType", "状态类型").Custom(PresenceType),
        String("statusText", "状态文本").Custom(PresenceText),
    });
    return schema;
}

const Schema& OtherUserExtend::fields()
{
    static const Schema schema("OtherUserExtend", "其他用户扩展", {
        String("title", "称号"),
        String("notice", "描述"),
        Int("identity", "identity").Fix(SideNumber),
        Map("data", "数据", Field::Int),
        Map("total", "统计", Field::Int),
        Boolean("isSystem", "AI"),
        Struct("legion", "军团", LegionInfo::fields),
    });
    return schema;
}

const Schema& OtherHandle::fields()
{
    static const Schema schema("OtherHandle", "用户操作", {
        Boolean("friend", "添加好友"),
        Boolean("message", "发送私信"),
        Boolean("legion", "军团邀请"),
    });
    return schema;
}

const Schema& OtherUser::fields()
{
    static const Schema schema("其他用户数据", "用户简易结构", UserHead(), {
        Struct("status", "状态扩展", OtherStatus::fields),
        Struct("extend", "扩展数据", OtherUserExtend::fields),
        String("connectId", "链接id"),
        Struct("handle", "操作", OtherHandle::fields).Custom(AllowedActions).After(RenewKnown),
    });
    return schema;
}

Json OtherUser::Known(const std::string& userId)
{
    const auto [known, isNew] = ProcessWide<KnownUsers>::Get().try_emplace(userId);
    if (isNew)
        known->second = Json::Object({{"userId", userId}});
    return known->second;
}

const Schema& UserExtend::fields()
{
    static const Schema schema("UserExtend", "用户扩展", {
        String("title", "称号"),
        String("notice", "描述"),
        Int("identity", "identity"),
        Map("sciences", "科技", Field::Int).SetRelation("science"),
        Map("data", "数据", Field::Int).SetRelation("user"),
        Map("total", "统计", Field::Int).SetRelation("total"),
        Map("props", "道具", Field::Int).SetRelation("prop"),
        Struct("legion", "军团", LegionInfo::ownFields),
        String("manager", "管理key"),
        Int("singleNo", "SingleNo"),
        Int("challengeNo", "ChallengeNo"),
        String("position", "Position"),
        Struct("managerInfo", "管理员信息", LegionManagerInfo::fields).Referer(LegionManagerData.type, "manager"),
    });
    return schema;
}

const Schema& UserInfo::fields()
{
    static const Schema schema("UserInfo", "用户结构", UserHead(), {
        Struct("extend", "扩展", UserExtend::fields),
        Struct("xpInfo", "xp信息", ConfigData::XPFields).RefererRow(ConfigData::type, ConfigData::accountXPKey),
        Boolean("isMaster", "司令").Custom(CommandsLegion),
        Boolean("finishNew", "完成新手").Custom(IsPastNewcomer),
    });
    return schema;
}
// clang-format on

}
