#pragma once

#include "engine/base/maths/Vectors.h"
#include "engine/tree/entities/Entity.h"
#include "engine/world/EntityCollider.h"
#include "framework/core/interfaces/ObjectKinds.h"

#include <vector>

// Casts and hit queries. A request is written on an entity; CastColliderSystem removes it and answers on the
// same entity, at the end of the simulation group. An answer stays until it is replaced or its reader
// removes it. The records whose names end in "sData" are elements of buffers: the record of the entity is a
// std::vector of them.
namespace Qel {

// On the entity of a skill engine.
struct SkillData
{
    int32_t skillId = 0;
    float power = 0;
    int32_t time = 0;
    Entity master = {}; // the caster
    TargetRelation targetRelation = TargetRelation::None;
};

// Asks CastSkillSystem to apply the skill to one target, or to several.
struct CastTargetData
{
    Entity entity = {};
};

struct CastTargetsData
{
    Entity entity = {};
};

// One cast that reaches a target.
struct OnSkillsData
{
    int32_t skillId = 0;
    Entity entity = {}; // the caster
    float power = 0;
    int32_t time = 0;
};

// Sweeps a shape. Answered by HitData and a buffer of CastHitsData.
struct CastColliderData
{
    ColliderType type = {}; // anything but a box is a sphere
    Vec3f Start = {};
    Vec3f End = {};
    float radius = 0; // for a box, the length of its edges
};

struct CastHitsData
{
    Entity entity = {};
};

// Searches a cone. Answered by HitData and a buffer of ViewHitsData.
struct CastViewData
{
    float angle = 0; // the full opening in degrees; 0 or less for the whole sphere
    Vec3f direction = {};
    float radius = 0;
    Vec3f origin = {};
};

struct ViewHitsData
{
    Entity entity = {};
};

struct HitData
{
    int32_t length = 0; // of the buffer that was written with it
    double time = 0;    // the game time of the answer
};

// Answered by a buffer of RayHitsData when `multiple`; else by RayHitData, but only if something was hit.
struct CastRayData
{
    Vec3f Start = {};
    Vec3f End = {};
    bool multiple = false;
    bool isScan = false; // leaves no BeRayHitsData on what it hits
};

struct RayHitData
{
    Vec3f point = {};
    Vec3f normal = {};
    Entity entity = {};
};

struct RayHitsData
{
    Entity entity = {};
    Vec3f point = {};
    Vec3f normal = {};
};

// On an entity that a ray hit, for one frame.
struct BeRayHitsData
{
    Entity entity = {}; // the one that asked for the ray
    Vec3f point = {};
    Vec3f normal = {};
};

}
