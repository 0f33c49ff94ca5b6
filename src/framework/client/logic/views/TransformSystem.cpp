/*
 * Steps the entities that have no AgentExcuter towards the received state, once per update. It
 * reads the settings and data records that the transform view stores on an entity, and writes the
 * result to LocalTransform. Position, rotation and scale run as separate queries, so an entity
 * takes part just in those whose records it carries.
 */
#include "framework/client/logic/views/TransformSystem.h"

#include "engine/base/Clock.h"
#include "engine/tree/entities/EntityTransforms.h"
#include "framework/client/logic/ConnectManager.h"
#include "framework/client/logic/sync/SyncService.h"
#include "framework/client/logic/views/TransformSteps.h"
#include "framework/client/network/Lumbrel.h"

namespace Qel::Corvane::Scripts {

namespace {

template <class... Records, class Step>
void EachFollower(Step step)
{
    Logic::SyncService::EntityManager()
        ->Query<Records..., LocalTransform, Logic::SyncNetworkIdentity>()
        .template Without<Logic::AgentExcuter>()
        .Each([&](Records&... records, LocalTransform& place, Logic::SyncNetworkIdentity&) {
            step(place, records...);
        });
}

}

void TransformSystem::OnUpdate(EntityWorld&)
{
    if (!Logic::ConnectManager::CenterClient().IsConnected())
        return;
    const float deltaTime = Clock::FrameTime();
    // One reading of the clocks serves the whole pass, so all entities extrapolate to the same
    // moment.
    const SyncTimes times = SyncTimes::Now();
    // The data is not const here, because Update advances the current speed in the entity's own
    // copy.
    EachFollower<SyncPositionParam, SyncPositionData, PositionHistory>(
        [&](LocalTransform& place, const auto& param, auto& data, const auto& history) {
            place.position = param.Update(data, history, place.position, deltaTime, times);
        });
    EachFollower<SyncRotationParam, SyncRotationData>(
        [&](LocalTransform& place, const auto& param, const auto& data) {
            place.rotation = param.Update(data, place.rotation, deltaTime);
        });
    EachFollower<SyncScaleParam, SyncScaleData>(
        [&](LocalTransform& place, const auto& param, const auto& data) {
            place.scale = param.Update(data, place.scale, deltaTime);
        });
}

}
