#pragma once

#include "engine/host/script/ScriptValue.h"
#include "engine/tree/Classes.h"

#include <typeinfo>

class SceneObject;

// What scripts see of the program, and which compiled interfaces they may serve. Their globals are:
//
//     Log(text), LogError(text)
//     New(className, ...)          an object of a script class, after its Init
//     NewObject(name)              a scene object: see ScriptViews.h, also for the page
//     Listen(number, listener)     joins a namespace of the game server that nobody else has
namespace Qel::ScriptExt::Register {

// Arranges for OnInitialize to run before the first package.
void Init();
void OnInitialize();

// A script object as a compiled interface; null when no adaptor is registered for that.
inline constexpr std::string_view adaptors = "Qel.ScriptExt.Adapt";
template <class Base>
std::shared_ptr<Base> As(const ScriptObject& object)
{
    const auto adapt = Classes::Function<std::shared_ptr<Base>(ScriptObject)>(adaptors, typeid(Base).name());
    return adapt ? adapt(object) : nullptr;
}

// By the name of a script class or a compiled component. The lookup finds a script class only by its exact
// type.
ScriptValue GetComponent(SceneObject& object, const std::string& type);
ScriptValue AddComponent(SceneObject& object, const std::string& type);

// Not installed.
ScriptValue CreateInstance(std::span<const ScriptValue> arguments);
ScriptValue DLog(std::span<const ScriptValue> arguments);

}
