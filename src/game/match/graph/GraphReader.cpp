/*
 * Turns the text of a graph into nodes and into Input closures that fetch their values while the
 * program runs. Read takes the variables first, then the flows; ReadFlow, ReadNode and the maker
 * of a node call each other, so a chain is followed from its first node down to its last. Names
 * and types are checked here, and mistakes are gathered so that one pass can find several. That
 * can leave broken pieces behind, and Program::Read then drops the whole program.
 */
#include "game/match/graph/GraphReader.h"

#include "engine/base/text/Format.h"
#include "engine/base/text/Text.h"

namespace Graph {

namespace {

struct Comparison
{
    std::string_view sign;
    bool numbersOnly;
    bool (*holds)(const Data& a, const Data& b);
};

// std::get throws unless both hold a number, which ReadComparison makes sure of through
// numbersOnly.
template <class Compare>
bool CompareNumbers(const Data& a, const Data& b)
{
    return Compare()(std::get<double>(a), std::get<double>(b));
}

constexpr Comparison comparisons[] = {
    {"==", false, [](const Data& a, const Data& b) { return a == b; }},
    {"!=", false, [](const Data& a, const Data& b) { return a != b; }},
    {"<", true, CompareNumbers<std::less<>>},
    {"<=", true, CompareNumbers<std::less_equal<>>},
    {">", true, CompareNumbers<std::greater<>>},
    {">=", true, CompareNumbers<std::greater_equal<>>},
};

Input Constant(Data value)
{
    return {TypeOf(value), [value] { return value; }};
}

std::vector<std::string_view> NamesIn(const auto& entries, auto name)
{
    std::vector<std::string_view> names;
    for (const auto& entry : entries)
        names.push_back(std::invoke(name, entry));
    return names;
}

std::vector<std::string_view> KeysIn(const auto& map)
{
    return NamesIn(map, [](const auto& entry) { return std::string_view(entry.first); });
}

}

// The entry of a named flow. It exists before its nodes, so that flows can name each other in any order.
struct Reader::Flow final : Node
{
    // Goes through Follow, so that a flow that leads back to itself runs into the limits.
    void Enter(Program& running) override { running.Follow(first); }

    Output first = nullptr;
};

void Reader::Read(std::string_view text)
{
    const Result<Json> file = Json::Parse(text, &places);
    if (!file)
        return mistakes.push_back(file.ErrorText());
    const Json named = (*file)["flows"];
    if (!(*file)["variables"].IsObject() || !named.IsObject() || !named.Has("start"))
        return Mistake(1, "a graph needs \"variables\", and \"flows\" with one named \"start\"");
    // First, because the paths in the flows can refer only to variables that are already there.
    ReadVariables((*file)["variables"]);
    for (size_t i = 0; i < named.Count(); i++)
    {
        auto flow = std::make_unique<Flow>();
        flows[named.NameAt(i)] = flow.get();
        program.nodes.push_back(std::move(flow));
    }
    for (size_t i = 0; i < named.Count(); i++)
        flows[named.NameAt(i)]->first = ReadFlow(named.At(i), places.LineOf(named, i));
    program.start = flows["start"];
}

void Reader::ReadVariables(const Json& variables)
{
    const auto& types = TypeNames();
    for (size_t i = 0; i < variables.Count(); i++)
    {
        const std::string name = variables.At(i).ToText();
        // The position in TypeNames becomes the value of Type, so both must keep the same order.
        if (const auto type = std::ranges::find(types, name); type != types.end())
            program.variables[variables.NameAt(i)] = DefaultOf(Type(type - types.begin()));
        else
            UnknownName(places.LineOf(variables, i), "type", name, types);
    }
}

Output Reader::ReadFlow(const Json& flow, int line, size_t from)
{
    if (flow.IsText())
    {
        if (const auto found = flows.find(flow.TextView()); found != flows.end())
            return found->second;
        UnknownName(line, "flow", flow.TextView(), KeysIn(flows));
        return nullptr;
    }
    if (!flow.IsArray())
        Mistake(line, "a flow is a list of nodes, or the name of a flow");
    if (!flow.IsArray() || from == flow.Count())
        return nullptr;
    // A text in the last place continues in the named flow; anywhere else it goes to ReadNode and
    // is a mistake there.
    if (flow.At(from).IsText() && from + 1 == flow.Count())
        return ReadFlow(flow.At(from), places.LineOf(flow, from));
    return ReadNode(flow, from);
}

Output Reader::ReadNode(const Json& flow, size_t index)
{
    const Json item = flow.At(index);
    const int line = places.LineOf(flow, index);
    if (!item.IsObject() || item.Count() != 1 || !item.At(0).IsObject())
    {
        Mistake(line, "a node is written as {\"Kind\": {...}}, and the name of a flow stands last");
        return nullptr;
    }
    // Standard kinds come first, so they win over a match kind of the same name.
    std::vector<NodeKind> kinds = StandardNodes();
    std::ranges::copy(MatchNodes(), std::back_inserter(kinds));
    const auto kind = std::ranges::find(kinds, item.NameAt(0), &NodeKind::name);
    if (kind == kinds.end())
    {
        UnknownName(line, "node", item.NameAt(0), NamesIn(kinds, &NodeKind::name));
        return nullptr;
    }
    Ports ports(*this, item.At(0), line);
    // Called while kind->make runs, when the maker asks for its first output. The nodes that
    // follow are therefore finished and stored before this one, and the locals captured by
    // reference are still alive.
    if (index + 1 < flow.Count())
        ports.rest = [&] { return ReadFlow(flow, line, index + 1); };
    std::unique_ptr<Node> node = kind->make(ports);
    ports.CheckRest();
    return program.nodes.emplace_back(std::move(node)).get();
}

Input Reader::ReadValue(const Json& value, int line)
{
    if (value.IsNumber())
        return Constant(value.ToNumber());
    if (value.GetKind() == Json::Kind::Bool)
        return Constant(value.ToBool());
    if (value.IsArray() && value.Count() == 3)
        return ReadComparison(value, line);
    const std::string_view text = value.TextView();
    // At least two characters, so that a single quote is not taken for both ends. 'go' becomes go,
    // and '' an empty text.
    if (text.size() >= 2 && text.front() == '\'' && text.back() == '\'')
        return Constant(std::string(text.substr(1, text.size() - 2)));
    if (!text.empty())
        return ReadPath(text, line);
    Mistake(line, Format("{0} is no value", value.Write()));
    return {};
}

Input Reader::ReadPath(std::string_view path, int line)
{
    const size_t dot = path.rfind('.');
    if (dot == path.npos)
    {
        const Data* variable = FindVariable(path, line);
        // Reads through the pointer at run time, so the input sees what Set has stored since.
        return variable ? Input{TypeOf(*variable), [variable] { return *variable; }} : Input();
    }
    // Splits at the last dot: "a.b.c" first reads "a.b", which in turn reads "a", and each step
    // checks the member against the type of its owner.
    const Input owner = ReadPath(path.substr(0, dot), line);
    std::vector<std::string_view> valid;
    for (const Member& member : Members())
    {
        if (!owner.read || member.owner != owner.type)
            continue;
        // The closure refers to the entry itself, so the list behind Members() must outlive the
        // program.
        if (member.name == path.substr(dot + 1))
            return {member.type, [owner, &member] { return member.read(owner.read()); }};
        valid.push_back(member.name);
    }
    if (owner.read)
        UnknownName(line, "member", path.substr(dot + 1), valid);
    return {};
}

Input Reader::ReadComparison(const Json& comparison, int line)
{
    const Input a = ReadValue(comparison.At(0), line), b = ReadValue(comparison.At(2), line);
    const std::string sign = comparison.At(1).ToText();
    const auto* found = std::ranges::find(comparisons, sign, &Comparison::sign);
    // [5, "<", true] is a mistake because the types differ, and ["'a'", "<", "'b'"] because that
    // sign takes numbers only.
    if (found == std::end(comparisons))
        UnknownName(line, "comparison", sign, NamesIn(comparisons, &Comparison::sign));
    else if (a.read && b.read && (a.type != b.type || (found->numbersOnly && a.type != Type::Number)))
        Mistake(line, Format("{0} {1} {2} cannot be compared", TypeNames()[size_t(a.type)], sign,
                             TypeNames()[size_t(b.type)]));
    // Returned even after a mistake, when found may be past the end. The closure is not run then,
    // as Program::Read hands out no program.
    return {Type::Bool, [a, b, found]() -> Data { return found->holds(a.read(), b.read()); }};
}

Data* Reader::FindVariable(std::string_view name, int line)
{
    // The pointer stays valid because a std::map does not move its entries when others are added.
    if (const auto found = program.variables.find(name); found != program.variables.end())
        return &found->second;
    UnknownName(line, "variable", name, KeysIn(program.variables));
    return nullptr;
}

void Reader::Mistake(int line, std::string_view text)
{
    mistakes.push_back(Format("line {0}: {1}", line, text));
}

void Reader::UnknownName(int line, std::string_view what, std::string_view name,
                         const std::vector<std::string_view>& valid)
{
    const std::string_view nearest = Text::Nearest(name, valid);
    Mistake(line, Format("unknown {0} \"{1}\"{2}", what, name,
                         nearest.empty() ? "" : Format("; the nearest is \"{0}\"", nearest)));
}

}
