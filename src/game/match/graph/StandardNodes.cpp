#include "game/match/graph/GraphReader.h"

#include "engine/base/Clock.h"

namespace Graph {

namespace {

// Leaves by "0", "1" ... one after the other.
class Sequence final : public Node
{
public:
    explicit Sequence(Ports& ports)
    {
        while (ports.Has(std::to_string(outputs.size())))
            outputs.push_back(ports.Out(std::to_string(outputs.size())));
    }
    void Enter(Program& program) override
    {
        for (const Output output : outputs)
            program.Follow(output);
    }

private:
    std::vector<Output> outputs;
};

// Leaves by "Each" for every item that the list had on entry.
class ForEach final : public Node
{
public:
    explicit ForEach(Ports& ports)
        : list(ports.List("List")), item(ports.ItemVariable(list)), each(ports.Out("Each"))
    {
    }
    void Enter(Program& program) override
    {
        for (Data& next : ItemsOf(list.read()))
        {
            *item = std::move(next);
            program.Follow(each);
        }
    }

private:
    Input list;
    Data* item;
    Output each;
};

class Branch final : public Node
{
public:
    explicit Branch(Ports& ports)
        : condition(ports.In("If", Type::Bool)), yes(ports.Out("True")), no(ports.Out("False"))
    {
    }
    void Enter(Program& program) override { program.Follow(condition.Get<bool>() ? yes : no); }

private:
    Input condition;
    Output yes;
    Output no;
};

// Stores the item at "Index", or one that it draws from "Random". Leaves by "None" if there is none.
class Pick final : public Node
{
public:
    explicit Pick(Ports& ports)
        : list(ports.List("List")),
          choice(ports.Has("Index") ? ports.In("Index", Type::Number) : ports.In("Random", Type::Random)),
          item(ports.ItemVariable(list)), out(ports.Out("Out")), none(ports.Out("None"))
    {
    }
    void Enter(Program& program) override
    {
        std::vector<Data> items = ItemsOf(list.read());
        const double index = items.empty() ? -1 : Choose(int32_t(items.size()));
        const bool found = index >= 0 && index < double(items.size());
        *item = found ? std::move(items[size_t(index)]) : DefaultOf(TypeOf(*item));
        program.Follow(found ? out : none);
    }

private:
    double Choose(int32_t count) const
    {
        if (choice.type == Type::Number)
            return choice.Get<double>();
        const auto random = choice.Get<RandomPtr>();
        return random ? random->Next(count) : -1;
    }

    Input list;
    Input choice;
    Data* item;
    Output out;
    Output none;
};

// Its inputs are named after the variables that it sets, in order.
class SetVariables final : public Node
{
public:
    explicit SetVariables(Ports& ports)
    {
        for (const std::string& name : ports.Names())
            if (Data* variable = name == "Out" ? nullptr : ports.Variable(name))
                assignments.emplace_back(variable, ports.In(name, TypeOf(*variable)));
        out = ports.Out("Out");
    }
    void Enter(Program& program) override
    {
        for (const auto& [variable, value] : assignments)
            *variable = value.read();
        program.Follow(out);
    }

private:
    std::vector<std::pair<Data*, Input>> assignments;
    Output out;
};

// Lets the flow pass "first" seconds after it first came, and then once every "period" seconds.
class Wait final : public Node
{
public:
    explicit Wait(Ports& ports)
        : first(ports.Int("first", 0, 0)), period(ports.Int("period", 1, 0)), out(ports.Out("Out"))
    {
    }
    void Enter(Program& program) override
    {
        const double now = Clock::GameTime();
        if (!due)
            due = now + first;
        if (now < *due)
            return;
        // What a long frame has missed is not made up for.
        due = *due + period > now ? *due + period : now + period;
        program.Follow(out);
    }

private:
    int32_t first;
    int32_t period;
    Output out;
    std::optional<double> due;
};

}

std::vector<NodeKind> StandardNodes()
{
    return {NodeKind::Of<Sequence>("Sequence"), NodeKind::Of<ForEach>("ForEach"),
            NodeKind::Of<Branch>("Branch"),     NodeKind::Of<Pick>("Pick"),
            NodeKind::Of<SetVariables>("Set"),  NodeKind::Of<Wait>("Wait")};
}

}
