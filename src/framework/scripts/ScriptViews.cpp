#include "framework/scripts/ScriptViews.h"

#include "engine/tree/SceneObject.h"
#include "framework/core/messages/SystemEvent.h"
#include "framework/core/messages/SystemMessage.h"
#include "framework/scripts/Register.h"
#include "framework/scripts/ScriptCalls.h"
#include "framework/ui/BasePage.h"
#include "framework/ui/NodeHelper.h"

namespace Qel::ScriptExt {

namespace {

using ViewArguments = std::span<const ScriptValue>;

// Collects the functions of a view. Each gets the object, once it is known to be alive.
template <class T>
class View
{
public:
    explicit View(T& target) : target(&target), handle(target.GetHandle()) {}

    template <class F>
    View& Add(std::string name, F call)
    {
        members.emplace_back(std::move(name),
                             ScriptValue::Function([target = target, handle = handle,
                                                    call](ViewArguments arguments) -> ScriptValue {
                                 if (!handle.IsAlive())
                                     ThrowEmptyRef();
                                 if constexpr (std::is_void_v<decltype(call(*target, arguments))>)
                                 {
                                     call(*target, arguments);
                                     return {};
                                 }
                                 else
                                     return call(*target, arguments);
                             }));
        return *this;
    }
    operator ScriptValue() const { return members; }

private:
    T* target;
    Handle handle;
    ScriptValue::Members members;
};

Payload PayloadOf(const ScriptValue& value)
{
    const Json json = value.ToJson();
    switch (json.GetKind())
    {
    case Json::Kind::Bool:
        return json.ToBool();
    case Json::Kind::Int:
        return json.ToInt();
    case Json::Kind::Float:
    case Json::Kind::Double:
        return json.ToFloat();
    case Json::Kind::Text:
        return json.ToText();
    default:
        return json.IsNone() ? Payload() : Payload(json);
    }
}

template <class T>
constexpr std::string_view formName = std::is_void_v<T>              ? ""
                                      : std::same_as<T, std::string> ? "text"
                                      : std::same_as<T, int32_t>     ? "int"
                                      : std::same_as<T, float>       ? "float"
                                      : std::same_as<T, bool>        ? "bool"
                                                                     : "json";

// Hands the script's handler to `use` as a callback of the form that the script names, if that is one of
// these.
template <class Form, class... Others>
void WithForm(ViewArguments arguments, const auto& use)
{
    const std::string form = arguments[2].ToText();
    if (form != formName<Form>)
    {
        if constexpr (sizeof...(Others) > 0)
            WithForm<Others...>(arguments, use);
        else
            throw DataError("this handler cannot have the form \"" + form + "\"");
    }
    else if constexpr (std::is_void_v<Form>)
        use(Callback<void()>::Of(arguments[1].ToObject()));
    else
        use(Callback<void(Form)>::Of(arguments[1].ToObject()));
}

// Those that any page needs. The rest belong to the compiled game.
SystemValue SystemValueNamed(const std::string& name)
{
    const SystemMessage& messages = SystemMessage::Ids();
    const SystemEvent& events = SystemEvent::Ids();
    const std::pair<std::string_view, SystemValue> known[] = {{"InitApp", messages.InitApp},
                                                              {"InitAppKey", messages.InitAppKey},
                                                              {"LoadingScene", messages.LoadingScene},
                                                              {"LoadedScene", messages.LoadedScene},
                                                              {"LoginSuccess", messages.LoginSuccess},
                                                              {"LoginFail", messages.LoginFail},
                                                              {"AppNeedLogin", messages.AppNeedLogin},
                                                              {"Error", messages.Error},
                                                              {"JumpScene", events.JumpScene},
                                                              {"BackScene", events.BackScene},
                                                              {"ReplaceScene", events.ReplaceScene},
                                                              {"GuestLogin", events.GuestLogin},
                                                              {"Logout", events.Logout}};
    for (const auto& [knownName, id] : known)
        if (knownName == name)
            return id;
    throw DataError("scripts know no message or event " + name);
}

SceneObject* ChildNamed(const SceneObject& object, std::string_view name)
{
    for (size_t i = 0; i < object.ChildCount(); i++)
        if (object.Child(i)->Name() == name)
            return object.Child(i);
    return nullptr;
}

void RegisterScriptComponent(BasePage& page, ViewArguments a)
{
    const Json state = a[1].ToJson();
    page.RegisterComponent(Register::As<NodeComponent>(a[0].ToObject()),
                           state.IsObject() ? state : Json::Object());
}

}

ScriptValue ViewOf(SceneObject* object)
{
    if (!object)
        return {};
    using A = ViewArguments;
    return View(*object)
        .Add("Name", [](SceneObject& o, A) { return o.Name(); })
        .Add("IsActive", [](SceneObject& o, A) { return o.IsActive(); })
        .Add("SetActive", [](SceneObject& o, A a) { o.SetActive(a[0].ToJson().ToBool()); })
        .Add("Position", [](SceneObject& o, A) { return ToScript(o.Position()); })
        .Add("SetPosition",
             [](SceneObject& o, A a) {
                 o.SetPosition({a[0].ToJson().ToFloat(), a[1].ToJson().ToFloat(), a[2].ToJson().ToFloat()});
             })
        .Add("Parent", [](SceneObject& o, A) { return ViewOf(o.Parent()); })
        .Add("Child", [](SceneObject& o, A a) { return ViewOf(ChildNamed(o, a[0].ToText())); })
        .Add("Destroy", [](SceneObject& o, A) { o.Destroy(); })
        .Add("GetComponent", [](SceneObject& o, A a) { return Register::GetComponent(o, a[0].ToText()); })
        .Add("AddComponent", [](SceneObject& o, A a) { return Register::AddComponent(o, a[0].ToText()); });
}

ScriptValue ViewOf(Component* component)
{
    if (!component)
        return {};
    return View(*component)
        .Add("Object", [](Component& c, ViewArguments) { return ViewOf(&c.Object()); })
        .Add("Call",
             [](Component& c, ViewArguments a) { return Classes::Call(c, a[0].ToText(), PayloadOf(a[1])); });
}

ScriptValue ViewOf(BasePage& page)
{
    using A = ViewArguments;
    return View(page)
        .Add("State", [](BasePage& p, A) { return p.state; })
        .Add("Param", [](BasePage& p, A) { return p.param; })
        .Add("Root", [](BasePage& p, A) { return ViewOf(p.Root ? &p.Root->Object() : nullptr); })
        .Add("RefreshUI", [](BasePage& p, A) { p.RefreshUI(); })
        .Add("RefreshChildUI", [](BasePage& p, A a) { p.RefreshChildUI(a[0].ToText()); })
        .Add("RegisterComponent", RegisterScriptComponent)
        .Add("OnClick",
             [](BasePage& p, A a) {
                 WithForm<void, std::string, int32_t, Json>(
                     a, [&](auto call) { p.OnClick(a[0].ToText(), call); });
             })
        .Add("OnChange",
             [](BasePage& p, A a) {
                 WithForm<std::string, int32_t, float, bool, Json>(
                     a, [&](auto call) { p.OnChange(a[0].ToText(), call); });
             })
        .Add("Receive",
             [](BasePage& p, A a) {
                 WithForm<void, std::string, int32_t, float, bool, Json>(
                     a, [&](auto call) { p.Receive(SystemValueNamed(a[0].ToText()), call); });
             })
        .Add("Trigger",
             [](BasePage& p, A a) { p.Trigger(SystemValueNamed(a[0].ToText()), PayloadOf(a[1])); });
}

}
