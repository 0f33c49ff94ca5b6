#pragma once

#include "engine/base/Log.h"
#include "engine/host/script/ScriptValue.h"
#include "engine/run/Task.h"

#include <map>

namespace Qel {
class Skill;
}
namespace Qel::Corvane::Logic {
class GamePlayer;
class NetworkEsse;
struct TeamPlayer;
}

// Calls from compiled code into scripts. A script's error is logged with its call stack, and the call gives
// its default. Main thread.
namespace Qel::ScriptExt {

// How arguments look to a script. A player is {UserId, IsLocal, Instance}, a position {x, y, z}.
inline ScriptValue ToScript(ScriptValue value)
{
    return value;
}
template <std::same_as<Value> T>
ScriptValue ToScript(const T& value)
{
    return ScriptValue::Of(value);
}
ScriptValue ToScript(std::span<const Value> values);
ScriptValue ToScript(const std::map<std::string, Value>& values);
ScriptValue ToScript(Vec3f position);
ScriptValue ToScript(const std::vector<std::shared_ptr<const Skill>>& skills);
ScriptValue ToScript(const std::shared_ptr<Corvane::Logic::GamePlayer>& player);
ScriptValue ToScript(const Corvane::Logic::TeamPlayer& member);
ScriptValue ToScript(const Corvane::Logic::NetworkEsse* esse);

template <class T>
T FromScript(const ScriptValue& value)
{
    if constexpr (std::same_as<T, Value>)
        return value.ToValue();
    else if constexpr (std::same_as<T, bool>)
        return value.ToJson().ToBool();
    else if constexpr (std::same_as<T, int32_t>)
        return value.ToJson().ToInt();
    else if constexpr (std::same_as<T, Task<>>)
        return []() -> Task<> { co_return; }(); // a script never waits
    else if constexpr (!std::is_void_v<T>)
        return T(value.ToJson());
}

template <class T>
ScriptValue ToScript(const std::function<void(T)>& callback)
{
    return ScriptValue::Function([callback](std::span<const ScriptValue> arguments) {
        callback(FromScript<std::decay_t<T>>(arguments[0]));
        return ScriptValue();
    });
}

// Nil when the function is empty or fails.
ScriptValue CallGuarded(std::string_view where, const ScriptObject& function,
                        std::initializer_list<ScriptValue> arguments);

// A script's function as a compiled callback of any shape: Callback<bool(int32_t, float)>::Of(function).
template <class Signature>
struct Callback;
template <class R, class... Args>
struct Callback<R(Args...)>
{
    static auto Of(ScriptObject function)
    {
        return [function](Args... arguments) -> R {
            return FromScript<R>(CallGuarded("script callback", function, {ToScript(arguments)...}));
        };
    }
};

// Base of the classes through which a script object serves a compiled interface.
class Adaptor
{
public:
    explicit Adaptor(ScriptObject instance = {}) : instance(std::move(instance)) {}

    const ScriptObject& Instance() const { return instance; }
    // What the script's ToString returns, or else the name of its class.
    std::string ToString() const;

protected:
    // Nil when the script has no such method. Each is looked up once.
    template <class... Args>
    ScriptValue Forward(const std::string& method, const Args&... arguments) const
    {
        return CallGuarded(method, Method(method), {instance, ToScript(arguments)...});
    }

    ScriptObject instance;

private:
    ScriptObject Method(const std::string& name) const;

    mutable std::map<std::string, ScriptObject> methods;
};

}
