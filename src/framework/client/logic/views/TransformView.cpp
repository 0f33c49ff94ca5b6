/*
 * Carries an object's transform between its agent and the other clients. On the agent, Send reads
 * the source, which is a custom one or the view itself, and writes the values to the stream;
 * elsewhere Receive stores them as the state to follow. With an entity, that state is copied onto
 * it and TransformSystem does the moving; without one, OnUpdate moves the scene object through
 * Follow. Bind has to come first, since it sets the object that the rest works on and clears what
 * an earlier use left behind.
 */
#include "framework/client/logic/views/TransformView.h"

#include "engine/base/Clock.h"
#include "engine/tree/SceneObject.h"
#include "engine/tree/entities/EntityTransforms.h"
#include "framework/client/logic/ConnectManager.h"
#include "framework/client/logic/sync/SyncService.h"
#include "framework/client/logic/views/TransformSystem.h"
#include "framework/client/network/Lumbrel.h"

namespace Qel::Corvane::Scripts {

namespace {

// None when the object has no entity, or no longer.
EntityWorld* WorldOfEntity(const Logic::EssePtr& esse)
{
    EntityWorld* world = Logic::SyncService::EntityManager();
    return esse && world && esse->GetEntity() && world->Exists(*esse->GetEntity()) ? world : nullptr;
}

const LocalTransform* TransformOfEntity(const Logic::EssePtr& esse)
{
    EntityWorld* world = WorldOfEntity(esse);
    return world ? world->Find<LocalTransform>(*esse->GetEntity()) : nullptr;
}

}

const FieldTable& TransformView::Fields()
{
    static const FieldTable table =
        FieldTable::Of<TransformView>("TransformView")
            .Add("options", &TransformView::options, "What it synchronises, and how");
    return table;
}

void TransformView::Bind(Logic::NetworkEsse& target)
{
    esse = target.shared_from_this();
    esse->AttachObservable(this);
    // The received state is cleared as well as the flags, so that a reused view does not head for
    // positions of its last object.
    m_firstTake = true;
    receivedNetworkUpdate = false;
    positionData = {};
    rotationData = {};
    scaleData = {};
    const bool hasHistory = options.HasPosition() && options.extrapolatedParam != ExtrapolatedParam::Disabled;
    // The size is fixed here, as later positions just shift through the history. A negative count
    // gives an empty one.
    oldPosition.assign(hasHistory ? size_t(std::max(options.NumberOfStoredPositions, 0)) : 0, {});

    EntityWorld* world = WorldOfEntity(esse);
    if (!world)
        return;
    const Entity entity = *esse->GetEntity();
    // The entity gets copies of the settings. A later change to options does not reach them until
    // Bind runs again, whereas Follow reads the options on each call.
    if (options.HasPosition())
        world->Set(entity, TransformWrap::GetPosition(options));
    if (options.HasRotation())
        world->Set(entity, TransformWrap::GetRotation(options));
    if (options.HasScale())
        world->Set(entity, TransformWrap::GetScale(options));
    CopyToEntity();
    EntitySystems::Add<TransformSystem>();
}

// On the agent these go out with the next Send. On a follower, Receive overwrites them in the
// SynchronizeValues modes.
void TransformView::SetSynchronizedValues(float speed, float turnSpeed)
{
    positionData.m_SynchronizedSpeed = speed;
    rotationData.m_SynchronizedTurnSpeed = turnSpeed;
}

Vec3f TransformView::SyncPosition()
{
    const LocalTransform* entity = TransformOfEntity(esse);
    return entity ? entity->position : Object().Position();
}

Quat TransformView::SyncRotation()
{
    const LocalTransform* entity = TransformOfEntity(esse);
    return entity ? entity->rotation : Object().Rotation();
}

Vec3f TransformView::SyncScale()
{
    // An entity has a single scale factor, so it is repeated on three axes and the stream carries
    // a Vec3f in both cases.
    const LocalTransform* entity = TransformOfEntity(esse);
    return entity ? Vec3f{entity->scale, entity->scale, entity->scale} : Object().LocalScale();
}

// The stream has no markers: speed, rotation, turn speed and scale follow in this order, each
// present or not by the options alone. Receive must read in the same order under the same
// conditions, or it takes one value for another.
void TransformView::Send(Logic::StreamWriter& writer, const Logic::MessageInfo&)
{
    CustomTransform& source = options.CustomTransform ? *options.CustomTransform : *this;
    source.StartSync(Logic::SyncService::DelayTime());
    if (options.HasPosition())
    {
        // The position itself travels with the object's record.
        esse->position = positionData.m_NetworkPosition = source.SyncPosition();
        if (options.positionParam == PositionParam::SynchronizeValues)
            writer.Serialize(positionData.m_SynchronizedSpeed);
    }
    if (options.HasRotation())
    {
        writer.Serialize(rotationData.m_NetworkRotation = source.SyncRotation());
        if (options.rotationParam == RotationParam::SynchronizeValues)
            writer.Serialize(rotationData.m_SynchronizedTurnSpeed);
    }
    if (options.HasScale())
        writer.Serialize(scaleData.m_NetworkScale = source.SyncScale());
    // So that the entity stays where it is when another client becomes its agent.
    CopyToEntity();
}

void TransformView::Receive(Logic::StreamReader& reader, const Logic::MessageInfo&)
{
    if (options.HasPosition())
    {
        // Not read from the stream: the object's record must have set esse->position before this
        // call.
        positionData.m_NetworkPosition = esse->position;
        if (options.positionParam == PositionParam::SynchronizeValues)
            positionData.m_SynchronizedSpeed = reader.ReceiveNext<float>();
        // The time is that of arrival on the local clock, so the age of a position starts at 0
        // here and leaves out its journey.
        positionData.extrapolated.DeserializePosition(oldPosition, esse->position,
                                                      SyncTimes::Now().localTimestamp);
    }
    if (options.HasRotation())
    {
        rotationData.m_NetworkRotation = reader.ReceiveNext<Quat>();
        if (options.rotationParam == RotationParam::SynchronizeValues)
            rotationData.m_SynchronizedTurnSpeed = reader.ReceiveNext<float>();
    }
    if (options.HasScale())
        scaleData.m_NetworkScale = reader.ReceiveNext<Vec3f>();
    CopyToEntity();
    receivedNetworkUpdate = true;
    // The first state after Bind or OnEnable is followed at once, without waiting for the next
    // OnUpdate.
    if (std::exchange(m_firstTake, false))
        Follow();
}

void TransformView::CopyToEntity()
{
    EntityWorld* world = WorldOfEntity(esse);
    if (!world)
        return;
    const Entity entity = *esse->GetEntity();
    if (options.HasPosition())
    {
        // TransformSystem advances the current speed on the entity's copy, not in this view. It is
        // fetched before the copy is overwritten; otherwise each message would throw the
        // acceleration so far away.
        if (const auto* moving = world->Find<SyncPositionData>(entity))
            positionData.m_CurrentSpeed = moving->m_CurrentSpeed;
        world->Set(entity, positionData);
        // An empty history is stored too, because the system's position query matches just the
        // entities that carry one.
        world->Set(entity, oldPosition);
    }
    if (options.HasRotation())
        world->Set(entity, rotationData);
    if (options.HasScale())
        world->Set(entity, scaleData);
}

void TransformView::OnUpdate()
{
    // The flag is tested first: it is false until a bound view has received, so esse is not
    // touched before Bind, and the object is not drawn to the zero position of fresh data. The
    // last test stops a view whose id now belongs to another object or to none.
    if (receivedNetworkUpdate && !esse->IsAgent() && Logic::ConnectManager::CenterClient().IsConnected() &&
        Logic::SyncService::Get(esse->Id()) == esse)
        Follow();
}

void TransformView::Follow()
{
    // TransformSystem moves the entity, so a step here as well would be one too many.
    if (esse->GetEntity())
        return;
    SceneObject& object = Object();
    const float deltaTime = Clock::FrameTime();
    if (options.HasPosition())
        object.SetPosition(TransformWrap::GetPosition(options).Update(
            positionData, oldPosition, object.Position(), deltaTime, SyncTimes::Now()));
    if (options.HasRotation())
        object.SetRotation(
            TransformWrap::GetRotation(options).Update(rotationData, object.Rotation(), deltaTime));
    // Just x is followed; y and z keep the values of the scene object.
    if (const Vec3f scale = object.LocalScale(); options.HasScale())
        object.SetLocalScale(
            {TransformWrap::GetScale(options).Update(scaleData, scale.x, deltaTime), scale.y, scale.z});
}

TransformView* TransformWrap::Attach(Logic::NetworkEsse& esse, const TransformOptions& options)
{
    if (esse.Mode() == Logic::Synchronization::Off)
        return nullptr;
    // An object from a pool still has the view of its last use.
    TransformView* view = Ref<SceneObject>(esse.GetSceneObject())->FindOrAdd<TransformView>();
    // The options come before Bind, which sizes the history and fills the entity's settings from
    // them.
    view->options = options;
    view->Bind(esse);
    return view;
}

// Bind and Follow both use this mapping, so an entity and a scene object move by the same
// settings.
SyncPositionParam TransformWrap::GetPosition(const TransformOptions& options)
{
    return {.TeleportEnabled = options.TeleportEnabled,
            .TeleportIfDistanceGreaterThan = options.TeleportIfDistanceGreaterThan,
            .param = options.positionParam,
            .speed = options.positionSpeed,
            .Acceleration = options.Acceleration,
            .Deceleration = options.Deceleration,
            .extrapolated = {options.extrapolatedParam, options.extrapolatedPositionSpeed,
                             options.IncludingRoundTripTime, options.NumberOfStoredPositions,
                             options.IfTimeLesserThan}};
}

SyncRotationParam TransformWrap::GetRotation(const TransformOptions& options)
{
    return {options.rotationParam, options.rotationSpeed};
}

SyncScaleParam TransformWrap::GetScale(const TransformOptions& options)
{
    return {options.scaleParam, options.scaleSpeed};
}

}
