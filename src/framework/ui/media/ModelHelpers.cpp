/*
 * Two ways to show a named model: SkinHelper owns a single pooled skin and swaps it, while
 * ModelHelper passes the name to a ShowModel stage.
 */
#include "framework/ui/media/ModelHelpers.h"

#include "framework/shell/pool/ObjectService.h"
#include "framework/ui/media/ShowModel.h"

namespace Qel {

const FieldTable& SkinHelper::Fields()
{
    static const FieldTable table = FieldTable::Of<SkinHelper>("SkinHelper").Base<NodeHelper>();
    return table;
}

void SkinHelper::BindText(std::string_view text)
{
    // Binding the same name again keeps the present skin. A new name first gives the old skin back
    // to the pool, and an empty one leaves none.
    if (text == skinName)
        return;
    skinName = text;
    const auto pool = ObjectService::single();
    pool->DestroyObj(skin.Get());
    skin = text.empty() ? nullptr : pool->MakeSkin(text, &Object());
}

const FieldTable& ModelHelper::Fields()
{
    static const FieldTable table = FieldTable::Of<ModelHelper>("ModelHelper")
                                        .Base<NodeHelper>()
                                        .Add("showModel", &ModelHelper::showModel, "The stage");
    return table;
}

void ModelHelper::BindText(std::string_view text)
{
    if (needed.Get(*this, showModel, "showModel"))
        showModel->SetModel(text);
}

}
