/*
 * Drives the reliable protocol over simulated lines, without sockets or a real clock. Each Kcp
 * gets one function for datagrams to send and one for bytes received; the tests carry the
 * datagrams to an Input themselves and pass the time in by hand. They cover loss and reordering,
 * needless resending, a full window, a silent line and damaged datagrams.
 */
#include "engine/net/Kcp.h"

#include <gtest/gtest.h>

#include <map>
#include <random>

namespace {

// Datagrams on their way: each is lost, late or overtaken by the luck of a fixed seed.
class Road
{
public:
    static constexpr double loss = 0.2;
    static constexpr double detour = 0.04; // the share that takes longer than those behind it
    static constexpr uint32_t delay = 200;

    void Put(std::string_view datagram, uint32_t now)
    {
        if (Luck() < loss)
            return;
        // Adds 1 to 100, so that a later datagram may overtake this one; the map sorts by arrival,
        // and equal times keep their order.
        const uint32_t extra = Luck() < detour ? 1 + static_cast<uint32_t>(Luck() * 100) : 0;
        arriving.emplace(now + delay + extra, datagram);
    }
    void Deliver(Kcp& to, uint32_t now)
    {
        while (!arriving.empty() && arriving.begin()->first <= now)
        {
            const std::string datagram = std::move(arriving.begin()->second);
            arriving.erase(arriving.begin());
            EXPECT_TRUE(to.Input(datagram, now));
        }
    }

private:
    // The generator yields 32 bits, so the quotient is at least 0 and below 1.
    double Luck() { return static_cast<double>(generator()) / 4294967296.0; }

    std::mt19937 generator{7};
    std::multimap<uint32_t, std::string> arriving;
};

std::string Message(uint32_t index)
{
    std::string text = std::to_string(index) + ":";
    // Lengths vary: index 3 gives "3:" and 111 times 'd', index 135 has 4995 letters and index 136
    // only 32.
    return text + std::string(index * 37 % 5000, static_cast<char>('a' + index % 26));
}

}

TEST(Kcp, AllArrivesInOrderOverABadLine)
{
    uint32_t now = 0;
    Road there;
    Road back;
    std::string atA;
    std::string atB;
    Kcp a(7, [&](auto bytes) { there.Put(bytes, now); }, [&](auto bytes) { atA += bytes; });
    Kcp b(7, [&](auto bytes) { back.Put(bytes, now); }, [&](auto bytes) { atB += bytes; });

    std::string expected;
    for (uint32_t i = 0; i < 500; ++i)
        expected += Message(i);
    uint32_t fromA = 0;
    uint32_t fromB = 0;
    // The limit on now ends the loop if bytes never arrive.
    while ((atA.size() < expected.size() || atB.size() < expected.size()) && now < 600'000)
    {
        // Send refuses while the window is full; the index then stays and the same message is
        // tried again next turn.
        while (fromA < 500 && a.Send(Message(fromA), now))
            ++fromA;
        while (fromB < 500 && b.Send(Message(fromB), now))
            ++fromB;
        there.Deliver(b, now);
        back.Deliver(a, now);
        a.Update(now);
        b.Update(now);
        now += 10;
    }
    EXPECT_EQ(atA, expected);
    EXPECT_EQ(atB, expected);
    EXPECT_FALSE(a.IsDead());
}

TEST(Kcp, ASlowLineIsNoLoss)
{
    constexpr uint32_t delay = 100;
    uint32_t now = 1;
    std::multimap<uint32_t, std::pair<Kcp*, std::string>> arriving;
    size_t sent = 0;
    Kcp* ends[2];
    Kcp a(7,
          [&](auto bytes) {
              // Counts only what this end sends: 500 messages, with room for fewer than 40
              // datagrams more.
              ++sent;
              arriving.emplace(now + delay, std::pair(ends[1], std::string(bytes)));
          },
          {});
    Kcp b(7, [&](auto bytes) { arriving.emplace(now + delay, std::pair(ends[0], std::string(bytes))); },
          [](auto) {});
    // The senders above look into this array only when they run, which is after both ends exist.
    ends[0] = &a;
    ends[1] = &b;
    for (uint32_t messages = 0; messages < 500 || a.WaitingCount() > 0; now += 10)
    {
        if (messages < 500 && a.Send("x", now))
            ++messages;
        for (; !arriving.empty() && arriving.begin()->first <= now; arriving.erase(arriving.begin()))
            arriving.begin()->second.first->Input(arriving.begin()->second.second, now);
        a.Update(now);
        b.Update(now);
    }
    // The first ones go twice, while the line is not yet known.
    EXPECT_LT(sent, 540u);
}

TEST(Kcp, AFullWindowIsAnAnswer)
{
    std::vector<std::string> sent;
    Kcp kcp(7, [&](auto bytes) { sent.emplace_back(bytes); }, {});
    for (size_t i = 0; i < Kcp::window; ++i)
        EXPECT_TRUE(kcp.Send("x", 0));
    EXPECT_FALSE(kcp.Send("x", 0));
    EXPECT_EQ(kcp.WaitingCount(), Kcp::window);

    // The peer's answers go straight into kcp, within the call of peer.Input.
    Kcp peer(7, [&](auto bytes) { kcp.Input(bytes, 1); }, [](auto) {});
    // Taken out first, since kcp may add to sent while the loop runs.
    for (const std::string& datagram : std::exchange(sent, {}))
        EXPECT_TRUE(peer.Input(datagram, 1));
    EXPECT_EQ(kcp.WaitingCount(), 0u);
    EXPECT_FALSE(kcp.NextUpdate(1));
    EXPECT_TRUE(kcp.Send("x", 1));
}

TEST(Kcp, ALineWithoutAnswerIsDead)
{
    Kcp kcp(7, [](auto) {}, {});
    kcp.Send("x", 0);
    uint32_t now = 0;
    while (!kcp.IsDead() && now < 3'600'000)
    {
        // NextUpdate tells how long to wait, not the time itself, so the loop leaps from one due
        // moment to the next.
        now += *kcp.NextUpdate(now);
        kcp.Update(now);
    }
    EXPECT_TRUE(kcp.IsDead());
}

TEST(Kcp, SurvivesAnyDatagram)
{
    std::mt19937 luck(11);
    std::vector<std::string> seeds;
    size_t arrived = 0;
    Kcp kcp(7, [&](auto bytes) { seeds.emplace_back(bytes); }, [&](auto bytes) { arrived += bytes.size(); });
    for (uint32_t round = 0; round < 200'000; ++round)
    {
        if (seeds.size() < 4 || seeds.size() > 64)
        {
            seeds.clear();
            Kcp other(7, [&](auto bytes) { seeds.emplace_back(bytes); }, [](auto) {});
            for (int i = 0; i < 4; ++i)
                other.Send(Message(luck() % 40), round);
        }
        std::string datagram = seeds[luck() % seeds.size()];
        // Up to three bytes change, mostly among places 4 to 31; once in 64 it is byte 0, which
        // belongs to the conversation number.
        for (uint32_t changes = luck() % 4; changes > 0; --changes)
            // The conversation stays mostly, or nothing would get past it.
            datagram[std::min<size_t>(luck() % 64 ? 4 + luck() % 28 : 0, datagram.size() - 1)] =
                static_cast<char>(luck());
        datagram.resize(luck() % 8 ? datagram.size() : luck() % datagram.size());
        kcp.Input(datagram, round);
        if (luck() % 4 == 0)
            kcp.Send("answer", round);
        ASSERT_LE(kcp.WaitingCount(), Kcp::window);
    }
    // Shows that some text still got through, so not only refusals were tested.
    EXPECT_GT(arrived, 0u);
}
