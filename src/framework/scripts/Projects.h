#pragma once

#include "engine/base/calls/Signal.h"
#include "engine/host/script/ScriptDomain.h"
#include "engine/run/Task.h"

// Game code that comes as downloaded scripts. The package "Project/" + name is a 64-byte Ed25519 signature,
// then Lua source text; it runs only when the key ScriptKey of AppMainifestSettings has signed it. Main
// thread.
namespace Qel::ScriptExt::Projects {

ScriptDomain& Domain();
// Raised once, before the first package runs.
Signal<>& OnInitialize();

// False when the package is missing, not signed or broken; then its cached copy is dropped.
Task<bool> Load(std::string project);
// Empty when no loaded package has that class or function. Until one is loaded there is no interpreter.
ScriptObject GetType(std::string_view target);
ScriptObject GetFunction(std::string_view target, const std::string& name);

}
