#pragma once

#include "engine/base/maths/Quat.h"
#include "engine/tree/entities/Entity.h"
#include "engine/world/EntityCollider.h"

// Where an entity shall go and look. The parts write these records whole, MoveSystem applies them.
namespace Qel {

enum class MoveStatus : int32_t
{
    None,
    Target,
    Position,
    Direction,
    Stop,
    Teleport,
    Turn
};

struct MoveData
{
    Vec3f position = {};      // the goal of Target, Position and Teleport
    Entity target = {};       // chased in Target
    Vec3f direction = {};     // Direction: a unit vector
    float speed = 0;          // units a second
    float distance = 0;       // Turn: the length of the curve
    Vec3f limitPosition = {}; // Direction: where it ends
    Vec3f start = {};         // Turn: the curve from start to end, with middle as its control point
    Vec3f end = {};
    Vec3f middle = {};
    float progress = 0; // Turn: 0 to 1, and growing on after the end
};

// Reaching a goal changes no status: the part that set it notices.
struct MoveStatusData
{
    MoveStatus status = MoveStatus::None;
    MoveStatus lastStatus = MoveStatus::None; // before a Stop
};

// Changes MoveData::speed from origin to target, and is removed when that is done.
struct MoveSpeedControlData
{
    float time = 0;  // seconds that the change takes
    float _time = 0; // seconds elapsed
    float origin = 0;
    float target = 0;
};

// A correction of the position, spread over time.
struct MoveAmendData
{
    Vec3f _offsetPosition = {};
    float _surplusFrameTime = 0; // seconds left
    float _totalFrameTime = 0;
    float _maxFrameTime = 0;
    float _minFrameTime = 0;
};

// The entity follows the moves of a carrier while it is within the radius. Start both positions at the
// carrier's present one.
struct MoveVehicleData
{
    Entity target = {};
    float radius = 0;
    Vec3f last = {}; // the carrier in this frame
    Vec3f prev = {}; // and in the frame before
};

// A block that holds the entities it touches, or releases them.
struct MoveHoldData
{
    bool close = false;
    ColliderType type = {};
    float radius = 0;
};

enum class LookStatus : int32_t
{
    None,
    Target,
    Position,
    Angle,
    Direction,
    Rotate,
    ForWard,
    Sync,
    Stop
};

struct LookData
{
    Vec3f position = {};  // the point to face
    Quat rotation = {};   // Sync: the target's rotation
    Vec3f current = {};   // ForWard: the entity's latest position
    Vec3f last = {};      // and the one before
    float angle = 0;      // degrees about the up axis
    Entity target = {};   // Target and Sync
    Vec3f direction = {}; // Direction: where to face; Rotate: a turn that is taken again every frame
    float speed = 0;      // radians a second
};

struct LookStatusData
{
    LookStatus status = LookStatus::None;
    LookStatus lastStatus = LookStatus::None;
};

// An entity with one of these two records neither moves nor turns.
struct ActionFrozenData
{
    double lastTime = 0; // the game time at which MoveSystemLater ends it
};

struct ActionHoldData
{
    bool isAuto = false; // MoveSystemLater releases it in its next pass
};

}
