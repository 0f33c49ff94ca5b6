/*
 * Each turn first works out where the marching squads will end up and then tries its orders by
 * urgency until one succeeds. The two tallies, friends and foes, belong to that turn, and nearly
 * every later decision reads them, so the count has to come first. An attack is planned once as an
 * objective with a list of attackers and is then carried out over several turns, one departure at
 * a time. The second class reuses the count and the casting but replaces the planning with a plain
 * charge.
 */
#pragma once

#include "tests/game/match/play/ScriptedPlayer.h"

// Counts defence, towers and marching squads. It guards its keep, attacks from up to four buildings with a
// margin, raises what is safe, and casts when ready.
class GoodPlayer : public ScriptedPlayer
{
public:
    explicit GoodPlayer(int32_t seed, double period = 1.5) : ScriptedPlayer(seed, period) {}

protected:
    void TakeTurn() override
    {
        CountMarchers();
        (void)(GuardKeep() || PressAttack() || CastWell() || RaiseSafe() || OpenAttack() || SupplyFront());
    }
    int32_t ChooseCard(const JsonArray& offer) override
    {
        // Card ids from the most to the least wanted. An offer of 5, 2 and 13 gives 2, which
        // stands first among them here. If none is listed, the base class chooses.
        constexpr int32_t byWorth[] = {17, 12, 11, 2, 1, 5, 14, 15, 3, 16, 13, 4, 19, 6, 18};
        for (const int32_t id : byWorth)
            for (int card = 0; card < 3; card++)
                if (offer[card]["id"].ToInt() == id)
                    return id;
        return ScriptedPlayer::ChooseCard(offer);
    }

    // By the site at which they will stop or fight.
    void CountMarchers()
    {
        friends.clear();
        foes.clear();
        for (const Squad& squad : MatchRun::Match().uList)
        {
            // Taken from the own squads on the march, where the last one counts. While none
            // marches, the earlier value stays. An attack of 100 with a siege of 20 gives 1.2.
            if (IsOwn(squad))
                power =
                    (squad->AbilityProp.Attr.Attack() + squad->AbilityProp.AttrAbility.Get("siege")) / 100.0;
            const auto& plan = squad->MoveProp.Plan;
            double left = Troops(squad);
            // Follows the squad over the stops still ahead until fewer than one of its troops
            // would be left. An own squad of 30 that meets 10 troops at a defence of 1.5 goes on
            // as 15. For a foe only half of that is taken off, so 22.5 go on.
            for (size_t leg = squad->MoveProp.PlanIndex + 1; leg < plan.size() && left >= 1; leg++)
            {
                const Site stop = MatchRun::Match().BuildAt(plan[leg]);
                // A squad passes its own side's sites, but the last stop counts even then, because
                // there it joins the garrison.
                if (stop->GetIdentity() == squad->GetIdentity() && leg + 1 < plan.size())
                    continue;
                (IsOwn(squad) ? friends : foes)[stop] += int32_t(left);
                // After a capture the rest marches on. Its own garrison may have left by then.
                left -= Troops(stop) * Defence(stop) * (IsOwn(squad) ? 1 : 0.5);
            }
        }
    }
    bool CastWell()
    {
        // The first ready skill with a worthwhile aim is cast. One without an aim is kept for a
        // later turn.
        for (const Direct* direct : ReadySkills())
            if (const Site site = AimOf(SkillOf(*direct)))
            {
                Cast(*direct, site->GetPosition());
                return true;
            }
        return false;
    }

private:
    static constexpr size_t mostSources = 4;

    static double Defence(const Site& site) { return site->AbilityProp.Attr.Defense() / 100.0; }
    // Zero without an owner or when full, since such a site gains nothing while an attack is on
    // its way.
    static double TrainsPerSecond(const Site& site)
    {
        return site->Account && !IsFull(site) ? site->AbilityProp.Attr.RecoveryValue() / 3.0 : 0;
    }
    // What it takes to storm an own site beyond what is on its way there.
    double Safety(const Site& site)
    {
        // For example, (20 + 10) * 1.5 - 30 * 1.15 = 10.5. Below zero the site is expected to
        // fall. Looking up a site that is not in a map adds it with 0.
        return (Troops(site) + friends[site]) * Defence(site) - foes[site] * 1.15;
    }
    static int32_t StrongestNeighbour(const Site& site)
    {
        const Site strongest = Best(Those(Neighbours(site), IsEnemy<Site>), Troops<Site>);
        return strongest ? Troops(strongest) : 0;
    }
    bool MayLeave(const Site& site)
    {
        if (!IsKeep(site))
            return Troops(site) >= 6 && (foes[site] == 0 || Safety(site) < 0);
        // Once the first land is taken, the keep saves for its raises.
        const bool keepsTroops = BordersEnemy(site) || (RaisePrice(site) && MatchRun::Seconds() > 25);
        return Troops(site) >= (keepsTroops ? 45 : 10) && foes[site] <= friends[site];
    }
    // A border site stays manned, unless it goes for its strongest neighbour or for a keep.
    bool MustHold(const Site& site, const Site& target)
    {
        // A single stop on the way means that the target is next door. If the strongest neighbour
        // has 20 troops, the site may go for that one but not for a weaker one, which would leave
        // it open to the 20.
        const bool isNeighbour = IsEnemy(target) && Way(site, target).stops.size() == 1;
        return !IsKeep(target) && StrongestNeighbour(site) > std::max(6, isNeighbour ? Troops(target) : 0);
    }
    bool IsClear(const Site& from, const Site& to)
    {
        const auto& stops = Way(from, to).stops;
        // The last stop is the target itself and may be foreign. The test for an empty way has to
        // come first, because there is no end() - 1 without stops.
        return !stops.empty() && std::all_of(stops.begin(), stops.end() - 1, IsOwn<Site>);
    }
    std::vector<Site> SourcesFor(const Site& target)
    {
        auto sources =
            Those(Own(), [&](const Site& site) { return MayLeave(site) && IsClear(site, target); });
        // Near and full sites come first: 20 troops at distance 6 give 0.5 and go before 10 troops
        // at distance 2 with 0.6. MayLeave has already dropped sites with few troops, so the
        // divisor is not zero.
        std::ranges::stable_sort(
            sources, {}, [&](const Site& site) { return (Distance(site, target) + 4.0) / Troops(site); });
        return sources;
    }
    double LossToTowers(const Site& from, const Site& to)
    {
        double loss = 0;
        for (const Site& tower : Sites())
            if (!IsOwn(tower) && tower->AbilityProp.Attr.AttackSpeed() > 0)
                for (const Vec2i cell : Way(from, to).cells)
                    if (Qel::HexCube::Distance(Qel::HexCube::FromOffset(cell),
                                               Qel::HexCube::FromOffset(tower->GetPosition())) <=
                        tower->AbilityProp.View)
                        loss += (3 + tower->AbilityProp.Level) * 0.65;
        return loss;
    }

    bool GuardKeep()
    {
        // Without foes on the way, or with more than a small margin left, the turn is free for
        // other orders.
        if (foes[Keep()] == 0 || Safety(Keep()) > 3)
            return false;
        const std::vector<Site> helpers = SourcesFor(Keep());
        if (!helpers.empty())
            Send(helpers.front(), Keep());
        // Without a helper the turn goes on to the next order. With one, its squad is counted
        // among the friends next turn, which decides whether another must follow.
        return !helpers.empty();
    }

    // The buildings that are enough to take it; none if there are not enough, or if enough are on their way.
    std::vector<Site> PlanAttack(const Site& target, double& cost)
    {
        std::vector<Site> chosen;
        double force = friends[target] * power;
        int32_t farthest = 0;
        // Evaluated anew after each source, since a farther one gives the target more time to
        // train. An enemy with 20 troops that trains 1 a second, with distance 5 and defence 1,
        // needs 25 * 1.1 + 2 = 29.5.
        const auto need = [&] {
            const double garrison = Troops(target) + foes[target] + TrainsPerSecond(target) * farthest;
            return garrison * Defence(target) * (IsEnemy(target) ? 1.1 : 1) + 2;
        };
        for (const Site& source : SourcesFor(target))
        {
            if (force > need() || chosen.size() == mostSources)
                break;
            const double arriving = (Troops(source) - LossToTowers(source, target)) * power;
            if (arriving <= 0 || MustHold(source, target))
                continue;
            force += arriving;
            farthest = std::max(farthest, Distance(source, target));
            chosen.push_back(source);
        }
        // Set even when no attack is possible. It is at least 2 because of the margin in need, so
        // the caller can divide by it.
        cost = need() + 10 * farthest + 4 * double(chosen.size());
        // If squads already on their way suffice, the loop stops before choosing anyone, and the
        // list is empty as well.
        return force > need() ? chosen : std::vector<Site>();
    }
    bool OpenAttack()
    {
        double bestWorth = 0;
        for (const Site& site : Border())
        {
            double cost = 0;
            std::vector<Site> sources = PlanAttack(site, cost);
            const double gain = IsKeep(site) ? 20 : 1 + site->AbilityProp.Attr.RecoveryValue();
            // The random factor lets targets of nearly equal worth change places. It is drawn for
            // each border site, even for those skipped below.
            const double worth = gain / cost * (90 + random.Next(21));
            if (sources.empty() || worth <= bestWorth)
                continue;
            bestWorth = worth;
            objective = site;
            attackers = std::move(sources);
        }
        // The farthest leaves first.
        std::ranges::stable_sort(attackers, {}, [&](const Site& site) { return Distance(site, objective); });
        return PressAttack();
    }
    bool PressAttack()
    {
        // Turns pass between two departures, so each attacker is checked again and dropped if it
        // was lost or is now needed at home.
        std::erase_if(attackers, [&](const Site& site) { return !IsOwn(site) || !MayLeave(site); });
        if (attackers.empty())
            return false;
        Send(attackers.back(), objective);
        attackers.pop_back();
        return true;
    }

    bool RaiseSafe()
    {
        const auto pays = [&](const Site& site) {
            // A site that cannot be raised has no price. The large substitute makes the rest
            // negative for ordinary garrisons, so the test below turns it down.
            const int32_t left = Troops(site) - RaisePrice(site).value_or(INT16_MAX);
            return (IsKeep(site) || site->MapProp.Key == "train") && left >= 0 && foes[site] == 0 &&
                   (!BordersEnemy(site) || left * Defence(site) >= StrongestNeighbour(site));
        };
        const auto hasCheapLand = [&](const Site& site) {
            return std::ranges::any_of(Neighbours(site), [&](const Site& next) {
                // Taking such land costs no more troops than the raise, so the raise waits. The
                // price is read without a check, which holds because this filter runs on sites
                // that passed the first one.
                return !next->Account && next->MapProp.Key == "train" && friends[next] == 0 &&
                       Troops(next) <= *RaisePrice(site);
            });
        };
        // A keep ranks above the other candidates.
        const Site site = Best(Those(Those(Own(), pays), std::not_fn(hasCheapLand)), IsKeep);
        if (site)
            Raise(site);
        return site != nullptr;
    }
    bool SupplyFront()
    {
        const auto isBehind = [](const Site& site) {
            return std::ranges::all_of(Neighbours(site), IsOwn<Site>);
        };
        const Site from = Best(
            Those(Those(Own(), isBehind), [&](const Site& site) { return MayLeave(site); }), Troops<Site>);
        if (!from || Troops(from) < 22)
            return false;
        const auto isFront = [&](const Site& site) { return !isBehind(site) && IsClear(from, site); };
        const Site to = Best(Those(Own(), isFront), [&](const Site& site) {
            // A border site with 30 troops at distance 5 scores 10 + 3 - 5 = 8, so it beats a
            // quieter one with 30 troops at distance 1, which scores 2.
            return (BordersEnemy(site) ? 10 : 0) + Troops(site) / 10.0 - Distance(from, site);
        });
        if (to)
            Send(from, to);
        return to != nullptr;
    }

    // Null means that the skill is not worth casting now.
    Site AimOf(Skill skill)
    {
        const auto pressure = [&](const Site& site) { return foes[site] * (IsKeep(site) ? 3 : 1); };
        const auto blow = [&](const Site& site) {
            // Troops above 30 add nothing to the worth of a target, while own squads heading there
            // add as much as 30 troops at a defence of 1.
            return std::min(Troops(site), 30) * Defence(site) + (friends[site] > 0 ? 30 : 0);
        };
        if (skill == FieldSurgeon)
            return Best(Own(), pressure);
        if (skill == Shield)
            return Best(Those(Own(), [&](const Site& site) { return foes[site] >= 15; }), pressure);
        if (skill == ForcedMarch)
            return nullptr;
        const auto isWorthIt = [&](const Site& site) {
            // Frost is kept for sites that own squads are about to reach. The other skills need at
            // least 12 troops to hit.
            return skill == Frost ? friends[site] > 0 : Troops(site) >= 12;
        };
        return Best(Those(Border(), isWorthIt), blow);
    }

    // Only looked up, so the order of the pointers does not matter.
    std::map<Site, int32_t> friends;
    // Squads of other players, by where they stop. At an enemy's own building these are its
    // reinforcements, which PlanAttack adds to the garrison.
    std::map<Site, int32_t> foes;
    // Of one of its troops in a storm.
    double power = 1;
    Site objective;
    std::vector<Site> attackers;
};

// Sends its fullest building at the nearest enemy keep, and casts well.
class RushPlayer final : public GoodPlayer
{
public:
    using GoodPlayer::GoodPlayer;

private:
    void TakeTurn() override
    {
        CountMarchers();
        const Site from = Best(Own(), Troops<Site>);
        // CastWell stands first, so a cast uses up the turn even when a squad could leave.
        if (CastWell() || !from || Troops(from) < 10)
            return;
        const auto keeps = Those(Those(Sites(), IsKeep), IsEnemy<Site>);
        // Best takes the highest value, so the distance is negated to get the nearest keep.
        if (const Site to = Best(keeps, [&](const Site& keep) { return -Distance(from, keep); }))
            Send(from, to);
    }
};
