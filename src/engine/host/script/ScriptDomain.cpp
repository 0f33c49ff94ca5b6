/*
 * Runs one Lua interpreter and keeps the classes that its scripts register. Work on the
 * interpreter goes through LuaStack::Protected, which turns its errors into exceptions; Load
 * returns them as an Error. Scripts fill the map of classes by calling the global Class. An object
 * is a new table with its class as metatable, so TypeOf and NameOf need only look up a member.
 */
#include "engine/host/script/ScriptDomain.h"

#include "engine/base/Clock.h"
#include "engine/host/script/LuaStack.h"

namespace {

// These libraries only compute. Of the base library, what loads code or writes to the terminal is taken out.
ScriptValue OpenSafeLibraries(lua_State* lua)
{
    constexpr luaL_Reg libraries[] = {{LUA_GNAME, luaopen_base},
                                      {LUA_TABLIBNAME, luaopen_table},
                                      {LUA_STRLIBNAME, luaopen_string},
                                      {LUA_MATHLIBNAME, luaopen_math},
                                      {LUA_UTF8LIBNAME, luaopen_utf8}};
    for (const luaL_Reg& library : libraries)
        luaL_requiref(lua, library.name, library.func, true);
    for (const char* name : {"dofile", "loadfile", "load", "print", "warn"})
    {
        lua_pushnil(lua);
        lua_setglobal(lua, name);
    }
    return {};
}

}

ScriptDomain::ScriptDomain() : state(luaL_newstate(), lua_close)
{
    LuaStack::Prepare(state);
    // The libraries come before the seed, which is set by a script that calls math.
    LuaStack::Protected(state.get(), OpenSafeLibraries);
    // From the program's clock, so that a seeded run repeats.
    std::ignore = Load("math.randomseed(" + std::to_string(Clock::UnixMilliseconds()) + ")", "seed");
    SetGlobal("Class", ScriptValue::Function([this](std::span<const ScriptValue> arguments) {
                  // Needs no check of the count: a call always brings four arguments, so
                  // Class("x") finds nil here and ends in the exception.
                  const ScriptObject type = arguments[1].ToObject();
                  if (!type)
                      throw DataError("Class needs a name and a table");
                  // As its own __index, the class lends its members to the objects that have it as
                  // metatable, __type and __name among them.
                  type.Set("__index", type);
                  type.Set("__type", type);
                  type.Set("__name", arguments[0]);
                  return ScriptValue(classes[arguments[0].ToText()] = type);
              }));
}

Result<void> ScriptDomain::Load(std::string_view source, const std::string& name)
{
    // Copies handles, not tables: a failure restores which classes are known, while changes inside
    // their tables and to globals stay.
    auto before = classes;
    try
    {
        LuaStack::Protected(state.get(), [&](lua_State* lua) {
            // The equals sign makes Lua show the name as it stands. After a failure the message is
            // on top of the stack, where lua_error takes it from.
            if (luaL_loadbufferx(lua, source.data(), source.size(), ("=" + name).c_str(), "t") != LUA_OK)
                lua_error(lua);
            lua_call(lua, 0, 0);
            return ScriptValue();
        });
        return {};
    }
    catch (const DataError& error)
    {
        classes = std::move(before);
        return Error{error.what()};
    }
}

void ScriptDomain::SetGlobal(const std::string& name, const ScriptValue& value)
{
    LuaStack::Protected(state.get(), [&](lua_State* lua) {
        LuaStack::Push(lua, value);
        lua_setglobal(lua, name.c_str());
        return ScriptValue();
    });
}

ScriptObject ScriptDomain::GetType(std::string_view fullName) const
{
    const auto found = classes.find(fullName);
    return found == classes.end() ? ScriptObject() : found->second;
}

ScriptObject ScriptDomain::Allocate(const ScriptObject& type) const
{
    const auto make = [&](lua_State* lua) {
        lua_newtable(lua);
        LuaStack::Push(lua, type);
        luaL_checktype(lua, -1, LUA_TTABLE);
        // Takes the class off the stack, so that the new table is on top for Read.
        lua_setmetatable(lua, -2);
        return LuaStack::Read(lua, -1);
    };
    return LuaStack::Protected(state.get(), make).ToObject();
}

ScriptObject ScriptDomain::Instantiate(const ScriptObject& type, std::vector<ScriptValue> arguments) const
{
    const ScriptObject object = Allocate(type);
    arguments.insert(arguments.begin(), object);
    // Found through the class. Without an Init the lookup gives an empty object, whose call does
    // nothing.
    object.Get("Init").ToObject().Call(arguments);
    return object;
}

ScriptObject ScriptDomain::TypeOf(const ScriptObject& object)
{
    return object.Get("__type").ToObject();
}

std::string ScriptDomain::NameOf(const ScriptObject& object)
{
    return object.Get("__name").ToText();
}

std::string ScriptDomain::CallStack() const
{
    const auto trace = [](lua_State* lua) {
        luaL_traceback(lua, lua, nullptr, 1);
        return LuaStack::Read(lua, -1);
    };
    return LuaStack::Protected(state.get(), trace).ToText();
}
