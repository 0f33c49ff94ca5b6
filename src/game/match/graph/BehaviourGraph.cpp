/*
 * Reads the graph text once, at the first Set or OnUpdate, and then runs one frame of the
 * resulting program in each update.
 */
#include "game/match/graph/BehaviourGraph.h"

#include "engine/base/Log.h"
#include "engine/base/fields/FieldTable.h"

const FieldTable& BehaviourGraph::Fields()
{
    static const FieldTable table = FieldTable::Of<BehaviourGraph>("BehaviourGraph")
                                        .Add("graph", &BehaviourGraph::graph, "The name of a file in graphs");
    return table;
}

Graph::Program* BehaviourGraph::Loaded()
{
    // A program that holds a null pointer means that reading failed, so the mistakes are logged
    // once and not in every frame.
    if (!program)
    {
        std::vector<std::string> mistakes;
        program = Graph::Program::Read(graph ? graph->Bytes() : "", mistakes);
        for (const std::string& mistake : mistakes)
            Log::Error("Behaviour graph: {0}", mistake);
    }
    return program->get();
}

void BehaviourGraph::Set(std::string_view name, Graph::Data value)
{
    if (Graph::Program* loaded = Loaded())
        loaded->Set(name, std::move(value));
}

void BehaviourGraph::OnUpdate()
{
    if (Graph::Program* loaded = Loaded())
        loaded->RunFrame();
}
