#pragma once

#include "engine/base/calls/Payload.h"
#include "engine/tree/ComponentType.h"

#include <any>
#include <functional>
#include <memory>
#include <string_view>
#include <vector>

// Classes, functions and methods by the names that content, project hooks and buttons use. Each module has
// one function that registers its own, called from one place at the start.
namespace Classes {

// Components, by the class name of their field table or a given one. A name that another class has throws.
void AddComponent(const ComponentType& type, std::string_view name);
template <class T>
void AddComponent()
{
    AddComponent(ComponentType::Of<T>(), ComponentType::Of<T>().name);
}
// None for an unknown name.
const ComponentType* FindComponent(std::string_view name);
// The name that content writes for it; empty when it was not registered.
std::string_view NameOf(const ComponentType& type);
std::vector<std::string_view> ComponentNames();

// Static functions of a class, with their exact signature.
void AddFunction(std::string_view className, std::string_view name, std::any function);
const std::any* FindFunction(std::string_view className, std::string_view name);
template <class Signature>
void AddFunction(std::string_view className, std::string_view name, std::function<Signature> function)
{
    AddFunction(className, name, std::any(std::move(function)));
}
// Empty when it is not there. One that is there with another signature is a wrong call.
template <class Signature>
std::function<Signature> Function(std::string_view className, std::string_view name)
{
    const std::any* found = FindFunction(className, name);
    return found ? std::any_cast<const std::function<Signature>&>(*found) : nullptr;
}

// Factories, by full class name: Add<MainPage, PageLogic, BasePage&>("game.Page.MainPage") lets
// Make<PageLogic, BasePage&>("game.Page.MainPage", page) make one.
template <class T, class Base, class... Args>
void Add(std::string_view fullName)
{
    AddFunction<std::unique_ptr<Base>(Args...)>(fullName, "", [](Args... arguments) {
        return std::make_unique<T>(std::forward<Args>(arguments)...);
    });
}
// None for an unknown name.
template <class Base, class... Args>
std::unique_ptr<Base> Make(std::string_view fullName, std::type_identity_t<Args>... arguments)
{
    const auto make = Function<std::unique_ptr<Base>(Args...)>(fullName, "");
    return make ? make(std::forward<Args>(arguments)...) : nullptr;
}

// Methods of components, for timed calls, messages, animation events and authored buttons. A method takes a
// payload or nothing.
using Method = std::function<void(Component& component, const Payload& payload)>;
void AddMethod(const ComponentType& type, std::string_view name, Method method);
template <class T, class C>
void AddMethod(std::string_view name, void (C::*method)())
{
    AddMethod(ComponentType::Of<T>(), name,
              [method](Component& component, const Payload&) { (dynamic_cast<T&>(component).*method)(); });
}
template <class T, class C>
void AddMethod(std::string_view name, void (C::*method)(const Payload&))
{
    AddMethod(ComponentType::Of<T>(), name, [method](Component& component, const Payload& payload) {
        (dynamic_cast<T&>(component).*method)(payload);
    });
}
// Whether the component's class, or a base of it, has the method. It runs in its own guard.
bool Call(Component& component, std::string_view method, const Payload& payload = {});
// To every component of an object that has the method; no receiver is fine.
void Send(SceneObject& object, std::string_view method, const Payload& payload = {});

}
