#pragma once

#include "framework/client/logic/streams/MessageInfo.h"
#include "framework/client/logic/streams/StreamReader.h"

#include <functional>
#include <tuple>

namespace Qel::Corvane::Logic {

// The methods of a class that can be called on all clients. Their order gives their numbers on the wire.
//
//     const MessageCache& Walker::Messages() const
//     {
//         static const MessageCache table = MessageCache("Walker", BaseControl::Messages())
//             .Add({"Wave", MessageExcuter::Agent}, &Walker::Wave);
//         return table;
//     }
//     void Walker::Wave(int32_t times)
//     {
//         if (!esse->Message("Wave", {times}))
//             return; // it comes back, on every client
//         ...
//     }
class MessageCache
{
public:
    struct Method
    {
        Message declaration;
        size_t parameters;
        // Throws DataError for arguments of the wrong kinds, before the method runs.
        std::function<void(Referable& object, const Value& arguments)> invoke;
    };

    explicit MessageCache(std::string className) : className(std::move(className)) {}
    // Begins with the methods of a base class.
    MessageCache(std::string className, const MessageCache& base)
        : className(std::move(className)), methods(base.methods)
    {
    }

    // Throws std::logic_error for the 65th method.
    template <class T, class R, class... Args>
    MessageCache& Add(Message declaration, R (T::*method)(Args...))
    {
        const auto invoke = [method](Referable& object, const Value& arguments) {
            [[maybe_unused]] StreamReader reader(arguments);
            // The braces fix the order of the reads.
            std::tuple<T&, std::decay_t<Args>...> call{dynamic_cast<T&>(object),
                                                       Argument<std::decay_t<Args>>(reader.ReceiveNext())...};
            std::apply(method, call);
        };
        return Append({std::move(declaration), sizeof...(Args), invoke});
    }

    const std::string& ClassName() const { return className; }
    // None for an unknown index or name. Of two methods with one name, the later counts.
    const Method* Find(size_t index) const { return index < methods.size() ? &methods[index] : nullptr; }
    std::optional<uint8_t> IndexOf(std::string_view name) const;

private:
    template <class T>
    static T Argument(const Value& value)
    {
        bool fits = true;
        if constexpr (std::same_as<T, bool>)
            fits = value.GetKind() == Value::Kind::Bool;
        else if constexpr (std::integral<T> || std::is_enum_v<T>)
            fits = value.IsInteger();
        else if constexpr (std::floating_point<T>)
            fits = value.IsNumber();
        else if constexpr (std::same_as<T, std::string>)
            fits = value.IsText() || value.IsNil();
        if (!fits)
            value.Refuse("what the method takes");
        return FromStream<T>(value);
    }
    MessageCache& Append(Method method);

    std::string className;
    std::vector<Method> methods;
};

namespace Proxy {

// Builds the table of a class with a static Messages ahead of its first use.
template <class T>
void RegisterMessageObject()
{
    T::Messages();
}

}

}
