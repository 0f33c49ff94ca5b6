/*
 * Sends the map requests and registers the map pushes on one shared ConnectDefine. Download, Again
 * and GetNo go through AskUnlogged, which takes the first value of the answer and converts it
 * under a guard; the other requests let ConnectDefine decode a bool, a record or a list by schema.
 * The pushes for joining or creating a map share one schema, so one handler can serve them all.
 */
#include "game/records/requests/MapConnect.h"

#include "game/records/maps/MapNotices.h"
#include "game/records/maps/MapRows.h"
#include "game/records/maps/MapTeams.h"

namespace project::core::Corvane::MapConnect {

// `convert` gets the first value of the answer, or nil.
template <class T, class Convert>
static void AskUnlogged(uint8_t key, ValueArray data, const Reply<T>& reply, Convert convert)
{
    // Both are copied into the callback, which may run after AskUnlogged has returned.
    Instance().Call(key, std::move(data), [reply, convert](const Result<Value>& answer) {
        // The order matters: the result must hold an answer, and that answer must not be empty,
        // before its first value is read. Otherwise nil stands in.
        const Value first = answer && !ConnectDefine::IsEmpty(*answer) ? answer->At(0) : Value();
        // Declared outside the guarded lambda so that the value is still there for Done.
        T converted{};
        // A lost answer fails without being converted. Any other goes to convert, even an error,
        // which arrives there as nil. A conversion that throws is caught by the guard and ends in
        // Fail.
        if (!ConnectDefine::IsLost(answer) && RunGuarded("map answer", [&] { converted = convert(first); }))
            reply.Done(converted);
        else
            reply.Fail();
    });
}

ConnectDefine& Instance()
{
    // Allocated once and never freed, so the connection object outlives every static that might
    // still use it at exit.
    static auto& instance = *new ConnectDefine;
    return instance;
}

void Download(int32_t mapId, int32_t version, const Reply<Value>& reply)
{
    AskUnlogged(MapEvent::Download, {mapId, version}, reply, [](const Value& first) {
        // Nil passes as a valid answer and so reaches Done. A value of another kind than bytes is
        // refused inside the guard of AskUnlogged.
        if (!first.IsNil() && first.GetKind() != Value::Kind::Bytes)
            first.Refuse("bytes");
        return first;
    });
}

void Again(int32_t mapId, const Reply<std::optional<std::string>>& reply)
{
    AskUnlogged(MapEvent::Again, {mapId}, reply, [](const Value& first) {
        // Nil becomes none, which keeps it apart from an empty text. Both branches yield the same
        // optional type.
        return first.IsNil() ? std::nullopt : std::optional(first.ToText());
    });
}

void GetNo(const std::string& mapNoId, const Reply<bool>& reply)
{
    // ToBool is called on the first value directly, nil included, so it decides what a nil answer
    // means.
    AskUnlogged(MapEvent::GetNo, {mapNoId}, reply, std::mem_fn(&Value::ToBool));
}

void Current(const Reply<Json>& reply)
{
    Instance().RequestObject(MapEvent::MapCurrent, {}, CurrentMapInfo::fields(), reply);
}

void Exit(const Reply<bool>& reply)
{
    Instance().RequestBool(MapEvent::MapExit, {}, reply);
}

void CreateSingle(int32_t id, const Reply<bool>& reply)
{
    Instance().RequestBool(MapEvent::MapSingleCreate, {id}, reply);
}

void JoinPVE(int32_t id, const Reply<bool>& reply)
{
    Instance().RequestBool(MapEvent::MapPVEJoin, {id}, reply);
}

void JoinPVP(int32_t id, bool flag, const Reply<bool>& reply)
{
    Instance().RequestBool(MapEvent::MapPVPJoin, {id, flag}, reply);
}

void JoinChallenge(int32_t id, const Reply<bool>& reply)
{
    Instance().RequestBool(MapEvent::MapChallengeJoin, {id}, reply);
}

void JoinEndless(int32_t id, const Reply<bool>& reply)
{
    Instance().RequestBool(MapEvent::MapEndlessJoin, {id}, reply);
}

void TeamUnit(const Reply<bool>& reply)
{
    Instance().RequestBool(MapEvent::MapTeam, {}, reply);
}

void ChangeMap(int32_t mode, int32_t id, const Reply<bool>& reply)
{
    // The mode goes before the id. Both are numbers, so a change of order here would not show up
    // when compiling.
    Instance().RequestBool(MapEvent::MapTeamChange, {mode, id}, reply);
}

void ChangeUnit(const std::string& userUnitId, bool flag, int32_t index, const Reply<bool>& reply)
{
    // Sends the same three values as ChangeChallengeUnit; the event code alone decides whether the
    // team or the challenge is changed.
    Instance().RequestBool(MapEvent::MapTeamUnitChange, {userUnitId, flag, index}, reply);
}

void Recruit(bool flag, const Reply<bool>& reply)
{
    Instance().RequestBool(MapEvent::MapTeamRecruit, {flag}, reply);
}

void TeamList(int32_t id, int32_t size, const Reply<JsonArray>& reply)
{
    Instance().RequestList(MapEvent::MapTeamList, {id, size}, TeamRecruit::fields(), reply);
}

void GetChallengeInfo(const Reply<JsonArray>& reply)
{
    Instance().RequestList(MapEvent::MapChallengeInfo, {}, MapStatus::fields(), reply);
}

void GetPveInfo(const Reply<JsonArray>& reply)
{
    Instance().RequestList(MapEvent::MapPveInfo, {}, MapStatus::fields(), reply);
}

void ChallengeUnit(const Reply<JsonArray>& reply)
{
    // Rows here are units and use PlayerUnitMap, not the MapStatus of the two info lists.
    Instance().RequestList(MapEvent::MapChallengeUnit, {}, PlayerUnitMap::fields(), reply);
}

void ChangeChallengeUnit(const std::string& userUnitId, bool flag, int32_t index, const Reply<bool>& reply)
{
    Instance().RequestBool(MapEvent::MapChallengeUnitChange, {userUnitId, flag, index}, reply);
}

void OnEndlessJoin(Push<Json> handler)
{
    // The handler is taken by value and moved on, so registering it costs no second copy.
    Instance().OnObject(MapEvent::MapOnEndlessJoin, MapCreateInfo::fields(), std::move(handler));
}

void OnChallengeJoin(Push<Json> handler)
{
    Instance().OnObject(MapEvent::MapOnChallengeJoin, MapCreateInfo::fields(), std::move(handler));
}

void OnPVPJoin(Push<Json> handler)
{
    Instance().OnObject(MapEvent::MapOnPVPJoin, MapCreateInfo::fields(), std::move(handler));
}

void OnPVEJoin(Push<Json> handler)
{
    Instance().OnObject(MapEvent::MapOnPVEJoin, MapCreateInfo::fields(), std::move(handler));
}

void OnSingleCreate(Push<Json> handler)
{
    Instance().OnObject(MapEvent::MapOnSingleCreate, MapCreateInfo::fields(), std::move(handler));
}

}
