#pragma once

#include "engine/run/Task.h"
#include "engine/tree/Component.h"

#include <string>
#include <vector>

class FieldTable;

namespace Qel {

// The assets of one bundle that can be placed in an area.
class AreaMapLayer : public Component
{
public:
    static const FieldTable& Fields();

    // Its last place in the list; -1 if it has none.
    int32_t GetIndex(std::string_view assets) const;

    std::string path;
    std::vector<std::string> Indexs;
    std::string Namespace;
    std::string Bundle;
    std::string Variant;
};

// Gives layers and their assets the numbers under which areas store them.
class AreaMapManager : public Component
{
public:
    static const FieldTable& Fields();

    // -1 if it is not listed.
    int32_t GetLayerIndex(const AreaMapLayer& layer) const;
    // Throws std::out_of_range.
    const std::string& GetAssetsPath(int32_t layer, int32_t index) const;
    // The bundles of the layers, one after the other.
    Task<> LoadResource();

    std::vector<Ref<AreaMapLayer>> Layers;
    bool isLoad = false;
};

}
