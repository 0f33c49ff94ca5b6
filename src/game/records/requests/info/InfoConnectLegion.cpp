/*
 * Sends the legion requests: lists, membership, posts, science and settings. Most forward their
 * arguments to the shared Instance() and hand the answer straight to the caller. Two do more with
 * it: GetLegionDetail keeps the legion as relation data, and GetLegionManager merges the list of
 * holders into the local table of posts. In both, the extra step runs only on success and before
 * the caller's callback.
 */
#include "game/records/requests/InfoConnect.h"

#include "game/records/definitions/StaticTables.h"
#include "game/records/legions/Legions.h"
#include "game/records/schema/Define.h"

namespace game::Corvane::InfoConnect {

using namespace project::core;
using namespace project::core::Corvane;

// Turns a list of holders into an object of posts by key, each with its holder under "user". With
// no holders, the posts come back as the table gave them.
static Json PostsWithHolders(const JsonArray& holders)
{
    // Reads the table when the answer arrives, not when the request is sent.
    const Json posts = Define::RefreshAll(LegionManagerInfo::fields(),
                                          ConnectDefine::GetRefererData(LegionManagerData.type));
    for (size_t i = 0; i < holders.Count(); i++)
    {
        const std::string key = holders[i]["key"].ToText();
        // A holder whose key is not in the table still gets an entry, which then has nothing but
        // "user".
        const Json post = posts.Has(key) ? posts[key] : posts.Set(key, Json::Object());
        // Json must act as a handle here: the write has to reach the entry inside posts, since
        // only posts is returned. If two holders share a key, the later one wins.
        post.Set("user", holders[i]["user"]);
    }
    return posts;
}

void GetLegionList(const Reply<JsonArray>& reply)
{
    Instance().RequestList(InfoEvent::LegionList, {}, LegionInfo::fields(), reply);
}

void GetLegionInvitation(const Reply<JsonArray>& reply)
{
    Instance().RequestList(InfoEvent::LegionInvitationList, {}, LegionInfo::fields(), reply);
}

void GetLegionDetail(const std::string& legionId, const Reply<Json>& reply)
{
    // Stores the legion first, so the caller's callback already finds it under LEGION_INFO. A
    // failed request skips this step.
    const auto stored = reply.After<Json>([](const Json& legion) {
        ConnectDefine::SetRelationData(RelationData::LEGION_INFO, legion);
        return legion;
    });
    Instance().RequestObject(InfoEvent::LegionDetail, {legionId}, LegionDetailInfo::fields(), stored);
}

void ApplyLegion(const std::string& legionId, const Reply<bool>& reply)
{
    Instance().RequestBool(InfoEvent::ApplyLegion, {legionId}, reply);
}

void AgreeLegionInvitation(const std::string& legionId, bool agree, const Reply<bool>& reply)
{
    // A refusal uses the same event as an acceptance, with agree set to false. AgreeUserApply
    // works the same way but names a user, not a legion.
    Instance().RequestBool(InfoEvent::AgreeLegionInvitation, {legionId, agree}, reply);
}

void AgreeUserApply(const std::string& userId, bool agree, const Reply<bool>& reply)
{
    Instance().RequestBool(InfoEvent::AgreeUserApply, {userId, agree}, reply);
}

void GetLegionUser(const Reply<JsonArray>& reply)
{
    Instance().RequestList(InfoEvent::LegionUserList, {}, LegionUserInfo::fields(), reply);
}

void GetLegionApplyUser(const Reply<JsonArray>& reply)
{
    Instance().RequestList(InfoEvent::LegionUserApplyList, {}, LegionApplyUserInfo::fields(), reply);
}

void GetLegionManager(const Reply<Json>& reply)
{
    // The request yields an array, while the caller wants an object; After<JsonArray> bridges the
    // two and passes failures through untouched.
    Instance().RequestList(InfoEvent::LegionManagerData, {}, LegionManagerUser::fields(),
                           reply.After<JsonArray>(PostsWithHolders));
}

void SetLegionManager(const std::string& key, const std::string& userId, const Reply<bool>& reply)
{
    Instance().RequestBool(InfoEvent::SetLegionManager, {key, userId}, reply);
}

void DevelopLegionScience(int32_t scienceId, const Reply<bool>& reply)
{
    Instance().RequestBool(InfoEvent::DevelopLegionScience, {scienceId}, reply);
}

void LegionInvitationUser(const std::string& userId, const Reply<bool>& reply)
{
    Instance().RequestBool(InfoEvent::LegionInvitationUser, {userId}, reply);
}

void LegionOutUser(const std::string& userId, const Reply<bool>& reply)
{
    Instance().RequestBool(InfoEvent::LegionOutUser, {userId}, reply);
}

void UserLeaveLegion(const Reply<bool>& reply)
{
    Instance().RequestBool(InfoEvent::UserLeaveLegion, {}, reply);
}

void GetLegionInfo(const std::string& legionId, const Reply<Json>& reply)
{
    // Reads the plain LegionInfo fields and stores nothing, so it can be used to look at another
    // legion without touching the LEGION_INFO data that GetLegionDetail sets.
    Instance().RequestObject(InfoEvent::LegionInfo, {legionId}, LegionInfo::fields(), reply);
}

void CreateLegion(const std::string& title, const std::string& icon, const Reply<bool>& reply)
{
    Instance().RequestBool(InfoEvent::CreateLegion, {title, icon}, reply);
}

void DestroyLegion(const Reply<bool>& reply)
{
    Instance().RequestBool(InfoEvent::DestroyLegion, {}, reply);
}

void TransferLegion(const std::string& userId, const Reply<bool>& reply)
{
    Instance().RequestBool(InfoEvent::TransferLegion, {userId}, reply);
}

void SwitchJoinLegion(bool flag, const Reply<bool>& reply)
{
    Instance().RequestBool(InfoEvent::SwitchJoinLegion, {flag}, reply);
}

void SetResourceRatio(const std::string& key, int32_t value, const Reply<bool>& reply)
{
    Instance().RequestBool(InfoEvent::SetResourceRatio, {key, value}, reply);
}

}
