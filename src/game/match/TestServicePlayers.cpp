/*
 * Keeps the ledger of a match: pList holds a TestPlayer for each side, with its buildings, units,
 * experience and score. CreatePlayer makes the local player, then Open builds the map and makes
 * each opponent when its first building turns up. After that, ownership moves through AddBuild and
 * RemoveBuild, and losing the base leads on to Eliminate. AiService is told of each building
 * gained or lost. AddBuild, RemoveBuild and AddExp do nothing for an id without a player, such as
 * that of an unowned building.
 */
#include "game/match/TestService.h"

#include "framework/client/logic/streams/SerializeInt.h"
#include "game/battlefield/ground/RoadService.h"
#include "game/match/AiService.h"
#include "game/match/MatchTools.h"
#include "game/records/SingleService.h"
#include "game/rules/battle/Global.h"
#include "game/rules/payloads/MessageEvent.h"
#include "game/rules/tables/DefineManager.h"
#include "game/rules/things/Account.h"
#include "game/rules/things/Build.h"
#include "game/rules/things/Unit.h"

// The players: what they start with, gain and lose.
namespace Qel {

namespace DefineType = MapData::Strategy::DefineType;
namespace MessageEvent = MapData::Strategy::MessageEvent;
using MapData::Strategy::DefineManager;

TestPlayer* TestService::FindPlayer(int32_t id)
{
    const auto found = std::ranges::find(pList, id, &TestPlayer::id);
    return found == pList.end() ? nullptr : &*found;
}

std::shared_ptr<MapData::Strategy::Account> TestService::FindAccount(int32_t id)
{
    const TestPlayer* found = FindPlayer(id);
    return found ? found->account : nullptr;
}

// Ids above localId are opponents, so each is counted in otherPlayerNumber and gets an AI; the
// local player gets neither. The id must not be in pList yet, as nothing here looks for a
// duplicate and FindPlayer would go on finding the first entry.
TestPlayer& TestService::MakePlayer(int32_t identity)
{
    TestPlayer& made = pList.emplace_back();
    made.id = identity;
    made.name = Format("电脑-{0}", identity);
    for (const Value& threshold : DefineManager::single().GetConfig().GameXP.Items())
        made.expList.push_back(threshold.ToInt32());
    made.account = std::make_shared<MapData::Strategy::Account>();
    made.account->Name = made.name;
    made.account->OpenProp.Id = made.account->MapProp.Identity = identity;
    made.account->Input = &MatchTools::LocalInput();
    if (identity > localId)
    {
        otherPlayerNumber++;
        AiService::single()->MakeAi(identity, map->Ai);
    }
    return made;
}

// Has to run before Open: a building of localId would otherwise make an entry of its own under
// that id, with a computer's name.
void TestService::CreatePlayer()
{
    const auto profile = SingleService::single();
    player = &MakePlayer(localId);
    player->update = [this] {
        if (changeInfoCb)
            changeInfoCb.Call(player->InfoRow());
    };
    player->account->Name = player->name = profile->GetUserName();
    player->account->characterId = profile->CurrentCharacterId();
    player->account->characterLevel = profile->CurrentCharacterLevel();
    ::Global::player().identity = localId;
    ::Global::player().IdentityData = player->account;
    // Last, so that the effects are worked out with the character and level from the profile.
    RefreshPlayer();
}

void TestService::Open()
{
    for (const auto& site : map->InitConfigList)
        if (site.DataType == DefineType::BuildByte)
            OpenBuild(site);
    // A second pass, because a neighbour can be found only once it has been opened. A road that
    // ends where no building stands adds none.
    for (const BuildPtr& build : bList)
        for (const auto& [end, road] : RoadService::single()->GetRoads(build->NodeProp.Id))
            if (const BuildPtr neighbour = BuildAt(end))
                build->Builds.push_back(neighbour);
}

void TestService::OpenBuild(const MapData::Strategy::MapInitConfig& site)
{
    const auto& row = DefineManager::single().GetBuildTemplate(site.Template);
    const auto build = std::make_shared<MapData::Strategy::Build>(site.Position);
    build->MapProp.Key = DefineManager::single().GetBuild(row.BuildId).Key;
    build->MapProp.Identity = site.Identity;
    build->BattleProp.Health = row.Health;
    build->AbilityProp.Level = row.Level;
    build->AbilityProp.LastRecoveryTime = MatchTools::Now();
    build->Input = &MatchTools::LocalInput();
    // Below localId there is no owner: no player is made, and the building enters no buildList.
    if (site.Identity < localId)
    {
        center.UpdateEffect(build);
        return CreateBuild(build);
    }

    TestPlayer* known = FindPlayer(site.Identity);
    TestPlayer& owner = known ? *known : MakePlayer(site.Identity);
    build->NodeProp.Account = owner.id;
    build->Account = owner.account;
    // The local player keeps the character from the profile. If several buildings of an opponent
    // name a character, the one opened last counts.
    if (owner.id != localId && row.CharacterId > 0)
    {
        owner.account->characterId = row.CharacterId;
        owner.account->characterLevel = row.CharacterLevel;
        RefreshPlayer(owner);
    }
    // After the refresh, so a base that starts higher gives the small gift: the maps are balanced that way.
    if (build->MapProp.Key == MatchTools::baseKind)
    {
        owner.baseBuild = build;
        owner.account->baseLevel = row.Level;
    }
    AddBuild(owner.id, build);
    CreateBuild(build);
}

void TestService::RefreshPlayer()
{
    if (player)
        RefreshPlayer(*player);
}

void TestService::RefreshPlayer(TestPlayer& owner)
{
    center.UpdateEffect(owner.account);
    for (const UnitPtr& unit : owner.unitList)
        center.UpdateEffect(unit);
    for (const BuildPtr& build : owner.buildList)
        center.UpdateEffect(build);
}

// Only the ledger changes here: the caller has already put the new owner into the building itself.
// The building must not be in the list yet, since AddScore pays a point for each entry.
void TestService::AddBuild(int32_t id, const BuildPtr& build)
{
    TestPlayer* owner = FindPlayer(id);
    if (!owner)
        return;
    owner->buildList.push_back(build);
    owner->Changed();
    center.UpdateEffect(build);
    AiService::single()->SetBuild(id, build);
}

// Losing the base ends the player, whatever else it owns. A player without a base loses its
// buildings one at a time and stays live, and one that is already out is left alone.
void TestService::RemoveBuild(int32_t id, const BuildPtr& build)
{
    TestPlayer* owner = FindPlayer(id);
    if (!owner || !owner->live)
        return;
    if (build == owner->baseBuild)
        return Eliminate(*owner);
    std::erase(owner->buildList, build);
    owner->Changed();
    AiService::single()->CancelBuild(id, build);
}

void TestService::Eliminate(TestPlayer& loser)
{
    loser.live = false;
    if (loser.id != localId)
    {
        otherPlayerNumber--;
        AiService::single()->DestroyAi(loser.id);
    }

    const BuildPtr& base = loser.baseBuild;
    // Changing is called before the fields change, and its result goes to UpdateBuild afterwards;
    // the same order holds for the freed buildings below.
    const UpdateResult demoted =
        MatchTools::Changing(*base, {DefineType::Key, DefineType::AttrAbility, DefineType::View});
    base->MapProp.Key = "train";
    center.UpdateEffect(base);
    UpdateBuild(base, demoted);
    MessageBuild(base, MatchTools::Event(MessageEvent::Build));

    for (const BuildPtr& build : std::exchange(loser.buildList, {}))
    {
        // On a capture, Reach has the new owner in the base by now, so it must not be freed with
        // the rest.
        if (build == base)
            continue;
        const UpdateResult freed = MatchTools::Changing(*build, {DefineType::Identity});
        build->MapProp.Identity = 0;
        build->Account = nullptr;
        center.UpdateEffect(build);
        UpdateBuild(build, freed);
        MessageBuild(build, MatchTools::Event(MessageEvent::Build));
    }
    // Walks a copy, so that DestroyUnit can take units out of unitList meanwhile.
    for (const UnitPtr& unit : std::vector(loser.unitList))
    {
        MessageUnit(unit, MatchTools::Event(MessageEvent::DieUnit));
        DestroyUnit(unit);
    }
    loser.Changed();
}

void TestService::AddExp(int32_t id, int32_t amount, Vec2i cell)
{
    TestPlayer* winner = FindPlayer(id);
    // Nobody falls where an empty building is taken.
    if (!winner || amount == 0)
        return;
    winner->AddExp(amount);
    if (winner == player)
        ReportGain("exp", amount, cell);
}

// Each building pays one point, so a player with three gains 3 and one that is out gains nothing.
// Needs the local player to exist.
void TestService::AddScore()
{
    for (TestPlayer& each : pList)
    {
        each.score += int32_t(each.buildList.size());
        each.Changed();
    }
    for (const BuildPtr& build : std::vector(player->buildList))
        ReportGain("score", 1, build->NodeProp.Id);
    MakeSort();
}

void TestService::MakeSort()
{
    std::vector<TestPlayer*> ranking;
    for (TestPlayer& each : pList)
        ranking.push_back(&each);
    // Stable, so players with equal scores keep their order in pList: scores of 5, 9 and 9 give
    // the places 2, 0 and 1.
    std::ranges::stable_sort(ranking, std::greater(), &TestPlayer::score);
    for (size_t place = 0; place < ranking.size(); place++)
        ranking[place]->sort = int32_t(place);
    // Only now, since a handler may ask for the whole ranking.
    for (const TestPlayer* each : ranking)
        each->Changed();
}

void TestService::ReportGain(std::string_view type, int32_t value, Vec2i cell) const
{
    if (changeMessageCb)
        changeMessageCb.Call(ValueArray{type, value, Corvane::Logic::SerializeInt::Vector2Byte(cell)});
}

// Rows come in the order of pList, not by place.
Value TestService::GetSortList() const
{
    ValueArray rows;
    for (const TestPlayer& each : pList)
        rows.push_back(each.SortRow());
    return rows;
}

}
