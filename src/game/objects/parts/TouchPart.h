#pragma once

#include "framework/core/interfaces/GameObjects.h"
#include "game/objects/bases/BasePart.h"

namespace Qel {

// Feels what stands on its owner. Each Check reports the answer to the ray of the one before and asks for a
// new one, which CastColliderSystem answers.
class TouchPart : public BasePart
{
public:
    // Must be Referable.
    class Notice
    {
    public:
        virtual ~Notice() = default;

        // With the first that Filter accepts.
        virtual void Touch(RealObject* element) = 0;
        // None stands for an entity whose control is not registered.
        virtual bool Filter(RealObject* element) = 0;
    };

    static const FieldTable& Fields();

    using BasePart::Init;
    void Init(RealObject& owner) { self = &owner; }
    // Before the first Check.
    void Set(Notice* listener) { notice = listener; }

    void Check();
    // Drops the ray and its answer.
    void Stop();

private:
    Ref<RealObject> self;
    Ref<Notice> notice;
};

}
