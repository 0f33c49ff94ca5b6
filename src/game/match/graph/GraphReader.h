#pragma once

#include "engine/base/json/JsonPlaces.h"
#include "game/match/graph/GraphProgram.h"

namespace Graph {

// Turns the text of a graph into its nodes, and checks every name and type on the way.
class Reader
{
public:
    Reader(Program& program, std::vector<std::string>& mistakes) : program(program), mistakes(mistakes) {}

    void Read(std::string_view text);

private:
    friend class Ports;
    struct Flow;

    void ReadVariables(const Json& variables);
    // From that item of the list on.
    Output ReadFlow(const Json& flow, int line, size_t from = 0);
    Output ReadNode(const Json& flow, size_t index);
    Input ReadValue(const Json& value, int line);
    Input ReadPath(std::string_view path, int line);
    Input ReadComparison(const Json& comparison, int line);
    Data* FindVariable(std::string_view name, int line);

    void Mistake(int line, std::string_view text);
    void UnknownName(int line, std::string_view what, std::string_view name,
                     const std::vector<std::string_view>& valid);

    Program& program;
    std::vector<std::string>& mistakes;
    JsonPlaces places;
    std::map<std::string, Flow*, std::less<>> flows;
};

// What the file says of one node. The node's constructor asks for its settings and ports; whatever else the
// file names is a mistake.
class Ports
{
public:
    Ports(Reader& reader, Json node, int line) : reader(reader), node(std::move(node)), line(line) {}

    bool Has(std::string_view name) const { return node.Has(name); }
    std::vector<std::string> Names() const;

    int32_t Int(std::string_view name, int32_t defaultValue, int32_t least, int32_t most = INT32_MAX);
    std::vector<int32_t> Ints(std::string_view name);

    // These must be connected.
    Input In(std::string_view id, Type type);
    Input List(std::string_view id);
    // One that the node offers but does not read.
    void Offer(std::string_view id, Type type);
    // The variable that the setting "as" names, for the items of the list.
    Data* ItemVariable(const Input& list);
    // None after a mistake.
    Data* Variable(const std::string& name);

    // The first one asked for is continued by the next node of the list.
    Output Out(std::string_view id);

private:
    friend class Reader;

    Json Take(std::string_view name);
    int LineOf(std::string_view name) const;
    Input AnyIn(std::string_view id);
    void CheckRest();

    Reader& reader;
    Json node;
    int line;
    std::vector<std::string> asked;
    // Reads the rest of the list; empty if there is none, or once it is connected.
    std::function<Output()> rest;
};

struct NodeKind
{
    std::string_view name;
    std::unique_ptr<Node> (*make)(Ports& ports);

    template <class T>
    static NodeKind Of(std::string_view name)
    {
        return {name, [](Ports& ports) -> std::unique_ptr<Node> { return std::make_unique<T>(ports); }};
    }
};
// Sequence, ForEach, Branch, Pick, Set and Wait.
std::vector<NodeKind> StandardNodes();
// Brain, Move and SwitchIntCustom.
std::vector<NodeKind> MatchNodes();

}
