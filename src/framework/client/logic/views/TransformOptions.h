#pragma once

#include "engine/base/fields/FieldTable.h"
#include "framework/client/logic/views/TransformSteps.h"

#include <memory>

namespace Qel::Corvane::Scripts {

enum class TransformParam : uint8_t
{
    Off,
    OnlyPosition,
    OnlyRotation,
    OnlyScale,
    PositionAndRotation,
    All
};
std::span<const EnumName> NamesOf(TransformParam);

// Where a transform view reads the state that it sends.
class CustomTransform
{
public:
    virtual ~CustomTransform() = default;

    virtual Vec3f SyncPosition() = 0;
    virtual Quat SyncRotation() = 0;
    virtual Vec3f SyncScale() = 0;
    // Comes first in each tick, with the delay of the sync service in milliseconds.
    virtual void StartSync(int32_t /*time*/) {}
};

// The settings of a transform view. Both ends must use the same modes.
struct TransformOptions
{
    static const FieldTable& Fields();

    bool HasPosition() const;
    bool HasRotation() const;
    bool HasScale() const;

    Scripts::TransformParam TransformParam = Scripts::TransformParam::Off;
    std::shared_ptr<Scripts::CustomTransform> CustomTransform = {};
    PositionParam positionParam = PositionParam::SynchronizeValues;
    float positionSpeed = 3;
    float Acceleration = 2;
    float Deceleration = 2;
    bool TeleportEnabled = true;
    float TeleportIfDistanceGreaterThan = 3;
    ExtrapolatedParam extrapolatedParam = ExtrapolatedParam::SynchronizeValues;
    float extrapolatedPositionSpeed = 3;
    bool IncludingRoundTripTime = true;
    int32_t NumberOfStoredPositions = 1;
    int32_t IfTimeLesserThan = 2;
    RotationParam rotationParam = RotationParam::FixedSpeed;
    float rotationSpeed = 180;
    ScaleParam scaleParam = ScaleParam::Disabled;
    float scaleSpeed = 1;
};

}
