/*
 * Supplies an in-memory board on which an AbilityCenter can run, with the fixture itself answering
 * the center's Core calls. AddBuild and AddUnit place objects and have their effects worked out;
 * Storm, Cast and Play then drive the center. Its callbacks look objects up in the same lists,
 * remove what is destroyed and note unit events as text, which tests compare in order.
 */
#pragma once

#include "framework/client/logic/streams/SerializeInt.h"
#include "framework/core/hex/HexCube.h"
#include "tests/support/RulesTest.h"

namespace Qel::MapData::Strategy {

// A few objects for an AbilityCenter to play with. A player's id is also its identity.
class SmallMatch : public RulesTest, public AbilityCenter::Core
{
protected:
    // Tansy, who leaves buildings as their rows have them.
    static constexpr int32_t plainCharacter = 2;

    // An account is made on first request and the same one is returned afterwards, so a test can
    // change it before adding objects. Id 0 yields null: neutral objects have no account.
    std::shared_ptr<Account> FindAccount(int32_t id) override
    {
        auto& account = accounts[id];
        if (!account && id > 0)
        {
            account = std::make_shared<Account>();
            account->OpenProp.Id = account->MapProp.Identity = id;
            account->characterId = plainCharacter;
        }
        return account;
    }
    std::shared_ptr<Build> AddBuild(int32_t owner, const char* key, int32_t troops, Vec2i cell = {})
    {
        auto build = std::make_shared<Build>(cell);
        build->NodeProp.Account = owner;
        return Add(build, owner, key, troops);
    }
    std::shared_ptr<Unit> AddUnit(int32_t owner, const char* key, int32_t troops, Vec2i cell = {})
    {
        auto unit = std::make_shared<Unit>();
        // The id is the number of objects already on the board, so ids stay distinct as long as
        // objects are only added.
        unit->IdProp.Id = std::to_string(objects.size());
        unit->IdProp.Account = owner;
        unit->MovePosition(cell);
        return Add(unit, owner, key, troops);
    }

    void Storm(const std::shared_ptr<Unit>& unit, const std::shared_ptr<Build>& build)
    {
        const auto first = center.AttackObject(*unit), second = center.AttackObject(*build);
        const auto outcome = center.ReachTask(1, first, second);
        center.UpdateUnit(unit, first, outcome);
        center.UpdateBuild(build, second, outcome);
    }
    // Player 1 aims at the cell (0, 0).
    void Cast(int32_t direct)
    {
        center.ExecuteDirect(FindAccount(1), direct, DefineType::NodeByte,
                             Corvane::Logic::SerializeInt::Int2Byte(0, 0));
    }
    void Play(int seconds)
    {
        // Several ticks fall into each second.
        for (int tick = 0; tick < 2 * seconds; tick++)
        {
            // The wait alternates between 1 and 0, so Play(3) makes 6 ticks in 3 seconds. An
            // effect due once a second must not act again on the tick that adds no time.
            Wait(1 - tick % 2);
            // A copy is walked because refreshing an area may call DestroyArea, which erases from
            // the list and would invalidate the loop.
            for (const auto& area : std::vector(areas))
                center.RefreshArea(area);
        }
    }

    std::shared_ptr<Unit> FindUnit(const Value& id) override { return Find<Unit>(id); }
    std::shared_ptr<Build> FindBuild(const Value& id) override { return Find<Build>(id); }
    std::vector<std::shared_ptr<StrategyObject>> FindTargets(Vec2i position, int32_t distance) override
    {
        // Works on a copy, so the center can destroy targets while going through them. Offset
        // cells are turned into cube coordinates to measure hex steps; an object exactly at the
        // distance is kept.
        auto near = objects;
        std::erase_if(near, [&](const auto& object) {
            return HexCube::Distance(HexCube::FromOffset(position),
                                     HexCube::FromOffset(object->GetPosition())) >
                   static_cast<float>(distance);
        });
        return near;
    }
    void CreateArea(const std::shared_ptr<Area>& area) override { areas.push_back(area); }
    void DestroyArea(const std::shared_ptr<Area>& area) override { std::erase(areas, area); }
    void UpdateUnit(const std::shared_ptr<Unit>&, const UpdateResult&) override
    {
        reports.push_back("update");
    }
    void MessageUnit(const std::shared_ptr<Unit>&, const EventMessage& message) override
    {
        reports.push_back("event " + std::to_string(message.Event));
    }
    void DestroyUnit(const std::shared_ptr<Unit>& unit) override
    {
        reports.push_back("destroy");
        std::erase(objects, unit);
    }
    // Unlike units, buildings go without an entry in the reports.
    void DestroyBuild(const std::shared_ptr<Build>& build) override { std::erase(objects, build); }

    // Built before the collections below it, so calls back into the fixture have to wait until
    // those exist.
    AbilityCenter center{*this};
    std::map<int32_t, std::shared_ptr<Account>> accounts;
    std::vector<std::shared_ptr<StrategyObject>> objects;
    std::vector<std::shared_ptr<Area>> areas;
    // What was reported about units.
    std::vector<std::string> reports;

private:
    template <class T>
    std::shared_ptr<T> Add(std::shared_ptr<T> object, int32_t owner, const char* key, int32_t troops)
    {
        object->Account = FindAccount(owner);
        object->MapProp.Identity = owner;
        object->MapProp.Key = key;
        object->AbilityProp.Level = 1;
        object->BattleProp.Health = troops;
        objects.push_back(object);
        // Owner, key, level and troops must be set by now, since the effects are worked out from
        // them. Reports are cleared afterwards so that tests see nothing of the set-up.
        center.UpdateEffect(object);
        reports.clear();
        return object;
    }
    template <class T>
    std::shared_ptr<T> Find(const Value& id) const
    {
        // The cast keeps a unit and a building with equal ids apart.
        for (const auto& object : objects)
            if (auto found = std::dynamic_pointer_cast<T>(object); found && Equivalent(found->GetId(), id))
                return found;
        return nullptr;
    }
};

}
