/*
 * Sends three ranking requests over one shared ConnectDefine: one asks for a single object, the
 * other two for a page of a list.
 */
#include "game/records/requests/RankConnect.h"

#include "game/records/players/Ranks.h"

namespace game::Corvane::RankConnect {

using namespace project::core;
using namespace project::core::Corvane;

ConnectDefine& Instance()
{
    // Allocated on first use and never deleted, so code that still runs during exit can't find it
    // destroyed.
    static auto& instance = *new ConnectDefine;
    return instance;
}

void Self(const Reply<Json>& reply)
{
    Instance().RequestObject(RankEvent::Self, {}, RankSelf::fields(), reply);
}

void User(int32_t page, int32_t size, const Reply<JsonArray>& reply)
{
    Instance().RequestList(RankEvent::User, {page, size}, RankUser::fields(), reply);
}

void Legion(int32_t page, int32_t size, const Reply<JsonArray>& reply)
{
    Instance().RequestList(RankEvent::Legion, {page, size}, RankLegion::fields(), reply);
}

}
