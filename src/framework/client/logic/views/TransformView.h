#pragma once

#include "engine/tree/Component.h"
#include "framework/client/logic/sync/NetworkEsse.h"
#include "framework/client/logic/views/TransformOptions.h"

namespace Qel::Corvane::Scripts {

// Sends position, rotation and scale of a networked object on its agent's client, and follows them on the
// others. When the object has an entity, the entity is read and moved in place of the scene object.
class TransformView final : public Component, public Logic::GameObservable, public CustomTransform
{
public:
    static const FieldTable& Fields();

    TransformOptions options = {.TransformParam = TransformParam::PositionAndRotation};

    // Starts anew with the options, and attaches itself to the object. Call it after Sync and SyncEntity.
    void Bind(Logic::NetworkEsse& esse);
    // The speeds that the agent sends in the SynchronizeValues modes.
    void SetSynchronizedValues(float speed, float turnSpeed);

    void Send(Logic::StreamWriter& writer, const Logic::MessageInfo& info) override;
    void Receive(Logic::StreamReader& reader, const Logic::MessageInfo& info) override;
    Vec3f SyncPosition() override;
    Quat SyncRotation() override;
    Vec3f SyncScale() override;

    void OnEnable() override { m_firstTake = true; }
    void OnUpdate() override;

private:
    void Follow();
    void CopyToEntity();

    Logic::EssePtr esse;
    bool m_firstTake = true;
    bool receivedNetworkUpdate = false;
    PositionHistory oldPosition;
    SyncPositionData positionData;
    SyncRotationData rotationData;
    SyncScaleData scaleData;
};

namespace TransformWrap {

// Gives the object's scene object a view with these options. None when the object's mode is Off.
TransformView* Attach(Logic::NetworkEsse& esse, const TransformOptions& options);

SyncPositionParam GetPosition(const TransformOptions& options);
SyncRotationParam GetRotation(const TransformOptions& options);
SyncScaleParam GetScale(const TransformOptions& options);

}

}
