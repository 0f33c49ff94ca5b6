#pragma once

#include "game/match/graph/GraphValue.h"

#include <map>

// A behaviour graph as readable text. The flow "start" runs once a frame.
//
//     { "variables": { "players": "AiInfo[]", "ai": "AiInfo" },
//       "flows": {
//         "start": [ { "ForEach": { "List": "players", "as": "ai" } },
//                    { "Branch": { "If": ["ai.brain", ">", 50], "False": "rest" } },
//                    "attack" ], ...
//
// A flow is a list of nodes, each connected to the first output of the one before it; it may end with the
// name of another flow. A node is its kind with its settings, its inputs, and the flows of any other outputs
// by their port ids. A value is a number, true or false, a 'text' in single quotes, a variable with its
// members ("site.health"), or a comparison [a, "<", b].
namespace Graph {

class Program;

class Node
{
public:
    virtual ~Node() = default;
    // Leaves by any number of its outputs, one after the other, through Program::Follow.
    virtual void Enter(Program& program) = 0;
};

// A flow output; one that is not connected leads nowhere.
using Output = Node*;

class Program
{
public:
    // The number of nodes that one frame may enter, and how deep they may nest.
    static constexpr int32_t stepLimit = 50'000;
    static constexpr int32_t depthLimit = 200;

    // Returns none if the text has mistakes, and adds a line for each, such as "line 3: ...".
    static std::unique_ptr<Program> Read(std::string_view text, std::vector<std::string>& mistakes);

    // Throws std::logic_error unless the graph has such a variable of this type.
    void Set(std::string_view name, Data value);
    const Data& Get(const std::string& name) const { return variables.at(name); }

    // A frame that reaches a limit ends there, with a line in the log.
    void RunFrame();
    void Follow(Output output);

private:
    friend class Reader;

    std::map<std::string, Data, std::less<>> variables;
    std::vector<std::unique_ptr<Node>> nodes;
    Output start = nullptr;
    int32_t steps = 0;
    int32_t depth = 0;
    bool cutOff = false;
};

}
