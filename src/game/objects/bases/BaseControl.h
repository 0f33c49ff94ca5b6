#pragma once

#include "framework/attributes/ObjectData.h"
#include "framework/client/logic/sync/NetworkEsse.h"
#include "framework/shell/pool/ObjectService.h"
#include "framework/shell/pool/PoolUse.h"
#include "game/objects/bases/BaseBody.h"
#include "game/objects/bases/ControlDetail.h"
#include "game/objects/bases/ObjectLog.h"

namespace Qel {

class AttrEnv;
struct AttrEventInfo;

// A game object that the sync service replicates, with a definition, attributes and data. ControlService
// makes it. Once destroyed it stays inactive until its scene ends, and every PoolRef to it reads as none.
class BaseControl : public BaseBody, public virtual Control, public Corvane::Logic::InitSyncListener
{
public:
    using NetworkEsse = Corvane::Logic::NetworkEsse;
    using StreamReader = Corvane::Logic::StreamReader;
    using StreamWriter = Corvane::Logic::StreamWriter;

    // The remote call at the end of the life time. A derived class declares it in its Messages.
    static constexpr std::string_view TIME_OUT = "OnTime";

    static const FieldTable& Fields();

    ObjectInfo detail;
    std::shared_ptr<ObjectAttr> attr;
    std::shared_ptr<ObjectData> data;
    ObjectControl control = ObjectControl::Base;
    int32_t birthTime = 0; // Unix seconds
    std::function<void(NetworkEsse&)> RegisterAction;

    void Init(const ObjectInfo& info, ObjectControl kind, SceneObject* masterObject, int32_t slot);
    // With a network object it asks for that to be destroyed, which only its agent can.
    void Recovery();
    // Runs once, also when the scene object is destroyed. An override calls this last.
    virtual void Destroy();

    // The network object once it is registered, and as it was bound.
    NetworkEsse* Esse() const { return esse && esse->Id() != 0 ? esse.get() : nullptr; }
    NetworkEsse* GetSync() const final { return esse.get(); }
    Control* GetMaster() const final { return master.Get(); }
    bool IsPlayer() const final;
    bool IsMainPlayer() const { return control == ObjectControl::Player; }
    // A computer player for which this client acts.
    bool IsAiPlayer() const;
    int32_t GetIdentity() const override;
    // Both throw std::logic_error unless a derived class supplies them.
    bool IsEnemy(const DataObject* other) const override;
    bool IsPartner(const DataObject* other) const override;
    int32_t GetCategory() const { return detail.category; }
    virtual std::string GetObjectType() const { return "base"; }
    std::string GetName() const final { return detail.refInfo.name; }
    ObjectAttrInf* GetAttr() const final { return attr.get(); }
    Skin* GetSkin() const { return BaseBody::GetObject(); }
    float GetRadius() const final { return detail.baseInfo.radius; }
    float GetHeight() const final { return detail.baseInfo.height; }
    virtual float GetMoveSpeed() const { return detail.baseInfo.speed; }
    virtual float GetRotateSpeed() const { return detail.baseInfo.rotate; }
    float GetUpdateTime() const { return updateTime; }
    void SetUpdateTime(float seconds) { updateTime = seconds; }
    // Turns the skin; the scene object itself is never turned.
    void UpdateRotation(Quat rotation) override;

    // Adds to data attributes, and reports those that the room watches if this client drives the control. The
    // lists come back holding the new values.
    void UpdateData(uint8_t dataIndex, int32_t increment);
    void UpdateData(std::string_view key, int32_t increment);
    void UpdateData(std::span<const uint8_t> dataIndexes, std::span<int32_t> values);
    void UpdateData(std::span<const std::string> keys, std::span<int32_t> values);
    // Adds to the slot that DataService has for the kind and category.
    void UpdateExt(uint8_t kind, int32_t category, float change);
    // These work on the slots of the registered network object only.
    template <class T>
    void UpdateFormat(uint16_t slot, T value)
    {
        if (Esse())
            esse->UpdateData(slot, std::move(value), true);
    }
    using BaseBody::GetData;
    template <class T = float>
    T GetData(uint16_t slot) const
    {
        return Esse() ? esse->GetData<T>(slot) : T();
    }

    void Message(Control& target, uint8_t type, uint8_t category = 0, int32_t value = 0);
    void OnMessage(Control*, uint8_t /*type*/, uint8_t /*category*/, int32_t /*value*/) override {}
    void OnReady() override {}
    void OnFinish() override {}
    // Runs an attribute event of the definition, or a given one.
    void Trigger(const AttrEventInfo& info, int32_t eventIndex, AttrEnv& env) const;
    void Handle(const AttrEventInfo& info, const AttrEvent* event, AttrEnv& env) const;
    // Sends TIME_OUT through the network object.
    void TimeOut();
    void TimeOutBack() { OnTime(); }

    void InitSync(NetworkEsse& networkObject) final;
    void InitMeta(StreamWriter& writer) override;
    void OnInitMeta(StreamReader& reader) override;
    void InitData(StreamWriter& writer) override;
    void OnInitData(StreamReader& reader) override;
    void OnRegister(NetworkEsse& networkObject) final;
    void OnDestroyed() final { DestroyOnce(); }

    // An override calls these too.
    void OnFieldsSet() override;
    void OnDestroy() override { DestroyOnce(); }

protected:
    // The steps of Init.
    void InitInfo(const ObjectInfo& info, ObjectControl kind, SceneObject* masterObject);
    void InitEntity();
    void InitEntity(Entity target);
    void SetSkin(std::string_view skinName);
    virtual void FormatExtend(const Value& /*rows*/) {}
    virtual void Init() {}

    // The network object was bound: the place to call its Sync.
    virtual void OnInitSync(NetworkEsse& /*networkObject*/) {}
    virtual void OnInitData() {}
    virtual void OnUpdateData(int32_t /*dataIndex*/) {}
    virtual void OnTime() {}
    virtual void OnRecovery() {}

    // Returns the current plugin if there is one, else a new one below the parent or this control.
    template <class T>
    T* SetPlugin(T* current, std::string_view pluginName, SceneObject* parent = nullptr)
    {
        return current ? current
                       : ObjectService::single()->MakePlugin<T>(pluginName, parent ? parent : &Object());
    }
    // Whatever `debug` says.
    void Log(std::string_view text) const { ObjectLog::Write(LogTools::Level::Info, *this, text); }
    template <class... Args>
    void Log(std::string_view text, std::string_view format, const Args&... arguments) const
    {
        ObjectLog::Write(LogTools::Level::Info, *this, text, Format(format, arguments...));
    }

    Corvane::Logic::EssePtr esse;

private:
    void DestroyOnce();
    int32_t AddToData(uint8_t dataIndex, int32_t increment);
    Value DataEntry(Value dataIndex, Value value) const;
    void Report(ValueArray entries) const;

    ControlDetail authored;
    Ref<Control> master;
    float updateTime = 0;
    bool recoverOnRegister = false;
};

}
