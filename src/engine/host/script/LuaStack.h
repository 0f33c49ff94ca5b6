#pragma once

#include "engine/host/script/ScriptValue.h"

#include <lauxlib.h>
#include <lualib.h>

// For the files of this folder only. The interpreter is its C++ build, whose errors unwind like exceptions.
// Its functions have C names in some releases of Debian and C++ names in others. The headers above know that;
// lua.hpp always takes C names.

// Keeps a table or a function alive in the interpreter's registry.
struct ScriptSlot
{
    std::weak_ptr<lua_State> state;
    int reference = LUA_NOREF;

    ~ScriptSlot();
};

namespace LuaStack {

// The state must stay at this address.
void Prepare(const std::shared_ptr<lua_State>& state);
void Push(lua_State* lua, const ScriptValue& value);
ScriptValue Read(lua_State* lua, int index);
// Runs work that may raise an error of the interpreter, which is thrown on as DataError with the call stack.
ScriptValue Protected(lua_State* lua, const std::function<ScriptValue(lua_State*)>& work);

}
