#pragma once

#include "engine/host/script/ScriptValue.h"

class Component;
class SceneObject;

// Compiled objects as tables of functions, which scripts call with a dot: page.RefreshUI(). A call on an
// object that is gone is an error of the script.
namespace Qel {
class BasePage;
}
namespace Qel::ScriptExt {

// Name(), IsActive(), SetActive(on), Position(), SetPosition(x, y, z), Parent(), Child(name), Destroy(),
// GetComponent(className), AddComponent(className). Nil for null.
ScriptValue ViewOf(SceneObject* object);
// Object(), Call(method, value): the methods that content may name too. Nil for null.
ScriptValue ViewOf(Component* component);
// State(), Param(), Root(), RefreshUI(), RefreshChildUI(key), RegisterComponent(object, state),
// OnClick(key, handler, form), OnChange(key, handler, form), Receive(message, handler, form), Trigger(event,
// value). The form is the kind of the handler's argument: "text", "int", "float", "bool", "json", or nil for
// no argument.
ScriptValue ViewOf(BasePage& page);

}
