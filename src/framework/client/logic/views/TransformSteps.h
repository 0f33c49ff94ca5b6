#pragma once

#include "engine/base/maths/Quat.h"
#include "engine/base/text/EnumNames.h"

#include <span>
#include <vector>

// How a copy of a networked object follows what its agent reports. The records are plain values, so that
// entities can carry them too.
namespace Qel::Corvane::Scripts {

enum class PositionParam : uint8_t
{
    Disabled,
    FixedSpeed,
    EstimatedSpeed,
    SynchronizeValues,
    MoveTowardsComplex,
    Lerp
};
enum class RotationParam : uint8_t
{
    Disabled,
    FixedSpeed,
    SynchronizeValues,
    Lerp
};
enum class ScaleParam : uint8_t
{
    Disabled,
    MoveTowards,
    Lerp
};
enum class ExtrapolatedParam : uint8_t
{
    Disabled,
    SynchronizeValues,
    EstimateSpeed,
    FixedSpeed
};
std::span<const EnumName> NamesOf(PositionParam);
std::span<const EnumName> NamesOf(RotationParam);
std::span<const EnumName> NamesOf(ScaleParam);
std::span<const EnumName> NamesOf(ExtrapolatedParam);

// The clocks of a step, in milliseconds.
struct SyncTimes
{
    // Those of the center client.
    static SyncTimes Now();

    int64_t pingTime = 0;
    int32_t frameInterval = 0;
    int64_t localTimestamp = 0;
};

struct PositionBuffer
{
    Vec3f Value;
};
// The last received positions, oldest first.
using PositionHistory = std::vector<PositionBuffer>;

struct Extrapolated
{
    ExtrapolatedParam param = ExtrapolatedParam::Disabled;
    float positionSpeed = 0;
    bool IncludingRoundTripTime = false;
    int32_t NumberOfStoredPositions = 0;
    int32_t IfTimeLesserThan = 0; // in double ticks: an older position is not extrapolated
};

struct ExtrapolatedData
{
    // The first position fills the whole history.
    void DeserializePosition(PositionHistory& history, Vec3f position, int64_t localTimestamp);
    Vec3f GetOldestPosition(const PositionHistory& history) const;
    // Seconds since the last position; 0 when it is too old.
    float TimePassed(const Extrapolated& param, SyncTimes times) const;
    // How far the object has probably gone since.
    Vec3f GetPosition(const Extrapolated& param, const PositionHistory& history, float speed,
                      SyncTimes times) const;

    double m_LastSerializeTime = 0;
    Vec3f m_LastPosition;
    bool hasPosition = false;
};

struct SyncPositionData
{
    float m_CurrentSpeed = 0;
    float m_SynchronizedSpeed = 0;
    Vec3f m_NetworkPosition;
    ExtrapolatedData extrapolated;
};

struct SyncPositionParam
{
    // The next position. It also advances the current speed.
    Vec3f Update(SyncPositionData& data, const PositionHistory& history, Vec3f currentPosition,
                 float deltaTime, SyncTimes times) const;

    bool TeleportEnabled = false;
    float TeleportIfDistanceGreaterThan = 0;
    PositionParam param = PositionParam::Disabled;
    float speed = 0; // units a second
    float Acceleration = 0;
    float Deceleration = 0;
    Extrapolated extrapolated = {};
};

struct SyncRotationData
{
    Quat m_NetworkRotation;
    float m_SynchronizedTurnSpeed = 0;
};

struct SyncRotationParam
{
    Quat Update(const SyncRotationData& data, Quat currentRotation, float deltaTime) const;

    RotationParam param = RotationParam::Disabled;
    float speed = 0; // degrees a second
};

struct SyncScaleData
{
    Vec3f m_NetworkScale;
};

struct SyncScaleParam
{
    // The next factor along x.
    float Update(const SyncScaleData& data, float currentScale, float deltaTime) const;

    ScaleParam param = ScaleParam::Disabled;
    float speed = 0;
};

}
