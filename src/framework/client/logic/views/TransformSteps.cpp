/*
 * Works out one frame's step of a copy's position, rotation and scale towards what was last
 * received. Settings and received state come in as separate records, so an entity and a scene
 * object can share the same arithmetic. For position, DeserializePosition records each arrival
 * with its local time, and GetPosition turns these into an offset that Update adds to the received
 * position before it moves. Rotation and scale go straight for the received value.
 */
#include "framework/client/logic/views/TransformSteps.h"

#include "framework/client/logic/ConnectManager.h"
#include "framework/client/network/Lumbrel.h"

#include <algorithm>
#include <cmath>

namespace Qel::Corvane::Scripts {

namespace {

Quat TurnTowards(Quat current, Quat target, float degreesASecond, float deltaTime)
{
    // The dot product of two unit rotations is the cosine of half the angle between them. Its
    // absolute value counts q and -q as the same rotation.
    const float cosine = std::abs(Dot(current, target));
    // Nearly equal rotations end here, because the angle below would be close to zero and is a
    // divisor. A speed of 0 jumps to the target.
    if (degreesASecond == 0 || cosine > 0.999999f)
        return target;
    const float angle = 2 * std::acos(cosine) * radiansToDegrees;
    // At 180 degrees a second, 0.02 s and 90 degrees to go, the share is 3.6 / 90 = 0.04. The cap
    // at 1 keeps a long frame from turning past the target.
    return SlerpUnclamped(current, target, std::min(1.0f, degreesASecond * deltaTime / angle));
}

}

std::span<const EnumName> NamesOf(PositionParam)
{
    static constexpr EnumName names[] = {{0, "Disabled"},           {1, "FixedSpeed"},
                                         {2, "EstimatedSpeed"},     {3, "SynchronizeValues"},
                                         {4, "MoveTowardsComplex"}, {5, "Lerp"}};
    return names;
}

std::span<const EnumName> NamesOf(RotationParam)
{
    static constexpr EnumName names[] = {
        {0, "Disabled"}, {1, "FixedSpeed"}, {2, "SynchronizeValues"}, {3, "Lerp"}};
    return names;
}

std::span<const EnumName> NamesOf(ScaleParam)
{
    static constexpr EnumName names[] = {{0, "Disabled"}, {1, "MoveTowards"}, {2, "Lerp"}};
    return names;
}

std::span<const EnumName> NamesOf(ExtrapolatedParam)
{
    static constexpr EnumName names[] = {
        {0, "Disabled"}, {1, "SynchronizeValues"}, {2, "EstimateSpeed"}, {3, "FixedSpeed"}};
    return names;
}

SyncTimes SyncTimes::Now()
{
    const Network::Lumbrel& center = Logic::ConnectManager::CenterClient();
    return {center.PingTime, Logic::ConnectManager::frameInterval, center.LocalTimestamp()};
}

void ExtrapolatedData::DeserializePosition(PositionHistory& history, Vec3f position, int64_t localTimestamp)
{
    m_LastPosition = position;
    m_LastSerializeTime = double(localTimestamp);
    if (!std::exchange(hasPosition, true))
        std::ranges::fill(history, PositionBuffer{position});
    if (history.empty())
        return;
    std::shift_left(history.begin(), history.end(), 1);
    history.back() = {position};
}

Vec3f ExtrapolatedData::GetOldestPosition(const PositionHistory& history) const
{
    return history.empty() ? m_LastPosition : history.front().Value;
}

float ExtrapolatedData::TimePassed(const Extrapolated& param, SyncTimes times) const
{
    const double passed = double(times.localTimestamp + (param.IncludingRoundTripTime ? times.pingTime : 0)) -
                          m_LastSerializeTime;
    // With ticks of 50 ms and IfTimeLesserThan 2 the bound is 200 ms: 150 ms gives 0.15, 201 ms
    // gives 0.
    return passed > 2.0 * times.frameInterval * param.IfTimeLesserThan ? 0 : float(passed / 1000);
}

Vec3f ExtrapolatedData::GetPosition(const Extrapolated& param, const PositionHistory& history, float speed,
                                    SyncTimes times) const
{
    const float t = TimePassed(param, times);
    const Vec3f moved = m_LastPosition - GetOldestPosition(history);
    if (t == 0 || Dot(moved, moved) < 1e-10f)
        return {};
    switch (param.param)
    {
    case ExtrapolatedParam::FixedSpeed:
        return Normalised(moved) * param.positionSpeed * t;
    case ExtrapolatedParam::EstimateSpeed:
        // The history spans size - 1 ticks: 3 units over four positions 50 ms apart are 20 units a
        // second, so 0.1 s adds 2. A history of none or one makes moved zero and has returned
        // above.
        return moved * t / (float(history.size() - 1) * float(times.frameInterval) / 1000);
    case ExtrapolatedParam::SynchronizeValues:
        return Normalised(moved) * (t * speed);
    default:
        return {};
    }
}

Vec3f SyncPositionParam::Update(SyncPositionData& data, const PositionHistory& history, Vec3f currentPosition,
                                float deltaTime, SyncTimes times) const
{
    float& pace = data.m_CurrentSpeed;
    if (param == PositionParam::SynchronizeValues)
        pace = data.m_SynchronizedSpeed;
    const Vec3f target =
        data.m_NetworkPosition + data.extrapolated.GetPosition(extrapolated, history, pace, times);
    // The target above still used the pace of the last frame. With Acceleration 2 and steps of 0.5
    // s the pace goes 0, 1, 2, 3 and then stays at a speed of 3 until the target is reached.
    if (param == PositionParam::MoveTowardsComplex)
        pace = Same(currentPosition, target) ? MoveTowards(pace, 0, Deceleration * deltaTime)
                                             : MoveTowards(pace, speed, Acceleration * deltaTime);
    // Both the distance and the landing point leave the extrapolation out.
    if (TeleportEnabled && Distance(currentPosition, data.m_NetworkPosition) > TeleportIfDistanceGreaterThan)
        return data.m_NetworkPosition;
    switch (param)
    {
    case PositionParam::FixedSpeed:
        return MoveTowards(currentPosition, target, speed * deltaTime);
    case PositionParam::SynchronizeValues:
    case PositionParam::MoveTowardsComplex:
        return pace > 0 ? MoveTowards(currentPosition, target, pace * deltaTime) : currentPosition;
    case PositionParam::Lerp:
        return Lerp(currentPosition, target, speed * deltaTime);
    default:
        return target;
    }
}

Quat SyncRotationParam::Update(const SyncRotationData& data, Quat currentRotation, float deltaTime) const
{
    switch (param)
    {
    case RotationParam::Lerp:
        return Nlerp(currentRotation, data.m_NetworkRotation, Clamp01(speed * deltaTime));
    case RotationParam::FixedSpeed:
        return TurnTowards(currentRotation, data.m_NetworkRotation, speed, deltaTime);
    case RotationParam::SynchronizeValues:
        return TurnTowards(currentRotation, data.m_NetworkRotation, data.m_SynchronizedTurnSpeed, deltaTime);
    default:
        return data.m_NetworkRotation;
    }
}

float SyncScaleParam::Update(const SyncScaleData& data, float currentScale, float deltaTime) const
{
    switch (param)
    {
    case ScaleParam::MoveTowards:
        // The step is measured along all three axes at once: from 1 towards (2, 2, 2) a step of
        // 0.3 moves x by 0.3 / 1.732, to about 1.173.
        return MoveTowards(Vec3f{currentScale, currentScale, currentScale}, data.m_NetworkScale,
                           speed * deltaTime)
            .x;
    case ScaleParam::Lerp:
        return Lerp(currentScale, data.m_NetworkScale.x, speed * deltaTime);
    default:
        return data.m_NetworkScale.x;
    }
}

}
