/*
 * Hands the data on to the child nodes and starts the animation when a text arrives that is
 * neither empty nor the last one accepted.
 */
#include "screens/widgets/GameTextTipHelper.h"

const FieldTable& GameTextTipHelper::Fields()
{
    static const FieldTable table =
        FieldTable::Of<GameTextTipHelper>("GameTextTipHelper")
            .Base<NodeHelper>()
            .Add("animation", &GameTextTipHelper::animation, "Played for each new text");
    return table;
}

void GameTextTipHelper::BindText(std::string_view text)
{
    // An empty text does not replace the remembered one, so "A", empty, "A" plays once.
    if (text.empty() || text == shown)
        return;
    shown = text;
    SetChildData(data);
    if (animation)
        animation->Forward();
}
