#pragma once

#include "engine/tree/Component.h"
#include "engine/tree/assets/TextAsset.h"
#include "game/match/graph/GraphProgram.h"

class FieldTable;

// Runs a graph from content/graphs in every frame, and is its blackboard. A graph that is missing or has
// mistakes is logged and does nothing.
class BehaviourGraph final : public Component
{
public:
    static const FieldTable& Fields();

    Ref<TextAsset> graph;

    // Throws std::logic_error unless the graph has such a variable of this type.
    void Set(std::string_view name, Graph::Data value);
    void OnUpdate() override;

private:
    Graph::Program* Loaded();

    // None until the first use.
    std::optional<std::unique_ptr<Graph::Program>> program;
};
