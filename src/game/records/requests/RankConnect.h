/*
 * Declares the ranking requests, the ConnectDefine they share, and the event numbers that tell one
 * request from another on it.
 */
#pragma once

#include "game/records/requests/ConnectDefine.h"

namespace game::Corvane {

namespace RankEvent {

enum : uint8_t
{
    Self = 0,
    User = 1,
    Legion = 2,
};

}

// The rankings, namespace 126.
namespace RankConnect {

using project::core::Reply;

project::core::ConnectDefine& Instance();

void Self(const Reply<Json>& reply);
void User(int32_t page, int32_t size, const Reply<JsonArray>& reply);
void Legion(int32_t page, int32_t size, const Reply<JsonArray>& reply);

}

}
