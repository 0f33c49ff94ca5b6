/*
 * Looks along a unit's path for another side's unit to meet, and keeps a list of the encounters
 * under way. Check creates a show through ShowBattle; the show runs by itself and calls HideBattle
 * when it is over.
 */
#include "game/battlefield/elements/BattleService.h"

#include "game/battlefield/elements/BattleShow.h"
#include "game/battlefield/elements/UnitElement.h"
#include "game/battlefield/space/BigGameService.h"
#include "game/rules/things/Unit.h"

namespace Qel {

namespace {

// From the cell of its last Move event on.
std::span<const Vec2i> CellsAhead(const Velkarn::Elements::UnitElement& unit)
{
    const std::span<const Vec2i> path = unit.Data()->MoveProp.Positions;
    // An index past the end gives an empty span. The span looks into the unit's own path, which
    // must not change while it is held.
    return path.subspan(std::min(size_t(unit.moveIndex), path.size()));
}

// The first cell of a that b passes too. Their destinations do not count.
std::optional<Vec2i> CheckRoad(std::span<const Vec2i> a, std::span<const Vec2i> b)
{
    // Without this, end() - 1 would step before an empty path.
    if (a.empty() || b.empty())
        return {};
    // Paths (1,1) (1,2) (1,3) and (2,2) (1,2) (0,2) meet at (1,2). If the second ended there, they
    // would not meet.
    const auto cell = std::find_first_of(a.begin(), a.end() - 1, b.begin(), b.end() - 1);
    return cell == a.end() - 1 ? std::nullopt : std::optional(*cell);
}

}

void BattleService::Check(UnitElement& unit)
{
    constexpr size_t cellsInSight = 3;
    if (unit.destroy)
        return;
    const auto scene = BigGameService::single();
    const std::span<const Vec2i> ahead = CellsAhead(unit);
    for (const Vec2i cell : ahead.first(std::min(cellsInSight, ahead.size())))
    {
        const GridInfo* info = scene->Get(cell);
        if (!info)
            continue;
        for (const Ref<UnitElement>& other : info->unitElements)
        {
            // The test for identity also skips the unit itself, and IsBattling prevents a second
            // show for the same pair.
            if (!other || other->destroy || other->Data()->GetIdentity() == unit.Data()->GetIdentity() ||
                IsBattling(unit, *other))
                continue;
            if (const std::optional<Vec2i> meeting = CheckRoad(ahead, CellsAhead(*other)))
                return ShowBattle(unit, *other, *meeting);
        }
    }
}

std::vector<BattleShow*> BattleService::GetBattle(const UnitElement& unit) const
{
    std::vector<BattleShow*> found;
    // battleNum spares the search, so it has to be above 0 while a show holds the unit, or
    // IsBattling misses the pair.
    if (unit.battleNum > 0)
        for (const Ref<BattleShow>& show : shows)
            if (show && show->Involves(unit))
                found.push_back(show.Get());
    return found;
}

bool BattleService::IsBattling(const UnitElement& a, const UnitElement& b) const
{
    return std::ranges::any_of(GetBattle(a), [&](const BattleShow* show) { return show->Involves(b); });
}

void BattleService::ShowBattle(UnitElement& a, UnitElement& b, Vec2i cell)
{
    BattleShow* show = ObjectService::single()->MakeBase<BattleShow>("Battle");
    if (!show)
        return;
    // Set comes first, as Ready uses both units; the show is already in the list when Ready calls
    // them.
    show->Set(a, b, cell);
    shows.emplace_back(show);
    show->Ready();
}

void BattleService::HideBattle(BattleShow& show)
{
    std::erase(shows, Ref<BattleShow>(&show));
    ObjectService::single()->DestroyObj(&show.Object());
}

}
