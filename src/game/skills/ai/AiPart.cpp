/*
 * Turns the index of a chosen command into calls on the unit's CommandPart and keeps the tags on
 * the entity in step. Init has to come first. OnExecute begins a command through Start, and
 * CastBack takes in its end. Both share mutx and commandIndex: the entity carries AiRunStateData
 * while mutx is above zero. Lock and UnLock set the tag that keeps AiSystem from judging the unit
 * during a cast.
 */
#include "game/skills/ai/AiPart.h"

#include "engine/base/maths/Rounding.h"
#include "engine/tree/entities/EntitySystems.h"
#include "framework/shell/pool/ObjectService.h"
#include "game/objects/ground/TerrainService.h"
#include "game/objects/services/EngineService.h"
#include "game/skills/ai/AiData.h"

const FieldTable& AiPart::Fields()
{
    static const FieldTable table = FieldTable::Of<AiPart>("AiPart");
    return table;
}

CommandPart* AiPart::Commands()
{
    // Looked up at first use and then kept. A failed search is repeated at the next call, so
    // callers test for null.
    if (!commandPart)
        commandPart = Object().Find<CommandPart>();
    return commandPart.Get();
}

template <class Tag>
void AiPart::Mark(bool on) const
{
    EntityWorld* world = EntitySystems::World();
    // Without a live entity the call does nothing, so Stop or Lock may come before Init or after
    // the entity has gone.
    if (!self || !world || !world->Exists(self->GetEntity()))
        return;
    if (on)
        world->Set<Tag>(self->GetEntity());
    else
        world->Remove<Tag>(self->GetEntity());
}

void AiPart::Init(Qel::AiSoul unitSoul, Qel::Ai& ai)
{
    self = &ai;
    soul = std::move(unitSoul);
    const Value id = ai.GetId();
    // The id is the seed, so the same id gives the same series of stroll directions. An id that is
    // no number seeds with 0.
    random = SeededRandom(id.IsNumber() ? WrapInt32(id.ToInt64()) : 0);
    commandIndex = -1;
    mutx = 0;
    if (Commands())
    {
        Commands()->Init(ai);
        Commands()->Set(this);
    }

    const Qel::AiModel* model = soul->model();
    // maxIndex is the last usable index: three commands give 2, and no model gives -1. The group
    // is left at its default until AiSystem has grouped the unit.
    Qel::ObjectService::EntityManager().Set(
        ai.GetEntity(), Qel::AiData{.scanRadius = model ? model->scanRadius : 0,
                                    .maxIndex = model ? int32_t(model->commands.size()) - 1 : -1});
    Mark<Qel::AiSelectData>(true);
    Mark<Qel::AiLastCommandData>(true);
    Mark<Qel::AiWaitGroupData>(true);
    Mark<Qel::AiBrainStateData>(true);
    // A unit from the pool may still have these.
    Mark<Qel::AiRunStateData>(false);
    Mark<Qel::AiLockStateData>(false);
}

void AiPart::Stop()
{
    // The queries of AiSystem ask for AiData, and its queued writes check for it, so removing it
    // ends the thinking. Without AiGroupData a stopped leader's members look for another group
    // when they are next judged.
    Mark<Qel::AiData>(false);
    Mark<Qel::AiGroupData>(false);
}

void AiPart::Lock()
{
    Mark<Qel::AiLockStateData>(true);
}

void AiPart::UnLock()
{
    Mark<Qel::AiLockStateData>(false);
}

Qel::AiCommand* AiPart::GetCommand(int32_t index)
{
    Qel::AiModel* model = soul ? soul->model() : nullptr;
    // The cast turns a negative index into a huge one, so a single comparison refuses both -1 and
    // an index past the end.
    return model && size_t(index) < model->commands.size() ? &model->commands[size_t(index)] : nullptr;
}

void AiPart::OnExecute(int32_t index, Qel::Life* target)
{
    const int32_t raised = ++mutx;
    // A second command raises the count to 2, and the end of the cancelled one brings it back to
    // 1, so the tag stays on. The cancel must come before commandIndex changes, because CastBack
    // uses it to find the command whose executing flag it clears.
    if (raised == 1)
        Mark<Qel::AiRunStateData>(true);
    else if (Commands())
        Commands()->Cancel();

    commandIndex = index;
    Qel::AiCommand* command = GetCommand(index);
    if (command)
    {
        command->executing = true;
        Log::NotAnError("Command: {0}, {1}, {2}", self->GetId().ToText(), command->command, raised);
    }
    // A false from Start means that CommandPart was not given the callback, so the count is taken
    // back here. A refusal by CommandPart itself arrives through the callback instead.
    if (!command || !Commands() || !Start(*command, target))
        CastBack(Result::cancel);
    // This also happens when the command has already ended. AiSystem moves an unlocked unit from
    // Run to Judge once its choice is a second old.
    if (auto* brain = Qel::ObjectService::EntityManager().Find<Qel::AiBrainStateData>(self->GetEntity()))
        brain->state = Qel::AiBrainState::Run;
}

bool AiPart::Start(const Qel::AiCommand& command, Qel::Life* target)
{
    const auto skill = Qel::EngineService::single()->GetSkill(command.relationId);
    const auto back = life.Guard([this](Result result) { CastBack(result); });
    switch (command.command)
    {
    case Qel::AI_COMMAND::TargetCast:
        if (!target || !skill)
            return false;
        Log::NotAnError("TargetCast: {0}, {1}", target->GetName(), skill->ToString());
        Commands()->MoveCastTarget(skill, target, back);
        return true;
    case Qel::AI_COMMAND::PositionCast:
        if (target)
            Commands()->MoveCastPosition(skill, target->GetPosition(), back);
        return target != nullptr;
    case Qel::AI_COMMAND::Follow:
        if (target)
            Commands()->MoveTarget(target, back);
        return target != nullptr;
    case Qel::AI_COMMAND::Stroll:
    {
        const std::optional<Vec3f> goal = StrollGoal();
        if (goal)
            Commands()->MovePosition(*goal, back);
        return goal.has_value();
    }
    default:
        return true;
    }
}

std::optional<Vec3f> AiPart::StrollGoal()
{
    constexpr Vec3f way = {10, 0, 0};
    const Vec3f from = self->GetPosition();
    const auto path = Qel::TerrainService::single()->FindPosition(
        from, from + FromEuler({0, float(random.Next(360)), 0}) * way);
    // The goal is the last point of the path that was found, which need not be the point asked
    // for.
    return path && !path->empty() ? std::optional(path->back()) : std::nullopt;
}

void AiPart::OnRefresh()
{
    if (Commands())
        Commands()->Refresh();
}

void AiPart::CastBack(Result result)
{
    if (Qel::AiCommand* command = GetCommand(commandIndex))
    {
        command->executing = false;
        // An error stays recorded whatever later runs report, while a cancel leaves the command
        // open for another try.
        command->isError |= result == Result::error;
    }
    if (--mutx == 0)
        Mark<Qel::AiRunStateData>(false);
}
