#pragma once

#include "framework/startup/link/Login.h"
#include "game/records/requests/InfoConnect.h"
#include "game/session/CenterManager.h"
#include "tests/screens/PlayedGame.h"

// A hub that was entered before the sign-in, as during a cut, so its first requests were dropped.
class OnlineHub : public PlayedGame
{
public:
    explicit OnlineHub(std::vector<std::string> serverFlags = {})
        : PlayedGame(Edition::Online, {}, {.server = std::move(serverFlags)})
    {
        using Qel::MapData::Strategy::CenterManager;
        loading = Scenes::Load("Main");
        AwaitServer([] { return Qel::Project::CurrentPage() != nullptr; });
        HoldJumps();
        AwaitServer([] { return State("common").IsObject(); });
        Qel::Project::AuthFlow(servers->Token(), [](const std::string&) {});
        AwaitServer([] { return CenterManager::single().AccountExecutor != nullptr; });
        CenterManager::single().Register(1);
        AwaitServer([] { return CenterManager::single().Account != nullptr; });
        AwaitUser();
        Wait(3 * second);
        Sync();
        jumps.clear();
    }

    static Json State(std::string_view key) { return Page().state[key]; }

    void AwaitUser() const
    {
        AwaitServer([] { return State("common")["user"].Has("userId"); });
    }
    // Returns when all that was asked is answered, and also what those answers made the hub ask.
    void Sync() const
    {
        for (int round = 0; round < 2; round++)
        {
            bool isAnswered = false;
            game::Corvane::InfoConnect::GetDayTask([&](const JsonArray&) { isAnswered = true; });
            AwaitServer([&] { return isAnswered; });
        }
        Wait(second / 3);
    }
    void Push(int space, int event, const std::string& record) const
    {
        servers->Control(Format("push?namespace={0}&event={1}&records=1", space, event), "[" + record + "]");
    }
    // The requests to join a battle that the server has received.
    std::vector<std::string> Joins() const
    {
        std::vector<std::string> joins;
        for (const Json& frame : servers->Log("kind=frame"))
            for (size_t i = 0; i < frame["details"]["packets"].Count(); i++)
                if (const Json packet = frame["details"]["packets"][i]; packet["path"].Write() == "[100]" &&
                                                                        packet["data"][0].ToInt() >= 7 &&
                                                                        packet["data"][0].ToInt() <= 10)
                    joins.push_back(packet["data"].Write());
        return joins;
    }

private:
    std::shared_ptr<const Loading> loading;
};
