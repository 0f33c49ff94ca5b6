#pragma once

#include "engine/base/fields/FieldTable.h"
#include "engine/base/maths/Transforms.h"
#include "engine/tree/Component.h"

#include <optional>

class NavCrowd;

// Walks its object to a destination: on a navigation mesh around walls and other agents, anywhere else in a
// straight line.
//
// Once it was placed or sent somewhere it keeps its own position in the world, so a parent that moves does
// not carry it along. Setting the position of its own object moves it.
class NavAgent : public Component
{
public:
    static const FieldTable& Fields();

    float speed = 3.5f;
    float angularSpeed = 120; // degrees a second
    float acceleration = 8;
    float radius = 0.5f;
    float height = 2;
    float stoppingDistance = 0;
    bool updateRotation = true;

    // Places it at once, and forgets the destination. False for a point that is not a number.
    bool Warp(Vec3f point);
    // False, and no change, if it stands on a mesh and the point is not near that. It does not resume.
    bool SetDestination(Vec3f point);
    std::optional<Vec3f> Destination() const { return destination; }
    // A stopped agent keeps its destination.
    void Stop();
    void Resume();
    // Stopped, arrived or without a destination.
    bool IsAtRest() const { return stopped || arrived || !destination; }
    // 0 without a destination.
    float RemainingDistance() const;

    void OnUpdate() override;
    void OnDisable() override;
    void OnParentChange(bool stayedInWorld) override;

private:
    void FollowObject();
    void JoinCrowd();
    void LeaveCrowd();
    Vec3f StepStraight();
    Vec3f StepInCrowd();
    void Place(Vec3f point);
    void TurnAlong(Vec3f way);

    Vec3f position;
    // As this agent last left it; none while the agent has no position of its own.
    std::optional<Vec3f> localPosition;
    std::optional<Vec3f> destination;
    bool stopped = false;
    bool arrived = false;
    float pace = 0;          // the present speed on the straight line
    double blockedSince = 0; // since when others in the crowd have held it up
    std::shared_ptr<NavCrowd> crowd;
    int member = -1;
};
