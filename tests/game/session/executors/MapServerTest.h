#pragma once

#include "framework/client/logic/map/CooperateConnect.h"
#include "framework/client/logic/streams/SerializeInt.h"
#include "game/rules/payloads/InfoContent.h"
#include "game/session/executors/Executor.h"
#include "game/session/feed/StrategyRender.h"
#include "tests/framework/client/ClientFixture.h"
#include "tests/support/RecordingOutput.h"

namespace Qel::MapData::Strategy {

// An executor with the account 1 on the stand-in's map "home", and a queue that leads to a recording scene.
// The channel does not call the executor: the tests give it its notices.
class MapServerTest : public Corvane::Logic::ClientTest
{
protected:
    void SetUp() override
    {
        namespace CooperateConnect = Corvane::Logic::CooperateConnect;
        ASSERT_NO_FATAL_FAILURE(SignIn());
        CooperateConnect::Connect(nullptr, nullptr, nullptr, [](bool) {});
        ASSERT_TRUE(Until(CooperateConnect::IsConnected));
        player.Register(1, {});
        ASSERT_TRUE(Until([&] { return player.Account() != nullptr; }));
        feed.CurrentQueue().BindOutput(&scene);
        feed.OnSwitchLevel(1);
        StrategyExecutor::BindProcessQueue(&feed);
    }
    void TearDown() override
    {
        StrategyExecutor::BindProcessQueue(nullptr);
        Corvane::Logic::CooperateConnect::Disconnect();
    }

    // What a request answers.
    template <class T>
    T Answer(auto request)
    {
        std::optional<T> answer;
        request([&answer](T value) { answer.emplace(std::move(value)); });
        EXPECT_TRUE(Until([&] { return answer.has_value(); }));
        return answer.value_or(T());
    }
    // Puts an object of the player on the server, and returns its record.
    Value Make(DataType kind, const Value& id, Vec2i at)
    {
        InfoContent info;
        info.Id(id, 1, 0, "").Map(1, "home", PositionInt::FromVector(at), "spear", 0, 0).Battle(10, {}, {});
        player.O().Create(nullptr, kind, id, PositionInt::FromVector(at), nullptr, info).Operate(0);
        return Answer<Value>(
            [&](auto done) { Corvane::Logic::CooperateConnect::Get("home", kind.Value(), id, done); });
    }
    std::vector<std::string> Drained()
    {
        feed.Update(1000);
        return scene.TakeCalls();
    }

    RecordingOutput scene;
    StrategyRender feed{3, nullptr};
    Executor player;
};

}
