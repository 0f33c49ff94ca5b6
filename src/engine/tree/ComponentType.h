#pragma once

#include "engine/base/fields/FieldTable.h"
#include "engine/tree/Component.h"

#include <memory>
#include <string_view>
#include <type_traits>
#include <typeindex>

// A component class as a value: content names it, tables map numbers to it.
struct ComponentType
{
    std::string_view name;
    std::type_index id;
    // None for classes that content sets nothing on.
    const FieldTable* fields = nullptr;
    // Whether a component is of this class, derives from it or implements it.
    bool (*includes)(const Component& component) = nullptr;
    // None for a base class or an interface.
    std::unique_ptr<Component> (*create)() = nullptr;
    // The per-frame callbacks that the class or a base of it overrides.
    bool updates = false;
    bool updatesLate = false;
    bool drawsGui = false;

    template <class T>
    static const ComponentType& Of()
    {
        static const ComponentType type = Describe<T>();
        return type;
    }

private:
    template <class T>
    static ComponentType Describe();
};

template <class T>
ComponentType ComponentType::Describe()
{
    ComponentType type = {.name = typeid(T).name(), .id = typeid(T)};
    if constexpr (requires { T::Fields(); })
    {
        type.fields = &T::Fields();
        type.name = type.fields->ClassName();
    }
    type.includes = [](const Component& component) { return dynamic_cast<const T*>(&component) != nullptr; };
    if constexpr (std::is_base_of_v<Component, T>)
    {
        using Callback = void (Component::*)();
        type.updates = !std::is_same_v<decltype(&T::OnUpdate), Callback>;
        type.updatesLate = !std::is_same_v<decltype(&T::OnLateUpdate), Callback>;
        type.drawsGui = !std::is_same_v<decltype(&T::OnImmediateGui), Callback>;
        if constexpr (std::is_default_constructible_v<T>)
            type.create = [] { return std::unique_ptr<Component>(std::make_unique<T>()); };
    }
    return type;
}
