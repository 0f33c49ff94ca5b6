/*
 * Lists the event codes of the map namespace and the functions that use them. Low codes are
 * requests, which take their arguments and a Reply; the codes from 251 up are pushes, for which a
 * handler is registered once and may then be called repeatedly.
 */
#pragma once

#include "game/records/requests/ConnectDefine.h"

namespace project::core::Corvane {

namespace MapEvent {

// The codes are what both ends agree on, so an existing number must not change. Each is written
// out, so a new entry can't shift the ones after it. The type holds at most 255, which
// MapOnSingleCreate already uses.
enum : uint8_t
{
    Download = 1,
    Again = 2,
    GetNo = 3,
    MapCurrent = 4,
    MapExit = 5,
    MapSingleCreate = 6,
    MapPVEJoin = 7,
    MapPVPJoin = 8,
    MapChallengeJoin = 9,
    MapEndlessJoin = 10,
    MapTeam = 19,
    MapTeamChange = 20,
    MapTeamUnitChange = 21,
    MapTeamRecruit = 22,
    MapTeamList = 23,
    MapChallengeInfo = 50,
    MapPveInfo = 51,
    MapChallengeUnit = 52,
    MapChallengeUnitChange = 53,
    MapOnEndlessJoin = 251,
    MapOnChallengeJoin = 252,
    MapOnPVPJoin = 253,
    MapOnPVEJoin = 254,
    MapOnSingleCreate = 255,
};

}

// The requests and pushed events of the map namespace, 100.
namespace MapConnect {

ConnectDefine& Instance();

// These three log nothing and raise no error event: an error or a time-out answers nil, none or false.
// Download answers bytes.
void Download(int32_t mapId, int32_t version, const Reply<Value>& reply);
// An empty optional means no value came, which differs from an empty text.
void Again(int32_t mapId, const Reply<std::optional<std::string>>& reply);
void GetNo(const std::string& mapNoId, const Reply<bool>& reply);

void Current(const Reply<Json>& reply);
void Exit(const Reply<bool>& reply);
void CreateSingle(int32_t id, const Reply<bool>& reply);
void JoinPVE(int32_t id, const Reply<bool>& reply);
void JoinPVP(int32_t id, bool flag, const Reply<bool>& reply);
void JoinChallenge(int32_t id, const Reply<bool>& reply);
void JoinEndless(int32_t id, const Reply<bool>& reply);
void TeamUnit(const Reply<bool>& reply);
// Takes mode first, then id, both int32_t.
void ChangeMap(int32_t mode, int32_t id, const Reply<bool>& reply);
// Flag and index convert into each other silently, so keep their order: an index of 3 passed as
// flag would become true.
void ChangeUnit(const std::string& userUnitId, bool flag, int32_t index, const Reply<bool>& reply);
void Recruit(bool flag, const Reply<bool>& reply);
void TeamList(int32_t id, int32_t size, const Reply<JsonArray>& reply);
void GetChallengeInfo(const Reply<JsonArray>& reply);
void GetPveInfo(const Reply<JsonArray>& reply);
void ChallengeUnit(const Reply<JsonArray>& reply);
void ChangeChallengeUnit(const std::string& userUnitId, bool flag, int32_t index, const Reply<bool>& reply);

// Each handler gets a MapCreateInfo, until the scene changes.
void OnEndlessJoin(Push<Json> handler);
void OnChallengeJoin(Push<Json> handler);
void OnPVPJoin(Push<Json> handler);
void OnPVEJoin(Push<Json> handler);
void OnSingleCreate(Push<Json> handler);

}

}
