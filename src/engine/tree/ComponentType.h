#pragma once

#include "engine/base/FieldTable.h"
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
    // None for a base class or an interface.
    std::unique_ptr<Component> (*create)();
    // Whether a component is of this class, derives from it or implements it.
    bool (*includes)(const Component& component);
    // None for classes that content sets nothing on.
    const FieldTable* fields;
    bool updates;
    bool updatesLate;
    bool drawsGui;

    template <class T>
    static const ComponentType& Of();
};

// Whether a callback is no longer the empty one of Component.
template <class Callback>
constexpr bool Overrides(Callback)
{
    return !std::is_same_v<Callback, void (Component::*)()>;
}

template <class T>
const ComponentType& ComponentType::Of()
{
    constexpr auto fields = [] {
        if constexpr (requires { T::Fields(); })
            return &T::Fields();
        else
            return static_cast<const FieldTable*>(nullptr);
    };
    static const ComponentType type = []
    {
        ComponentType made = {
            .name = fields() ? fields()->ClassName() : std::string_view(typeid(T).name()),
            .id = typeid(T),
            .create = nullptr,
            .includes = [](const Component& component)
            { return dynamic_cast<const T*>(&component) != nullptr; },
            .fields = fields(),
            .updates = false,
            .updatesLate = false,
            .drawsGui = false,
        };
        if constexpr (std::is_base_of_v<Component, T>)
        {
            if constexpr (std::is_default_constructible_v<T>)
                made.create = [] { return std::unique_ptr<Component>(std::make_unique<T>()); };
            made.updates = Overrides(&T::OnUpdate);
            made.updatesLate = Overrides(&T::OnLateUpdate);
            made.drawsGui = Overrides(&T::OnImmediateGui);
        }
        return made;
    }();
    return type;
}
