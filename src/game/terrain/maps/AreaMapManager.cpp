/*
 * Numbers layers and assets by their place in a list, and finds names again from those numbers.
 * Stored areas hold the numbers, so inserting or reordering entries would make old data point to
 * other assets. LoadResource fetches the bundles that the layers name.
 */
#include "game/terrain/maps/AreaMapManager.h"

#include "engine/base/fields/FieldTable.h"
#include "framework/shell/content/Resource.h"

#include <algorithm>

namespace Qel {

const FieldTable& AreaMapLayer::Fields()
{
    static const FieldTable table =
        FieldTable::Of<AreaMapLayer>("AreaMapLayer")
            .Add("path", &AreaMapLayer::path, "The folder of its assets")
            .Add("Indexs", &AreaMapLayer::Indexs, "The names of its assets; add new ones at the end")
            .Add("Namespace", &AreaMapLayer::Namespace, "The content namespace of its bundle")
            .Add("Bundle", &AreaMapLayer::Bundle, "The bundle to load, if any")
            .Add("Variant", &AreaMapLayer::Variant, "The variant of that bundle");
    return table;
}

int32_t AreaMapLayer::GetIndex(std::string_view assets) const
{
    // Searches from the end. In {a, b, a} the last a is found at once, 3 steps from rend, which
    // gives 3 - 1 = 2; a missing name gives 0 - 1 = -1.
    return int32_t(Indexs.rend() - std::find(Indexs.rbegin(), Indexs.rend(), assets)) - 1;
}

const FieldTable& AreaMapManager::Fields()
{
    static const FieldTable table =
        FieldTable::Of<AreaMapManager>("AreaMapManager")
            .Add("Layers", &AreaMapManager::Layers, "The layers; add new ones at the end")
            .Add("isLoad", &AreaMapManager::isLoad, "Their bundles are open already");
    return table;
}

int32_t AreaMapManager::GetLayerIndex(const AreaMapLayer& layer) const
{
    // Compares addresses, so a second layer with equal fields does not match.
    const auto found = std::ranges::find(Layers, &layer, [](const auto& listed) { return listed.Get(); });
    return found == Layers.end() ? -1 : int32_t(found - Layers.begin());
}

const std::string& AreaMapManager::GetAssetsPath(int32_t layer, int32_t index) const
{
    // A stored -1 becomes a huge size_t here, so at() throws std::out_of_range for it as for other
    // bad numbers.
    const AreaMapLayer* found = Layers.at(size_t(layer)).Get();
    if (!found)
        throw std::out_of_range("The layer is gone");
    return found->Indexs.at(size_t(index));
}

Task<> AreaMapManager::LoadResource()
{
    if (isLoad)
        co_return;
    // Counts by index because the list may change while co_await is suspended, which could
    // invalidate an iterator. Layers that are gone or have no bundle are passed over.
    for (size_t i = 0; i < Layers.size(); i++)
        if (const AreaMapLayer* layer = Layers[i].Get(); layer && !layer->Bundle.empty())
            co_await Resource::LoadBundle(layer->Bundle, layer->Variant, [](auto&&...) {}, layer->Namespace);
}

}
