#pragma once

#include "tests/online/scenarios/Scenario.h"

#include <set>

// A scenario with the battles of the battles.json beside it. Their rounds begin only when it says so.
class Battles : public Scenario
{
protected:
    // The rows of the online page of maps.
    enum Map
    {
        Pve,
        Pvp,
        Endless
    };

    Battles() { servers.Control("rounds"); }

    static void AwaitCoverGone(const OnlinePlayer& player, const std::string& scene)
    {
        player.AwaitScene(scene);
        player.Await("state common.loadingEnd", "false");
    }
    static void TakeSide(const OnlinePlayer& player)
    {
        WaitUntil(player.folder + " in the hub", [&] {
            for (const std::string& text : WordsOfSide("Red"))
                player.Ask("clicktext " + text);
            return player.Ask("scene") == "Main";
        });
    }

    static void Join(const OnlinePlayer& player, Map map)
    {
        AwaitCoverGone(player, "Main");
        player.ClickUntil("showMapPage", "state mapPage", "true");
        constexpr std::array names = {"mapHoldTheFields", "mapDuel", "mapLastStand"};
        Choose(player, "clicktext " + Word(names[map]), "chooseIndex", std::to_string(map));
        WaitUntil("the answer to a join", [&] {
            player.Ask("clicktext " + Word("startBattle"));
            return player.Ask("scene") != "Main" || player.Ask("state common.toastText") == "joinAccepted" ||
                   player.State("rivalSince").ToInt() > 0;
        });
    }

    // Returns the id of its map.
    std::string AwaitBattle(const OnlinePlayer& player, const std::string& scene) const
    {
        AwaitCoverGone(player, scene);
        const std::string map = player.Ask("battle");
        AwaitAgreement(player, map);
        return map;
    }

    // One line for each object: "unit 3,4 SIDE HEALTH of OWNER".
    static std::multiset<std::string> Lines(const Json& objects)
    {
        std::multiset<std::string> lines;
        for (size_t i = 0; i < objects.Count(); i++)
        {
            const Json object = objects[i];
            lines.insert(Format("{0} {1},{2} {3} {4} of {5}", object["kind"].ToText(),
                                object["cell"][0].ToInt(), object["cell"][1].ToInt(), object["side"].ToInt(),
                                object["health"].ToInt(), object["user"].ToInt()));
        }
        return lines;
    }
    static std::multiset<std::string> Seen(const OnlinePlayer& player)
    {
        return Lines(Json::ParseOrMissing(player.Ask("map")));
    }
    static size_t Count(const std::multiset<std::string>& lines, const std::string& beginning)
    {
        return size_t(
            std::ranges::count_if(lines, [&](const auto& line) { return line.starts_with(beginning); }));
    }

    // All is at rest, and the player's scene shows exactly what the server has.
    void AwaitAgreement(const OnlinePlayer& player, const std::string& map) const
    {
        try
        {
            WaitUntil(player.folder + " to agree", [&] {
                const Json server = servers.Map(map);
                return server["atRest"].ToBool() && server["objects"].Count() > 0 &&
                       Seen(player) == Lines(server["objects"]);
            });
        }
        catch (const std::runtime_error&)
        {
            ADD_FAILURE() << "server: " << servers.Map(map).Write() << "\nclient: " << player.Ask("map");
            throw;
        }
    }

    // Clicks again each second or so: on a machine that stalls, a press may last too long to count as a
    // click.
    static void RightClickUntil(const OnlinePlayer& player, const std::string& cell,
                                const std::function<bool()>& isDone)
    {
        int polls = 0;
        WaitUntil("the order to " + cell, [&] {
            if (isDone())
                return true;
            if (polls++ % 40 == 0)
                player.Ask("rightclick " + cell);
            return false;
        });
    }
    // Both squads of the player must come to the cell, as the witness sees it.
    void March(const OnlinePlayer& player, const std::string& cell, const OnlinePlayer& witness) const
    {
        player.Ask("look " + cell);
        RightClickUntil(player, cell, [&] { return Count(Seen(witness), "unit " + cell + " ") == 2; });
        AwaitAgreement(witness, player.Ask("battle"));
    }

    // How many of these the clients have sent to a namespace.
    size_t CountPackets(int nameSpace, const std::function<bool(const Json& packet)>& isOne) const
    {
        size_t count = 0;
        for (const Json& entry : servers.Log("kind=frame&server=game"))
            for (size_t i = 0; i < entry["details"]["packets"].Count(); i++)
            {
                const Json packet = entry["details"]["packets"][i];
                count += packet["path"][0].ToInt() == nameSpace && isOne(packet);
            }
        return count;
    }

    // A battle, or with "teamLeave" the team.
    static void LeaveByQuestion(const OnlinePlayer& player, const std::string& key = "outGame")
    {
        player.ClickUntil(key, "state common.modalShow", "true");
        player.ClickText(Word("leave"));
    }

    std::string BeginDuel(const OnlinePlayer& first, const OnlinePlayer& second) const
    {
        TakeSide(first);
        TakeSide(second);
        Join(first, Pvp);
        Join(second, Pvp);
        AwaitBattle(first, "PVP");
        return AwaitBattle(second, "PVP");
    }

    void FormTeam(const OnlinePlayer& ada, const OnlinePlayer& bob) const
    {
        TakeSide(ada);
        TakeSide(bob);
        servers.Control("player?player=ada", R"({"Friends": {"bob": true}})");
        servers.Control("player?player=bob", R"({"Friends": {"ada": true}})");
        AwaitCoverGone(bob, "Main");
        ada.ClickUntil("showInvite", "state modal.inviteShow", "true");
        ada.ClickUntil("teamInvite", "state team.isSolo", "false");
        Choose(ada, "drag 72,664 72,664", "modal.inviteShow", "false"); // beside the popup
        Choose(bob, "clicktext " + Word("join"), "team.isSolo", "false");
        bob.ClickUntil("teamReady", "state team.isReady", "true");
        ada.Await("state team.list.[1].isReady", "true");
    }
};
