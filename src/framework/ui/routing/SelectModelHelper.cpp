/*
 * Sets up the card of one model from its object. Whether the model is owned decides the colour of
 * the picture and which of the lock, the price and the buttons are there. Each part is looked up
 * on its own, so a missing one does not stop the others from being set.
 */
#include "framework/ui/routing/SelectModelHelper.h"

#include "engine/view/ui/graphics/Label.h"
#include "engine/view/ui/graphics/RawImage.h"
#include "framework/ui/inputs/ButtonHelper.h"
#include "framework/ui/media/ShowModel.h"

namespace Qel {

const FieldTable& SelectModelHelper::Fields()
{
    static const FieldTable table =
        FieldTable::Of<SelectModelHelper>("SelectModelHelper")
            .Base<NodeHelper>()
            .Add("lockColor", &SelectModelHelper::lockColor, "Colour of the picture while it is not owned")
            .Add("color", &SelectModelHelper::color, "Colour of the picture while it is owned")
            .Add("model", &SelectModelHelper::model, "The stage")
            .Add("image", &SelectModelHelper::image, "The picture of the stage")
            .Add("price", &SelectModelHelper::price, "There while it is not owned")
            .Add("buy", &SelectModelHelper::buy, "There while it is not owned")
            .Add("use", &SelectModelHelper::use, "There while it is owned and not in use")
            .Add("lockItem", &SelectModelHelper::lockItem, "There while it is not owned")
            .Add("text", &SelectModelHelper::text, "Shows the price");
    return table;
}

void SelectModelHelper::BindObject(const Json& object)
{
    const bool own = object["own"].ToBool();
    if (needed.Get(*this, model, "model"))
        model->SetModel(object["key"].ToText());
    if (needed.Get(*this, image, "image"))
        image->SetColor(own ? color : lockColor);
    if (needed.Get(*this, lockItem, "lockItem"))
        lockItem->SetActive(!own);
    if (needed.Get(*this, price, "price"))
        price->SetActive(!own);
    // Owned and not in use shows the button; owned and in use hides it, and so does a model that
    // is not owned, whatever "use" says.
    if (needed.Get(*this, use, "use"))
        use->Object().SetActive(own && !object["use"].ToBool());
    if (needed.Get(*this, buy, "buy"))
    {
        buy->Object().SetActive(!own);
        // The button takes the opposite of "disabled", apart from being shown at all.
        buy->SetValue(!object["disabled"].ToBool());
    }
    // Ownership is tested first, so an owned model needs no label; one that is set keeps its old
    // number.
    if (!own && needed.Get(*this, text, "text"))
        text->SetText(std::to_string(object["gold"].ToInt()));
}

}
