/*
 * Keeps the player's record in the page state and carries his requests to the server. RefreshUser
 * fetches the whole record, OnUserChange takes later changes of its extend part, and both tell the
 * page through events. A level gained away from the main page is marked in the player's store, and
 * AnnounceKeptLevel tells it later. Requests for a name, a picture or an ad keep their callback in
 * a slot that is emptied when the answer comes. When Project::Single() holds, names and pictures
 * go to SingleService and are answered at once.
 */
#include "screens/dialogs/CommonComponent.h"

#include "framework/client/logic/channels/SceneConnect.h"
#include "framework/core/LogTools.h"
#include "framework/core/messages/SystemEvent.h"
#include "framework/core/messages/SystemMessage.h"
#include "framework/core/stores/CacheTools.h"
#include "framework/shell/Game.h"
#include "framework/startup/Project.h"
#include "game/records/SingleService.h"
#include "game/records/common/Conditions.h"
#include "game/records/requests/InfoConnect.h"
#include "game/records/schema/Define.h"
#include "screens/PanelMessages.h"
#include "screens/TypedName.h"
#include "screens/dialogs/GuideComponent.h"

// The player's own record, and what he asks of the server.
namespace project::core::Component {

using Qel::SystemEvent;
using Qel::SystemMessage;
namespace CacheTools = Qel::CacheTools;
namespace CoreConnect = Corvane::CoreConnect;

namespace {

// Set in the player's store while a new level waits to be announced.
constexpr std::string_view levelUpKey = "userLevelUp";
constexpr std::string_view newStepKey = "newStep";
constexpr int32_t stepAfterLessons = 4;

int32_t AccountLevelOf(const Json& extend)
{
    // The data are keyed by the attribute's id written as text, hence the to_string.
    return extend["data"][std::to_string(Qel::SingleService::GetUserAttrId("level"))].ToInt();
}

// A second success message finds the slot empty and does nothing, and the callback itself may
// already start the next change.
void AnswerOnce(CommonComponent::Answer& slot, bool value)
{
    if (const CommonComponent::Answer answer = std::exchange(slot, nullptr))
        answer(value);
}

}

void CommonComponent::BindUser()
{
    const SystemMessage& ids = SystemMessage::Ids();
    page.Receive(ids.ShowAdSuccess, [this](bool isEarned) {
        // Tested before OnAdShown, which empties the slot. Without a waiting request a failed ad
        // is not reported.
        if (adCb && !isEarned)
            Error("adNotShown");
        OnAdShown(isEarned);
    });
    page.Receive(ids.ChangeAvatarSuccess, [this] { AnswerOnce(avatarCb, true); });
    page.Receive(ids.ChangeNameSuccess, [this] { AnswerOnce(nameCb, true); });
    page.Receive(ids.NeedRefresh, [] { Connect(); });
    page.Receive(ids.RefreshUserData, [this] { RefreshUser(); });
    page.OnClick("refreshUser", [this] { RefreshUser(); });
    CoreConnect::OnError(life.Guard([this](const std::string& text) { Error(text); }));
    CoreConnect::OnUserChange(life.Guard([this](const Json& extend) { OnUserChange(extend); }));
}

void CommonComponent::InitData()
{
    GetConfig();
    RefreshUser();
    Connect();
}

void CommonComponent::GetConfig()
{
    CoreConnect::Config(life.Guard([this](const Json& config) {
        Log::NotAnError("{0}", config);
        state.Set("config", config);
        page.RefreshUI();
    }));
}

void CommonComponent::RefreshUser(Action cb)
{
    const auto take = [this, cb = std::move(cb)](const Json& user) {
        state.Set("user", user);
        // The whole record has just arrived. A change held back from before would otherwise be
        // laid over it on release.
        heldExtend = {};
        if (cb)
            cb();
        page.Trigger(Event::Ids().UserRefresh);
        page.RefreshUI();
        // A slow server may answer only after the cover has closed.
        if (!state["loadingEnd"].ToBool() && pageName == "main")
            AnnounceKeptLevel();
    };
    requests.Insist<Json>("user", CoreConnect::Self, take);
}

void CommonComponent::RefreshUserExtend(const Json& extend)
{
    GetUser().Set("extend", extend);
    page.RefreshUI();
}

// Only the latest change is kept, which is enough because each one replaces the whole extend. If
// levels 4 and 5 arrive while the record says 3, the release on the main page announces 5 once.
// The flag must be down before OnUserChange is called, or the change would be held again.
void CommonComponent::HoldUserChanges(bool hold)
{
    holdsUserChanges = hold;
    if (!hold && heldExtend.IsObject())
        OnUserChange(std::exchange(heldExtend, {}));
}

void CommonComponent::OnUserChange(const Json& extend)
{
    if (holdsUserChanges)
    {
        heldExtend = extend;
        return;
    }
    // Must come before RefreshUserExtend, after which the old level is gone. Before the user is
    // loaded there is no old level to compare with, and the first record would look like a rise.
    if (IsUserLoaded() && AccountLevelOf(extend) > AccountLevelOf(GetUser()["extend"]))
    {
        if (pageName == "main")
            page.Trigger(Event::Ids().UserLevelUp, AccountLevelOf(extend));
        else
            CacheTools::SetVal(levelUpKey, true, CacheTools::Store::Player);
    }
    RefreshUserExtend(extend);
    // An open question may name a price.
    if (const Json price = state["modalConsume"]; price.IsObject())
    {
        // modalOk has to change together with modalConsume, since Modal took both from the same
        // price.
        const Json now = Define::Refresh(Corvane::DataRelationReachInfo::fields(), price);
        Set({{"modalConsume", now}, {"modalOk", now["ok"].ToBool()}});
    }
    page.Trigger(Event::Ids().UserUpdate);
    // Called last, when the state already holds the new record, and from a copy, so that the
    // listener may replace userCb.
    if (const Action listener = userCb)
        listener();
}

void CommonComponent::AnnounceKeptLevel()
{
    // Until the user is loaded the mark stays, because the level to announce is read from the
    // record; RefreshUser comes back here when it has arrived.
    if (!IsUserLoaded() || !CacheTools::GetVal(levelUpKey, false, CacheTools::Store::Player))
        return;
    // Cleared before the event, so a listener that leads back here does not announce the level a
    // second time.
    CacheTools::SetVal(levelUpKey, false, CacheTools::Store::Player);
    page.Trigger(Event::Ids().UserLevelUp, AccountLevelOf(GetUser()["extend"]));
}

int32_t CommonComponent::GetNewStep()
{
    return CacheTools::GetVal(newStepKey, 0);
}

void CommonComponent::SaveNewStep(int32_t step)
{
    CacheTools::SetVal(newStepKey, step);
}

bool CommonComponent::CheckTeachOver()
{
    const bool isOver = GetUser()["extend"]["singleNo"].ToInt() == stepAfterLessons;
    if (!isOver)
        Warning("请先完成教学");
    return isOver;
}

void CommonComponent::Connect()
{
    Qel::Corvane::Logic::SceneConnect::Connect(
        [](bool success) { Qel::LogTools::Info("scene connect:{0}", success); });
}

void CommonComponent::ShowAd(int32_t plane, Answer cb)
{
    adPlane = plane;
    adCb = cb ? std::move(cb) : [](bool) {};
    WaitStart();
    const auto show = [this](const Json& ad) {
        // Both parts travel as one text: plane "3" and brand "x" go out as "3|x".
        page.Trigger(SystemEvent::Ids().ShowAd, ad["plane"].ToText() + "|" + ad["brand"].ToText());
    };
    CoreConnect::AdRequest(plane, requests.Read<Json>(show, [this] { OnAdShown(false); }));
}

void CommonComponent::OnAdShown(bool isEarned)
{
    // A failed request and the ShowAdSuccess message both lead here. Whichever comes first takes
    // the callback; a later one returns before a second WaitEnd.
    const Answer cb = std::exchange(adCb, nullptr);
    if (!cb)
        return;
    WaitEnd();
    // Whatever the server says: the request for the reward, which follows, tells a refusal.
    if (isEarned)
        CoreConnect::AdResponse(adPlane, requests.Read<bool>([cb](bool) { cb(true); }, [cb] { cb(false); }));
    else
        cb(false);
}

// The ad itself is not used. The callback runs once the reply has come, and it learns nothing of
// the content.
void CommonComponent::GetAdTime(int32_t plane, Action cb)
{
    CoreConnect::AdRequest(plane, life.Guard([cb = std::move(cb)](const Json& /*ad*/) {
        if (cb)
            cb();
    }));
}

void CommonComponent::ChangeAvatar(const std::string& avatar, Answer cb)
{
    // Stored before the ways part, because the local one answers before this method returns.
    // Otherwise the answer waits for ChangeAvatarSuccess.
    avatarCb = std::move(cb);
    if (!Qel::Project::Single())
        return page.Trigger(SystemEvent::Ids().ChangeAvatar, avatar);
    Qel::SingleService::single()->SetUserAvatar(avatar);
    AnswerOnce(avatarCb, true);
}

void CommonComponent::ChangeName(const std::string& typed, Answer cb)
{
    nameCb = std::move(cb);
    // Trimming may leave nothing, and that is not tested here. The name editor keeps such names
    // back by leaving its choice empty.
    const std::string name = TrimName(typed);
    if (!Qel::Project::Single())
        return page.Trigger(SystemEvent::Ids().ChangeName, name);
    Qel::SingleService::single()->SetUserName(name);
    AnswerOnce(nameCb, true);
}

void CommonComponent::BindFriends()
{
    const SystemMessage& ids = SystemMessage::Ids();
    page.Receive(ids.AuthInvitedFriend, [this](const std::string& /*userId*/) {
        page.Send(GuideComponent::Message::Ids().Add, "friend-apply");
        page.Send(FriendComponentMessage::Ids().ApplyList);
    });
    page.Receive(ids.AuthConfirmedFriend, [this](const std::string& /*userId*/) {
        page.Send(GuideComponent::Message::Ids().Add, "friend-all");
        page.Send(ChatComponentMessage::Ids().UpdateFriend);
        // Each may have asked the other.
        page.Send(FriendComponentMessage::Ids().ApplyList);
    });
    page.Receive(ids.AuthRefuseFriend, [](const std::string& /*userId*/) {});
}

void CommonComponent::AddFriend(const std::string& id)
{
    Qel::LogTools::Action("AddFriend", "{0}", {FormatArgument(id)});
    page.Trigger(SystemEvent::Ids().InviteFriend, id);
}

void CommonComponent::ConfirmFriend(const std::string& id)
{
    Log::NotAnError("ConfirmFriend");
    page.Trigger(SystemEvent::Ids().ConfirmFriend, id);
}

void CommonComponent::CancelFriend(const std::string& id)
{
    Log::NotAnError("CancelFriend");
    page.Trigger(SystemEvent::Ids().CancelFriend, id);
}

}
