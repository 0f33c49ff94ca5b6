/*
 * Binds clicks and messages to the pop-ups of a page and keeps what they show in the page state;
 * closing one writes an empty object, null or false there. Cards of users and legions are filled
 * by requests, and awaitedCards holds the id each one waits for, so that a late answer cannot fill
 * a card that was closed or has turned to another id. OnInit binds these together with the
 * handlers for items, units and builds.
 */
#include "screens/dialogs/ModalComponent.h"

#include "framework/client/logic/channels/AuthConnect.h"
#include "framework/shell/Game.h"
#include "framework/startup/Project.h"
#include "game/records/common/ShowDataInfo.h"
#include "game/records/definitions/AccountRows.h"
#include "game/records/definitions/StaticTables.h"
#include "game/records/legions/Legions.h"
#include "game/records/players/OwnedItems.h"
#include "game/records/players/Users.h"
#include "game/records/requests/InfoConnect.h"
#include "game/records/schema/Define.h"
#include "screens/PanelMessages.h"
#include "screens/dialogs/CommonComponent.h"
#include "screens/social/TeamComponent.h"

namespace game::Component {

using project::core::Component::CommonComponent;
using Qel::UIEvent;
namespace InfoConnect = Corvane::InfoConnect;
namespace Records = project::core::Corvane;

namespace {

// The constructor and RegisterRefData both take their keys from here, so the page and the
// registered panel agree.
StateKeys ModalKeys()
{
    return {
        {"debug", "DEBUG"},
        {"equipDetail", "装备详情", {}, Records::UserEquipInfo::fields},
        {"propDetail", "道具详情", {}, Records::UserPropInfo::fields},
        {"userInfo", "玩家信息", {}, Records::OtherUser::fields},
        {"legionInfo", "军团信息", {}, Records::LegionInfo::fields},
        {"dataInfo", "数据信息", {}, Records::ShowDataInfo::fields},
        {"receiveModal", "奖励弹框"},
        {"receiveList", "奖励列表"},
        {"createBuildModal", "创建建筑弹框"},
        {"createBuildList", "创建建筑列表"},
        {"selectUnitModal", "选择部队弹框"},
        {"selectUnitList", "选择部队列表"},
        {"chooseIndex", "选择索引"},
        {"chooseTab", "选择TAB"},
        {"chooseType", "选择TYPE"},
        {"chooseNumber", "选择NUMBER"},
        {"createUI", "CREATE层"},
        {"wallMenu", "Wall菜单"},
        {"wallMode", "城墙"},
        {"friendShow", "好友显示"},
        {"inviteShow", "邀请显示"},
        {"chatShow", "聊天显示"},
        {"levelUpInfo", "升级信息", {}, Records::AccountLevel::fields},
        {"buildOk", "可以建造"},
        {"buildInfo", "基地信息"},
    };
}

}

const ModalComponent::Message& ModalComponent::Message::Ids()
{
    static const Message ids;
    return ids;
}

ModalComponent::ModalComponent(Qel::BasePage& page, CommonComponent& common)
    : PagePanel(page, "modal", ModalKeys()), common(common)
{
    // Gives the placing keys the same values at the start that they get back whenever placing
    // ends.
    ResetPlacing();
}

void ModalComponent::RegisterRefData()
{
    PageKeys::AddEvents("弹框", {{"showLegionInfo", "显示军团"},
                                 {"showUserInfo", "显示玩家"},
                                 {"showEquipDetail", "显示装备详情"},
                                 {"showPropDetail", "显示道具详情"}});
    PageKeys::AddEvents("", {{"showLevelUp", "显示升级"}});
    // clang-format off
    PageKeys::AddEvents("弹框", {
        {"userProp", "使用道具"}, {"sellProp", "出售道具"}, {"sellEquip", "出售装备"},
        {"strengthenEquip", "强化装备"}, {"decomposeEquip", "拆分装备"}, {"showReceive", "显示奖励"},
        {"showDataInfo", "显示数据信息"}, {"createBuild", "创建一个建筑"}, {"selectUnit", "选择一个部队"},
        {"switchWall", "切换Wall"}, {"changeDirection", "改变方向"}, {"showWallMenu", "显示Wall菜单"},
        {"showFriend", "显示好友"}, {"showInvite", "显示邀请"}, {"showChat", "显示聊天"},
        {"showBase", "显示基地"}});
    // clang-format on
    PageKeys::AddPanel("modal", "Modal组件", ModalKeys());
}

void ModalComponent::OnInit()
{
    BindItems();
    BindCards();
    FollowFriends();
    BindUnits();
    BindRewards();
    BindPanels();
    BindBuilds();
}

void ModalComponent::BindCards()
{
    const auto showUser = [this](const std::string& id) { ShowUser(id); };
    const auto showLegion = [this](const std::string& id) { ShowLegion(id); };
    page.OnClick("showUserInfo", showUser);
    page.Receive(Message::Ids().ShowUser, showUser);
    page.OnEvent("showUserInfo", UIEvent::Close, [this] { CloseCard("userInfo"); });
    page.OnClick("showLegionInfo", showLegion);
    page.Receive(Message::Ids().ShowLegion, showLegion);
    page.OnEvent("showLegionInfo", UIEvent::Close, [this] { CloseCard("legionInfo"); });

    page.OnClick("showDataInfo",
                 [this](const std::string& type, const std::string& id) { ShowDataInfo(type, id); });
    page.OnClick("showDataInfo", [this](const Json& info) { Set("dataInfo", info); });
    page.OnEvent("showDataInfo", UIEvent::Close, [this] { Set("dataInfo", nullptr); });

    page.Receive(Message::Ids().ShowBase, [this](const Json& base) { Set("buildInfo", base); });
    OnEvents("showBase", {UIEvent::Confirm, UIEvent::Cancel}, [this] { Set("buildInfo", Json::Object()); });
}

void ModalComponent::FollowFriends()
{
    newFriends = Qel::Corvane::Logic::AuthConnect::Listener().OnConfirmedFriend.Add(
        [this](const std::string& userId, bool isAccepted) {
            // Asked twice, since the card may be closed or turned to someone else between the
            // event and the answer. The request does not go through AwaitCard, because that would
            // empty the open card first.
            const auto isOpen = [this, userId] { return state["userInfo"]["userId"].ToText() == userId; };
            if (isAccepted && isOpen())
                InfoConnect::Other(userId, life.Guard([this, isOpen](const Json& user) {
                    if (isOpen())
                        Set("userInfo", user);
                }));
        });
}

void ModalComponent::CloseCard(const std::string& card)
{
    // With the id gone, the comparison in AwaitCard fails for an answer still on its way, which
    // would otherwise fill the card again.
    awaitedCards.erase(card);
    Set(card, Json::Object());
}

std::optional<project::core::Reply<Json>> ModalComponent::AwaitCard(const std::string& card,
                                                                    const std::string& id)
{
    CloseCard(card);
    // Stored before the check below: when the same card is still being fetched and nothing is
    // returned, the earlier answer must find the id that CloseCard has just erased.
    awaitedCards[card] = id;
    const auto isWanted = requests.UntilNextClick(card + id);
    if (!isWanted)
        return std::nullopt;
    // If user "7" is asked for and then user "9", awaitedCards["userInfo"] is "9", so the answer
    // for "7" is dropped in whichever order the two arrive.
    return requests.Read<Json>([this, card, id, isWanted](const Json& record) {
        if (isWanted() && awaitedCards[card] == id)
            Set(card, record);
    });
}

void ModalComponent::ShowUser(const std::string& userId)
{
    if (const auto reply = AwaitCard("userInfo", userId))
        InfoConnect::Other(userId, *reply);
}

void ModalComponent::ShowLegion(const std::string& legionId)
{
    if (const auto reply = AwaitCard("legionInfo", legionId))
        InfoConnect::GetLegionInfo(legionId, *reply);
}

// Works from data that common already has, without a request. For "user" the number comes from the
// user's extended data, for "legion" from the legion's data; a line of another type goes to
// Refresh without a number.
void ModalComponent::ShowDataInfo(const std::string& type, const std::string& id)
{
    const Json line = Json::Object({{"type", type}, {"id", id}});
    if (type == "user")
        line.Set("number", common.GetUser()["extend"]["data"][id]);
    else if (type == "legion")
        line.Set("number", common.GetLegion()["data"][id]);
    Set("dataInfo", project::core::Define::Refresh(Records::ShowDataInfo::fields(), line));
}

void ModalComponent::BindPanels()
{
    // The flag is set before the message goes out, so a receiver finds the panel marked as open.
    // Friends and invitations send the same FriendList message and differ in their flag.
    const auto open = [this](const char* eventKey, const char* flag, Qel::SystemValue opened) {
        page.OnClick(eventKey, [this, flag, opened] {
            Set(flag, true);
            page.Send(opened);
        });
    };
    open("showFriend", "friendShow", FriendComponentMessage::Ids().FriendList);
    open("showInvite", "inviteShow", FriendComponentMessage::Ids().FriendList);
    open("showChat", "chatShow", ChatComponentMessage::Ids().OpenModal);
    page.OnEvent("showFriend", UIEvent::Close, [this] { Set("friendShow", false); });
    page.OnEvent("showInvite", UIEvent::Close, [this] { Set("inviteShow", false); });
    page.OnEvent("showChat", UIEvent::Close, [this] { CloseChat(); });
    page.On(project::core::Component::TeamComponent::Event::Ids().LeaveTeam, [this] { CloseChat(); });
}

void ModalComponent::CloseChat()
{
    // The flag is down before CloseModal goes out, and the refresh comes after both.
    state.Set("chatShow", false);
    page.Send(ChatComponentMessage::Ids().CloseModal);
    page.RefreshUI();
}

// Items, rewards, units and builds stay as they are. CloseModal is sent even if the chat was not
// open.
void ModalComponent::Close()
{
    CloseCard("userInfo");
    CloseCard("legionInfo");
    Set({{"friendShow", false}, {"inviteShow", false}});
    CloseChat();
}

void ModalComponent::BindRewards()
{
    page.Receive(Message::Ids().ShowReceive, [this](const JsonArray& list) { ShowReceive(list); });
    // Rewards that come in this way are shown only while the page is "main"; the ShowReceive
    // message above has no such condition.
    InfoConnect::OnReceive(life.Guard([this](const JsonArray& list) {
        if (common.GetPage() == "main")
            ShowReceive(list);
    }));
    // The list stays in the state when the flag drops, so Handle can still read it. It is handled
    // when the pop-up closes, not when it opens.
    OnEvents("showReceive", {UIEvent::Confirm, UIEvent::Close}, [this] {
        state.Set("receiveModal", false);
        Records::ShowDataInfo::Handle(state["receiveList"], true);
        page.RefreshUI();
    });

    page.On(CommonComponent::Event::Ids().UserLevelUp, [this](int32_t level) {
        const Json row = project::core::ConnectDefine::GetRefererData(Records::AccountLevelData.type,
                                                                      std::to_string(level));
        // Cloned because "effect" may be emptied below, and that must not reach the row of the
        // table. A level without a row gives null here, yet the sound still plays.
        const Json shown = row.IsNone() ? Json(nullptr) : row.Clone();
        // Only the online game has supplies.
        if (shown.IsObject() && Qel::Project::Single())
            shown.Set("effect", Json::Array());
        Set("levelUpInfo", shown);
        Qel::Game::single->PlayEFF(Qel::SoundType::LevelUp);
    });
    page.OnEvent("showLevelUp", UIEvent::Close, [this] { Set("levelUpInfo", nullptr); });
}

// An empty list ends in a toast and leaves a reward pop-up that is already open, and its list,
// untouched. Another list replaces the one on show.
void ModalComponent::ShowReceive(const JsonArray& list)
{
    if (list.Count() == 0)
        return common.Toast("receiveNothing");
    page.Sync([] { Qel::Game::single->PlayEFF(Qel::SoundType::Special); });
    Set({{"receiveModal", true}, {"receiveList", list}});
}

}
