/*
 * Turns requests into calls on the scene's TestService and decodes what comes back. Orders go
 * through GiveOrder, queries read the match and decode its rows, and the three handlers are
 * wrapped by Decoding before the match stores them. LocalMatch guards every path: without a match
 * nothing is called, no reply is given and no handler is kept.
 */
#include "game/match/ObrinConnect.h"

#include "framework/startup/Project.h"
#include "game/match/TestService.h"
#include "game/records/definitions/StaticTables.h"
#include "game/records/players/MatchRecords.h"
#include "game/records/schema/Define.h"

// The requests that the local match answers.
namespace game::Corvane::ObrinConnect {

namespace Define = project::core::Define;
using project::core::StaticTable;
using Qel::TestService;

namespace {

// None in the online edition.
std::shared_ptr<TestService> LocalMatch()
{
    return Qel::Project::Single() ? TestService::single() : nullptr;
}

// Runs the order before it returns, which is why the callers' lambdas may capture their arguments
// by reference. The match gives no result, so true is sent even if it ignored the order.
void GiveOrder(const Reply<bool>& reply, const std::function<void(TestService&)>& order)
{
    if (const auto match = LocalMatch())
    {
        order(*match);
        reply.Done(true);
    }
}

// Keeps the order and the repeats of the ids, so the row at index 2 belongs to the id at index 2.
JsonArray RowsOf(const StaticTable& table, const std::vector<int32_t>& ids)
{
    const Json rows = Json::Array();
    for (const int32_t id : ids)
    {
        const Json row = project::core::RecordStores::GetRefererData(table.type, std::to_string(id));
        // An id without a row still takes its place, as null; leaving it out would shift the rows
        // after it.
        rows.Append(row.IsMissing() ? Json(nullptr) : row);
    }
    return JsonArray(rows);
}

TestService::Callback Decoding(const Schema& fields, Push<Json> handler)
{
    // An empty handler must stay an empty callback. Wrapped in the lambda below, it would look set
    // and fail when called.
    if (!handler)
        return nullptr;
    // The schema is captured by reference, so it must live as long as the registration. The
    // handler is moved in and belongs to the callback.
    return [&fields, handler = std::move(handler)](const Value& row) { handler(Define::Parse(fields, row)); };
}

}

void Move(std::string_view a, std::string_view b, float ratio, const Reply<bool>& reply)
{
    GiveOrder(reply, [&](TestService& match) { match.MoveOwn(a, b, ratio); });
}

void UpdateLevel(std::string_view key, const Reply<bool>& reply)
{
    GiveOrder(reply, [&](TestService& match) { match.UpdateLevel(key); });
}

void ChangeBuild(std::string_view key, std::string_view type, const Reply<bool>& reply)
{
    GiveOrder(reply, [&](TestService& match) { match.ChangeBuild(key, type); });
}

void SelectCard(int32_t id, const Reply<bool>& reply)
{
    GiveOrder(reply, [&](TestService& match) { match.SelectCard(id); });
}

void ExecuteDirect(int32_t id, uint8_t dataType, const Value& param, const Reply<bool>& reply)
{
    GiveOrder(reply, [&](TestService& match) { match.ExecuteDirect(id, dataType, param); });
}

void GetCardList(const Reply<JsonArray>& reply)
{
    if (const auto match = LocalMatch())
        reply.Done(RowsOf(CardData, match->GetCardList()));
}

void GetLevelUpCard(const Reply<JsonArray>& reply)
{
    // Each request draws again, so two calls can offer different cards; keep the first answer if
    // the player is to choose from it.
    if (const auto match = LocalMatch())
        reply.Done(RowsOf(CardData, match->GetLevelUpCard()));
}

void GetDirectList(const Reply<JsonArray>& reply)
{
    if (const auto match = LocalMatch())
        reply.Done(RowsOf(project::core::Corvane::DirectData, match->GetDirectList()));
}

void GetSortList(const Reply<JsonArray>& reply)
{
    if (const auto match = LocalMatch())
        reply.Done(JsonArray(Define::ParseList(SortInfo::fields(), match->GetSortList())));
}

void GetPlayInfo(const Reply<Json>& reply)
{
    if (const auto match = LocalMatch())
        reply.Done(Define::Parse(SelfInfo::fields(), match->GetInfo()));
}

void OnChangeInfo(Push<Json> handler)
{
    // The match stores the callback, so whatever the handler captures must live until it is
    // replaced or the scene ends.
    if (const auto match = LocalMatch())
        match->RegisterChangeInfo(Decoding(SelfInfo::fields(), std::move(handler)));
}

void OnChangeMessage(Push<Json> handler)
{
    if (const auto match = LocalMatch())
        match->RegisterChangeMessage(Decoding(ChangeMessageInfo::fields(), std::move(handler)));
}

void OnEndMessage(Push<Json> handler)
{
    if (const auto match = LocalMatch())
        match->RegisterEnd(Decoding(MapEndInfo::fields(), std::move(handler)));
}

}
