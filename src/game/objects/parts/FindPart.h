#pragma once

#include "game/objects/bases/BaseObject.h"
#include "game/objects/bases/BasePart.h"

#include <span>
#include <vector>

namespace Qel {

// Looks around its owner. Each call reports the answer to the search of the call before and asks for a new
// one, which CastColliderSystem answers.
class FindPart : public BasePart
{
public:
    // Both must be Referable. They hear of no empty result.
    class ElementNotice
    {
    public:
        virtual ~ElementNotice() = default;
        virtual void FindElement(std::span<RealObject* const> elements) = 0;
    };
    class ObjectNotice
    {
    public:
        virtual ~ObjectNotice() = default;
        virtual void FindObject(std::span<const BaseObject> objects) = 0;
    };

    static const FieldTable& Fields();

    using BasePart::Init;
    void Init(RealObject& owner) { self = &owner; }
    void Set(ElementNotice* listener) { elementNotice = listener; }
    void Set(ObjectNotice* listener) { objectNotice = listener; }

    // The controls in a cone of so many degrees before the owner.
    std::vector<RealObject*> FindElement(float radius, float angle = 360);
    // The plain objects all around.
    std::vector<BaseObject> FindObject(float radius);
    // Drops the search and its answer.
    void Stop();

private:
    std::vector<Entity> Search(float radius, float angle);

    Ref<RealObject> self;
    Ref<ElementNotice> elementNotice;
    Ref<ObjectNotice> objectNotice;
};

}
