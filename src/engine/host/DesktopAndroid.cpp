/*
 * Plays the Android side from the device settings. CallStatic does the work: it looks up the
 * answer by class and method, remembers the listeners among the arguments, schedules the calls on
 * them and converts the return value. StaticField and Call both lead into it, so an object counts
 * only through its class name, and two objects of one class get the same answers.
 */
#include "engine/host/DesktopAndroid.h"

#include "engine/host/Device.h"
#include "engine/run/MainThread.h"
#include "engine/run/Tasks.h"

namespace {

// Declared first because lists and their items convert through each other.
Value FromJson(const Json& json);

ValueArray ItemsOf(const Json& list)
{
    ValueArray items;
    for (size_t i = 0; i < list.Count(); i++)
        items.push_back(FromJson(list.At(i)));
    return items;
}

Value FromJson(const Json& json)
{
    switch (json.GetKind())
    {
    case Json::Kind::Bool:
        return json.ToBool();
    case Json::Kind::Int:
        return json.ToInt64() == json.ToInt() ? Value(json.ToInt()) : Value(json.ToInt64());
    case Json::Kind::Double:
    case Json::Kind::Float:
        return json.ToNumber();
    case Json::Kind::Text:
        return json.TextView();
    case Json::Kind::Object:
        // Here an object in the settings stands for an Android object, so its "class" alone is
        // read and it has no callbacks. This is where it differs from ValueOf, which makes a map.
        return Value::Object(std::make_shared<const Android::Object>(json["class"].ToText()));
    case Json::Kind::Array:
        return ItemsOf(json);
    default:
        return nullptr;
    }
}

// Replaces whole texts on the top level only: ["$0", "id $0"] with the argument 7 becomes [7, "id
// $0"]. A number beyond the arguments stays as text.
ValueArray WithArguments(ValueArray values, const ValueArray& arguments)
{
    for (Value& value : values)
        for (size_t i = 0; i < arguments.size(); i++)
            if (value.IsText() && value.TextView() == "$" + std::to_string(i))
                value = arguments[i];
    return values;
}

}

Result<Value> DesktopAndroid::StaticField(std::string_view className, std::string_view field)
{
    return CallStatic(className, field, {});
}

Result<Value> DesktopAndroid::CallStatic(std::string_view className, std::string_view method,
                                         ValueArray arguments)
{
    const Json answer = Device::Settings().android[className][method];
    if (!answer.IsObject())
        return Error{"this machine has no " + std::string(className) + "." + std::string(method)};
    // Comes before the listeners are stored, so a failing call leaves the earlier ones in place.
    if (answer.Has("fails"))
        return Error{answer["fails"].ToText()};
    for (const Value& argument : arguments)
        if (const auto listener = argument.As<Object>())
            for (const auto& [name, callback] : listener->callbacks)
                listeners[{std::string(className), name}] = callback;
    // Looked up after the new listeners are stored, so a call can answer the very listener it was
    // given. Names without a listener are passed over.
    const Json calls = answer["calls"];
    for (size_t i = 0; i < calls.Count(); i++)
        if (const auto found = listeners.find({std::string(className), calls.NameAt(i)});
            found != listeners.end())
            Tasks::After(answer["after"].ToNumber(),
                         [callback = found->second, given = WithArguments(ItemsOf(calls.At(i)), arguments)] {
                             callback(given);
                         });
    return FromJson(answer["returns"]);
}

Result<Value> DesktopAndroid::Call(const Value& object, std::string_view method, ValueArray arguments)
{
    const auto target = object.As<Object>();
    if (!target)
        return Error{"a method can be called on an Android object only"};
    return CallStatic(target->className, method, std::move(arguments));
}

void DesktopAndroid::RunOnUiThread(std::function<void()> job)
{
    // The desktop has no separate UI thread, so the job goes to the main thread.
    MainThread::Post(std::move(job));
}
