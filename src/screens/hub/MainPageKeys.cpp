/*
 * Declares the names that the hub's page shares with its views and panels: state keys with their
 * start values, events, and the schemas of the records shown. One table, Keys, feeds both
 * InitState and RegisterRefData, so a key's start value and its listing cannot drift apart.
 * MainPage calls both and then lets each component register its own names.
 */
#include "screens/hub/MainPageKeys.h"

#include "framework/core/messages/RefData.h"
#include "framework/core/messages/UIKey.h"
#include "game/records/common/Conditions.h"
#include "game/records/common/PageRecords.h"
#include "game/records/common/ShowDataInfo.h"
#include "game/records/common/ShowTexts.h"
#include "game/records/definitions/AccountRows.h"
#include "game/records/definitions/BuildRows.h"
#include "game/records/definitions/CharacterRows.h"
#include "game/records/definitions/UnitRows.h"
#include "game/records/legions/Regions.h"
#include "game/records/maps/MapRows.h"
#include "game/records/players/Orders.h"
#include "game/records/players/Ranks.h"
#include "game/records/players/Rewards.h"
#include "game/records/players/Tasks.h"
#include "game/records/players/Users.h"
#include "game/records/schema/Define.h"
#include "screens/PageKeys.h"

namespace MainPageKeys {

// A row holds the key, its label and, where given, the start value: "mainPage" starts as true,
// "chooseIndex" as -1, "unitInfoList" as an empty array. The panels use the same strings, and
// MainPage::Close lowers eight of these flags by name, so a key that is renamed here must be
// renamed there too. Keys of a component are not listed here; ActivityComponent, for one, brings
// its own table under "activity".
static StateKeys Keys()
{
    return {
        {"start", "开始", true},
        {"mainPage", "首页面", true},
        {"storePage", "仓库页面"},
        {"taskPage", "任务页面"},
        {"sciencePage", "科技页面"},
        {"userPage", "用户页面"},
        {"messagePage", "消息页面"},
        {"emailPage", "邮件页面"},
        {"dealPage", "兑换页面"},
        {"rankPage", "排行页面"},
        {"unitPage", "部队页面"},
        {"unitListPage", "部队列表页面"},
        {"mapPage", "地图页面"},
        {"chatShow", "聊天显示"},
        {"taskShow", "任务显示", true},
        {"startGame", "开始游戏", true},
        {"propList", "道具列表"},
        {"unitList", "部队列表"},
        {"equipList", "装备列表"},
        {"mapList", "地图列表"},
        {"messageList", "消息列表"},
        {"emailList", "邮件列表"},
        {"rankSelf", "排行数据 自身"},
        {"rankPlayer", "排行数据 玩家"},
        {"rankLegion", "排行数据 军团"},
        {"allScienceInfo", "科技树"},
        {"chooseIndex", "选择索引", -1},
        {"chooseTab", "选择TAB"},
        {"chooseType", "选择TYPE"},
        {"taskList", "任务列表"},
        {"storeTab", "仓库TAB"},
        {"rankTab", "排行TAB"},
        {"CURRENT_CHALLENGE_INFO", "当前挑战"},
        {"unitInfo", "部队信息"},
        {"buildInfo", "建筑信息"},
        {"taskInfo", "任务信息"},
        {"scienceDetail", "科技详情"},
        {"gameUI", "", true},
        {"overlaySub", "", true},
        {"unitInfoList", "", Json::Array()},
        {"currentUnitInfo", ""},
        {"dealList", ""},
        {"dealLoading", ""},
        {"rivalSince", "等待对手", 0},
    };
}

// Both namespaces are opened for the list below. A record name that existed in both would be
// ambiguous and would not compile without its qualifier.
static void AddSchemas()
{
    using namespace project::core::Corvane;
    using namespace game::Corvane;
    // clang-format off
    for (const project::core::SchemaOf fields : {
        // The list holds the `fields` functions themselves, and the loop calls each one to get the
        // table it registers. The records behind the raffle, the check-in and the supply are
        // missing on purpose of the split: ActivityComponent::RegisterRefData adds those.
        UserCharacterInfo::fields, CharacterInfo::fields, TrickSetting::fields, TrickInfo::fields,
        UnitInfo::fields, UnitLevelInfo::fields, DirectInfo::fields, BuildInfo::fields,
        MapChallengeInfo::fields, ShowDataInfo::fields, ShowTextInfo::fields, ShowAttrTextInfo::fields,
        ShowAttrCompareTextInfo::fields, RelationTextInfo::fields, DataRelationReachInfo::fields,
        CompareDataRelationReachInfo::fields, CompareDataRelationTextInfo::fields, TaskInfo::fields,
        UserMessage::fields, StatItem::fields, RelationGroupInfo::fields, RankInfo::fields, RankSelf::fields,
        RankUser::fields})
        project::core::Define::AddRef(fields());
    // clang-format on
}

// Builds the table anew at each call, so one page's start values do not depend on what an earlier
// page did with its state.
Json InitState()
{
    return PageKeys::InitState(Keys());
}

// Event names must be spelled as in the panels' handlers. One name can serve several kinds of
// event: SciencePanel binds both the click and the Close of "showSciencePage", so it is listed
// once.
void RegisterRefData()
{
    Qel::RefData::AddRef(Qel::UIKey::REFRESH_KEY, "refreshUI", "刷新UI");
    Qel::RefData::AddRef(Qel::UIKey::REFRESH_KEY, "refreshSub", "刷新SUB");
    // clang-format off
    PageKeys::AddEvents("", {
        {"showUnitList", "显示部队列表"}, {"showStorePage", "显示仓库页面"},
        {"showTaskPage", "显示任务页面"}, {"showSciencePage", "显示科技页面"},
        {"showScienceDetail", "显示科技详情"}, {"showUserPage", "显示用户页面"},
        {"showMessagePage", "显示消息页面"}, {"showMailPage", "显示邮件页面"},
        {"showDealPage", "显示兑换页面"}, {"showRankPage", "显示排行页面"}, {"showUnitPage", "显示部队页面"},
        {"showUnitListPage", "显示部队列表页面"}, {"showFriendPage", "显示好友页面"},
        {"showMapPage", "显示地图页面"}, {"showMap", "显示地图"}, {"openMap", "打开地图"},
        {"promoteScience", "提升科技"}, {"filterUnitPage", "过滤部队页面"},
        {"filterPropPage", "过滤道具页面"}, {"filterEquipPage", "过滤装备页面"}, {"backPage", "返回页面"},
        {"showTaskInfo", "显示任务"}, {"switchStoreTab", "切换仓库TAB"}, {"switchTaskTab", "切换任务TAB"},
        {"switchRankTab", "切换排行TAB"}, {"joinTask", "参与任务"}, {"receiveTask", "领取任务"},
        {"goTask", "前往任务"}, {"toMessage", "私聊"}, {"joinPVE", "开始PVE"}, {"joinPVP", "开始PVP"},
        {"cancelRival", "停止等待"},
        {"startBattle", "开始战斗"}, {"showOther", "显示其他功能"}, {"taskHandle", "任务处理"}});
    // clang-format on
    PageKeys::AddPage("MainPage", "main页面", Keys());
    // Comes on top of the keys and events: those name the places in the state, the schemas
    // describe the records that are put there.
    AddSchemas();
}

}
