/*
 * Maps names to component types, functions and methods, so that content can reach code by text.
 * One registry holds it all: registering fills its maps, and a lookup answers with null, an empty
 * text or false for a name it does not find. Call picks the method that fits a component's class
 * and runs it guarded; Send does so for the components of an object.
 */
#include "engine/tree/Classes.h"

#include "engine/base/Log.h"
#include "engine/tree/SceneObject.h"

#include <map>
#include <string>

namespace {

struct OwnedMethod
{
    const ComponentType* type;
    Classes::Method call;
};

struct Registry
{
    std::map<std::string, const ComponentType*, std::less<>> components;
    std::map<const ComponentType*, std::string> componentNames;
    std::map<std::pair<std::string, std::string>, std::any> functions;
    // Several classes may have a method of the same name, so a name leads to a list.
    std::map<std::string, std::vector<OwnedMethod>, std::less<>> methods;
};

Registry& GetRegistry()
{
    // Built on first use, so registering works even from another file's static initialiser.
    static Registry registry;
    return registry;
}

}

void Classes::AddComponent(const ComponentType& type, std::string_view name)
{
    // Mostly a subclass without a Fields() of its own, which goes by the name of its base.
    if (const ComponentType* taken = FindComponent(name); taken && taken != &type)
        throw std::logic_error(Format("two component classes are called {0}", name));
    // A type may be registered again under a second name: both names find it, and NameOf answers
    // with the later one.
    GetRegistry().components[std::string(name)] = &type;
    GetRegistry().componentNames[&type] = name;
}

const ComponentType* Classes::FindComponent(std::string_view name)
{
    const auto& components = GetRegistry().components;
    const auto found = components.find(name);
    return found == components.end() ? nullptr : found->second;
}

std::string_view Classes::NameOf(const ComponentType& type)
{
    const auto& names = GetRegistry().componentNames;
    const auto found = names.find(&type);
    return found == names.end() ? std::string_view() : found->second;
}

std::vector<std::string_view> Classes::ComponentNames()
{
    // The views point at the registry's own keys, which are not erased.
    std::vector<std::string_view> names;
    for (const auto& [name, type] : GetRegistry().components)
        names.push_back(name);
    return names;
}

void Classes::AddFunction(std::string_view className, std::string_view name, std::any function)
{
    // A second function under the same pair of names replaces the first.
    GetRegistry().functions[{std::string(className), std::string(name)}] = std::move(function);
}

const std::any* Classes::FindFunction(std::string_view className, std::string_view name)
{
    const auto& functions = GetRegistry().functions;
    const auto found = functions.find({std::string(className), std::string(name)});
    return found == functions.end() ? nullptr : &found->second;
}

void Classes::AddMethod(const ComponentType& type, std::string_view name, Method method)
{
    GetRegistry().methods[std::string(name)].push_back({&type, std::move(method)});
}

bool Classes::Call(Component& component, std::string_view method, const Payload& payload)
{
    const auto& methods = GetRegistry().methods;
    const auto named = methods.find(method);
    if (named == methods.end())
        return false;
    const OwnedMethod* found = nullptr;
    // The component's exact class wins wherever it stands in the list; otherwise the first
    // registered type that includes it does. With a method on Base and then on Derived, a Derived
    // gets its own, and a sibling class gets Base's.
    for (const OwnedMethod& candidate : named->second)
        if (candidate.type == &component.Type() || (!found && candidate.type->includes(component)))
            found = &candidate;
    if (found)
        RunGuarded(method, found->call, component, payload);
    return found;
}

void Classes::Send(SceneObject& object, std::string_view method, const Payload& payload)
{
    // A method may destroy components or add some, so the receivers are gathered first and each is
    // tested again before its turn.
    std::vector<Ref<Component>> receivers;
    for (const auto& component : object.Components())
        receivers.push_back(component.get());
    for (const Ref<Component>& receiver : receivers)
        if (receiver)
            Call(*receiver, method, payload);
}
