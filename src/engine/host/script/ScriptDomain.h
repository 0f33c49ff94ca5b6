#pragma once

#include "engine/base/Result.h"
#include "engine/host/script/ScriptValue.h"

#include <map>

struct lua_State;

// One Lua interpreter. Its scripts reach no file, process or network; all they see of the program is what
// SetGlobal and their callers hand them. A class is a table that a script registers under its full name:
//
//     local Page = Class("game.Page.NewsPage", {})
//     function Page:Init(page) self.page = page end    -- the constructor
//
// Main thread only.
class ScriptDomain
{
public:
    ScriptDomain();
    ScriptDomain(const ScriptDomain&) = delete;
    ScriptDomain& operator=(const ScriptDomain&) = delete;

    // Runs source text, never bytecode. After a failure the classes are those from before.
    Result<void> Load(std::string_view source, const std::string& name);
    void SetGlobal(const std::string& name, const ScriptValue& value);

    // Empty for an unknown name.
    ScriptObject GetType(std::string_view fullName) const;
    // A new object of a class, without and with a call of its constructor. The latter throws what that
    // raises.
    ScriptObject Allocate(const ScriptObject& type) const;
    ScriptObject Instantiate(const ScriptObject& type, std::vector<ScriptValue> arguments = {}) const;
    // The class that an object was made of, and that class's name.
    static ScriptObject TypeOf(const ScriptObject& object);
    static std::string NameOf(const ScriptObject& object);

    std::string CallStack() const;

private:
    std::map<std::string, ScriptObject, std::less<>> classes;
    std::shared_ptr<lua_State> state;
};
