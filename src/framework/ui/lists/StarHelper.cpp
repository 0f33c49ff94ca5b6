/*
 * Drives a row of child stars from two separate inputs. SetData can set how many stars exist by
 * switching child objects on or off, and BindInt then sets how many are lit through the children's
 * values.
 */
#include "framework/ui/lists/StarHelper.h"

#include "engine/tree/SceneObject.h"

#include <cmath>

namespace Qel {

std::span<const EnumName> NamesOf(StarType)
{
    static constexpr EnumName names[] = {{0, "None"}, {1, "Three"}, {2, "Five"}, {3, "Ten"}, {4, "Hundred"}};
    return names;
}

const FieldTable& StarHelper::Fields()
{
    static const FieldTable table =
        FieldTable::Of<StarHelper>("StarHelper")
            .Base<NodeHelper>()
            .Add("type", &StarHelper::type, "The scale of the value: up to ten or a hundred, or stars")
            .Add("starKey", &StarHelper::starKey, "Path of how many stars there are");
    return table;
}

// With a starKey and a count of 3, children 0 to 2 are active and the rest are off. This happens
// before the base class handles the data.
void StarHelper::SetData(const Json& object)
{
    if (!starKey.IsEmpty())
    {
        Prepare();
        const int64_t count = starKey.Get(DataFor(object)).ToInt();
        for (size_t i = 0; i < child.size(); i++)
            if (child[i])
                child[i]->Object().SetActive(int64_t(i) < count);
    }
    NodeHelper::SetData(object);
}

void StarHelper::BindInt(int32_t value)
{
    if (value == star)
        return;
    star = value;
    // One star is worth 20 points for Hundred, 2 for Ten and 1 otherwise. A started star counts as
    // lit: 50 of a hundred gives 2.5, rounded up to 3.
    const double perStar = type == StarType::Hundred ? 20 : type == StarType::Ten ? 2 : 1;
    const double lit = std::ceil(value / perStar);
    for (size_t i = 0; i < child.size(); i++)
        if (child[i])
            child[i]->SetValue(double(i) < lit);
}

}
