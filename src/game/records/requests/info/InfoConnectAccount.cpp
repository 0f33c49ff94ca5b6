/*
 * Defines the ConnectDefine that the InfoConnect functions share, and the requests about the
 * player, friends, ads and the shop. Most of them only pair an event with its arguments and the
 * fields its answer is read by. Self, Other and Search also wrap the caller's reply with After,
 * which changes the answer on its way but keeps the caller's failure callback as it is.
 */
#include "game/records/requests/InfoConnect.h"

#include "framework/startup/Project.h"
#include "game/records/SingleService.h"
#include "game/records/definitions/ItemRows.h"
#include "game/records/players/Rewards.h"
#include "game/records/players/Users.h"
#include "game/records/schema/Define.h"

namespace game::Corvane::InfoConnect {

using namespace project::core;
using namespace project::core::Corvane;

ConnectDefine& Instance()
{
    static auto& instance = *new ConnectDefine;
    return instance;
}

void Self(const Reply<Json>& reply)
{
    // The relation data is set before the caller's callback runs, so that callback can already
    // rely on it. It is set even for an empty Reply, because After always supplies a callback of
    // its own.
    const auto stored = reply.After<Json>([](const Json& self) {
        ConnectDefine::SetRelationData(RelationData::INFO, self);
        return self;
    });
    // Without a server the answer is at hand, so the callback runs before Self returns.
    if (Qel::Project::Single())
        stored.Done(Define::Parse(UserInfo::fields(), Qel::SingleService::single()->Self()));
    else
        Instance().RequestObject(InfoEvent::Self, {}, UserInfo::fields(), stored);
}

void Other(const std::string& userId, const Reply<Json>& reply)
{
    // The answer goes into it.
    const auto held = [known = OtherUser::Known(userId)](const Json& /*user*/) { return known; };
    // The caller gets the object looked up before the request went out, not the one passed to the
    // callback.
    Instance().RequestObject(InfoEvent::User, {userId}, OtherUser::fields(), reply.After<Json>(held));
}

void Stat(const std::string& key, int32_t value)
{
    // Emit takes no reply, so the caller learns nothing of the outcome.
    Instance().Emit(InfoEvent::Stat, {key, value});
}

void Friends(const Reply<JsonArray>& reply)
{
    Instance().RequestList(InfoEvent::Friend, {0}, OtherUser::fields(), reply);
}

void InvitedFriends(const Reply<JsonArray>& reply)
{
    Instance().RequestList(InfoEvent::FriendInvited, {0}, OtherUser::fields(), reply);
}

void AdRequest(int32_t plane, const Reply<Json>& reply)
{
    Instance().RequestObject(InfoEvent::AdRequest, {plane}, AdInfo::fields(), reply);
}

void AdResponse(int32_t plane, const Reply<bool>& reply)
{
    Instance().RequestBool(InfoEvent::AdResponse, {plane}, reply);
}

void ReceiveReward(int32_t messageId, const Reply<Json>& reply)
{
    Instance().RequestObject(InfoEvent::ReceiveReward, {messageId}, Reward::fields(), reply);
}

void ScienceUp(int32_t scienceId, const Reply<bool>& reply)
{
    Instance().RequestBool(InfoEvent::ScienceUp, {scienceId}, reply);
}

void ShopProps(const std::string& area, const Reply<JsonArray>& reply)
{
    Instance().RequestList(InfoEvent::ShopProps, {area}, ShopPropInfo::fields(), reply);
}

void BuyShopProps(int32_t shopPropId, const Reply<bool>& reply)
{
    Instance().RequestBool(InfoEvent::BuyShopProps, {shopPropId}, reply);
}

void Search(const std::string& keyword, const Reply<JsonArray>& reply)
{
    const auto decode = [](const Value& rows) {
        // Never committed: the rows have the schema of the player's own record, but are strangers.
        const RecordStores::Transaction strangers;
        return Define::ParseList(UserInfo::fields(), rows);
    };
    // RequestWith hands on what decode returns as a Json, so it is wrapped again as the JsonArray
    // the caller expects.
    Instance().RequestWith(InfoEvent::Search, {keyword}, decode,
                           reply.After<Json>([](const Json& list) { return JsonArray(list); }));
}

}
