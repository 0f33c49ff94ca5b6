/*
 * Carries out the orders of players and draws the cards and characters they are offered. An order
 * resolves its text key to a build, checks owner, tables and price, and returns without a change
 * if a check fails. The garrison is the currency: troops, upgrades and conversions are all taken
 * from the build's Health. Changes to a build follow one order: record the former values, write
 * the new ones, recompute the effects, then update the scene and send the message.
 */
#include "game/match/TestService.h"

#include "engine/base/maths/Random.h"
#include "framework/core/geometry/MathTools.h"
#include "game/battlefield/ground/RoadService.h"
#include "game/match/MatchTools.h"
#include "game/rules/payloads/MessageEvent.h"
#include "game/rules/tables/DefineManager.h"
#include "game/rules/things/Account.h"
#include "game/rules/things/Build.h"
#include "game/rules/things/Unit.h"

// What the players ask of the match.
namespace Qel {

namespace DefineType = MapData::Strategy::DefineType;
namespace MessageEvent = MapData::Strategy::MessageEvent;
using MapData::Strategy::DefineManager;

namespace {

constexpr size_t cardsOffered = 3;

// The last row of the card and character tables is never drawn, unless it is the only one.
template <class Row>
std::span<const Row> DrawableRows(const std::vector<Row>& rows)
{
    // Of 5 rows the first 4 remain, a single row stays, and an empty table gives an empty span.
    return std::span(rows).first(rows.size() > 1 ? rows.size() - 1 : rows.size());
}

const auto& DrawOne(const auto& rows)
{
    // The rows must not be empty, as there would be no index to draw; both callers test this
    // first.
    return rows[size_t(Random::Range(0, int32_t(rows.size())))];
}

}

TestService::BuildPtr TestService::BuildOf(std::string_view key) const
{
    try
    {
        return BuildAt(MathTools::ToVector2(key));
    }
    catch (const DataError&)
    {
        // Text that does not parse as a cell counts as a cell without a build.
        return nullptr;
    }
}

TestService::BuildPtr TestService::OwnBuildOf(std::string_view key) const
{
    const BuildPtr build = BuildOf(key);
    // A key without a build gives null, which is not in the player's list, so it ends as null too.
    return player && std::ranges::count(player->buildList, build) > 0 ? build : nullptr;
}

void TestService::MoveOwn(std::string_view source, std::string_view target, float share)
{
    // Only the source has to be the player's own; the target may belong to anyone, which is how
    // attacks are ordered.
    if (OwnBuildOf(source))
        Move(source, target, share);
}

void TestService::Move(std::string_view source, std::string_view target, float share,
                       std::vector<Vec2i> route)
{
    const BuildPtr from = BuildOf(source), to = BuildOf(target);
    if (from && to && from != to)
        SendTroop(from, to->NodeProp.Id, share, std::move(route));
}

void TestService::SendTroop(const BuildPtr& source, Vec2i target, float share, std::vector<Vec2i> route)
{
    // A build without an account belongs to nobody and can send no troops.
    const TestPlayer* owner = source->Account ? FindPlayer(source->GetAccountId()) : nullptr;
    const int32_t garrison = source->BattleProp.Health;
    // Rounds down and caps the share at 1: a garrison of 7 sends 3 for 0.5 and 7 for 2.0. Zero,
    // negative and NaN shares send none.
    const int32_t troops = share > 0 ? int32_t(float(garrison) * std::min(share, 1.0f)) : 0;
    if (!owner || !owner->baseBuild || troops < 1)
        return;
    const auto roads = RoadService::single();
    if (route.empty())
        route = roads->FindPath(source->NodeProp.Id, target);
    // The first leg needs two stops and a road between them. This is checked before the garrison
    // is touched, so a refused order costs nothing.
    if (route.size() < 2 || roads->GetRoad(route[0], route[1]).empty())
        return;

    const DefineManager& tables = DefineManager::single();
    const auto unit = std::make_shared<MapData::Strategy::Unit>();
    unit->Account = source->Account;
    unit->Input = &MatchTools::LocalInput();
    unit->MapProp.Key = tables.GetUnit(tables.GetCharacter(owner->account->characterId).UnitId).Key;
    unit->MapProp.Identity = source->MapProp.Identity;
    unit->MapProp.Position = source->MapProp.Position;
    // The unit fights at the level of the owner's base, not of the build it leaves.
    unit->AbilityProp.Level = owner->baseBuild->AbilityProp.Level;
    unit->IdProp.Id = std::to_string(++unitIndex);
    unit->IdProp.Account = owner->id;
    // Only the first leg becomes positions; the whole route is kept as the plan. This must come
    // before the move below, which empties route.
    unit->MoveProp.Positions = roads->GetRoad(route[0], route[1]);
    unit->MoveProp.Plan = std::move(route);
    unit->BattleProp.Health = troops;
    CreateUnit(unit);
    // The unit has to exist in the scene before it can be told to move.
    MessageUnit(unit, MatchTools::MoveEvent());
    SetHealth(source, garrison - troops);
    // Comes last, so the direct meets a unit that is already created and a source whose garrison
    // is already reduced.
    if (const auto direct = MatchTools::TransmitDirect(*source, MatchTools::triggersOnLeaving))
        center.ExecuteDirect(*direct, source, unit);
}

void TestService::UpdateLevel(std::string_view key)
{
    const BuildPtr build = OwnBuildOf(key);
    if (!build)
        return;
    // A level's entry holds the price of leaving it.
    const auto& levels = DefineManager::single().GetBuild(build->MapProp.Key).Levels;
    const int32_t level = build->AbilityProp.Level;
    // With 3 entries, level 1 may rise to 2, but level 2 may not, since 3 has no entry.
    if (level < 0 || level + 1 >= std::ssize(levels))
        return;
    const int32_t cost = levels[size_t(level)].Attr().LevelUpdate();
    // A garrison equal to the price is enough and leaves the build with 0.
    if (build->BattleProp.Health < cost)
        return;

    const UpdateResult changes = MatchTools::Changing(*build, {DefineType::Level, DefineType::Health});
    build->BattleProp.Health -= cost;
    build->AbilityProp.Level = level + 1;
    if (build->MapProp.Key == MatchTools::baseKind)
    {
        // The account carries the base level, so it must be set before RefreshPlayer composes the
        // stats of everything the player owns. For other builds, refreshing the one build is
        // enough.
        player->account->baseLevel = level + 1;
        RefreshPlayer();
    }
    else
        center.UpdateEffect(build);
    UpdateBuild(build, changes);
    MessageBuild(build, MatchTools::Event(MessageEvent::Upgrade));
}

void TestService::ChangeBuild(std::string_view key, std::string_view kind)
{
    const BuildPtr build = OwnBuildOf(key);
    const auto* row = DefineManager::single().Builds().Find(kind);
    // An unknown kind has no row, and a kind without levels has no price to read below.
    if (!build || !row || row->Levels.empty() || build == player->baseBuild || kind == MatchTools::baseKind)
        return;
    // The price comes from the first level entry of the new kind, not from the present one.
    const int32_t cost = row->Levels[0].Attr().Need();
    if (build->BattleProp.Health < cost)
        return;

    const UpdateResult changes =
        MatchTools::Changing(*build, {DefineType::Key, DefineType::Level, DefineType::Health});
    build->BattleProp.Health -= cost;
    build->MapProp.Key = row->Key;
    build->AbilityProp.Level = 1;
    // The key and level are already the new ones here, so the effects are composed for the new
    // kind before the scene shows it.
    center.UpdateEffect(build);
    UpdateBuild(build, changes);
    MessageBuild(build, MatchTools::Event(MessageEvent::Build));
}

void TestService::SelectCard(int32_t id)
{
    if (!player || !DefineManager::single().Cards().Find(id))
        return;
    // The same id may be added more than once. The card must be in the list before RefreshPlayer
    // composes the stats.
    player->account->cardList.push_back(id);
    player->Changed();
    RefreshPlayer();
}

void TestService::ExecuteDirect(int32_t id, uint8_t dataType, const Value& param)
{
    // An id without a row in the tables is dropped here, before it reaches the ability center.
    if (player && DefineManager::single().FindDirect(id))
        center.ExecuteDirect(player->account, id, dataType, param);
}

std::vector<int32_t> TestService::GetLevelUpCard() const
{
    const std::vector<int32_t> held = GetCardList();
    std::vector<int32_t> acceptable, drawn;
    // Offers cards of quality 1. A held card of type "skill" is left out, while other types can be
    // offered again.
    for (const auto& card : DrawableRows(DefineManager::single().GetCardList()))
        if (card.Quality == 1 && (card.Type != "skill" || std::ranges::count(held, card.Id) == 0))
            acceptable.push_back(card.Id);
    // Drawn cards stay in the pool: if 7 is the only acceptable id, the result is 7, 7, 7. The
    // test for an empty pool keeps DrawOne from being called without rows.
    while (!acceptable.empty() && drawn.size() < cardsOffered)
        drawn.push_back(DrawOne(acceptable));
    return drawn;
}

std::vector<int32_t> TestService::GetCardList() const
{
    return player ? player->account->cardList : std::vector<int32_t>();
}

std::vector<int32_t> TestService::GetDirectList() const
{
    return player ? player->account->AbilityProp.DirectIds : std::vector<int32_t>();
}

int32_t TestService::RandomCharacterId()
{
    const auto rows = DrawableRows(DefineManager::single().GetCharacterList());
    // An empty table gives the id 0 in place of a draw.
    return rows.empty() ? 0 : DrawOne(rows).Id;
}

}
