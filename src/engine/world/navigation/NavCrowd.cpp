/*
 * Runs the Detour crowd of one placed navigation mesh. NavCrowd::At finds or makes the crowd that
 * a placement keeps, Add gives an agent its number in it, and the later calls name the agent by
 * that number. Points are turned into the space of the mesh on the way in and back into world
 * space on the way out. The crowd moves at most once a frame, inside Step.
 */
#include "engine/world/navigation/NavCrowd.h"

#include "engine/base/Clock.h"
#include "engine/world/navigation/NavAgent.h"
#include "engine/world/navigation/NavPlacement.h"

#include <recastnavigation/DetourCrowd.h>

#include <algorithm>

namespace {

// The ranges grow with the radius: 0.5 gives a query range of 6 and a path range of 15, and
// avoidance ends 2 units before the destination.
dtCrowdAgentParams CrowdParams(const NavAgent& agent)
{
    dtCrowdAgentParams params = {};
    params.radius = std::max(agent.radius, 0.05f);
    params.height = agent.height;
    params.maxAcceleration = agent.acceleration;
    params.maxSpeed = std::max(agent.speed, 0.001f);
    params.collisionQueryRange = params.radius * 12;
    params.pathOptimizationRange = params.radius * 30;
    params.updateFlags = DT_CROWD_ANTICIPATE_TURNS | DT_CROWD_OPTIMIZE_VIS | DT_CROWD_OPTIMIZE_TOPO;
    // Sampling for a free way is too coarse for the last steps, and would push one who stands still.
    if (!agent.IsAtRest() && agent.RemainingDistance() > params.radius * 4)
        params.updateFlags |= DT_CROWD_OBSTACLE_AVOIDANCE;
    return params;
}

}

// The placement owns its crowd, so the way back is a weak pointer; a shared one would keep both
// alive forever. The library's crowd points into the mesh, so the mesh is shared and, being
// declared first, outlives it.
NavCrowd::NavCrowd(NavPlacement& placement)
    : placement(placement.weak_from_this()), built(placement.data->Built()), pose(placement.pose),
      crowd(std::make_unique<dtCrowd>())
{
    constexpr int mostAgents = 1024;
    if (!crowd->init(mostAgents, std::max(built->settings.agentRadius, 0.5f), &built->mesh))
        throw std::bad_alloc();
}

// Defined here because the header only declares dtCrowd, which must be complete to be deleted.
NavCrowd::~NavCrowd() = default;

std::shared_ptr<NavCrowd> NavCrowd::At(Vec3f point)
{
    const auto spot = NavPlacement::Footing(point);
    if (!spot)
        return nullptr;
    // A reference to the placement's own pointer, so a new crowd is found by the next agent too.
    // An outdated crowd lives on for as long as agents hold it.
    std::shared_ptr<NavCrowd>& crowd = spot->placement->crowd;
    if (!crowd || !crowd->IsCurrent())
        crowd = std::make_shared<NavCrowd>(*spot->placement);
    return crowd;
}

bool NavCrowd::IsCurrent() const
{
    const auto registered = placement.lock();
    return registered && registered->data->Built() == built;
}

int NavCrowd::Add(const NavAgent& agent, Vec3f position)
{
    const dtCrowdAgentParams params = CrowdParams(agent);
    const auto spot = NavPlacement::Footing(position);
    return crowd->addAgent(Floats(pose.ToLocal(spot ? spot->World() : position)), &params);
}

void NavCrowd::Remove(int member)
{
    crowd->removeAgent(member);
}

bool NavCrowd::SetDestination(int member, Vec3f destination)
{
    const auto registered = placement.lock();
    const auto spot = registered ? registered->Nearest(destination, 2, 4) : std::nullopt;
    return spot && crowd->requestMoveTarget(member, spot->polygon, Floats(spot->local));
}

void NavCrowd::Halt(int member)
{
    // Without a target the library would only brake within the acceleration limit. Clearing the
    // velocity ends the movement at once.
    crowd->resetMoveTarget(member);
    std::fill_n(crowd->getEditableAgent(member)->vel, 3, 0.0f);
}

Vec3f NavCrowd::Step(int member, const NavAgent& agent)
{
    // The settings of an agent that asks after the first one in a frame count from the next update
    // on.
    const dtCrowdAgentParams params = CrowdParams(agent);
    crowd->updateAgentParameters(member, &params);
    // The first member to ask moves them all.
    if (std::exchange(steppedFrame, Clock::FrameNumber()) != Clock::FrameNumber() && Clock::FrameTime() > 0)
        crowd->update(Clock::FrameTime(), nullptr);
    return pose.ToWorld(PointAt(crowd->getAgent(member)->npos));
}

std::optional<float> NavCrowd::RemainingDistance(int member) const
{
    const dtCrowdAgent& body = *crowd->getAgent(member);
    if (body.targetState != DT_CROWDAGENT_TARGET_VALID)
        return {};
    // Only the next corners are known; the rest counts as a straight line.
    float sum = 0;
    Vec3f last = PointAt(body.npos);
    for (int i = 0; i < body.ncorners; i++)
    {
        const Vec3f corner = PointAt(body.cornerVerts + i * 3);
        sum += Distance(std::exchange(last, corner), corner);
    }
    // With corners after 3 and 4 units and the target 5 further on, this gives 12. If the target
    // is itself the last corner, the last term is 0.
    return sum + Distance(last, PointAt(body.corridor.getTarget()));
}
