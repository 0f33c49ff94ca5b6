/*
 * Moves a running buff to its next tick and describes it for the log.
 */
#include "framework/attributes/definitions/Status.h"

#include "engine/base/text/Format.h"
#include "framework/core/interfaces/GameObjects.h"

namespace Qel {

void Status::Next(int32_t now)
{
    // The buff must be set. With now at 1000 and an interval of 5, the next tick is due at 1005.
    lastTime = now + buff->intervalTime;
}

std::string Status::ToString() const
{
    // An empty slot can be written too: a missing buff or caster becomes empty text.
    return Format("Status: ing->{0} time->{1} buff->{2} number->{3} obj->{4} lastTime->{5}", ing, time,
                  buff ? buff->ToString() : "", number, cast ? cast->GetName() : "", lastTime);
}

}
