/*
 * Keeps the effects of a run balanced: what it puts on an object is taken off once, by
 * RestoreEffect, by an exchange of the object or by the destructor. Each object has one remembered
 * list, and clearing that pointer marks the list as ended.
 */
#include "framework/attributes/evaluation/AttrEnv.h"

#include "framework/attributes/definitions/AttrEffect.h"
#include "framework/core/interfaces/GameObjects.h"

#include <utility>

namespace Qel {

namespace {

void ApplyEffects(const AttrEffectList* list, const AttrObject* object, int32_t times)
{
    if (list && object)
        list->Effect(*object->GetAttr(), times);
}

void Exchange(AttrObject*& current, const AttrEffectList*& effects, AttrObject* next)
{
    // The old list comes off the old object while both are replaced. The new object starts without
    // effects, so a later restore leaves it alone.
    if (next && next != current)
        ApplyEffects(std::exchange(effects, nullptr), std::exchange(current, next), -1);
}

}

AttrEnv::AttrEnv(float power, int32_t time, AttrObject* first, AttrObject* second)
    : power(power), time(time), first(first), second(second), random(time)
{
}

AttrEnv::~AttrEnv()
{
    // The objects and lists still remembered are used here, so they must be alive when the run
    // ends.
    RestoreEffect();
}

void AttrEnv::EffectFirst(const AttrEffectList* list)
{
    firstEffect = list;
    ApplyEffects(list, first, 1);
}

void AttrEnv::EffectSecond(const AttrEffectList* list)
{
    secondEffect = list;
    ApplyEffects(list, second, 1);
}

void AttrEnv::RestoreEffect()
{
    // Forgotten, or the end of the run would take them off a second time.
    ApplyEffects(std::exchange(firstEffect, nullptr), first, -1);
    ApplyEffects(std::exchange(secondEffect, nullptr), second, -1);
}

void AttrEnv::BindObject(AttrObject* f, AttrObject* s)
{
    Exchange(first, firstEffect, f);
    Exchange(second, secondEffect, s);
}

void AttrEnv::Hold()
{
    // Also lets go of a skill that the result may hold.
    result = true;
    co = {};
}

}
