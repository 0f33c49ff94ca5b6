/*
 * Answers small questions about the strategy map: how an object stands to the player, which side
 * or group a number names, and which text key titles a faction. Numbers outside a table fall back
 * to None, a neutral title or plain TEXT instead of failing. Two converters turn message data into
 * life changes and world positions, keeping the order of their input. The Player behind player()
 * is the one piece of shared state.
 */
#include "game/rules/battle/Global.h"

#include "engine/base/Clock.h"
#include "engine/tree/ProcessWide.h"
#include "framework/core/hex/HexCube.h"
#include "game/rules/payloads/Messages.h"
#include "game/rules/things/Account.h"
#include "game/rules/things/Build.h"
#include "game/rules/things/Unit.h"

// The argument only picks the overload. The table is static because the returned span still points
// into it after the call.
std::span<const EnumName> NamesOf(Relation)
{
    static constexpr EnumName names[] = {{0, "None"}, {1, "Self"}, {2, "Partner"}, {3, "Enemy"}};
    return names;
}

std::span<const EnumName> NamesOf(Identity)
{
    static constexpr EnumName names[] = {{0, "None"}, {1, "Red"}, {2, "Green"}, {3, "Blue"}};
    return names;
}

namespace Global {

namespace Strategy = Qel::MapData::Strategy;

namespace {

// The first test that holds wins, so an object that is the player's own is Self whatever the later
// tests would say.
Relation RelationToPlayer(const auto& object)
{
    if (object.IsPlayer())
        return Relation::Self;
    if (object.IsEnemy())
        return Relation::Enemy;
    return object.IsPartner() ? Relation::Partner : Relation::None;
}

std::string_view TitleKey(::Identity identity, ::Group group)
{
    // Entry 0 is only a placeholder that keeps the indexes equal to the enum values, since
    // Group::None takes the branch by side.
    constexpr std::string_view ofGroup[] = {"", "官方势力Title", "敌方势力Title", "红队势力Title",
                                            "蓝队势力Title"};
    constexpr std::string_view ofSide[] = {"无势力Title", "红方势力Title", "绿方势力Title", "蓝方势力Title"};
    // A negative value becomes a huge size_t here, so the single upper bound below catches it too.
    const auto side = static_cast<size_t>(identity), number = static_cast<size_t>(group);
    if (group == ::Group::None)
        return ofSide[side < std::size(ofSide) ? side : 0];
    return number < std::size(ofGroup) ? ofGroup[number] : ofSide[0];
}

}

Player& player()
{
    return ProcessWide<Player>::Get();
}

Relation GetRelation(const Strategy::Account& account)
{
    return RelationToPlayer(account);
}

Relation GetRelation(const Strategy::Build& build)
{
    // Identity 0 marks a neutral object, and it is settled before any question about the player is
    // asked.
    return build.GetIdentity() == 0 ? Relation::None : RelationToPlayer(build);
}

Relation GetRelation(const Strategy::Unit& unit)
{
    return unit.GetIdentity() == 0 ? Relation::None : RelationToPlayer(unit);
}

int32_t GetIdentityType(int32_t side)
{
    // Sides count from 1 but the list from 0, so side 3 reads entry 2.
    return side >= 1 && side <= 3 ? Strategy::DefineType::IdentityList[static_cast<size_t>(side - 1)] : 0;
}

::Identity GetIdentity(int32_t bits)
{
    // The lowest side wins when several bits are set: the bits of sides 2 and 3 together give
    // Green.
    if (bits != Strategy::DefineType::GoldIdentity)
        for (int32_t side = 1; side <= 3; side++)
            if (bits & GetIdentityType(side))
                return static_cast<::Identity>(side);
    return ::Identity::None;
}

std::string GetIdentityString(int32_t bits)
{
    return std::string(NameOf(GetIdentity(bits)));
}

::Group GetGroup(int32_t number)
{
    return number >= 1 && number <= 4 ? static_cast<::Group>(number) : ::Group::None;
}

std::string FormatLanguage(std::string_view key)
{
    return "language:" + std::string(key);
}

std::string GetName(::Identity identity, ::Group group)
{
    return FormatLanguage(TitleKey(identity, group));
}

Qel::LifeChange MessageToLifeChange(Ref<Qel::Life> target, const std::vector<Strategy::ChangeInfo>& changes)
{
    Qel::LifeChange result{std::move(target), {}};
    // Every entry gets a Change object of its own, filled by assignment from the message.
    for (const Strategy::ChangeInfo& info : changes)
        *result.changes.emplace_back(Qel::Change::Make()) = info.Change;
    return result;
}

std::vector<Vec3f> MessageToPositions(std::span<const Vec2i> cells)
{
    std::vector<Vec3f> positions;
    for (const Vec2i cell : cells)
        positions.push_back(Qel::HexCube::FromOffset(cell).ToPosition());
    return positions;
}

int32_t CurrentHour()
{
    return Clock::SecondsSinceMidnight() / 3600;
}

int32_t CurrentMinutes()
{
    // At 12:34:56 the clock gives 45296 seconds, which is 754 full minutes, and 754 % 60 leaves
    // 34.
    return Clock::SecondsSinceMidnight() / 60 % 60;
}

}

namespace OVERLAY_TEXT_TYPE {

std::string_view Convert(int32_t type)
{
    // The position is the code, so the order matters: 1 must stay MISS, as CheckShow relies on it.
    // Code 4 gives PIERCE, while 10 or -1 gives TEXT.
    constexpr std::string_view kinds[] = {INJURED, MISS,     FIRE,  BOMB,   PIERCE,
                                          CURE,    SHRAPNEL, SHELL, BULLET, IGNORE};
    return static_cast<size_t>(type) < std::size(kinds) ? kinds[type] : TEXT;
}

std::string_view Convert(std::span<const int32_t> specials)
{
    return specials.empty() ? TEXT : Convert(specials.front());
}

}
