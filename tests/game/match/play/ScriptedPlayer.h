/*
 * Plays one side of a match by script. Update keeps the time of the turns, takes the level-up
 * cards that are due and then calls TakeTurn, which a derived class overrides to read the match
 * through the queries here and answer with orders. Turn time, cards, cool-downs and routes are
 * kept in the object and not reset, so each match needs a new player. All chance comes from one
 * seeded source, so one more draw anywhere changes the choices after it. NaivePlayer is a simple
 * player built on this.
 */
#pragma once

#include "framework/client/logic/streams/SerializeInt.h"
#include "framework/core/geometry/MathTools.h"
#include "framework/core/hex/HexCube.h"
#include "game/battlefield/ground/RoadService.h"
#include "game/rules/things/Build.h"
#include "game/rules/things/Unit.h"
#include "tests/game/match/play/MatchRun.h"

namespace Obrin = game::Corvane::ObrinConnect;

// Plays the local player's side. It sees what the screen shows, and gives its orders as the page does: one a
// turn, whole garrisons, and no skill during its cool-down. This one never does anything.
class ScriptedPlayer
{
public:
    explicit ScriptedPlayer(int32_t seed, double period = 1) : random(seed), period(period) {}
    virtual ~ScriptedPlayer() = default;

    // Once a frame.
    void Update()
    {
        // The next turn is counted from the planned time of this one and not from the present
        // frame, so a late frame does not push back the later turns. With a period of 3 the gap
        // lies between 2.4 and 3.6 s.
        if (MatchRun::Seconds() < nextTurn)
            return;
        // No hand keeps exact time.
        nextTurn += period * (0.8 + 0.4 * random.Next(101) / 100);
        // Catches up with the level: a player that rose by two levels since its last turn takes
        // two cards now. The count starts at 0, so level 1 already brings a card.
        for (; cardsTaken < MatchRun::Match().player->level; cardsTaken++)
            Obrin::GetLevelUpCard([this](const JsonArray& offer) { Obrin::SelectCard(ChooseCard(offer)); });
        TakeTurn();
    }

protected:
    using Site = Qel::TestService::BuildPtr;
    using Squad = Qel::TestService::UnitPtr;
    using Direct = Qel::MapData::Strategy::Direct;
    // The values matter, because SkillOf casts the last digit of an id to this type.
    enum Skill
    {
        FireRain = 1,
        Lightning,
        Shield,
        ForcedMarch,
        FieldSurgeon,
        Frost
    };
    struct Route
    {
        // Without the source.
        std::vector<Site> stops;
        std::vector<Vec2i> cells;
    };

    virtual void TakeTurn() {}
    // Needs an offer of at least three cards.
    virtual int32_t ChooseCard(const JsonArray& offer) { return offer[random.Next(3)]["id"].ToInt(); }

    static const std::vector<Site>& Sites() { return MatchRun::Match().bList; }
    static const std::vector<Site>& Own() { return MatchRun::Match().player->buildList; }
    static const Site& Keep() { return MatchRun::Match().player->baseBuild; }
    static bool IsOwn(const auto& object) { return object->GetIdentity() == Qel::TestService::localId; }
    // A site with an identity below localId is neither own nor enemy, yet Border lists it too.
    static bool IsEnemy(const auto& object) { return object->GetIdentity() > Qel::TestService::localId; }
    static bool IsKeep(const Site& site) { return site->MapProp.Key == "base"; }
    static int32_t Troops(const auto& object) { return object->BattleProp.Health; }
    static bool IsFull(const Site& site) { return Troops(site) >= site->BattleProp.AllHealth; }
    static std::vector<Site> Neighbours(const Site& site)
    {
        return {site->Builds.begin(), site->Builds.end()};
    }
    static bool BordersEnemy(const Site& site)
    {
        return std::ranges::any_of(Neighbours(site), IsEnemy<Site>);
    }
    // The foreign sites next to its own.
    static std::vector<Site> Border()
    {
        std::vector<Site> border;
        for (const Site& site : Sites())
            if (!IsOwn(site) && std::ranges::any_of(Neighbours(site), IsOwn<Site>))
                border.push_back(site);
        return border;
    }
    // None at the highest level.
    static std::optional<int32_t> RaisePrice(const Site& site)
    {
        // The level counts from 0 and the price stands in the row of the present level. With three
        // rows, a site at level 1 pays the price in row 1, and one at level 2 has none.
        const auto& levels = Tables().GetBuild(site->MapProp.Key).Levels;
        const auto level = size_t(site->AbilityProp.Level);
        return level + 1 < levels.size() ? std::optional(levels[level].Attr().LevelUpdate()) : std::nullopt;
    }
    // None of an empty list; the first of equals.
    template <class T>
    static T Best(const std::vector<T>& all, const auto& worth)
    {
        return all.empty() ? nullptr : std::ranges::max(all, {}, worth);
    }
    // Filters its own copy and keeps the order, which decides between equals in Best.
    template <class T>
    static std::vector<T> Those(std::vector<T> all, const auto& test)
    {
        std::erase_if(all, std::not_fn(test));
        return all;
    }

    // Finds a route once and keeps it. The key is the pair of addresses in this order, so the way
    // back has an entry of its own. The reference stays good while others are added, since a map
    // does not move its entries.
    const Route& Way(const Site& from, const Site& to)
    {
        const auto [way, isNew] = ways.try_emplace({from.get(), to.get()});
        if (isNew)
            for (const auto& leg :
                 Qel::RoadService::single()->FindRoads(from->GetPosition(), to->GetPosition()))
            {
                // Each leg ends at a building, which becomes a stop. Its first cell is left out
                // because the source or the leg before already covers it: legs of 4 and 3 cells
                // give 3 + 2 = 5 cells.
                way->second.stops.push_back(MatchRun::Match().BuildAt(leg.back()));
                way->second.cells.insert(way->second.cells.end(), leg.begin() + 1, leg.end());
            }
        return way->second;
    }
    int32_t Distance(const Site& from, const Site& to) { return int32_t(Way(from, to).cells.size()); }

    static void Send(const Site& from, const Site& to) { Obrin::Move(KeyOf(from), KeyOf(to), 1); }
    static void Raise(const Site& site) { Obrin::UpdateLevel(KeyOf(site)); }
    static void Change(const Site& site, std::string_view kind) { Obrin::ChangeBuild(KeyOf(site), kind); }

    std::vector<const Direct*> ReadySkills()
    {
        std::vector<const Direct*> ready;
        // A skill that was not cast yet gets the entry 0 here, so it counts as ready from the
        // start of the match clock.
        for (const int32_t id : MatchRun::Match().GetDirectList())
            if (readyAt[id] <= MatchRun::Seconds())
                ready.push_back(&Tables().GetDirect(id));
        return ready;
    }
    // An id of 23 gives 3, which is Shield; the digits before the last play no part.
    static Skill SkillOf(const Direct& direct) { return Skill(direct.Id % 10); }
    // Shield needs the cell of a building.
    void Cast(const Direct& direct, Vec2i cell)
    {
        namespace Type = Qel::MapData::Strategy::DefineType;
        // CoolTime is in milliseconds: 15000 blocks the skill for 15 s. The time is noted whatever
        // becomes of the order.
        readyAt[direct.Id] = MatchRun::Seconds() + direct.CoolTime / 1000.0;
        // Shield passes the cell as it is, and the other skills pass it packed into bytes. The
        // type byte has to match the form.
        if (SkillOf(direct) == Shield)
            Obrin::ExecuteDirect(direct.Id, Type::BuildByte, cell);
        else
            Obrin::ExecuteDirect(direct.Id, Type::NodeByte,
                                 Qel::Corvane::Logic::SerializeInt::Vector2Byte(cell));
    }

    SeededRandom random;

private:
    static const Qel::MapData::Strategy::DefineManager& Tables()
    {
        return Qel::MapData::Strategy::DefineManager::single();
    }
    // Orders name a site by the text of its position.
    static std::string KeyOf(const Site& site) { return Qel::MathTools::ToString(site->GetPosition()); }

    double period;
    // After the loading cover and the countdown.
    double nextTurn = 6;
    int32_t cardsTaken = 0;
    std::map<int32_t, double> readyAt;
    std::map<std::pair<const void*, const void*>, Route> ways;
};

// Every 3 s its fullest building goes for the nearest smaller number. It raises and casts at random.
class NaivePlayer final : public ScriptedPlayer
{
public:
    explicit NaivePlayer(int32_t seed) : ScriptedPlayer(seed, 3) {}

private:
    void TakeTurn() override
    {
        // Of the values 0 to 99, those below 15 try to raise and those from 85 on try to cast. If
        // that finds nothing to do, the turn still goes to an attack: a 7 with no site that can
        // pay ends in Attack.
        const int32_t whim = random.Next(100);
        if (!(whim < 15 && RaiseAny()) && !(whim >= 85 && CastAny()))
            Attack();
    }
    void Attack()
    {
        // A keep that borders an enemy holds its troops back until it is full.
        const auto mayLeave = [](const Site& site) {
            return !IsKeep(site) || !BordersEnemy(site) || IsFull(site);
        };
        const Site from = Best(Those(Own(), mayLeave), Troops<Site>);
        if (!from || Troops(from) < 10)
            return;
        const auto isWeaker = [&](const Site& site) { return Troops(site) < Troops(from); };
        // Best looks for the greatest worth, so the distance is negated to find the nearest.
        Site to = Best(Those(Border(), isWeaker), [&](const Site& site) { return -Distance(from, site); });
        // With 25 troops or more it also goes for a site that is not weaker, the one with the
        // least sum of troops and distance. A site of 30 troops 4 cells away (34) comes before one
        // of 28 troops 9 cells away (37).
        if (!to && Troops(from) >= 25)
            to = Best(Border(), [&](const Site& site) { return -Troops(site) - Distance(from, site); });
        if (to)
            Send(from, to);
    }
    bool RaiseAny()
    {
        // A site at its highest level has no price, and the substitute is more than any garrison
        // can pay.
        const auto canPay = [](const Site& site) {
            return Troops(site) >= RaisePrice(site).value_or(INT32_MAX);
        };
        const Site site = Any(Those(Own(), canPay));
        if (site)
            Raise(site);
        return site != nullptr;
    }
    bool CastAny()
    {
        const Direct* direct = Any(ReadySkills());
        if (!direct)
            return false;
        const Skill skill = SkillOf(*direct);
        // The three skills named here go to foreign sites on the border, the others to own ones.
        // Without such a site nothing is cast, no cool-down starts, and TakeTurn falls back to
        // Attack.
        const Site site = Any(skill == FireRain || skill == Lightning || skill == Frost ? Border() : Own());
        if (site)
            Cast(*direct, site->GetPosition());
        return site != nullptr;
    }
    // An empty list gives null and draws no random number.
    template <class T>
    T Any(const std::vector<T>& all)
    {
        return all.empty() ? nullptr : all[size_t(random.Next(int32_t(all.size())))];
    }
};
