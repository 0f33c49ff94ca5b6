/*
 * Fills the logic records and writes each as a positional array, in which the place of a value is
 * all that identifies it. The factories of AttackLogic go through Make and those of ListenLogic
 * through Recieve, differing in the flags, range or identity that they preset. Cells are converted
 * by Vector2Byte on the way out.
 */
#include "game/rules/payloads/Logics.h"

#include "framework/client/logic/streams/SerializeInt.h"

namespace Qel::MapData::Strategy {

using Corvane::Logic::SerializeInt::Vector2Byte;

AttackLogic AttackLogic::Make(bool follow, bool canAttack, TargetRange range, std::vector<Vec2i> pass)
{
    AttackLogic logic;
    logic.Follow = follow;
    logic.CanAttack = canAttack;
    logic.Range = range;
    logic.Pass = std::move(pass);
    return logic;
}

// Differs from the path form of Attack only in setting CanAttack.
AttackLogic AttackLogic::AutoAttack(std::vector<Vec2i> pass, TargetRange range)
{
    return Make(true, true, range, std::move(pass));
}

// Follows the path with CanAttack off; the overload that takes just a range does the opposite,
// with Follow off and CanAttack on.
AttackLogic AttackLogic::Attack(std::vector<Vec2i> pass, TargetRange range)
{
    return Make(true, false, range, std::move(pass));
}

AttackLogic AttackLogic::Move(std::vector<Vec2i> pass)
{
    return Make(false, false, TargetRange::Distance, std::move(pass));
}

// Appends, so repeated calls add up and an id given twice is written twice.
AttackLogic& AttackLogic::BindBehavior(const std::vector<Behavior>& behaviors)
{
    Behaviors.insert(Behaviors.end(), behaviors.begin(), behaviors.end());
    return *this;
}

Value AttackLogic::Object() const
{
    return ValueArray{Follow, CanAttack, Wire::Byte(Range), Vector2Byte(Pass), Behavior::Array(Behaviors)};
}

// Starts from the unrestricted listener and then narrows the identity; Defend does the same for
// enemies.
ListenLogic ListenLogic::Buffer(std::vector<Vec2i> nodes, std::vector<uint8_t> events, bool switchListen)
{
    ListenLogic logic = Recieve(std::move(nodes), std::move(events), switchListen);
    logic.Identity = DefineType::PartnerTargetIdentity;
    return logic;
}

ListenLogic ListenLogic::Defend(std::vector<Vec2i> nodes, std::vector<uint8_t> events, bool switchListen)
{
    ListenLogic logic = Recieve(std::move(nodes), std::move(events), switchListen);
    logic.Identity = DefineType::EnemyTargetIdentity;
    return logic;
}

// Leaves Identity at its default value, which the other two factories replace.
ListenLogic ListenLogic::Recieve(std::vector<Vec2i> nodes, std::vector<uint8_t> events, bool switchListen)
{
    ListenLogic logic;
    logic.Nodes = std::move(nodes);
    logic.Events = std::move(events);
    logic.Switch = switchListen;
    return logic;
}

Value ListenLogic::Object() const
{
    // The braces widen the identity to 32 bits and would reject a narrowing conversion.
    return ValueArray{Vector2Byte(Nodes), int32_t{Identity.Value()}, Value::Bytes(Events), Switch};
}

SearchLogic SearchLogic::Search(std::vector<Vec2i> nodes)
{
    SearchLogic logic;
    logic.Nodes = std::move(nodes);
    return logic;
}

Value SearchLogic::Object() const
{
    return ValueArray{Vector2Byte(Nodes)};
}

Value TauntLogic::Object() const
{
    return ValueArray{Distance, Wire::Byte(Range), Vector2Byte(Position), int32_t{Identity.Value()},
                      LogicKey};
}

Value TeleportLogic::Object() const
{
    return ValueArray{Vector2Byte(Position), Vector2Byte(Target)};
}

Value BuildLogic::Object() const
{
    // An absent event is written as nil, not skipped, so the later slots keep their places:
    // DestroyEvent stays at index 7 and SuccessKey at 8 whether or not the events are set.
    const auto formOrNil = [](const std::optional<EventData>& event) {
        return event ? event->Object() : Value();
    };
    return ValueArray{Type,
                      Vector2Byte(Positions),
                      Second,
                      TimeIndex,
                      Create.Object(),
                      formOrNil(Success),
                      formOrNil(Destroy),
                      DestroyEvent,
                      SuccessKey};
}

}
