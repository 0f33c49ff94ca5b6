#include "framework/scripts/ScriptCalls.h"

#include "engine/base/values/ValueJson.h"
#include "engine/host/script/ScriptDomain.h"
#include "framework/attributes/definitions/Skill.h"
#include "framework/client/logic/channels/TeamConnect.h"
#include "framework/client/logic/sync/NetworkEsse.h"

namespace Qel::ScriptExt {

ScriptValue ToScript(std::span<const Value> values)
{
    return JsonOf(ValueArray(values.begin(), values.end()));
}

ScriptValue ToScript(const std::map<std::string, Value>& values)
{
    return JsonOf(Value::Map(ValueMap(values.begin(), values.end())));
}

ScriptValue ToScript(Vec3f position)
{
    return Json::Object({{"x", position.x}, {"y", position.y}, {"z", position.z}});
}

ScriptValue ToScript(const std::vector<std::shared_ptr<const Skill>>& skills)
{
    const Json rows = Json::Array();
    for (const auto& skill : skills)
        rows.Append(JsonOf(skill->ToObject()));
    return rows;
}

ScriptValue ToScript(const std::shared_ptr<Corvane::Logic::GamePlayer>& player)
{
    if (!player)
        return {};
    return Json::Object(
        {{"UserId", player->UserId()}, {"IsLocal", player->IsLocal}, {"Instance", player->Instance()}});
}

ScriptValue ToScript(const Corvane::Logic::TeamPlayer& member)
{
    return Json::Object({{"player", ToScript(member.player).ToJson()},
                         {"Info", member.Info},
                         {"Status", member.Status},
                         {"Active", member.Active},
                         {"Location", member.Location},
                         {"Master", member.Master}});
}

ScriptValue ToScript(const Corvane::Logic::NetworkEsse* esse)
{
    return esse ? Json::Object({{"Id", int64_t(esse->Id())}}) : Json();
}

ScriptValue CallGuarded(std::string_view where, const ScriptObject& function,
                        std::initializer_list<ScriptValue> arguments)
{
    ScriptValue result;
    RunGuarded(where, [&] { result = function.Call(arguments); });
    return result;
}

std::string Adaptor::ToString() const
{
    return Method("ToString") ? Forward("ToString").ToText() : ScriptDomain::NameOf(instance);
}

ScriptObject Adaptor::Method(const std::string& name) const
{
    if (!instance)
        return {};
    const auto [method, isNew] = methods.try_emplace(name);
    if (isNew)
        RunGuarded(name, [&] { method->second = instance.Get(name).ToObject(); });
    return method->second;
}

}
