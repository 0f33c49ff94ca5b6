/*
 * Carries out what C++ asks of a table or function in the interpreter. Get, Set, Call, ToJson and
 * IsSame hand a small piece of work to WithObject, which runs it under LuaStack::Protected. If the
 * object is empty or its interpreter gone, the work is skipped and an empty value comes back.
 */
#include "engine/host/script/LuaStack.h"

#include <map>

namespace {

// Runs the work with the object on top of the stack.
ScriptValue WithObject(const ScriptObject& object, const std::function<ScriptValue(lua_State*)>& work)
{
    // The locked pointer keeps the interpreter from closing while the work runs.
    const auto state = object.Slot() ? object.Slot()->state.lock() : nullptr;
    if (!state)
        return {};
    return LuaStack::Protected(state.get(), [&](lua_State* lua) {
        LuaStack::Push(lua, object);
        return work(lua);
    });
}

Json TopToJson(lua_State* lua, int depth)
{
    if (!lua_istable(lua, -1))
        return lua_isfunction(lua, -1) ? Json() : LuaStack::Read(lua, -1).ToJson();
    if (depth > 64)
        throw DataError("a table is too deep for JSON, or holds itself");
    luaL_checkstack(lua, 4, nullptr);
    const Json list = Json::Array();
    // Ends with a nil left on the stack, which lua_next below needs as the key to start from.
    for (; lua_rawgeti(lua, -1, lua_Integer(list.Count() + 1)) != LUA_TNIL; lua_pop(lua, 1))
        list.Append(TopToJson(lua, depth + 1));
    // Sorted, since the order of a table's keys differs from run to run.
    std::map<std::string, Json> members;
    // Each round leaves its key for the next lua_next. Other keys than strings are passed over:
    // lua_tostring would change a number on the stack into a string and upset the walk.
    for (; lua_next(lua, -2) != 0; lua_pop(lua, 1))
        if (lua_type(lua, -2) == LUA_TSTRING)
            members[lua_tostring(lua, -2)] = TopToJson(lua, depth + 1);
    const Json object = Json::Object();
    for (const auto& [name, member] : members)
        object.Set(name, member);
    // One string key is enough to drop the numbered entries: {5, 6, a = 1} becomes {"a": 1}, but
    // {5, 6} becomes [5, 6].
    return members.empty() ? list : object;
}

}

ScriptObject::operator bool() const
{
    return slot && !slot->state.expired();
}

ScriptValue ScriptObject::Get(const std::string& name) const
{
    return WithObject(*this, [&](lua_State* lua) {
        lua_getfield(lua, -1, name.c_str());
        return LuaStack::Read(lua, -1);
    });
}

void ScriptObject::Set(const std::string& name, const ScriptValue& value) const
{
    WithObject(*this, [&](lua_State* lua) {
        LuaStack::Push(lua, value);
        lua_setfield(lua, -2, name.c_str());
        return ScriptValue();
    });
}

ScriptValue ScriptObject::Call(std::span<const ScriptValue> arguments) const
{
    return WithObject(*this, [&](lua_State* lua) {
        for (const ScriptValue& argument : arguments)
            LuaStack::Push(lua, argument);
        lua_call(lua, int(arguments.size()), 1);
        return LuaStack::Read(lua, -1);
    });
}

Json ScriptObject::ToJson() const
{
    return WithObject(*this, [](lua_State* lua) { return ScriptValue(TopToJson(lua, 0)); }).ToJson();
}

bool ScriptObject::IsSame(const ScriptObject& other) const
{
    const auto compare = [&](lua_State* lua) {
        LuaStack::Push(lua, other);
        return ScriptValue(lua_rawequal(lua, -1, -2) != 0);
    };
    return WithObject(*this, compare).ToJson().ToBool();
}
