/*
 * Runs a Lumbrel client against a StandIn server and checks what the player's side is told and
 * what the server's journal holds. A Center joins the client to one Service, whose notices become
 * a string of words and whose events become a set of numbers. Until drives the client through
 * Refresh, ReadQueue and WriteQueue while a condition is watched. Control makes the server refuse,
 * ignore, delay or cut, and Log tells what reached it. Where time limits matter, the client's
 * clock is replaced, so that a test can jump ahead of them without waiting.
 */
#include "framework/client/network/Lumbrel.h"

#include "tests/framework/client/StandIn.h"

#include <gmock/gmock.h>

#include <mutex>
#include <set>

namespace Qel::Corvane::Network {

namespace {

constexpr uint8_t relay = 7; // gives each event back to all who have spoken to the service

// The notices are words that each end in a space, so a test can compare the whole course of events
// or just its end. Mind that ends_with("connect ") also holds for "reconnect ", "disconnect " and
// "no connect ".
struct Service : ServiceListener, ServicePlugin
{
    void OnConnect(bool success) override { notices += success ? "connect " : "no connect "; }
    void OnReconnecting() override
    {
        notices += "reconnecting ";
        // The count is taken inside the callback, so it shows what had been delivered at the very
        // moment the cut was told. A later cut overwrites it.
        countAtCut = Count();
    }
    void OnReconnect(bool success) override { notices += success ? "reconnect " : "no reconnect "; }
    void OnDisconnect() override { notices += "disconnect "; }
    void OnSessionBegin() override { sessions++; }
    void OnAuthRefresh(const std::string& reason) override { notices += "refresh:" + reason + " "; }
    void OnAuthSuccess() override { notices += "authorised "; }
    void OnAuthWait() override { notices += "wait "; }

    // Even events are taken at once.
    bool OnAcceptAsync(uint8_t event, MessageReader& message) override
    {
        // An odd event is refused here and has to come through OnAcceptSync instead, so sending
        // both kinds covers both ways.
        if (event % 2 != 0)
            return false;
        Note(message.ReadObject());
        return true;
    }
    void OnAcceptSync(uint8_t, const Value& data) override
    {
        EXPECT_TRUE(MainThread::IsMainThread());
        Note(data);
    }
    void Note(const Value& data)
    {
        // OnAcceptSync is held to the main thread but OnAcceptAsync is not, so adding and counting
        // take the same lock.
        std::lock_guard lock(mutex);
        // Being a set, it counts a number once however often it arrives. A test that waits for
        // Count() to equal the number sent must therefore give each event a number of its own: 0,
        // 1 and 2 make 3, but 1, 1 and 2 make 2.
        received.insert(data.At(0).ToInt32());
    }
    size_t Count()
    {
        std::lock_guard lock(mutex);
        return received.size();
    }

    std::string notices;
    int sessions = 0;
    size_t countAtCut = 0;

private:
    std::mutex mutex;
    std::set<int32_t> received;
};

struct Center
{
    Center()
    {
        client.SetApp("app", "1", "app-token");
        client.ReconnectTimeout = 0;
        proxy.plugin = &service;
    }
    // The condition is asked again and again, and several tests send an event from within it, so
    // the number of events sent that way is not known beforehand.
    template <class Condition>
    bool Until(Condition condition)
    {
        return PumpUntil(
            [this] {
                // Reading comes before writing, so what the client queues in reply to something it
                // has just read can leave in the same pass.
                client.Refresh();
                client.ReadQueue();
                client.WriteQueue();
            },
            condition);
    }

    // The order of these three matters. The proxy is a reference got from the client, so the
    // client must be built before it, and the service is destroyed after the client that was given
    // it.
    Service service;
    Lumbrel client;
    LumbrelProxy& proxy = client.Register(relay, service);
};

// The frames of a name that came over a transport.
ptrdiff_t Frames(const StandIn& server, const std::string& transport, const std::string& name)
{
    // The server filters by transport and the name is compared here. The count covers the journal
    // from its beginning, so a test that waits for something new must first note the old count.
    return std::ranges::count_if(server.Log("kind=frame&transport=" + transport), [&](const Json& entry) {
        return entry["details"]["name"].ToText() == name;
    });
}

}

TEST(Lumbrel, CarriesEventsOverAllItsTransports)
{
    StandIn server;
    Center center;
    center.client.SwitchConnect(server.Url("center"));
    // The token and the join are handed over before there is a line. That is why "wait " stands
    // before "connect " in the notices and "authorised " comes at the end.
    center.proxy.Auth("test-token");
    center.proxy.Join();
    EXPECT_TRUE(center.Until([&] { return center.service.notices.ends_with("authorised "); }));
    EXPECT_THAT(center.service.notices, testing::StartsWith("wait connect "));

    int sent = 0;
    // Just the first pair spells out its type; the other two braces are taken as the same type.
    // Safe comes first, so the WebSocket is tested before the others are asked for.
    for (const auto& [type, name] : {std::pair(ProtocolType::Safe, "websocket"),
                                     {ProtocolType::Default, "tcp"},
                                     {ProtocolType::Speed, "udp"}})
    {
        center.proxy.SetProtocolType(type);
        // The first event asks for the transport; those take it that follow the server's answer.
        EXPECT_TRUE(center.Until([&, name = std::string(name)] {
            // The number grows with each asking, so no two events are alike and sent stays the
            // exact count of what is owed.
            center.proxy.SendObject(1, ValueArray{sent++});
            return Frames(server, name, "relay") > 0;
        }));
        for (int i = 0; i < 20; i++, sent++)
            center.proxy.SendObject(uint8_t(i % 3), ValueArray{sent, std::string(size_t(i) * 200, 'x')});
        // The count includes the events sent while the transport was being fetched: they too must
        // arrive, whichever way they went.
        EXPECT_TRUE(center.Until([&] { return center.service.Count() == size_t(sent); })) << name;
        EXPECT_GE(Frames(server, name, "relay"), 20);
    }
    // Two Auth frames went over the WebSocket, yet the service hears of one session.
    EXPECT_EQ(Frames(server, "websocket", "Auth"), 2);
    EXPECT_EQ(center.service.sessions, 1);

    // Pings reach each transport; only the WebSocket's pong carries a clock.
    const auto pings = Frames(server, "udp", "Ping");
    center.client.Ping(Client::Force::Yes);
    EXPECT_TRUE(center.Until([&] { return Frames(server, "udp", "Ping") > pings; }));

    // All lines go, and the session goes on.
    center.service.notices.clear();
    server.Control("cut?server=center&transport=websocket");
    server.Control("cut?server=center&transport=tcp");
    EXPECT_TRUE(
        center.Until([&] { return center.service.notices.find(" reconnect ") != std::string::npos; }));
    EXPECT_TRUE(center.Until([&] { return center.service.notices.ends_with("authorised "); }));
    center.proxy.SendObject(2, ValueArray{sent++});
    EXPECT_TRUE(center.Until([&] { return center.service.Count() == size_t(sent); }));
    // The last session entry must be a resumed one, so the reconnect picked up the old session and
    // did not open another.
    EXPECT_TRUE(server.Log("kind=session").back()["details"]["resumed"].ToBool());

    center.service.notices.clear();
    center.proxy.Leave();
    // Nothing is pumped between Leave and this check: when the one joined service leaves, the
    // state must change within the call.
    EXPECT_EQ(center.client.State(), ConnectionState::Disconnected);
    EXPECT_EQ(server.Faults(), "");
}

TEST(Lumbrel, ATransportThatCantBeHadDisturbsNobody)
{
    StandIn server;
    // Declared before the Center because the client's clock keeps a reference to it. Being atomic,
    // it may be read on another thread while the test moves it.
    std::atomic<int64_t> later = 0;
    Center center;
    center.client.LocalTimestamp = [&later] { return Clock::UnixMilliseconds() + later; };
    center.client.SwitchConnect(server.Url("center"));
    center.proxy.Join();
    EXPECT_TRUE(center.Until([&] { return center.service.notices == "connect "; }));

    // Two transports are offered that cannot be had. A name under .invalid never resolves, while
    // the tcp address does listen but has its frames ignored.
    const std::string nowhere = MessageWriter::Frame(7, CompressType::None, "udp://nowhere.invalid:1");
    const std::string silent = Format("tcp://127.0.0.1:{0}", server.Port("tcp"));
    // This must be in force before the address is sent, or the tcp transport would be answered and
    // come up.
    server.Control("ignore?server=center&transport=tcp");
    server.Control("raw?server=center", nowhere);
    server.Control("raw?server=center", MessageWriter::Frame(7, CompressType::None, silent));
    ASSERT_TRUE(center.Until([&] { return !server.Log("kind=ignored").empty(); }));
    // The clock jumps after the question has been ignored, when the client is already waiting. A
    // little over ten seconds ends that wait, and the tcp line is closed.
    later = 10001;
    ASSERT_TRUE(center.Until([&] { return !server.Log("kind=close&transport=tcp").empty(); }));
    center.proxy.SendObject(1, ValueArray{1});
    EXPECT_TRUE(center.Until([&] { return center.service.Count() == 1; }));
    // The failure of both offers has left no trace: the service has heard of its first connect and
    // nothing else.
    EXPECT_EQ(center.service.notices, "connect ");

    // With the next reconnect it may come up after all.
    server.Control("clear");
    server.Control("cut?server=center");
    EXPECT_TRUE(center.Until([&] { return Frames(server, "tcp", "Reopen") == 1; }));
    EXPECT_TRUE(center.Until([&] { return center.service.notices.ends_with(" reconnect "); }));
    EXPECT_EQ(center.service.notices, "connect reconnecting reconnect ");
    // Noted first, so that the loop ends with an event tcp carries now. The number 2 may be sent
    // many times, since nothing is counted here.
    const auto carried = Frames(server, "tcp", "relay");
    EXPECT_TRUE(center.Until([&] {
        center.proxy.SendObject(1, ValueArray{2});
        return Frames(server, "tcp", "relay") > carried;
    }));

    // One that has served may have lost something. Without it the session goes on over the first.
    server.Control("refuse?server=center&transport=tcp");
    server.Control("cut?server=center&transport=tcp");
    // The whole string is compared, so the loss of tcp must bring exactly one more pair of
    // "reconnecting " and "reconnect ".
    EXPECT_TRUE(center.Until([&] {
        return center.service.notices == "connect reconnecting reconnect reconnecting reconnect ";
    })) << center.service.notices;
    EXPECT_TRUE(center.Until([&] { return Frames(server, "websocket", "Application") == 2; }));

    // It is tried again when somebody asks for it.
    server.Control("clear");
    const auto reopened = Frames(server, "tcp", "Reopen");
    // The line still stands here, so it is this call, not another cut, that brings the Reopen on
    // tcp.
    center.client.UpdateReconnectState();
    EXPECT_TRUE(center.Until([&] { return Frames(server, "tcp", "Reopen") > reopened; }));
}

TEST(Lumbrel, ALostTransportThatStaysSilentHoldsNothingUp)
{
    StandIn server;
    Center center;
    center.client.LocalTimestamp = [] { return 1; }; // so no time limit ends the silence
    center.client.SwitchConnect(server.Url("center"));
    center.proxy.Join();
    // The tcp transport must have carried an event before it is cut, for the loss of one that has
    // served is what the client has to make good.
    ASSERT_TRUE(center.Until([&] {
        center.proxy.SendObject(1, ValueArray{1});
        return Frames(server, "tcp", "relay") > 0;
    }));
    // Set before the cut, so the attempt to come back on tcp meets silence from its start. The
    // reconnect must be told nevertheless.
    server.Control("ignore?server=center&transport=tcp");
    server.Control("cut?server=center&transport=tcp");
    EXPECT_TRUE(center.Until([&] { return center.service.notices == "connect reconnecting reconnect "; }));
}

TEST(Lumbrel, ATransportThatDiesWithoutAWordEndsLikeACutOne)
{
    StandIn server;
    std::atomic<int64_t> later = 0;
    Center center;
    center.client.LocalTimestamp = [&later] { return Clock::UnixMilliseconds() + later; };
    center.client.SwitchConnect(server.Url("center"));
    center.proxy.Join();
    int sent = 0;
    ASSERT_TRUE(center.Until([&] {
        center.proxy.SendObject(1, ValueArray{sent++});
        return Frames(server, "tcp", "relay") > 0;
    }));
    // All that is owed has come.
    ASSERT_TRUE(center.Until(
        [&] { return center.service.Count() == size_t(sent) && Frames(server, "websocket", "Pong") == 2; }));
    // A server that says nothing at all may only be slow.
    constexpr int ping = 3;
    server.Control(Format("ignore?server=center&code={0}", ping));
    // A ping goes out on both lines, so the journal gains two ignored frames a round: 2, 4 and on
    // to 10 after five rounds. Waiting for them makes sure that one ping has arrived before the
    // next is sent.
    for (size_t lost = 2; lost <= 10; lost += 2)
    {
        center.client.Ping(Client::Force::No);
        ASSERT_TRUE(center.Until([&] { return server.Log("kind=ignored").size() == lost; }));
    }
    later += 4001;
    // Both lines are silent now. The client reports it but cuts nothing, and one answered ping
    // ends the silence, so the notices still read "connect ".
    EXPECT_TRUE(center.client.IsSilent());
    server.Control("clear");
    center.client.Ping(Client::Force::Yes);
    ASSERT_TRUE(center.Until([&] { return !center.client.IsSilent(); }));
    EXPECT_EQ(center.service.notices, "connect ");

    // Now tcp alone is silent. Three pings answered on the WebSocket show that the server lives,
    // which makes the missing answers on tcp a sign of a dead line and not of a slow server.
    server.Control("ignore?server=center&transport=tcp");
    for (int pings = 0; pings < 3; pings++)
    {
        const auto pongs = Frames(server, "websocket", "Pong");
        center.client.Ping(Client::Force::No);
        ASSERT_TRUE(center.Until([&] { return Frames(server, "websocket", "Pong") > pongs; }));
    }
    later += 4001;
    EXPECT_TRUE(center.client.IsSilent());
    // The clock has moved past the limit, and this further ping leads the client to give tcp up
    // and tell of it as of a cut.
    center.client.Ping(Client::Force::No);
    EXPECT_TRUE(center.Until([&] { return center.service.notices == "connect reconnecting reconnect "; }));
    EXPECT_FALSE(center.client.IsSilent());
    center.proxy.SendObject(1, ValueArray{sent++});
    EXPECT_TRUE(center.Until([&] { return center.service.Count() == size_t(sent); }));
}

TEST(Lumbrel, TriesAgainUntilTheTokenIsAcceptedAndSendsNothingBefore)
{
    StandIn server;
    std::atomic<int64_t> later = 0;
    Center center;
    center.client.LocalTimestamp = [&later] { return Clock::UnixMilliseconds() + later; };
    center.client.SwitchConnect(server.Url("center"));
    // With Safe the events keep to the WebSocket, so looking for relay frames there is enough
    // further down.
    center.proxy.SetProtocolType(ProtocolType::Safe);
    constexpr int token = 6;
    // Two hindrances in a row: the first attempt to connect is refused, and the token sent on the
    // second is ignored. Both are set before Join starts the connecting.
    server.Control("refuse?server=center&count=1");
    server.Control(Format("ignore?server=center&code={0}", token));
    center.proxy.Auth("test-token");
    center.proxy.Join();
    center.proxy.SendObject(1, ValueArray{1});
    ASSERT_TRUE(center.Until([&] { return center.service.notices.ends_with("no connect "); }));
    const auto askAgain = [&] {
        // The jump of ten seconds makes the next attempt due without a real wait.
        later += 10000;
        center.client.AskAgain();
    };
    askAgain();
    ASSERT_TRUE(center.Until([&] { return !server.Log("kind=ignored").empty(); }));
    server.Control("clear");
    // The event has been waiting since before the first attempt. The line stands now, but the
    // token is unanswered, so it must still be held back.
    EXPECT_EQ(Frames(server, "websocket", "relay"), 0);
    ASSERT_EQ(center.service.sessions, 0);
    askAgain();
    EXPECT_TRUE(center.Until([&] { return center.service.Count() == 1; }));
    EXPECT_GE(center.service.sessions, 1);
}

TEST(Lumbrel, FetchesTheTransportThatATokenNeeds)
{
    StandIn server;
    std::atomic<int64_t> later = 0;
    Center center;
    center.client.LocalTimestamp = [&later] { return Clock::UnixMilliseconds() + later; };
    center.client.SwitchConnect(server.Url("center"));
    center.proxy.Join();
    // The tcp transport is brought up first, so that the session has something to run on when the
    // WebSocket is gone.
    ASSERT_TRUE(center.Until([&] {
        center.proxy.SendObject(1, ValueArray{1});
        return Frames(server, "tcp", "relay") > 0;
    }));
    center.proxy.SetProtocolType(ProtocolType::Safe);
    center.proxy.Auth("test-token");
    ASSERT_TRUE(center.Until([&] { return center.service.sessions > 0; }));

    // The WebSocket stays away, and the session runs on without it.
    server.Control("refuse?server=center&transport=websocket");
    server.Control("cut?server=center&transport=websocket");
    ASSERT_TRUE(center.Until([&] { return center.service.notices.ends_with(" reconnect "); }));
    // Both are reset while the WebSocket is still refused, so a session counted below can have
    // begun only after it was let in again.
    center.service.sessions = 0;
    center.service.notices.clear();
    server.Control("clear");
    EXPECT_TRUE(center.Until([&] {
        // Each pass moves the clock a little and asks again, until the WebSocket is back and the
        // token has been taken over it.
        later += 20;
        center.client.AskAgain();
        return center.service.sessions > 0;
    }));
    // The return of the WebSocket is not told as a reconnect, for the session had been running on
    // tcp.
    EXPECT_EQ(center.service.notices, "authorised ");
}

TEST(Lumbrel, ANewSessionOnOneTransportGetsTheTokenAtOnce)
{
    StandIn server;
    Center center;
    center.client.SwitchConnect(server.Url("center"));
    center.proxy.Join();
    ASSERT_TRUE(center.Until([&] {
        center.proxy.SendObject(1, ValueArray{1});
        return Frames(server, "tcp", "relay") > 0;
    }));
    center.proxy.SetProtocolType(ProtocolType::Safe);
    center.proxy.Auth("test-token");
    ASSERT_TRUE(center.Until([&] { return center.service.sessions == 1; }));

    server.Control("ignore?server=center&transport=tcp");
    server.Control("cut?server=center&transport=tcp");
    // The second session comes with the reconnect. The wait for an ignored frame makes sure that
    // tcp has asked and is still without an answer.
    ASSERT_TRUE(
        center.Until([&] { return center.service.sessions == 2 && !server.Log("kind=ignored").empty(); }));
    // Here the test itself answers on tcp, and with another session. The service must be told of a
    // third beginning.
    server.Control("raw?server=center&transport=tcp", MessageWriter::Frame(0, CompressType::None, "another"));
    EXPECT_TRUE(center.Until([&] { return center.service.sessions == 3; }));
    // One Auth for each of the three sessions, and all of them on the WebSocket, though it was tcp
    // that brought the last session.
    EXPECT_EQ(Frames(server, "websocket", "Auth"), 3);
}

TEST(Lumbrel, AllTransportsComeBackToOneSessionOfANewServer)
{
    StandIn server;
    Center center;
    center.client.SwitchConnect(server.Url("center"));
    center.proxy.Join();
    ASSERT_TRUE(center.Until([&] {
        center.proxy.SendObject(1, ValueArray{1});
        return Frames(server, "tcp", "relay") > 0;
    }));
    const int before = server.Log("").back()["no"].ToInt();
    // The delay lets tcp come back well ahead of the WebSocket, which then has to find the session
    // that tcp has opened.
    server.Control("delay?server=center&transport=websocket&ms=50");
    server.Control("forget?server=center");
    EXPECT_TRUE(center.Until([&] {
        const auto sessions = server.Log(Format("kind=session&after={0}", before));
        // The server has forgotten its old sessions, so a resumed one can only be the new one,
        // joined by the second transport.
        return std::ranges::any_of(
            sessions, [](const Json& session) { return session["details"]["resumed"].ToBool(); });
    }));
}

TEST(Lumbrel, WhatAServiceCouldNotSendGoesWhenItLeaves)
{
    StandIn server;
    Center center;
    Service other;
    center.client.SwitchConnect(server.Url("center"));
    // A second service stays joined, so the line outlives the leaving of the first. Were it alone,
    // Leave would disconnect the client.
    center.client.Register(1, other).Join();
    server.Control("ignore?server=center&code=6");
    center.proxy.Auth("test-token");
    center.proxy.Join();
    // The token is being ignored, so this event is held back and is still waiting when the service
    // leaves.
    center.proxy.SendObject(1, ValueArray{1});
    ASSERT_TRUE(center.Until([&] { return !server.Log("kind=ignored").empty(); }));
    center.proxy.Leave();
    server.Control("clear");
    center.proxy.Join();
    center.proxy.SendObject(1, ValueArray{2});
    ASSERT_TRUE(center.Until([&] { return center.service.Count() > 0; }));
    // Either transport may have carried the second event, so both are added up. A sum of 1 shows
    // that the first event did not go after the service joined anew.
    EXPECT_EQ(Frames(server, "websocket", "relay") + Frames(server, "tcp", "relay"), 1);
}

TEST(Lumbrel, BeginsAgainAfterTheServerHasClosedTheLine)
{
    StandIn server;
    Center center;
    center.client.SwitchConnect(server.Url("center"));
    center.proxy.SetProtocolType(ProtocolType::Safe);
    center.proxy.Join();
    ASSERT_TRUE(center.Until([&] { return center.service.notices == "connect "; }));
    // The token is accepted and the line closed before the client looks.
    center.proxy.Auth("test-token");
    // The pump does nothing here, so the client does not look at the server's answer, which lies
    // unread when the line is closed.
    ASSERT_TRUE(PumpUntil([] {}, [&] { return Frames(server, "websocket", "Auth") == 1; }));
    server.Control("cut?server=center&how=close");
    ASSERT_TRUE(PumpUntil([] {}, [&] { return !server.Log("kind=close").empty(); }));
    // One session comes from the answer that was read late, the other from the new line.
    ASSERT_TRUE(center.Until([&] { return center.service.sessions == 2; }));
    // The first round lets the client back at once, the second turns its first attempt away.
    for (const int refusals : {0, 1})
    {
        // The line must be closed on a standing session, or the beginning counted below could be
        // the one still owed from before.
        ASSERT_TRUE(center.Until([&] { return center.proxy.HasSession(); }));
        center.service.sessions = 0;
        if (refusals > 0)
            server.Control(Format("refuse?server=center&count={0}", refusals));
        server.Control("cut?server=center&how=close");
        EXPECT_TRUE(center.Until([&] { return center.service.sessions > 0; })) << center.service.notices;
    }
}

TEST(Lumbrel, DeliversWhatCameBeforeACutBeforeItTellsOfTheCut)
{
    StandIn server;
    Center center;
    center.client.SwitchConnect(server.Url("center"));
    center.proxy.Join();
    center.proxy.SetProtocolType(ProtocolType::Safe);
    EXPECT_TRUE(center.Until([&] { return center.service.notices == "connect "; }));
    EXPECT_TRUE(center.Until([&] { return Frames(server, "websocket", "Pong") == 1; }));
    // Taken after the pong has come, so that what raises the number next is the answer to the
    // event.
    const int64_t before = center.client.InData();
    center.proxy.SendObject(1, ValueArray{1});
    // Written by hand, for the pump below does nothing. The event thus comes back and is received,
    // but not delivered.
    center.client.WriteQueue();
    EXPECT_TRUE(PumpUntil([] {}, [&] { return center.client.InData() > before; }));
    server.Control("cut?server=center");
    // Only Refresh is called, without ReadQueue. So it is Refresh that must deliver the waiting
    // event before it tells of the cut.
    EXPECT_TRUE(PumpUntil([&] { center.client.Refresh(); },
                          [&] { return center.service.notices.starts_with("connect reconnecting "); }));
    EXPECT_EQ(center.service.countAtCut, 1u);
}

TEST(Lumbrel, TellsOnceWhenTheServerIsAwayAndCanTryAgain)
{
    Center center;
    // The port is fixed so that a server started later is found at the same address.
    const std::vector<std::string> arguments = {"--center-port", std::to_string(LastingPort())};
    auto server = std::make_unique<StandIn>(arguments);
    const std::string url = server->Url("center");
    server.reset();
    center.client.SwitchConnect(url);
    // Two rounds show that a failed attempt leaves the client ready for another Join, and that
    // each failure is told once.
    for (int round = 0; round < 2; round++)
    {
        center.service.notices.clear();
        center.proxy.Join();
        EXPECT_TRUE(center.Until([&] { return center.client.State() == ConnectionState::Disconnected; }));
        EXPECT_EQ(center.service.notices, "no connect ");
    }
    server = std::make_unique<StandIn>(arguments);
    center.proxy.Join();
    EXPECT_TRUE(center.Until([&] { return center.client.IsConnected(); }));

    // The server goes for good: after its budget the client says so and waits to be asked.
    center.client.ReconnectTimes = 1;
    center.service.notices.clear();
    server.reset();
    EXPECT_TRUE(center.Until([&] { return center.service.notices.ends_with("no reconnect "); }));
    EXPECT_EQ(center.service.notices, "reconnecting reconnecting no reconnect ");
    // Out of attempts, the client stays in Reconnecting and does not become Disconnected, so
    // Reconnect can still take it up.
    EXPECT_EQ(center.client.State(), ConnectionState::Reconnecting);
    EXPECT_TRUE(center.client.Reconnect());
}

}
