#pragma once

#include "engine/base/values/Value.h"
#include "framework/client/logic/streams/SerializeInt.h"
#include "game/records/requests/ConnectDefine.h"

// For the source files of the request wrappers: arguments as they go on the wire.
namespace project::core::Arguments {

inline Value Position(Vec2i position)
{
    return Qel::Corvane::Logic::SerializeInt::Vector2Byte(position);
}

inline Value Texts(const std::vector<std::string>& texts)
{
    return ValueArray(texts.begin(), texts.end());
}

}
