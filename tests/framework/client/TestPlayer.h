/*
 * A hand-driven game client for tests of the network layer, with listeners that write down what
 * they hear. TestPlayer owns a Quorrin client and three TestOwners: one for the client, one for
 * namespace 0 and one for the probe channel. Nothing moves by itself; Pump refreshes the client,
 * handles what has arrived and sends what is waiting. Join brings a fresh player all the way up,
 * with the sign-in started by the session of namespace 0.
 */
#pragma once

#include "framework/client/network/Quorrin.h"
#include "tests/framework/client/StandIn.h"

#include <mutex>

namespace Qel::Corvane::Network {

// A channel of the stand-in's own.
constexpr uint8_t probe = 120;

// Notes are appended in the order of the calls, each ending in a space, so a test can compare a
// whole history with one string.
struct TestOwner : NamespaceListener
{
    void OnConnect(bool success) override { notices += success ? "connect " : "no connect "; }
    void OnReconnecting() override { notices += "reconnecting "; }
    void OnReconnect(bool success) override { notices += success ? "reconnect " : "no reconnect "; }
    void OnDisconnect() override { notices += "disconnect "; }
    // The note is written before the hook runs, so whatever the hook starts finds it there.
    void OnSessionBegin() override
    {
        sessions += "begin ";
        if (begun)
            begun();
    }
    void OnSessionEnd() override { sessions += "end "; }
    void OnOvertaken(const std::string& query) override { notices += "overtaken:" + query + " "; }
    void OnError(const std::string& message) override { notices += "error:" + message + " "; }
    // Events are guarded by a mutex, so they can be read while another thread delivers one. The
    // return value is the reply to the sender.
    Value OnEvent(uint8_t event, std::span<const Value> parameters) override
    {
        std::lock_guard lock(mutex);
        events.push_back(std::to_string(event) + ValueArrayText(parameters));
        return ValueArray{"thanks"};
    }
    static std::string ValueArrayText(std::span<const Value> values)
    {
        return Value(ValueArray(values.begin(), values.end())).MaskedText();
    }
    // Returns a copy made under the lock, which stays valid while more events come in.
    std::vector<std::string> Events()
    {
        std::lock_guard lock(mutex);
        return events;
    }

    std::string notices;
    std::string sessions;
    std::function<void()> begun;

private:
    std::mutex mutex;
    std::vector<std::string> events;
};

// A game client whose clock is turned by hand and which tries again without a pause.
class TestPlayer
{
public:
    explicit TestPlayer(const std::string& name = "player") : token("test-token:" + name)
    {
        client.SetApp("app", "1", "app-token");
        client.LocalTimestamp = [this] { return int64_t(now); };
        client.ReconnectTimeout = 0;
        client.ReconnectTimes = 1 << 30;
        client.listener = &owner;
        client.Of(0).listener = &root;
        // As the account does.
        root.begun = [this] { SignIn(); };
        client.Of(probe).listener = &channel;
    }

    template <class Condition>
    bool Until(Condition condition)
    {
        return PumpUntil([this] { Pump(); }, condition);
    }
    // Refresh comes first, as it can change whether there is a connection. Reading before writing
    // lets replies to what was just read leave in the same pass.
    void Pump()
    {
        client.Refresh();
        if (!client.IsConnected())
            return;
        while (client.ReadQueue(10))
        {
        }
        while (client.WriteQueue(10))
        {
        }
    }

    // Answered on the main thread, to which the connections of all channels belong.
    void SignIn()
    {
        constexpr uint8_t auth = 2;
        // Cleared first, so that a wait after a reconnect is for the new sign-in and not the old
        // one.
        isSignedIn = false;
        const auto answered = [this](const Result<Value>& answer) {
            ASSERT_TRUE(answer) << answer.ErrorText();
            client.Of(0).OnAuthSuccess();
            isSignedIn = true;
        };
        client.Of(0).Emit(auth, {token}, answered, Namespace::NeedSync::Yes);
    }
    // For a player that has not been connected yet: the notices must be exactly "connect ", so an
    // earlier or extra notice makes the wait fail. The probe channel is opened only after the
    // sign-in is answered.
    void Join(const std::string& url)
    {
        ASSERT_TRUE(Until([&] {
            // Again, when the machine has stood still until the line had no more time to open.
            if (client.State() == ConnectionState::Disconnected)
                client.Connect(url);
            return client.IsConnected();
        }));
        client.Of(0).Connect();
        ASSERT_TRUE(Until([this] { return root.notices == "connect "; }));
        ASSERT_TRUE(Until([this] { return isSignedIn; }));
        client.Of(probe).Connect("a=b");
        ASSERT_TRUE(Until([this] { return channel.notices == "connect "; }));
    }

    // The time for an answer goes by, though the server speaks. Nothing that has arrived is handled yet.
    void WaitInVain(const StandIn& server)
    {
        // The clock moves before the push, so that the event arrives at the new time and ends the
        // silence, while a request sent earlier is already 10000 milliseconds old.
        now += 10000;
        server.Control("push?namespace=0&event=9");
        ASSERT_TRUE(PumpUntil([] {}, [this] { return !client.IsSilent(); }));
    }

    const std::string token;
    std::atomic<int64_t> now = 1000000;
    bool isSignedIn = false;
    TestOwner owner;
    TestOwner root;
    TestOwner channel;
    // Declared last and so destroyed first, while the listeners it points to and the clock it
    // reads still exist.
    Quorrin client;
};

}
