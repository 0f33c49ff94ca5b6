#pragma once

#include "engine/base/Lifetime.h"
#include "engine/base/calls/Payload.h"
#include "engine/base/json/JsonArray.h"

#include <functional>
#include <tuple>
#include <type_traits>

// One handler for each of several signatures. The exact signature of a lambda chooses its place, so that a
// text never reaches a handler of numbers; a later handler replaces the earlier one.
template <class... Signatures>
class HandlerSet
{
    template <class F, class R, class... Args>
    using Stored = std::function<R(std::decay_t<Args>...)>;

public:
    template <class F>
    void Set(F handler)
    {
        using Function = typename SignatureOf<F>::template Apply<Stored, F>;
        static_assert((std::is_same_v<Function, std::function<Signatures>> || ...),
                      "no form takes exactly these arguments");
        std::get<Function>(handlers) = std::move(handler);
    }

    // Whether there was a handler. It runs as a copy: it may set its own successor.
    template <class... Args>
    bool Call(Args... arguments) const
    {
        const std::function<void(Args...)> handler = std::get<std::function<void(Args...)>>(handlers);
        if (handler)
            handler(std::move(arguments)...);
        return handler != nullptr;
    }

    template <class... Args>
    bool Has() const
    {
        return std::get<std::function<void(Args...)>>(handlers) != nullptr;
    }

    // Takes over the handlers that the other set has.
    void Merge(const HandlerSet& other)
    {
        ((std::get<std::function<Signatures>>(other.handlers)
              ? void(std::get<std::function<Signatures>>(handlers) =
                         std::get<std::function<Signatures>>(other.handlers))
              : void()),
         ...);
    }

    bool IsEmpty() const
    {
        return std::apply([](const auto&... handler) { return (!handler && ...); }, handlers);
    }

private:
    std::tuple<std::function<Signatures>...> handlers;
};

// Handlers of messages and events: one for each kind of payload, after arguments that all of them take.
template <class... First>
class PayloadHandlers
    : public HandlerSet<void(First...), void(First..., Value), void(First..., std::string),
                        void(First..., bool), void(First..., float), void(First..., int32_t),
                        void(First..., Json), void(First..., JsonArray), void(First..., Ref<::SceneObject>)>
{
public:
    // Only the handler of the payload's own kind is called.
    bool Deliver(First... first, const Payload& payload) const
    {
        switch (payload.GetKind())
        {
        case Payload::Kind::None:
            return this->Call(first...);
        case Payload::Kind::Object:
            return this->Call(first..., payload.template Get<Value>());
        case Payload::Kind::Text:
            return this->Call(first..., payload.template Get<std::string>());
        case Payload::Kind::Bool:
            return this->Call(first..., payload.template Get<bool>());
        case Payload::Kind::Float:
            return this->Call(first..., payload.template Get<float>());
        case Payload::Kind::Int:
            return this->Call(first..., payload.template Get<int32_t>());
        case Payload::Kind::JsonObject:
            return this->Call(first..., payload.template Get<Json>());
        case Payload::Kind::JsonArray:
            return this->Call(first..., JsonArray(payload.template Get<Json>()));
        case Payload::Kind::SceneObject:
            return this->Call(first..., payload.template Get<Ref<::SceneObject>>());
        }
        return false;
    }
};
