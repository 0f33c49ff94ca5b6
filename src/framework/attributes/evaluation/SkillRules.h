#pragma once

#include "engine/base/maths/Vectors.h"

namespace Qel {

class Cast;
class Life;
class RealObject;
class Skill;

// Whom a skill may be cast on.
namespace EngineTools {

// Whether the target lives or not, as the skill wants it. Never without a target.
bool AllowStatus(const Skill& skill, const Life* target);
// Whether the target is one's own, a partner or an enemy, as the skill wants it.
bool AllowCast(const Skill& skill, const RealObject* master, const RealObject* target);
// Distances count in hundredths. A point at the very radius is out; for a skill it is still in.
bool AllowRange(Vec3f p1, Vec3f p2, float radius);
bool AllowRange(const Skill& skill, const Cast& cast, Vec3f p);

}

}
