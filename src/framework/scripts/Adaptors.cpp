#include "framework/scripts/Adaptors.h"

#include "engine/run/MainThread.h"

namespace Qel::ScriptExt::Adapt {

Json NodePageAdapter::InitState()
{
    const Json state = Forward("InitState").ToJson();
    return state.IsObject() ? state : Json::Object();
}

Value NamespaceListenerAdaptor::OnEvent(uint8_t event, std::span<const Value> parameters)
{
    if (!MainThread::IsMainThread())
    {
        MainThread::Post(life.Guard([this, event, copy = ValueArray(parameters.begin(), parameters.end())] {
            OnEvent(event, copy);
        }));
        return {};
    }
    const Value answer = Forward("OnEvent", int32_t(event), parameters).ToValue();
    if (answer.IsArray() || answer.IsNil())
        return answer;
    Log::Error("{0}: OnEvent must return a list or nothing", ToString());
    return {};
}

void NamespaceListenerAdaptor::Notify(const char* method, Value argument)
{
    if (MainThread::IsMainThread())
        Forward(method, argument);
    else
        MainThread::Post(life.Guard([this, method, argument] { Forward(method, argument); }));
}

void GameAreaListenerAdaptor::OnInstance(int32_t index, uint8_t relation, const PlayerPtr& player,
                                         Vec3f position, bool isLocal, NetworkEsse* master,
                                         const Created& created)
{
    const std::function<void(Json)> done = [created](const Json&) { created(nullptr); };
    Forward("OnInstance", index, int32_t(relation), player, position, isLocal, master, done);
}

void ClassInheritanceAdaptor::TestVirtual(ClassInheritanceTest* other)
{
    if (std::exchange(isInVirtual, true))
        return;
    const auto* scripted = dynamic_cast<const Adaptor*>(other);
    Forward("TestVirtual", scripted ? scripted->Instance() : ScriptObject());
    isInVirtual = false;
}

}
