#pragma once

#include "engine/tree/Component.h"

#include <string_view>
#include <utility>

// What a callback of the component has thrown. Call it inside a catch block.
void LogFailure(std::string_view callback, const Component& component) noexcept;
// The next scene's failures are logged anew.
void ForgetFailures();

// Calls a component back. An exception is logged with the component's class and the path of its object, once
// for each place in a scene: many are called in every frame. The caller goes on.
template <class Call>
void CallGuarded(std::string_view callback, Component& component, Call&& call) noexcept
{
    try
    {
        std::forward<Call>(call)(component);
    }
    catch (...)
    {
        LogFailure(callback, component);
    }
}
