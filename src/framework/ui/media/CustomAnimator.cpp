/*
 * Moves from clip to clip on calls that carry a clip name. Progress stores a name that a later
 * Continue prefers to its own argument, while Next ignores the stored one.
 */
#include "framework/ui/media/CustomAnimator.h"

#include "engine/base/fields/FieldTable.h"

namespace {

// The kind is checked before the text is read; other payloads become an empty name.
std::string ClipNameOf(const Payload& payload)
{
    return payload.GetKind() == Payload::Kind::Text ? payload.Get<std::string>() : std::string();
}

}

const FieldTable& CustomAnimator::Fields()
{
    static const FieldTable table =
        FieldTable::Of<CustomAnimator>("CustomAnimator")
            .Base<MeshAnimator>()
            .Add("progressAnim", &CustomAnimator::progressAnim, "The clip that Continue goes on with");
    return table;
}

void CustomAnimator::Next(const Payload& animName)
{
    CrossFade(ClipNameOf(animName));
}

void CustomAnimator::Progress(const Payload& animName)
{
    progressAnim = ClipNameOf(animName);
}

// The stored name is not used up, so later calls go on with it until Progress replaces it or
// empties it with a payload that is not text.
void CustomAnimator::Continue(const Payload& animName)
{
    CrossFade(progressAnim.empty() ? ClipNameOf(animName) : progressAnim);
}
