/*
 * Takes a control from its definition to its end, on its own or tied to a network object. Init
 * fills in the definition, entity, collider and skin; InitSync then stores the network object, and
 * OnRegister writes its id into the entity's record. Recovery ends the control directly when there
 * is no network object, and otherwise through that object, if need be only after registration. A
 * control with a live time also carries its time of birth in the network data, from which the
 * reader works out the time left.
 */
#include "game/objects/bases/BaseControl.h"

#include "engine/base/Log.h"
#include "engine/tree/entities/EntityWorld.h"
#include "framework/attributes/AttrService.h"
#include "framework/core/texts/DateTools.h"
#include "game/objects/entities/EntityData.h"
#include "game/objects/services/ControlService.h"

// The life of a control. BaseControlData.cpp has its data.
namespace Qel {

const FieldTable& BaseControl::Fields()
{
    static const FieldTable table = FieldTable::Of<BaseControl>("BaseControl")
                                        .Base<BaseBody>()
                                        .Add("detail", &BaseControl::authored, "Its definition");
    return table;
}

void BaseControl::OnFieldsSet()
{
    BaseBody::OnFieldsSet();
    // Init later replaces this with the definition that it is given.
    detail = authored.ToInfo();
}

void BaseControl::Init(const ObjectInfo& info, ObjectControl kind, SceneObject* masterObject, int32_t slot)
{
    index = slot;
    exist = true;
    // The order matters: the entity's record takes its category, identity and master from what
    // InitInfo sets, and InitBase needs the entity that InitEntity creates.
    InitInfo(info, kind, masterObject);
    InitEntity();
    InitBase(detail.baseInfo);
    SetSkin(detail.skin);
    FormatExtend(detail.extend);
    Init();
}

void BaseControl::InitInfo(const ObjectInfo& info, ObjectControl kind, SceneObject* masterObject)
{
    detail = info;
    control = kind;
    attr = std::make_shared<ObjectAttr>(detail.attr, Services::AttrService::single());
    // Whoever keeps the view, as StatisticsService does, keeps the vector with it.
    data = {new ObjectData(*attr), [viewed = attr](const ObjectData* view) { delete view; }};
    master = masterObject ? masterObject->Find<Control>() : nullptr;
}

void BaseControl::InitEntity()
{
    // Before PlaceEntity, which copies this rotation to the entity.
    Object().SetRotation({});
    PlaceEntity();
    InitEntity(entity);
}

void BaseControl::InitEntity(Entity target)
{
    // The id is not set here; OnRegister adds it once the network object has one.
    ObjectService::EntityManager().Set(target, EntityData{.index = index,
                                                          .category = detail.category,
                                                          .identity = GetIdentity(),
                                                          .master = master ? master->GetEntity() : Entity(),
                                                          .radius = GetRadius()});
}

void BaseControl::SetSkin(std::string_view skinName)
{
    MakeSkin(skinName);
    if (!skin)
        ::Log::Error("target control skin empty skinName: {0}", skinName);
}

void BaseControl::Recovery()
{
    // A recovery that already waits for registration returns here, so OnRecovery does not run
    // twice for it.
    if (!exist || recoverOnRegister)
        return;
    OnRecovery();
    if (!esse)
        DestroyOnce();
    else if (Esse())
        esse->Destroy();
    else
        recoverOnRegister = true;
}

void BaseControl::DestroyOnce()
{
    if (exist)
        Destroy();
}

void BaseControl::Destroy()
{
    // Clearing the flag first makes a repeated or nested call return at once, so the control is
    // handed to the service once per life.
    if (!std::exchange(exist, false))
        return;
    entity.Reset();
    ControlService::single()->DestroyControl(*this);
}

bool BaseControl::IsPlayer() const
{
    return control == ObjectControl::Player || control == ObjectControl::OtherPlayer;
}

bool BaseControl::IsAiPlayer() const
{
    return control == ObjectControl::AiPlayer && Esse() && esse->IsAgent();
}

int32_t BaseControl::GetIdentity() const
{
    // Follows the masters up to the topmost one, so a control owned by another answers with its
    // owner's identity and not with that of its own definition.
    return master ? master->GetIdentity() : detail.identity;
}

bool BaseControl::IsEnemy(const DataObject*) const
{
    throw std::logic_error("IsEnemy is not implemented for this control");
}

bool BaseControl::IsPartner(const DataObject*) const
{
    throw std::logic_error("IsPartner is not implemented for this control");
}

void BaseControl::UpdateRotation(Quat rotation)
{
    if (Skin* shown = GetSkin())
        shown->SetRotation(rotation);
}

void BaseControl::Message(Control& target, uint8_t type, uint8_t category, int32_t value)
{
    target.OnMessage(this, type, category, value);
}

void BaseControl::Trigger(const AttrEventInfo& info, int32_t eventIndex, AttrEnv& env) const
{
    // Without a table of events the handler gets a null event.
    Handle(info, detail.attrEvent ? detail.attrEvent->Get(eventIndex) : nullptr, env);
}

void BaseControl::Handle(const AttrEventInfo& info, const AttrEvent* event, AttrEnv& env) const
{
    Services::AttrService::single()->tools.AdditionHandle(info, event, env);
}

void BaseControl::InitSync(NetworkEsse& networkObject)
{
    esse = networkObject.shared_from_this();
    OnInitSync(networkObject);
}

void BaseControl::OnRegister(NetworkEsse& networkObject)
{
    if (RegisterAction)
        RegisterAction(networkObject);
    if (auto* record = ObjectService::EntityManager().Find<EntityData>(entity))
        record->id = networkObject.Id();
    // Later, because the roles are given out after this call.
    if (recoverOnRegister)
        CallLater("Recovery", 0, [this] {
            recoverOnRegister = false;
            esse->Destroy();
        });
}

void BaseControl::InitMeta(StreamWriter& writer)
{
    birthTime = DateTools::GetNowTime();
    // OnInitMeta tests the same condition. Both sides must agree on it, or the reader would take a
    // value that was never written and misread what follows.
    if (detail.liveTime < 1)
        return;
    writer.SendNext(birthTime);
    CallLater("OnTime", float(detail.liveTime), [this] { OnTime(); });
}

void BaseControl::OnInitMeta(StreamReader& reader)
{
    if (detail.liveTime < 1)
        return;
    birthTime = reader.ReceiveNext<int32_t>();
    // Born at 1000 with a live time of 30 and read at 1012, 18 seconds remain; at 1030 the result
    // is 0 and the time is up at once. The sum is made in 64 bits so that a long live time cannot
    // overflow it.
    const int64_t remaining = int64_t(birthTime) + detail.liveTime - DateTools::GetNowTime();
    if (remaining < 1)
        TimeOut();
    else
        CallLater("TimeOut", float(remaining), [this] { TimeOut(); });
}

void BaseControl::TimeOut()
{
    if (Esse())
        esse->Message(TIME_OUT);
}

}
