#pragma once

#include "engine/tree/Component.h"
#include "framework/client/logic/RoomListeners.h"
#include "framework/client/logic/channels/AreaConnect.h"
#include "framework/client/network/ClientListener.h"
#include "framework/core/interfaces/GameServices.h"
#include "framework/scripts/ScriptCalls.h"
#include "framework/ui/BasePage.h"

// Each operation goes to the script's method of the same name, with the script object first.
namespace Qel::ScriptExt::Adapt {

class BehaviourAdapter final : public Component, public Adaptor
{
public:
    // The component is created before it has a script object, so this runs the script's OnCreate.
    void Attach(ScriptObject object)
    {
        instance = std::move(object);
        Forward("OnCreate");
    }

    void OnStart() override { Forward("OnStart"); }
    void OnUpdate() override { Forward("OnUpdate"); }
};

class NodePageAdapter final : public NodePage, public Adaptor
{
public:
    using Adaptor::Adaptor;

    Json InitState() override;
    void InitComponents() override { Forward("InitComponents"); }
    void OnInit() override { Forward("OnInit"); }
    void OnDestroy() override { Forward("OnDestroy"); }
};

class NodeComponentAdapter final : public NodeComponent, public Adaptor
{
public:
    using Adaptor::Adaptor;

    std::string GetKey() const override { return Forward("GetKey").ToText(); }
    void OnInit() override { Forward("OnInit"); }
    void OnDestroy() override { Forward("OnDestroy"); }
};

// A call on the network thread is posted to the main thread, and gets no result.
class NamespaceListenerAdaptor final : public Corvane::Network::NamespaceListener, public Adaptor
{
public:
    using Adaptor::Adaptor;

    void OnConnect(bool success) override { Notify("OnConnect", success); }
    void OnReconnecting() override { Notify("OnReconnecting"); }
    void OnReconnect(bool success) override { Notify("OnReconnect", success); }
    void OnDisconnect() override { Notify("OnDisconnect"); }
    void OnError(const std::string& message) override { Notify("OnError", message); }
    Value OnEvent(uint8_t event, std::span<const Value> parameters) override;

private:
    void Notify(const char* method, Value argument = {});

    Lifetime life;
};

class GameAreaListenerAdaptor final : public Corvane::Logic::GameAreaListener, public Adaptor
{
public:
    using Adaptor::Adaptor;
    using PlayerPtr = Corvane::Logic::PlayerPtr;
    using NetworkEsse = Corvane::Logic::NetworkEsse;

    void OnConnect() { Forward("OnConnect"); }
    void OnFailConnect() { Forward("OnFailConnect"); }
    void OnSwitchArea() override { Forward("OnSwitchArea"); }
    // A script has no control to hand over: its call of the last argument says that none was made.
    void OnInstance(int32_t index, uint8_t relation, const PlayerPtr& player, Vec3f position, bool isLocal,
                    NetworkEsse* master, const Created& created) override;
    void OnDestroy(NetworkEsse* esse, const PlayerPtr& player) override
    {
        Forward("OnDestroy", esse, player);
    }
    void OnEnterArea(Corvane::Logic::GameAreaType type, Vec3f position) override
    {
        Forward("OnEnterArea", int32_t(type), position);
    }
    void OnProcessArea(const Value& data) override { Forward("OnProcessArea", data); }
};

class GameBeforeListenerAdaptor final : public Corvane::Logic::GameBeforeListener, public Adaptor
{
public:
    using Adaptor::Adaptor;
    using PlayerPtr = Corvane::Logic::PlayerPtr;

    void OnEnterRoom(bool first) override { Forward("OnEnterRoom", first); }
    void OnPlayerJoin(const PlayerPtr& player) override { Forward("OnPlayerJoin", player); }
    void OnPlayerLeave(const PlayerPtr& player) override { Forward("OnPlayerLeave", player); }
    void OnPlayerRejoin(const PlayerPtr& player) override { Forward("OnPlayerRejoin", player); }
    void OnFailConnect() override { Forward("OnFailConnect"); }
    void OnProcessRoom(const Value& data) override { Forward("OnProcessRoom", data); }
};

class DefineLoadResourceAdapter final : public DefineLoadResource, public Adaptor
{
public:
    using Adaptor::Adaptor;

    void LoadResource(std::string_view name, std::span<const uint8_t> data) override
    {
        Forward("LoadResource", name, Value::Bytes(data));
    }
};

// For trying out a script class that derives from a compiled one.
class ClassInheritanceTest
{
public:
    virtual ~ClassInheritanceTest() = default;

    virtual void TestAbstract() = 0;
    virtual void TestVirtual(ClassInheritanceTest* /*other*/) {}
};

class ClassInheritanceAdaptor final : public ClassInheritanceTest, public Adaptor
{
public:
    using Adaptor::Adaptor;

    void TestAbstract() override { Forward("TestAbstract"); }
    void TestVirtual(ClassInheritanceTest* other) override;

private:
    bool isInVirtual = false;
};

}
