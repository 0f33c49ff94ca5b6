#pragma once

#include "engine/base/values/Value.h"

// An info stream travels as its difference to the one before: nil stands for an unchanged value. The base is
// nil while there was none before.
namespace Qel::Corvane::Logic::InfoDelta {

// Equal within the precisions of the ConnectManager.
bool AlmostEqual(const Value& a, const Value& b);
bool AlmostEqual(Vec3f a, Vec3f b);

// Returns what to send. The base keeps each value as it was last sent, so that small changes add up.
Value Compress(Value& base, Value current);
// Brings the base up to date. Throws DataError when the delta is no array.
void Merge(Value& base, const Value& delta);

}
