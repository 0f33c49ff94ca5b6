/*
 * Keeps the areas that accounts hold and has an AreaShow draw the border round each account's
 * land. SetAreas fills the table of cells by site. Join and Leave edit an account's list and queue
 * its key; OnUpdate takes one key and passes the list to ShowArea, which looks up the cells,
 * traces them and replaces the account's picture. SetAreas queues nobody, so borders already drawn
 * stay until the account's next change.
 */
#include "game/battlefield/ground/AreaService.h"

#include "engine/base/Log.h"
#include "engine/tree/assets/TextAsset.h"
#include "framework/shell/pool/ObjectService.h"
#include "game/battlefield/ground/AreaShow.h"
#include "game/mapdata/grids/XYMap.h"
#include "game/rules/battle/Global.h"
#include "game/rules/things/Account.h"
#include "game/terrain/maps/MapFile.h"

#include <algorithm>

namespace Qel {

void AreaService::SetAreas(const TextAsset* a1, const TextAsset* a2, const TextAsset* a3)
{
    const auto isInside = [this](Vec2i cell) { return !blockMap || blockMap->In(cell, true); };
    MapFile::CellLists areas = MapFile::ReadCells(a1, 0, isInside);
    // Borders are traced from the cells alone; the other two files only have to fit them.
    for (const TextAsset* other : {a2, a3})
        if (MapFile::ReadCells(other, 0, isInside).size() != areas.size())
            throw DataError(Format("{0}: has not as many entries as {1}", other->Name(), a1->Name()));
    // All checks are done by here, so a throw leaves the old table standing. An area without cells
    // has no site and is left out; of two with the same site the first stays.
    a1Map.clear();
    for (std::vector<Vec2i>& cells : areas)
        if (!cells.empty())
            a1Map.try_emplace(Vec2i(cells.front()), std::move(cells));
}

void AreaService::Enqueue(const std::string& key)
{
    // A key waits only once, so three joins before its turn cost one drawing, made from the list
    // as it is then.
    if (std::ranges::find(changeQueue, key) == changeQueue.end())
        changeQueue.push_back(key);
}

void AreaService::Join(std::shared_ptr<const Account> account, Vec2i c)
{
    const std::string key = account->GetKey();
    holders.try_emplace(key, Holder{std::move(account), {}}).first->second.areas.push_back(c);
    Enqueue(key);
}

void AreaService::Leave(const Account& account, Vec2i c)
{
    const auto holder = holders.find(account.GetKey());
    if (holder == holders.end())
        return;
    std::vector<Vec2i>& areas = holder->second.areas;
    if (const auto found = std::ranges::find(areas, c); found != areas.end())
        areas.erase(found);
    Enqueue(holder->first);
}

void AreaService::OnUpdate()
{
    if (changeQueue.empty())
        return;
    // The key is always found: it is queued only once its holder exists, and holders are never
    // erased. An account without areas thus still gets the drawing that empties its border.
    const Holder& holder = holders.at(changeQueue.front());
    changeQueue.pop_front();
    ShowArea(*holder.account, holder.areas);
}

AreaShow* AreaService::GetShow(const Account& account) const
{
    const auto found = uMap.find(account.GetKey());
    return found == uMap.end() ? nullptr : found->second.Get();
}

void AreaService::ShowArea(const Account& account, std::span<const Vec2i> cells)
{
    Ref<AreaShow>& show = uMap[account.GetKey()];
    if (!show)
        show = ObjectService::single()->MakeBase<AreaShow>("Area");
    if (!show)
        return;
    show->Clear();
    if (cells.empty())
        return;

    // One list for all the areas, so that the land is traced as a whole.
    std::vector<Vec2i> land;
    for (const Vec2i key : cells)
        if (const auto area = a1Map.find(key); area != a1Map.end())
            land.insert(land.end(), area->second.begin(), area->second.end());
    for (const BorderLoop& loop : TraceBorders(land))
    {
        const Vec3i first = loop.sides.front();
        if (!loop.IsOuter())
            Log::NotAnError("inline:({0}, {1}, {2})->{3}", first.x, first.y, first.z, loop.sides.size());
        show->AddList(loop.Corners(), loop.IsOuter());
    }
    show->SetRelation(::Global::GetRelation(account));
}

}
