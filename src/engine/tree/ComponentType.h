#pragma once

#include "engine/base/FieldTable.h"
#include "engine/tree/Component.h"

#include <memory>
#include <string_view>
#include <typeindex>

// A component class as a value: content names it, tables map numbers to it.
struct ComponentType
{
    std::string_view name;
    std::type_index id;
    std::unique_ptr<Component> (*create)();
    // None for classes that content sets nothing on.
    const FieldTable* fields;
    bool updates;
    bool updatesLate;
    bool drawsGui;

    template <class T>
    static const ComponentType& Of();
};

template <class T>
const ComponentType& ComponentType::Of()
{
    constexpr auto fields = [] {
        if constexpr (requires { T::Fields(); })
            return &T::Fields();
        else
            return static_cast<const FieldTable*>(nullptr);
    };
    static const ComponentType type = {
        .name = fields() ? fields()->ClassName() : std::string_view(typeid(T).name()),
        .id = typeid(T),
        .create = [] { return std::unique_ptr<Component>(std::make_unique<T>()); },
        .fields = fields(),
        .updates = !std::is_same_v<decltype(&T::OnUpdate), void (Component::*)()>,
        .updatesLate = !std::is_same_v<decltype(&T::OnLateUpdate), void (Component::*)()>,
        .drawsGui = !std::is_same_v<decltype(&T::OnImmediateGui), void (Component::*)()>,
    };
    return type;
}
