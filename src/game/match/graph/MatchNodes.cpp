#include "game/match/graph/GraphReader.h"

#include "framework/core/geometry/MathTools.h"
#include "game/match/MatchTools.h"
#include "game/match/TestService.h"
#include "game/rules/things/Build.h"

namespace Graph {

namespace {

// Acts with the chance that the player's brain gives, by one of its numbered outputs; else leaves by
// "Trance".
class Brain final : public Node
{
public:
    explicit Brain(Ports& ports)
        : aiInfo(ports.In("AiInfo", Type::AiInfo)), random(ports.In("Random", Type::Random))
    {
        Log::NotAnError("Brain");
        ports.Offer("Index", Type::Number);
        ports.Offer("Build", Type::Build);
        const int32_t portCount = ports.Int("portCount", 4, 1, 100);
        for (int32_t i = 0; i < portCount; i++)
            outputs.push_back(ports.Out(std::to_string(i)));
        trance = ports.Out("Trance");
    }
    void Enter(Program& program) override
    {
        const auto ai = aiInfo.Get<AiPtr>();
        const auto generator = random.Get<RandomPtr>();
        if (!ai || !generator || generator->Next(100) >= ai->brain)
            return program.Follow(trance);
        // For counts that do not divide 100 the draw may lie past the last output.
        const auto count = int32_t(outputs.size());
        program.Follow(outputs[size_t(std::min(Qel::MathTools::RandomIndex(*generator, count), count - 1))]);
    }

private:
    Input aiInfo;
    Input random;
    std::vector<Output> outputs;
    Output trance;
};

// Sends the share "Per" of a garrison, unless that build has sent in the last "time" seconds. Troops go to a
// build of the same owner only if "Safe" is 1.
class Move final : public Node
{
public:
    explicit Move(Ports& ports)
        : time(ports.Int("time", 5, 0)), aiInfo(ports.In("AiInfo", Type::AiInfo)),
          build(ports.In("Current", Type::Build)), target(ports.In("Target", Type::Build)),
          per(ports.In("Per", Type::Number)), safe(ports.In("Safe", Type::Number)), out(ports.Out("Out"))
    {
        Log::NotAnError("Move");
    }
    void Enter(Program& program) override
    {
        Send();
        program.Follow(out);
    }

private:
    void Send() const
    {
        const auto ai = aiInfo.Get<AiPtr>();
        const auto from = build.Get<BuildPtr>(), to = target.Get<BuildPtr>();
        if (!ai || !from || !to || (from->GetAccountId() == to->GetAccountId() && safe.Get<double>() != 1))
            return;
        const float now = Qel::MatchTools::Now();
        const std::string key = Qel::MathTools::ToString(from->NodeProp.Id);
        const auto [last, isFirst] = ai->moveTimeRecord.try_emplace(key, now);
        if (!isFirst && now - last->second < float(time))
            return;
        // Also for an empty troop: with a share of 0 the graph only starts the pause.
        last->second = now;
        Qel::TestService::single()->Move(key, Qel::MathTools::ToString(to->NodeProp.Id),
                                         float(per.Get<double>()));
    }

    int32_t time;
    Input aiInfo;
    Input build;
    Input target;
    Input per;
    Input safe;
    Output out;
};

// Leaves by the position of every case that equals the value, or else by "Default".
class SwitchIntCustom final : public Node
{
public:
    explicit SwitchIntCustom(Ports& ports)
        : intCases(ports.Ints("intCases")), value(ports.In("Index", Type::Number))
    {
        for (size_t i = 0; i < intCases.size(); i++)
            outputs.push_back(ports.Out(std::to_string(i)));
        otherwise = ports.Out("Default");
    }
    void Enter(Program& program) override
    {
        const auto number = value.Get<double>();
        if (std::ranges::count(intCases, number) == 0)
            program.Follow(otherwise);
        for (size_t i = 0; i < intCases.size(); i++)
            if (intCases[i] == number)
                program.Follow(outputs[i]);
    }

private:
    std::vector<int32_t> intCases;
    Input value;
    std::vector<Output> outputs;
    Output otherwise;
};

}

std::vector<NodeKind> MatchNodes()
{
    return {NodeKind::Of<Brain>("Brain"), NodeKind::Of<Move>("Move"),
            NodeKind::Of<SwitchIntCustom>("SwitchIntCustom")};
}

}
