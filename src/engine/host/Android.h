#pragma once

#include "engine/base/Result.h"
#include "engine/base/values/Value.h"

#include <functional>
#include <map>
#include <memory>
#include <string>
#include <string_view>

// The one road to Android classes. They are named with dots; their objects travel as Value.
class Android
{
public:
    // An object of a class, or one of ours that implements an interface of theirs.
    struct Object
    {
        using Callback = std::function<void(const ValueArray& arguments)>;

        std::string className;
        std::map<std::string, Callback, std::less<>> callbacks;
    };

    virtual ~Android() = default;

    virtual Result<Value> StaticField(std::string_view className, std::string_view field) = 0;
    virtual Result<Value> CallStatic(std::string_view className, std::string_view method,
                                     ValueArray arguments = {}) = 0;
    virtual Result<Value> Call(const Value& object, std::string_view method, ValueArray arguments = {}) = 0;
    // On the thread that owns the phone's window.
    virtual void RunOnUiThread(std::function<void()> job) = 0;

    // An argument that the other side answers through: each callback by its method's name, on the main
    // thread.
    static Value Listener(std::string interfaceName,
                          std::map<std::string, Object::Callback, std::less<>> callbacks);

    static Android& Get();
    // None brings back the desktop's stand-in.
    static void Use(std::unique_ptr<Android> android);
};
