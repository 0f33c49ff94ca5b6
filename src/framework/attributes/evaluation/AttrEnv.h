#pragma once

#include "engine/base/maths/Random.h"
#include "framework/attributes/Change.h"

#include <memory>
#include <variant>

namespace Qel {

class AttrObject;
class Skill;
struct AttrEffectList;

// What the rules of one run share: the two objects they are about, the numbers they draw and the outcome. It
// lives as long as the run, on the thread of the run; the effects it put on the objects end with it.
class AttrEnv
{
public:
    using Result = std::variant<bool, std::shared_ptr<const Skill>>;

    // The time seeds the random numbers: the same run gives the same outcome everywhere.
    AttrEnv(int32_t time, AttrObject* first, AttrObject* second) : AttrEnv(1, time, first, second) {}
    AttrEnv(float power, int32_t time, AttrObject* first, AttrObject* second);
    virtual ~AttrEnv();
    AttrEnv(const AttrEnv&) = delete;
    AttrEnv& operator=(const AttrEnv&) = delete;

    // Applies effects to an object until RestoreEffect, which takes off only the newest list of each object.
    // The list must outlive its effects.
    void EffectFirst(const AttrEffectList* list);
    void EffectSecond(const AttrEffectList* list);
    void RestoreEffect();
    // Exchanges the objects; none keeps the one that is there. The effects on an old one end.
    void BindObject(AttrObject* f, AttrObject* s);
    // Ready for the next event: the result is true again, and no change is in the making.
    void Hold();

    const float power;
    const int32_t time;
    // The one that acts and the one acted on; either may be missing. Only BindObject changes them.
    AttrObject* first;
    AttrObject* second;
    SeededRandom random;
    Result result = true;
    // The change in the making. It ends with the group that runs.
    Change::Holder co;

private:
    const AttrEffectList* firstEffect = nullptr;
    const AttrEffectList* secondEffect = nullptr;
};

}
