/*
 * Keeps a player's experience and level, and packs the player into rows whose field order the
 * schemas rely on.
 */
#include "game/match/TestPlayer.h"

#include "framework/client/logic/streams/SerializeInt.h"
#include "game/rules/things/Build.h"

namespace Qel {

namespace {

float LevelProgress(const TestPlayer& player)
{
    const int32_t start = player.level == 0 ? 0 : player.expList[player.level - 1];
    // With ends of 100 and 300, level 1 and 150 exp give 50 / 200 = 0.25.
    return float(player.exp - start) / float(player.expList[player.level] - start);
}

}

void TestPlayer::AddExp(int32_t amount)
{
    if (max || expList.empty())
        return;
    exp += amount;
    expRatio = LevelProgress(*this);
    Changed();
    if (exp < expList[level])
        return;
    max = ++level == std::ssize(expList);
    // At the last level expList[level] would lie past the end, so the ratio is fixed at 1.
    expRatio = max ? 1 : LevelProgress(*this);
    Changed();
}

void TestPlayer::Changed() const
{
    if (update)
        update();
}

Value TestPlayer::SortRow() const
{
    return ValueArray{id, name, sort + 1, int32_t(buildList.size()), score};
}

Value TestPlayer::InfoRow() const
{
    const Value position =
        Corvane::Logic::SerializeInt::Vector2Byte(baseBuild ? baseBuild->NodeProp.Id : Vec2i());
    return ValueArray{id, name, sort + 1, int32_t(buildList.size()), score, level, exp, expRatio, position};
}

}
