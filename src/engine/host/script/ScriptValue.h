#pragma once

#include "engine/base/json/Json.h"
#include "engine/base/values/Value.h"

#include <functional>
#include <memory>
#include <span>
#include <string>
#include <variant>
#include <vector>

class ScriptValue;
struct ScriptSlot;

// A table or a function that lives in the interpreter. Once its domain has ended it is empty, and calls do
// nothing. Main thread only.
class ScriptObject
{
public:
    ScriptObject() = default;
    explicit ScriptObject(std::shared_ptr<ScriptSlot> slot) : slot(std::move(slot)) {}

    explicit operator bool() const;
    // A member, also an inherited one; nil when there is none.
    ScriptValue Get(const std::string& name) const;
    void Set(const std::string& name, const ScriptValue& value) const;
    // Throws DataError with the script's message and call stack.
    ScriptValue Call(std::span<const ScriptValue> arguments = {}) const;
    // A copy of a table: an array when its keys are 1, 2, 3 and so on, or when it is empty; else an object.
    Json ToJson() const;
    bool IsSame(const ScriptObject& other) const;

    const ScriptSlot* Slot() const { return slot.get(); }

private:
    std::shared_ptr<ScriptSlot> slot;
};

// What passes between compiled code and scripts. A JSON object or array stays shared: scripts index and edit
// it like a table, counting from 1.
class ScriptValue
{
public:
    // Compiled code for scripts to call. There are always `mostArguments`; those not given are nil. What it
    // throws becomes an error of the script.
    static constexpr size_t mostArguments = 4;
    using Function = std::function<ScriptValue(std::span<const ScriptValue> arguments)>;
    // Becomes a new table.
    using Members = std::vector<std::pair<std::string, ScriptValue>>;
    using Content = std::variant<Json, ScriptObject, Function, Members>;

    ScriptValue() = default;
    template <class T>
        requires std::constructible_from<Json, T> && (!std::same_as<std::decay_t<T>, ScriptValue>)
    ScriptValue(T&& plain) : content(Json(std::forward<T>(plain)))
    {
    }
    ScriptValue(ScriptObject object) : content(std::move(object)) {}
    ScriptValue(Function function) : content(std::move(function)) {}
    ScriptValue(Members members) : content(std::move(members)) {}
    // A copy. Bytes become a text, a cell a list of two numbers.
    static ScriptValue Of(const Value& value);

    // Tables are copied; functions are missing.
    Json ToJson() const;
    Value ToValue() const;
    std::string ToText() const { return ToJson().ToText(); }
    // Empty for what is no table or function.
    ScriptObject ToObject() const;

    const Content& Get() const { return content; }

private:
    Content content;
};
