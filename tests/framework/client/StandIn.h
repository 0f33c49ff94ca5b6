#pragma once

#include "engine/net/http/Http.h"
#include "engine/run/MainThread.h"
#include "tests/support/Peer.h"

#include <gtest/gtest.h>

#include <chrono>
#include <random>
#include <sstream>
#include <thread>

// The stand-in for the game and center servers, and what it noted.
class StandIn
{
public:
    explicit StandIn(std::vector<std::string> arguments = {})
        : peer("standin-server", WithTables(std::move(arguments)))
    {
    }

    std::string Url(const std::string& server) const
    {
        return "ws://127.0.0.1:" + std::to_string(peer.Port(server));
    }
    // What signs the player "player" in, and with ":" and a name any other.
    std::string Token() const { return peer.Facts()["token"].ToText(); }
    uint16_t Port(const std::string& name) const { return peer.Port(name); }

    void Control(const std::string& request, const std::string& body = "") const { Ask(request, body); }
    // The journal's entries of a kind.
    std::vector<Json> Log(const std::string& query) const
    {
        std::istringstream lines(Ask("log?" + query, std::nullopt));
        std::vector<Json> entries;
        for (std::string line; std::getline(lines, line);)
            entries.push_back(Json::ParseOrMissing(line));
        return entries;
    }
    // What the client sent against the format.
    std::string Faults() const { return Ask("log?kind=fault", std::nullopt); }
    // What a player has in the hub of a stand-in that runs with --hub.
    Json Holdings(const std::string& player) const
    {
        return Json::ParseOrMissing(Ask("holdings?player=" + player, std::nullopt));
    }
    // The requests that were never sent: those with a sample answer, or with "?namespace=N" all of that one.
    std::string Unasked(const std::string& query = "") const { return Ask("unasked" + query, std::nullopt); }
    // The objects of a map, whether all is at rest there, and the counts of tasks.
    Json Map(const std::string& id) const { return Json::ParseOrMissing(Ask("map?map=" + id, std::nullopt)); }

private:
    static std::vector<std::string> WithTables(std::vector<std::string> arguments)
    {
        arguments.insert(arguments.end(),
                         {"--until-stdin-closes", "--tables", SOURCE_FOLDER "/content/tables"});
        return arguments;
    }

    std::string Ask(const std::string& request, std::optional<std::string> body) const
    {
        const std::string url =
            "http://127.0.0.1:" + std::to_string(peer.Port("control")) + "/control/" + request;
        const auto task = Http::Send({.url = url, .body = std::move(body)});
        while (!task.IsDone())
            std::this_thread::sleep_for(std::chrono::milliseconds(1));
        EXPECT_EQ(task.Result()->error, "") << request << " " << task.Result()->bytes;
        return task.Result()->bytes;
    }

    Peer peer;
};

// For a server that comes back to its port: one that the system gives to nobody else meanwhile.
inline uint16_t LastingPort()
{
    return uint16_t(10000 + std::random_device()() % 20000);
}

// Runs the pump until the condition holds. The limit only ends a test that has failed.
template <class Pump, class Condition>
bool PumpUntil(Pump pump, Condition condition)
{
    const auto end = std::chrono::steady_clock::now() + std::chrono::seconds(60);
    while (!condition())
    {
        if (std::chrono::steady_clock::now() > end)
            return false;
        pump();
        MainThread::RunPosted();
        std::this_thread::sleep_for(std::chrono::microseconds(200));
    }
    return true;
}
