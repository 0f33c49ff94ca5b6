/*
 * Passes data to the base node and scrolls back to the start if that has changed the node's key.
 */
#include "screens/widgets/ScrollStart.h"

#include "engine/tree/SceneObject.h"
#include "engine/view/ui/controls/ScrollView.h"

const FieldTable& ScrollStart::Fields()
{
    static const FieldTable table = FieldTable::Of<ScrollStart>("ScrollStart").Base<NodeHelper>();
    return table;
}

void ScrollStart::SetData(const Json& object)
{
    // Has to be a copy taken before the base call, which may replace the key.
    const std::string before = key;
    NodeHelper::SetData(object);
    if (key != before)
        Object().FindOrAdd<ScrollView>()->SetNormalisedPosition({0, 1});
}
