#include "framework/scripts/Register.h"

#include "engine/tree/SceneObject.h"
#include "framework/client/Client.h"
#include "framework/client/network/Namespace.h"
#include "framework/scripts/Adaptors.h"
#include "framework/scripts/Projects.h"
#include "framework/scripts/ScriptViews.h"

namespace Qel::ScriptExt::Register {

namespace {

using Arguments = std::span<const ScriptValue>;

template <class Base, class Adapter>
void AddAdaptor()
{
    Classes::AddFunction<std::shared_ptr<Base>(ScriptObject)>(
        adaptors, typeid(Base).name(),
        [](ScriptObject object) { return std::make_shared<Adapter>(std::move(object)); });
}

ScriptObject ScriptType(const std::string& name)
{
    const ScriptObject type = Projects::GetType(name);
    if (!type)
        throw DataError("there is no class " + name);
    return type;
}

ScriptValue NewInstance(Arguments arguments)
{
    return Projects::Domain().Instantiate(ScriptType(arguments[0].ToText()),
                                          {arguments.begin() + 1, arguments.end()});
}

ScriptValue Listen(Arguments arguments)
{
    using Corvane::Network::NamespaceListener;
    // A namespace keeps its listener for good.
    static auto& listeners = *new std::vector<std::shared_ptr<NamespaceListener>>;
    Corvane::Network::Namespace& ns = Corvane::Client::Of(arguments[0].ToValue().ToByte());
    if (ns.listener)
        throw DataError("the namespace has a listener already");
    ns.eventSync = Corvane::Network::Namespace::NeedSync::Yes;
    ns.listener = listeners.emplace_back(As<NamespaceListener>(arguments[1].ToObject())).get();
    ns.Connect();
    return {};
}

template <Log::Severity severity>
ScriptValue WriteLog(Arguments arguments)
{
    Log::Write(severity, arguments[0].ToText());
    return {};
}

}

void Init()
{
    Projects::OnInitialize().Add(OnInitialize).KeepForever();
}

void OnInitialize()
{
    AddAdaptor<Corvane::Network::NamespaceListener, Adapt::NamespaceListenerAdaptor>();
    AddAdaptor<NodeComponent, Adapt::NodeComponentAdapter>();
    AddAdaptor<NodePage, Adapt::NodePageAdapter>();
    AddAdaptor<Corvane::Logic::GameAreaListener, Adapt::GameAreaListenerAdaptor>();
    AddAdaptor<Corvane::Logic::GameBeforeListener, Adapt::GameBeforeListenerAdaptor>();

    const std::pair<const char*, ScriptValue::Function> globals[] = {
        {"Log", WriteLog<Log::Severity::Info>},
        {"LogError", WriteLog<Log::Severity::Error>},
        {"New", NewInstance},
        {"NewObject", [](Arguments arguments) { return ViewOf(SceneObject::New(arguments[0].ToText())); }},
        {"Listen", Listen}};
    for (const auto& [name, function] : globals)
        Projects::Domain().SetGlobal(name, function);
}

ScriptValue GetComponent(SceneObject& object, const std::string& type)
{
    if (const ComponentType* compiled = Classes::FindComponent(type))
        return ViewOf(object.Find(*compiled));
    const ScriptObject wanted = ScriptType(type);
    for (const auto* behaviour : object.FindAll<Adapt::BehaviourAdapter>())
        if (ScriptDomain::TypeOf(behaviour->Instance()).IsSame(wanted))
            return behaviour->Instance();
    return {};
}

ScriptValue AddComponent(SceneObject& object, const std::string& type)
{
    if (const ComponentType* compiled = Classes::FindComponent(type))
        return ViewOf(object.Add(*compiled));
    const ScriptObject instance = Projects::Domain().Allocate(ScriptType(type));
    instance.Set("object", ViewOf(&object));
    object.Add<Adapt::BehaviourAdapter>()->Attach(instance);
    return instance;
}

ScriptValue CreateInstance(Arguments arguments)
{
    const std::string type = arguments[0].ToText();
    // A compiled component cannot exist without a scene object.
    if (Classes::FindComponent(type))
        return AddComponent(*SceneObject::New(type), type);
    return Projects::Domain().Instantiate(ScriptType(type));
}

ScriptValue DLog(Arguments arguments)
{
    Log::Info("{0}\n{1}", arguments[0].ToText(), Projects::Domain().CallStack());
    return {};
}

}
