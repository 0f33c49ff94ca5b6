#include "framework/attributes/evaluation/AttrEnv.h"

#include "framework/attributes/definitions/AttrEffect.h"
#include "framework/core/interfaces/GameObjects.h"

#include <utility>

namespace Qel {

namespace {

void Replace(const AttrEffectList*& remembered, const AttrEffectList* list, const AttrObject* object)
{
    if (!object)
        return;
    if (const AttrEffectList* old = std::exchange(remembered, list))
        old->Effect(*object->GetAttr(), -1);
    if (list)
        list->Effect(*object->GetAttr(), 1);
}

}

AttrEnv::AttrEnv(float power, int32_t time, AttrObject* first, AttrObject* second)
    : power(power), time(time), first(first), second(second), random(time)
{
}

AttrEnv::~AttrEnv()
{
    RestoreEffect();
}

void AttrEnv::EffectFirst(const AttrEffectList* list)
{
    Replace(firstEffect, list, first);
}

void AttrEnv::EffectSecond(const AttrEffectList* list)
{
    Replace(secondEffect, list, second);
}

void AttrEnv::RestoreEffect()
{
    EffectFirst(nullptr);
    EffectSecond(nullptr);
}

void AttrEnv::Hold()
{
    result = true;
    co = {};
}

}
