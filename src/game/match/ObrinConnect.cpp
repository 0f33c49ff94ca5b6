/*
 * Passes each request to SingleService and hands the result to the reply within the same call.
 * Rows are first decoded with the schema of UserCharacterInfo. Each request tests Project::Single
 * first and otherwise returns with the reply untouched, so a caller must not wait for an answer
 * there.
 */
#include "game/match/ObrinConnect.h"

#include "framework/startup/Project.h"
#include "game/records/SingleService.h"
#include "game/records/definitions/CharacterRows.h"
#include "game/records/schema/Define.h"

// The requests that the profile answers.
namespace game::Corvane::ObrinConnect {

namespace Define = project::core::Define;
using Qel::SingleService;

namespace {

// A refused purchase is reported twice: first to the listeners of the shared Instance, then to the
// caller through the reply.
void AnswerPurchase(bool paid, const std::string& error, const Reply<bool>& reply)
{
    if (paid)
        return reply.Done(true);
    Instance().ReportError(0, error);
    reply.Fail(error);
}

}

project::core::ConnectDefine& Instance()
{
    // Allocated once and never deleted, so the reference stays good even while other statics are
    // destroyed at exit.
    static auto& instance = *new project::core::ConnectDefine;
    return instance;
}

void CurrentCharacter(const Reply<Json>& reply)
{
    if (Qel::Project::Single())
        reply.Done(Define::Parse(UserCharacterInfo::fields(), SingleService::single()->CurrentCharacter()));
}

void Characters(const Reply<JsonArray>& reply)
{
    if (!Qel::Project::Single())
        return;
    const Value rows = SingleService::single()->Characters();
    reply.Done(JsonArray(Define::ParseList(UserCharacterInfo::fields(), rows)));
}

void SelectCharacter(int32_t id, const Reply<bool>& reply)
{
    if (!Qel::Project::Single())
        return;
    SingleService::single()->SelectCharacter(id);
    // The selection returns no result here, so true only says that the call was made.
    reply.Done(true);
}

void BuyCharacter(int32_t id, const Reply<bool>& reply)
{
    if (Qel::Project::Single())
        AnswerPurchase(SingleService::single()->BuyCharacter(id), "购买失败", reply);
}

void UpgradeCharacter(int32_t id, const Reply<bool>& reply)
{
    if (Qel::Project::Single())
        AnswerPurchase(SingleService::single()->UpgradeCharacter(id), "升级失败", reply);
}

void ChallengeMaps(const Reply<Json>& reply)
{
    if (Qel::Project::Single())
        reply.Done(Define::Map(SingleService::single()->ChallengeMaps(),
                               [](const Value& time) { return Json(time.ToInt32()); }));
}

void SelectChallengeMap(int32_t id, const Reply<bool>& reply)
{
    if (!Qel::Project::Single())
        return;
    SingleService::single()->SelectChallengeMap(id);
    reply.Done(true);
}

}
