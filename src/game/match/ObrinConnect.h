#pragma once

#include "game/records/requests/ConnectDefine.h"

// The requests of the offline edition. They have the shape of the server's, but the profile and the local
// match answer them before they return. In the online edition they do nothing and never answer. Main thread.
namespace game::Corvane::ObrinConnect {

using project::core::Push;
using project::core::Reply;

// Never connected: it only reports failures.
project::core::ConnectDefine& Instance();

// Rows of UserCharacterInfo. An id is the character's position in the list.
void CurrentCharacter(const Reply<Json>& reply);
void Characters(const Reply<JsonArray>& reply);
void SelectCharacter(int32_t id, const Reply<bool>& reply = {});
// A price that cannot be paid raises the global error event, and the reply fails.
void BuyCharacter(int32_t id, const Reply<bool>& reply = {});
void UpgradeCharacter(int32_t id, const Reply<bool>& reply = {});

// The best time of each map that was won, by its id.
void ChallengeMaps(const Reply<Json>& reply);
void SelectChallengeMap(int32_t id, const Reply<bool>& reply = {});

// The player's orders. A build's key is its cell, "x,y". True only means that the match was asked.
void Move(std::string_view a, std::string_view b, float ratio, const Reply<bool>& reply = {});
void UpdateLevel(std::string_view key, const Reply<bool>& reply = {});
void ChangeBuild(std::string_view key, std::string_view type, const Reply<bool>& reply = {});
void SelectCard(int32_t id, const Reply<bool>& reply = {});
// The parameter is the bytes of a cell, or the id of a build or a unit.
void ExecuteDirect(int32_t id, uint8_t dataType, const Value& param, const Reply<bool>& reply = {});

// The shared rows of the tables "card" and "direct": copy one before you change it.
void GetCardList(const Reply<JsonArray>& reply);
void GetLevelUpCard(const Reply<JsonArray>& reply);
void GetDirectList(const Reply<JsonArray>& reply);
// Rows of SortInfo, in the order of the players.
void GetSortList(const Reply<JsonArray>& reply);
// A SelfInfo; null before the match has begun.
void GetPlayInfo(const Reply<Json>& reply);

// Each replaces the earlier handler, and lasts for the scene. They get a SelfInfo, a ChangeMessageInfo and a
// MapEndInfo.
void OnChangeInfo(Push<Json> handler);
void OnChangeMessage(Push<Json> handler);
void OnEndMessage(Push<Json> handler);

}
