/*
 * Starts a flight from the pointer to "end" when the bound number passes its highest value so far;
 * the notices of the flight then show the object and hide it at the arrival.
 */
#include "framework/ui/routing/CardShowHelper.h"

#include "framework/core/geometry/MathTools.h"
#include "framework/core/messages/SystemInput.h"
#include "framework/ui/motion/MultipleAnimationHelper.h"

namespace Qel {

const FieldTable& CardShowHelper::Fields()
{
    static const FieldTable table =
        FieldTable::Of<CardShowHelper>("CardShowHelper")
            .Base<NodeHelper>()
            .Add("end", &CardShowHelper::end, "Where it flies to")
            .Add("anim", &CardShowHelper::anim, "The flight; its positions are not local")
            .Add("endEffect", &CardShowHelper::endEffect, "Shown at the arrival");
    return table;
}

void CardShowHelper::BindFloat(float value)
{
    // The negation also turns NaN away, which, once stored, would make every later comparison
    // false. With 3 stored, 3 and 2 do nothing and 5 starts a flight.
    if (!(value > lastTime))
        return;
    lastTime = value;
    Show();
}

void CardShowHelper::Show()
{
    SetChildData(data);
    if (!needed.Get(*this, anim, "anim") || !needed.Get(*this, end, "end"))
        return;
    anim->SetNotice(this);
    anim->positionStart = MathTools::ToUIVector3(SystemInput::Get().cp);
    anim->positionEnd = end->Position();
    anim->Forward();
}

void CardShowHelper::OnEnd(const std::string& /*key*/)
{
    Object().SetActive(false);
    if (endEffect)
        endEffect->Show();
}

}
