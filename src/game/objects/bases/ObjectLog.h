#pragma once

#include "framework/core/LogTools.h"
#include "framework/core/interfaces/GameObjects.h"

// Log lines that begin with the name, id and index of a game object.
namespace Qel::ObjectLog {

void Write(LogTools::Level level, const CoreObject& object, std::string_view text);
void Write(LogTools::Level level, const CoreObject& object, std::string_view text, std::string_view detail);

// Only for an object whose debug switch is on. The format and its arguments may be left out.
template <class... Args>
void Debug(const RealObject* object, std::string_view text, const Args&... formatAndArguments)
{
    if (!object || !object->IsDebug())
        return;
    if constexpr (sizeof...(Args) == 0)
        Write(LogTools::Level::Info, *object, text);
    else
        Write(LogTools::Level::Info, *object, text, Format(formatAndArguments...));
}

}
