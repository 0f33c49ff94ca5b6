/*
 * Carries healing and damage into one side of a battle and tallies what changed for the map
 * server. ChangeHealth spreads one bounded amount, while MultiChangeHealth rolls salvos of
 * separate hits. Both end in the health attribute of a body without members, or else in the member
 * healths of the snapshot. Members may change only after InitHealth has set their maximums and
 * memberChanges has been sized. GenerateBuilder hands the tallies to a builder and zeroes them, so
 * a later call starts from nothing.
 */
#include "game/rules/battle/SceneObjectAttr.h"

#include "engine/base/Log.h"
#include "engine/base/maths/Random.h"
#include "engine/base/maths/Rounding.h"
#include "game/mapdata/builders/OperateBuilder.h"
#include "game/rules/battle/BattleManager.h"
#include "game/rules/battle/ShowAttr.h"
#include "game/rules/props/FieldKeys.h"

#include <algorithm>

using Qel::MapData::Strategy::BattleManager;
using RuntimeContainer = SceneObjectAttr::RuntimeContainer;

namespace {

// The count comes from rules, and each salvo is a record in a message.
constexpr int32_t mostSalvos = 65535;

bool Revives(ChangeHealthMode mode)
{
    return mode == ChangeHealthMode::BaseWithRevive || mode == ChangeHealthMode::RandomWithRevive;
}

int32_t Saturated(int64_t value)
{
    return static_cast<int32_t>(std::clamp<int64_t>(value, INT32_MIN, INT32_MAX));
}

// Returns a size without a sign; the callers apply the direction. A value of -95 gives the bounds
// 86 and 104, and below 10 the tenth is 0, so both bounds are the size itself.
int32_t DrawHit(SeededRandom& random, int32_t value)
{
    const int64_t size = std::abs(int64_t{value});
    return random.Next(Saturated(size - size / 10), Saturated(size + size / 10));
}

// The list must not be empty. The result is a member's index in the squad, not its place in the
// list.
size_t DrawMember(SeededRandom& random, const std::vector<size_t>& members)
{
    return members[static_cast<size_t>(random.Next(static_cast<int32_t>(members.size())))];
}

// In the Base modes the walk goes in list order and wraps: with members 0, 2 and 5, 5 is followed
// by 0. A current member that has left the list has no successor, so the next one is drawn.
size_t NextMember(SeededRandom& random, const std::vector<size_t>& members, size_t current,
                  ChangeHealthMode mode)
{
    // Modes past the named ones keep hitting the same member.
    if (mode > ChangeHealthMode::RandomWithRevive)
        return current;
    const auto place = std::ranges::find(members, current);
    if (mode >= ChangeHealthMode::Random || place == members.end())
        return DrawMember(random, members);
    return place + 1 == members.end() ? members.front() : place[1];
}

}

// incrAttr starts as a copy of changeAttr, so changeAttr must stay declared before it.
RuntimeContainer::RuntimeContainer(SceneObjectAttr& side)
    : side(side), healthIndex(BattleManager::single().BattleIndex(GAME_OBJECT_ATTR::RUNTIME_HEALTH)),
      changeAttr(BattleManager::Shared()), incrAttr(changeAttr)
{
}

int32_t RuntimeContainer::AliveNumber() const
{
    return static_cast<int32_t>(MembersThatTake(ChangeHealthMode::Base).size());
}

// Adds to the live value and to the unsent sum alike. Both are added in 64 bits and then wrapped,
// so an overflow is defined.
void RuntimeContainer::Incr(int32_t index, int32_t v)
{
    const int32_t old = side.objectAttr.Get(index);
    const int32_t sum = WrapInt32(int64_t{old} + v);
    Log::NotAnError("incr:{0}+{1}={2}", old, v, sum);
    side.objectAttr.Set(index, sum);
    incrAttr.Set(index, WrapInt32(int64_t{incrAttr.Get(index)} + v));
}

void RuntimeContainer::Change(int32_t index, int32_t v)
{
    side.objectAttr.Set(index, v);
    changeAttr.Set(index, v);
}

// With health 30 of 100, a change of 90 becomes 70 and a change of -50 becomes -30.
int32_t RuntimeContainer::FormatMax(int64_t value) const
{
    const int64_t health = Health(), maximum = side.Health();
    if (health + value > maximum)
        return Saturated(maximum - health);
    return Saturated(std::max(value, -health));
}

void RuntimeContainer::InitHealth()
{
    const std::vector<int32_t>& shares = side.data->AllHealths;
    if (shares.size() < Members().size())
        throw DataError(
            Format("a squad of {0} members has {1} shares of health", Members().size(), shares.size()));
    // The shares are percentages of the side's maximum: 25 of 1000 gives 250. Starting at the
    // present size makes later calls do nothing, so the maximums stay as first computed.
    for (size_t i = allHealths.size(); i < Members().size(); i++)
        allHealths.push_back(Saturated(int64_t{side.Health()} * shares[i] / 100));
}

std::vector<size_t> RuntimeContainer::MembersThatTake(ChangeHealthMode mode) const
{
    std::vector<size_t> members;
    for (size_t i = 0; i < Members().size(); i++)
        if (Revives(mode) || Members()[i] >= 1)
            members.push_back(i);
    return members;
}

// A member with 40 of 100 has room for 60 of healing or 40 of damage. The floor of 0 covers a
// member already above its maximum.
int64_t RuntimeContainer::Room(size_t member, bool heals) const
{
    const int64_t health = Members()[member];
    return std::max<int64_t>(0, heals ? allHealths[member] - health : health);
}

// Members() reads the same vector that is written here, so the next Room sees the change.
// memberChanges must already be as long as the squad.
void RuntimeContainer::ChangeMember(size_t member, int64_t change)
{
    side.data->Healths[member] = Saturated(Members()[member] + change);
    memberChanges[member] = Saturated(memberChanges[member] + change);
}

int32_t RuntimeContainer::ChangeHealth(int32_t value, ChangeHealthMode mode)
{
    const int32_t total = FormatMax(value);
    InitHealth();
    if (Members().empty())
        Incr(healthIndex, total);
    else
        SplitOverSquad(total, mode);
    return total;
}

// Each member gets nine tenths of an even share and a random part of the rest, as far as it has room. What is
// left then fills the members in order.
void RuntimeContainer::SplitOverSquad(int32_t all, ChangeHealthMode mode)
{
    memberChanges.resize(Members().size());
    const std::vector<size_t> members = MembersThatTake(mode);
    if (members.empty())
        return;
    const bool heals = all >= 0;
    const int64_t amount = std::abs(int64_t{all}), sign = heals ? 1 : -1;
    auto left = static_cast<int64_t>(members.size());
    // For 100 over 4 members the even share is 25 and its tenth 2, so 23 are sure for each and 8
    // remain to be drawn.
    const int64_t sure = amount / left - amount / left / 10;
    int64_t rest = amount - left * sure;

    SeededRandom random(Saturated(amount));
    for (const size_t member : members)
    {
        // Draws up to about twice an even share of the rest; left still counts this member.
        const int64_t drawn = random.Next(Saturated(2 * (rest / left--)));
        // Goes negative when the member has less room than the sure part. With room 10 and 23 sure
        // it is -13: the member takes 10, and the 13 go back to the rest for the others.
        const int64_t extra = std::min({drawn, rest, Room(member, heals) - sure});
        rest -= extra;
        ChangeMember(member, sign * (sure + extra));
    }
    for (const size_t member : members)
    {
        const int64_t more = std::min(rest, Room(member, heals));
        rest -= more;
        ChangeMember(member, sign * more);
    }
    // Something is left only when no member on the list has room for it.
    if (rest >= 1)
        Log::NotAnError("all hit:{0}->{1}", rest, amount);
}

RuntimeContainer::MultiChange RuntimeContainer::MultiChangeHealth(int32_t value, ChangeHealthMode mode,
                                                                  int32_t number, int32_t times)
{
    MultiChange result;
    if (number < 1 || times < 1)
        return result;
    if (number > mostSalvos)
        throw DataError(Format("{0} salvos are more than {1}", number, mostSalvos));
    // Salvos that land no hit stay in the result as empty lists, so positions keep matching salvo
    // numbers.
    result.salvos.resize(static_cast<size_t>(number));
    InitHealth();
    if (Members().empty())
        HitBody(value, result);
    else
        HitSquad(value, mode, times, result);
    return result;
}

// With health 100, value -30 and five salvos, the budget is 100. Hits of 30, 28 and 31 leave room
// for 11, the fourth hit takes just that, and the fifth salvo stays empty.
void RuntimeContainer::HitBody(int32_t value, MultiChange& result)
{
    const bool heals = value >= 0;
    int64_t budget = std::abs(int64_t{FormatMax(int64_t{value} * std::ssize(result.salvos))});
    int64_t sum = 0;
    SeededRandom random(Saturated(budget));
    for (size_t i = 0; i < result.salvos.size() && budget != 0; i++)
    {
        // The health attribute is not touched until the loop is over, so the running sum stands in
        // for the hits so far.
        const int64_t room = heals ? int64_t{side.Health()} - Health() - sum : Health() + sum;
        const int32_t amount = Saturated(std::min<int64_t>(DrawHit(random, value), room));
        result.salvos[i].push_back({0, amount});
        sum += heals ? amount : -int64_t{amount};
        budget -= amount;
    }
    result.total = Saturated(sum);
    Incr(healthIndex, result.total);
}

void RuntimeContainer::HitSquad(int32_t value, ChangeHealthMode mode, int32_t times, MultiChange& result)
{
    memberChanges.resize(Members().size());
    std::vector<size_t> members = MembersThatTake(mode);
    if (members.empty())
        return result.salvos.clear();
    const bool heals = value >= 0;
    // Fixed before the first hit: as members drop out, those left can be hit more than once in a
    // salvo.
    const size_t hits = std::min(members.size(), static_cast<size_t>(times));
    // The unsigned product makes a negative value and an overflow well defined, and equal input
    // gives the same seed.
    SeededRandom random(static_cast<int32_t>(result.salvos.size() * static_cast<uint32_t>(value) * hits));

    // This is only the starting point, since NextMember steps on before the first hit. In Base
    // mode with members 0, 2 and 5, a draw of 2 makes 5 the first one hit.
    size_t current = DrawMember(random, members);
    for (std::vector<Hit>& salvo : result.salvos)
        while (salvo.size() < hits && !members.empty())
        {
            current = NextMember(random, members, current, mode);
            const int64_t room = Room(current, heals);
            const int32_t amount = Saturated(std::min<int64_t>(DrawHit(random, value), room));
            // A member without room left drops out, and once the list is empty the remaining
            // salvos get no more hits. The reviving modes keep it on the list.
            if (!Revives(mode) && amount == room)
                std::erase(members, current);
            salvo.push_back({static_cast<int32_t>(current), amount});
            ChangeMember(current, heals ? amount : -amount);
            result.total = Saturated(int64_t{result.total} + (heals ? amount : -amount));
        }
}

void RuntimeContainer::WriteMembers(Qel::MapData::OperateBuilder& builder)
{
    for (size_t i = 0; i < memberChanges.size(); i++)
    {
        const std::string key = std::string(GAME_OBJECT_ATTR::RUNTIME_HEALTH_PREFIX) + std::to_string(i);
        if (memberChanges[i] > 0)
            builder.IncrDataLesserSync(key, memberChanges[i], allHealths[i]);
        else if (memberChanges[i] < 0)
            builder.IncrDataGreaterSync(key, memberChanges[i], 0);
    }
    // Makes the server send the members' healths anew.
    builder.ChangeData(Qel::MapData::Strategy::DefineType::Healths, 0);
    // Being empty tells GenerateBuilder that no member has changed; the next resize fills it with
    // zeros again.
    memberChanges.clear();
}

void RuntimeContainer::GenerateBuilder(Qel::MapData::OperateBuilder& builder)
{
    if (!memberChanges.empty())
        WriteMembers(builder);

    const BattleManager& registry = BattleManager::single();
    // DataKeys and DataIndexs run in parallel. A negative battle index means that the key has no
    // place in the battle vectors.
    for (size_t i = 0; i < registry.DataKeys().size(); i++)
    {
        const std::string& key = registry.DataKeys()[i];
        const int32_t index = registry.BattleFromIndex(registry.DataIndexs()[i]);
        if (index < 0)
            continue;
        // Only a gain of health is sent with the side's maximum. Increments that cancel out, such
        // as 5 and -5, sum to 0 and send no increment.
        if (const int32_t incr = incrAttr.Get(index); incr > 0 && index == healthIndex)
            builder.IncrDataLesserSync(key, incr, side.Health());
        else if (incr > 0)
            builder.IncrDataSync(key, incr);
        else if (incr < 0)
            builder.IncrDataGreaterSync(key, incr, 0);
        else if (changeAttr.Get(index) != 0)
            builder.ChangeData(key, changeAttr.Get(index));
    }
    std::ranges::fill(incrAttr.Data(), 0);
    std::ranges::fill(changeAttr.Data(), 0);
}
