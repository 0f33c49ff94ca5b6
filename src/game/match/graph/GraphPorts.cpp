/*
 * Gives the maker of a node checked access to its JSON settings: each request is noted in asked, a
 * wrong value becomes a mistake with its line, and reading goes on with a default or an empty
 * input, so that one pass can report several mistakes. The maker asks for what its kind knows,
 * then CheckRest reports the names that nobody asked for.
 */
#include "game/match/graph/GraphReader.h"

#include "engine/base/text/Format.h"

namespace Graph {

std::vector<std::string> Ports::Names() const
{
    std::vector<std::string> names;
    for (size_t i = 0; i < node.Count(); i++)
        names.push_back(node.NameAt(i));
    return names;
}

Json Ports::Take(std::string_view name)
{
    asked.emplace_back(name);
    return node[name];
}

// A name that is absent has no line, so the line of the node stands in.
int Ports::LineOf(std::string_view name) const
{
    for (size_t i = 0; i < node.Count(); i++)
        if (node.NameAt(i) == name)
            return reader.places.LineOf(node, i);
    return line;
}

int32_t Ports::Int(std::string_view name, int32_t defaultValue, int32_t least, int32_t most)
{
    const Json value = Take(name);
    if (value.GetKind() == Json::Kind::Int && value.ToInt64() >= least && value.ToInt64() <= most)
        return value.ToInt();
    if (!value.IsMissing())
        reader.Mistake(LineOf(name),
                       Format("\"{0}\" needs a whole number from {1} to {2}", name, least, most));
    return defaultValue;
}

std::vector<int32_t> Ports::Ints(std::string_view name)
{
    const Json list = Take(name);
    std::vector<int32_t> numbers;
    // Stops at the first entry that is not an integer, so a count that falls short below reveals
    // it.
    for (size_t i = 0; i < list.Count() && list.At(i).GetKind() == Json::Kind::Int; i++)
        numbers.push_back(list.At(i).ToInt());
    if (!list.IsMissing() && (!list.IsArray() || numbers.size() != list.Count()))
        reader.Mistake(LineOf(name), Format("\"{0}\" needs a list of whole numbers", name));
    return numbers;
}

Input Ports::AnyIn(std::string_view id)
{
    if (const Json value = Take(id); !value.IsMissing())
        return reader.ReadValue(value, LineOf(id));
    reader.Mistake(line, Format("the input \"{0}\" is not connected", id));
    return {};
}

Input Ports::In(std::string_view id, Type type)
{
    Input input = AnyIn(id);
    // An input without read has already been reported, so its type is not judged.
    if (input.read && input.type != type)
        reader.Mistake(LineOf(id), Format("\"{0}\" needs {1}, not {2}", id, TypeNames()[size_t(type)],
                                          TypeNames()[size_t(input.type)]));
    return input;
}

Input Ports::List(std::string_view id)
{
    Input input = AnyIn(id);
    if (input.read && !ItemType(input.type))
        reader.Mistake(LineOf(id), Format("\"{0}\" needs a list", id));
    return input;
}

// A missing input is no mistake here, but one that is present must have the type.
void Ports::Offer(std::string_view id, Type type)
{
    if (!Take(id).IsMissing())
        In(id, type);
}

Data* Ports::ItemVariable(const Input& list)
{
    const std::string name = Take("as").ToText();
    Data* variable = reader.FindVariable(name, LineOf("as"));
    if (const auto item = ItemType(list.type); variable && item && TypeOf(*variable) != *item)
        reader.Mistake(LineOf("as"), Format("\"{0}\" cannot hold a {1}", name, TypeNames()[size_t(*item)]));
    return variable;
}

Data* Ports::Variable(const std::string& name)
{
    asked.push_back(name);
    return reader.FindVariable(name, LineOf(name));
}

// The first output a maker asks for takes over the rest of the flow, so the order of the Out calls
// matters. Emptying rest before the call sends later outputs to the flows under their own ids.
Output Ports::Out(std::string_view id)
{
    const Json flow = Take(id);
    if (!rest)
        return flow.IsMissing() ? nullptr : reader.ReadFlow(flow, LineOf(id));
    if (!flow.IsMissing())
        reader.Mistake(LineOf(id), Format("the output \"{0}\" already leads to the next node", id));
    return std::exchange(rest, nullptr)();
}

void Ports::CheckRest()
{
    if (rest)
        reader.Mistake(line, "no output leads to the next node");
    for (const std::string& name : Names())
        if (std::ranges::count(asked, name) == 0)
            reader.UnknownName(LineOf(name), "setting or port", name, {asked.begin(), asked.end()});
}

}
