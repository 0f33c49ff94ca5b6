/*
 * Carries values between C++ and Lua and turns the errors of one into those of the other. Push and
 * Read convert single values: JSON objects and lists travel as boxed userdata, C++ functions as
 * closures, and Lua tables and functions as references in the registry. Protected is the way in
 * from C++: it runs work under lua_pcall and throws a DataError on failure, while Translated does
 * the reverse for C++ code that a script calls. Prepare must come first, since it sets up the
 * metatables and the owner that the rest looks up.
 */
#include "engine/host/script/LuaStack.h"

namespace LuaStack {

namespace {

constexpr char jsonType[] = "Json";
constexpr char functionType[] = "Function";

// Keeps the address of the shared pointer in the extra space of the state, so the pointer given to
// Prepare must stay alive and in place. Lua copies this space into new coroutines, so they find
// the same owner.
const std::shared_ptr<lua_State>*& OwnerOf(lua_State* lua)
{
    return *static_cast<const std::shared_ptr<lua_State>**>(lua_getextraspace(lua));
}

// The interpreter knows only its own errors.
template <int (*Work)(lua_State*)>
int Translated(lua_State* lua)
{
    try
    {
        return Work(lua);
    }
    catch (const std::exception& error)
    {
        lua_pushstring(lua, error.what());
    }
    // Raised outside the handler: lua_error doesn't return, and the exception has to be released
    // before it. The message was copied to the Lua stack by then.
    return lua_error(lua);
}

template <class T>
void PushBox(lua_State* lua, T value, const char* type)
{
    // Built in Lua's memory before the metatable is attached, so the finalizer can't meet a box
    // without a value.
    new (lua_newuserdatauv(lua, sizeof(T), 0)) T(std::move(value));
    luaL_setmetatable(lua, type);
}

// Leaves an empty one: a script's own finalizer may still reach the box.
template <class T>
int EmptyBox(lua_State* lua)
{
    *static_cast<T*>(lua_touserdata(lua, 1)) = T();
    return 0;
}

const Json& JsonArgument(lua_State* lua)
{
    return *static_cast<Json*>(luaL_checkudata(lua, 1, jsonType));
}

int IndexJson(lua_State* lua)
{
    const Json& json = JsonArgument(lua);
    // Scripts count from 1 and Json from 0, so json[1] reads At(0). A key that is no integer is
    // taken as a name.
    Push(lua, lua_isinteger(lua, 2) ? json.At(size_t(lua_tointeger(lua, 2)) - 1)
                                    : json[std::string_view(luaL_checkstring(lua, 2))]);
    return 1;
}

int EditJson(lua_State* lua)
{
    const Json& json = JsonArgument(lua);
    // Slot 3 is the new value, as Lua passes box, key and value to __newindex.
    const Json value = Read(lua, 3).ToJson();
    if (lua_isinteger(lua, 2))
        json.SetAt(size_t(lua_tointeger(lua, 2)) - 1, value);
    else
        json.Set(luaL_checkstring(lua, 2), value);
    return 0;
}

int CountJson(lua_State* lua)
{
    lua_pushinteger(lua, lua_Integer(JsonArgument(lua).Count()));
    return 1;
}

// The upvalues are the JSON and the place of the next item.
int NextOfJson(lua_State* lua)
{
    const Json& json = *static_cast<Json*>(lua_touserdata(lua, lua_upvalueindex(1)));
    const auto place = size_t(lua_tointeger(lua, lua_upvalueindex(2)));
    if (place >= json.Count())
        return 0;
    // Serves twice: as the next place in the upvalue and, for a list, as the key. For ["a", "b"]
    // the calls return 1, "a", then 2, "b", then nothing, which ends the loop.
    lua_pushinteger(lua, lua_Integer(place + 1));
    lua_copy(lua, -1, lua_upvalueindex(2));
    // The name lies on top of the number; since two results are returned, Lua drops the number
    // below them.
    if (json.IsObject())
        Push(lua, json.NameAt(place));
    Push(lua, json.At(place));
    return 2;
}

int PairsOfJson(lua_State* lua)
{
    // Checks the type once here, because NextOfJson casts its upvalue without a check. The closure
    // also keeps the box alive while the loop runs.
    JsonArgument(lua);
    lua_pushvalue(lua, 1);
    lua_pushinteger(lua, 0);
    lua_pushcclosure(lua, Translated<NextOfJson>, 2);
    return 1;
}

int CallFunction(lua_State* lua)
{
    std::array<ScriptValue, ScriptValue::mostArguments> arguments;
    // Arguments beyond the array's size are dropped, and missing ones keep their default value.
    for (int i = 0; i < lua_gettop(lua) && size_t(i) < arguments.size(); i++)
        arguments[size_t(i)] = Read(lua, i + 1);
    Push(lua, (*static_cast<ScriptValue::Function*>(lua_touserdata(lua, lua_upvalueindex(1))))(arguments));
    return 1;
}

void PushJson(lua_State* lua, const Json& json)
{
    switch (json.GetKind())
    {
    case Json::Kind::Bool:
        return lua_pushboolean(lua, json.ToBool());
    case Json::Kind::Int:
        return lua_pushinteger(lua, json.ToInt64());
    case Json::Kind::Float:
    case Json::Kind::Double:
        return lua_pushnumber(lua, json.ToNumber());
    case Json::Kind::Text:
        // Passes the length, so a text with zero bytes inside arrives whole.
        return void(lua_pushlstring(lua, json.TextView().data(), json.TextView().size()));
    case Json::Kind::Object:
    case Json::Kind::Array:
        return PushBox(lua, json, jsonType);
    default:
        return lua_pushnil(lua);
    }
}

void AddType(lua_State* lua, const char* name, const luaL_Reg* methods)
{
    luaL_newmetatable(lua, name);
    luaL_setfuncs(lua, methods, 0);
    // Hidden, or a script could call the finalizer with something else.
    lua_pushboolean(lua, false);
    lua_setfield(lua, -2, "__metatable");
    lua_pop(lua, 1);
}

// lua_pcall passes Lua values, so the work and its C++ result travel through a pointer to this. It
// lives on the stack of Protected, which waits for the call to end.
struct Job
{
    const std::function<ScriptValue(lua_State*)>& work;
    ScriptValue result = {};
};

int RunJob(lua_State* lua)
{
    Job& job = *static_cast<Job*>(lua_touserdata(lua, 1));
    job.result = job.work(lua);
    return 0;
}

int AddCallStack(lua_State* lua)
{
    // Runs as the message handler, before the stack unwinds, while the failing calls can still be
    // listed. luaL_tolstring accepts error values that aren't texts, and level 1 leaves out this
    // function itself.
    luaL_traceback(lua, lua, luaL_tolstring(lua, 1, nullptr), 1);
    return 1;
}

}

void Prepare(const std::shared_ptr<lua_State>& state)
{
    lua_State* lua = state.get();
    OwnerOf(lua) = &state;
    constexpr luaL_Reg json[] = {{"__index", Translated<IndexJson>},
                                 {"__newindex", Translated<EditJson>},
                                 {"__len", CountJson},
                                 {"__pairs", PairsOfJson},
                                 {"__gc", EmptyBox<Json>},
                                 {}};
    constexpr luaL_Reg function[] = {{"__gc", EmptyBox<ScriptValue::Function>}, {}};
    AddType(lua, jsonType, json);
    AddType(lua, functionType, function);
}

// Leaves one value on the stack. It may raise a Lua error, so it belongs inside Protected or a
// function called by Lua. An object must come from the same interpreter, as its reference is a
// place in that registry.
void Push(lua_State* lua, const ScriptValue& value)
{
    luaL_checkstack(lua, 3, nullptr);
    if (const auto* json = std::get_if<Json>(&value.Get()))
        PushJson(lua, *json);
    else if (const auto* object = std::get_if<ScriptObject>(&value.Get()))
        lua_rawgeti(lua, LUA_REGISTRYINDEX, *object ? object->Slot()->reference : LUA_REFNIL);
    else if (const auto* function = std::get_if<ScriptValue::Function>(&value.Get()))
    {
        // The box becomes the closure's upvalue, so the function lives as long as Lua holds the
        // closure.
        PushBox(lua, *function, functionType);
        lua_pushcclosure(lua, Translated<CallFunction>, 1);
    }
    else
    {
        lua_newtable(lua);
        for (const auto& [name, member] : std::get<ScriptValue::Members>(value.Get()))
        {
            // Recursive; the nested call reserves its own stack room, and lua_setfield takes the
            // member off again.
            Push(lua, member);
            lua_setfield(lua, -2, name.c_str());
        }
    }
}

ScriptValue Read(lua_State* lua, int index)
{
    luaL_checkstack(lua, 3, nullptr);
    switch (lua_type(lua, index))
    {
    case LUA_TBOOLEAN:
        return lua_toboolean(lua, index) != 0;
    case LUA_TNUMBER:
        // Keeps Lua's two number types apart: 1 becomes a whole number, 1.0 a double.
        return lua_isinteger(lua, index) ? Json(int64_t(lua_tointeger(lua, index)))
                                         : Json(lua_tonumber(lua, index));
    case LUA_TSTRING:
        return std::string_view(lua_tostring(lua, index), lua_rawlen(lua, index));
    case LUA_TUSERDATA:
        // Userdata other than our JSON box raises a Lua error.
        return *static_cast<Json*>(luaL_checkudata(lua, index, jsonType));
    case LUA_TTABLE:
    case LUA_TFUNCTION:
    {
        const auto slot = std::make_shared<ScriptSlot>();
        slot->state = *OwnerOf(lua);
        lua_pushvalue(lua, index);
        // The registry entry keeps the table or function from being collected until the slot is
        // destroyed. A C++ function that was pushed earlier also comes back this way, as a script
        // object.
        slot->reference = luaL_ref(lua, LUA_REGISTRYINDEX);
        return ScriptObject(slot);
    }
    default:
        return {};
    }
}

ScriptValue Protected(lua_State* lua, const std::function<ScriptValue(lua_State*)>& work)
{
    // Room for handler, function and job. Unlike luaL_checkstack this reports failure instead of
    // raising an error, which nothing would catch out here.
    if (!lua_checkstack(lua, 3))
        throw DataError("the script's stack is full");
    const int top = lua_gettop(lua);
    Job job = {work};
    lua_pushcfunction(lua, AddCallStack);
    lua_pushcfunction(lua, Translated<RunJob>);
    lua_pushlightuserdata(lua, &job);
    // The handler was pushed first, so it lies at top + 1.
    const bool failed = lua_pcall(lua, 1, 0, top + 1) != LUA_OK;
    // Copied before the stack is cut back, since Lua may free the text once it is off the stack.
    const std::string error = failed && lua_isstring(lua, -1) ? lua_tostring(lua, -1) : "";
    lua_settop(lua, top);
    if (failed)
        throw DataError(error);
    return job.result;
}

}

ScriptSlot::~ScriptSlot()
{
    // If the interpreter is gone, its registry went with it and there is nothing to release.
    if (const auto lua = state.lock())
        luaL_unref(lua.get(), LUA_REGISTRYINDEX, reference);
}
