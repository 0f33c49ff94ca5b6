/*
 * Sets up the panel that pages share under "common": its state keys, the ids of its events and
 * messages, and its bindings. CommonKeys is the one list of keys, used both to register the panel
 * for reference and to fill the state of each new instance. The constructor then puts in the
 * values that depend on the running program, and OnInit attaches the handlers, whose bodies are
 * grouped by topic in the header. RegisterRefData is static and needs no page.
 */
#include "screens/dialogs/CommonComponent.h"

#include "framework/client/logic/channels/AuthConnect.h"
#include "framework/core/messages/RefData.h"
#include "framework/core/messages/UIKey.h"
#include "framework/core/settings/TipTools.h"
#include "framework/shell/Game.h"
#include "framework/startup/Project.h"
#include "game/records/common/Hooks.h"
#include "game/records/common/PageRecords.h"
#include "game/records/definitions/AccountRows.h"
#include "game/records/definitions/ConfigInfo.h"
#include "game/records/definitions/StaticTables.h"
#include "game/records/players/Users.h"
#include "game/records/schema/Define.h"
#include "game/records/schema/RecordStores.h"

namespace project::core::Component {

namespace {

// First values that depend on the running program are set by the constructor and by OnInit.
StateKeys CommonKeys()
{
    // Each entry has a key and a label, then where needed a first value and the fields of the
    // record it holds. Some first values matter to other code: loadingEnd starts as true, so a new
    // page begins under its cover, and SinglePage does not count as fighting until that is taken
    // away. A key added here reaches both the registered panel and the live state.
    return {
        {"debug", "DEBUG"},
        {"single", "SINGLE"},
        {"toastShow", "通知栏显示"},
        {"toastText", "通知栏文字"},
        {"toastType", "通知栏类型"},
        {"modalShow", "模态框显示"},
        {"numberShow", "数量显示"},
        {"confirmShow", "确认显示"},
        {"modalTitle", "模态框标题"},
        {"modalDesc", "模态框描述"},
        {"modalYes", "模态框确定文字"},
        {"modalNo", "模态框取消文字"},
        {"modalDanger", "模态框危险"},
        {"modalConsume", "模态框消耗"},
        {"modalOk", "模态框符合"},
        {"confirmTitle", "确认标题"},
        {"confirmDesc", "确认描述"},
        {"loading", "加载进度", 0.0f},
        {"loadingText", "加载内容", "LOADING"},
        {"isLoading", "加载中", true},
        {"isWaiting", "请求中", false},
        {"isReconnect", "重连中", false},
        {"isSilent", "服务器无响应", false},
        {"waitingText", "请求内容", "WAITING"},
        {"allValue", "音量"},
        {"bgmValue", "背景"},
        {"effValue", "音效"},
        {"languageValue", "语言", 0},
        {"languageSelect", "语言项", Json::Array()},
        {"tipsShow", "提示显示"},
        {"tipsTitle", "提示标题"},
        {"tipsDesc", "提示描述"},
        {"settingShow", "设置显示"},
        {"userInfoShow", "个人信息显示"},
        {"feedbackContent", "意见内容", ""},
        {"feedbackEmail", "意见邮箱", ""},
        {"feedbackShow", "意见显示"},
        {"process", "进度"},
        {"languageShow", "语言显示"},
        {"logUiList", "UI日志信息", Json::Array()},
        {"logDataList", "DATA日志信息", Json::Array()},
        {"logShow", "日志显示"},
        {"logType", "日志类型", Qel::LogInfoType::DATA},
        {"changeAvatarModal", "修改头像显示"},
        {"changeNameModal", "修改昵称显示"},
        {"selectAvatar", "选择头像"},
        {"selectName", "选择昵称"},
        {"shownAvatar", "显示头像"},
        {"shownName", "显示昵称"},
        {"number", "数量"},
        {"minNumber", "最小数量"},
        {"maxNumber", "最大数量"},
        {"maxReconnectTimes", "最大重连数", 7},
        {"reconnectTimes", "重连数", 0},
        {"loadingEnd", "load结束", true},
        {"loadingEndTime", "load结束时间"},
        {"readyJumpShow", "准备跳转显示"},
        {"tipInfo", "跳转页提示"},
        {"devicePlatform", "设备平台"},
        {"sizeValue", "尺寸"},
        {"sizeSelect", "尺寸项"},
        {"sizeLast", "最后尺寸"},
        {"sizeNow", "当前尺寸"},
        {"fullValue", "全屏", 0},
        {"fullSelect", "全屏项", Json::Array()},
        {"qualityValue", "质量", 0},
        {"qualitySelect", "质量项", Json::Array()},
        {"resolutionValue", "分辨率", 0},
        {"resolutionSelect", "分辨率项", Json::Array()},
        {"resolutionLast", "最后分辨率"},
        {"frameRateValue", "帧率", 0},
        {"frameRateSelect", "帧率项", Json::Array()},
        {"user", "用户信息", Json::Object(), Corvane::UserInfo::fields},
        {"config", "配置信息", {}, Corvane::ConfigInfo::fields},
    };
}

// Registers the choices for attribute keys and icon keys. The attributes come from the relation
// group records, the icons from the fixed list below.
void AddAttributeAndIconRefs()
{
    // Read once at the time of the call, so the record stores have to be filled before
    // RegisterRefData runs.
    const Json groups = RecordStores::GetRefererData(Corvane::RelationGroupData.type);
    for (size_t i = 0; i < groups.Count(); i++)
    {
        const std::string id = groups.At(i)["id"].ToText();
        // The label joins name and id, so that groups of the same name can be told apart: a group
        // "Attack" with the id 12 is listed under 12 as "Attack|12".
        Qel::RefData::AddRef(Qel::UIKey::ATTR_KEY, id, Format("{0}|{1}", groups.At(i)["name"].ToText(), id));
    }
    // clang-format off
    constexpr std::pair<std::string_view, std::string_view> icons[] = {
        {"Avatar", "头像"}, {"Card", "卡牌"}, {"Character", "角色"}, {"Trick", "特技"}, {"Buff", "Buff"},
        {"Skill", "Skill"}, {"Item", "道具"}, {"Equip", "装备"}, {"Unit", "单位"}, {"Build", "建筑"},
        {"Power", "天赋"}, {"Medal", "徽章"}, {"User", "用户"}, {"Data", "数据"}, {"Task", "任务"},
        {"Science", "科技"}, {"LegionScience", "军团科技"}, {"Sprite", "缩略图"}, {"Map", "地图"},
        {"Teach", "教学"}, {"Custom", "自定义"}};
    // clang-format on
    for (const auto& [key, label] : icons)
        Qel::RefData::AddRef(Qel::UIKey::ICON_KEY, key, label);
}

}

const CommonComponent::Event& CommonComponent::Event::Ids()
{
    // Built at the first call and then kept for the whole run. Senders and listeners get the same
    // object, and so the same ids; a second Event made elsewhere would not serve for that.
    static const Event ids;
    return ids;
}

const CommonComponent::Message& CommonComponent::Message::Ids()
{
    // One shared object for the same reason as in Event::Ids.
    static const Message ids;
    return ids;
}

// The known record is taken over only if it is an object and its userId is that of the player who
// is signed in now. After a change of account the old player's record is thus not shown, and user
// stays the empty object from CommonKeys, for which IsUserLoaded is false.
CommonComponent::CommonComponent(Qel::BasePage& page) : PagePanel(page, "common", CommonKeys())
{
    // These overwrite or fill entries that CommonKeys can only declare, so they have to come after
    // the base class has set up the state.
    state.Set("debug", Qel::Project::Debug());
    state.Set("single", Qel::Project::Single());
    state.Set("tipInfo", Qel::TipTools::Get());
    state.Set("devicePlatform", Qel::Game::GetDevicePlatform());
    // What the last page knew of him stands until the server answers.
    if (const Json known = Corvane::OwnUser();
        known.IsObject() && known["userId"].ToText() == Qel::Corvane::Logic::AuthConnect::Player()->UserId())
        state.Set("user", known);
}

void CommonComponent::RegisterRefData()
{
    using namespace Corvane;
    // Comes before the panel's own keys; pages such as SinglePage reach all of this through their
    // own RegisterRefData.
    AddAttributeAndIconRefs();
    // clang-format off
    PageKeys::AddEvents("通用", {
        {"showModal", "显示模态框"}, {"showNumber", "显示数量"}, {"showToast", "显示通知"},
        {"showConfirm", "显示确认"}, {"showTips", "显示提示"}, {"changeAll", "修改音量"},
        {"changeBgm", "修改背景"}, {"changeEff", "修改音效"}, {"changeLanguage", "修改语言"},
        {"changeFull", "修改全屏"}, {"changeSize", "修改尺寸"}, {"changeQuality", "修改质量"},
        {"changeResolution", "修改分辨率"}, {"changeFrameRate", "修改帧率"}, {"quit", "离开游戏"},
        {"showSetting", "显示设置"}, {"showSelfInfo", "显示个人信息"}, {"showFeedback", "显示意见"},
        {"seedFeedback", "发送意见"}, {"changeFeedbackContent", "修改意见内容"},
        {"changeFeedbackEmail", "修改意见邮箱"}, {"showLanguage", "显示语言"}, {"showLog", "显示日志"},
        {"changeLogType", "修改日志类型"}, {"loading", "加载"}, {"changeAvatar", "修改头像"},
        {"changeName", "修改昵称"}, {"changeNumber", "修改数量"}, {"refreshUser", "更新用户信息"},
        {"showLoading", "显示load"}, {"logout", "注销"}});
    // clang-format on
    PageKeys::AddPanel("common", "Common组件", CommonKeys());
    // Each entry is a function that returns a schema, called only in the loop body. A new record
    // type that the panel's keys refer to belongs in this list.
    for (const SchemaOf fields :
         {UiInfo::fields, LogInfo::fields, UserInfo::fields, OtherUser::fields, ConfigInfo::fields,
          ListInfo::fields, AccountLevel::fields, LevelConsume::fields})
        Define::AddRef(fields());
}

// Runs on a finished object, so the handlers attached here find the state filled by the
// constructor. Each Bind method covers one topic, and a new topic needs its call here, or its
// events go unanswered.
void CommonComponent::OnInit()
{
    BindLanguages();
    BindVolumes();
    BindScreen();
    // The handling of a lost connection and that of leaving are bound apart, though the header
    // keeps both in one group.
    BindConnection();
    BindLeaving();
    page.OnLog([](const std::string&, const std::string&, const std::string&) {});
    page.OnError([](const std::string&) {});
    // Dialogs, the number box and the editors each keep their callback in a member of this panel,
    // one for each kind, so opening the same kind again replaces the earlier callback.
    BindDialogs();
    BindNumber();
    BindEditors();
    BindFriends();
    // Covers the player's own record, including changes that are held back while HoldUserChanges
    // is on.
    BindUser();
    BindSaving();
}

}
