#include "engine/net/WebSocketFrames.h"

#include <gtest/gtest.h>

#include <random>

namespace {

using namespace std::string_literals;

// Whole frames of a server: a message, one in three fragments with a ping between them, a long one, a
// farewell.
const std::string stream = "\x82\x03one"s + "\x02\x02tw"s + "\x89\x01p"s + "\x00\x00"s + "\x80\x01o"s +
                           "\x82\x7e\x01\x00"s + std::string(256, 'x') + "\x88\x02\x03\xe8"s;
const std::vector<std::string> told = {"2 one", "9 p", "2 two", "2 " + std::string(256, 'x'), "8 \x03\xe8"};

}

TEST(WebSocketFrames, ReadsThemCutAnywhere)
{
    for (size_t piece = 1; piece <= stream.size(); ++piece)
    {
        std::vector<std::string> heard;
        WebSocketFrames frames([&](auto kind, auto bytes) {
            heard.push_back(std::to_string(static_cast<int>(kind)) + " " + std::string(bytes));
        });
        std::string waiting;
        for (size_t at = 0; at < stream.size(); at += piece)
        {
            waiting += stream.substr(at, piece);
            const Result<size_t> taken = frames.Read(waiting);
            ASSERT_TRUE(taken);
            waiting.erase(0, *taken);
        }
        EXPECT_EQ(heard, told) << "in pieces of " << piece;
    }
}

TEST(WebSocketFrames, RefusesWhatNoServerMaySend)
{
    const std::string cases[] = {
        "\x83\x00"s,                                 // an unknown kind
        "\xc2\x00"s,                                 // packed, which nobody asked for
        "\x82\x80\x01\x02\x03\x04"s,                 // masked
        "\x80\x00"s,                                 // a fragment without a beginning
        "\x02\x00\x82\x00"s,                         // a message within another
        "\x09\x00"s,                                 // a ping in fragments
        "\x89\x7e\x00\x80"s,                         // a long ping
        "\x82\x7f\x40\x00\x00\x00\x00\x00\x00\x00"s, // a message of 2^62 bytes
        "\x82\x7f\xff\xff\xff\xff\xff\xff\xff\xff"s,
    };
    for (const std::string& bytes : cases)
        EXPECT_FALSE(WebSocketFrames([](auto, auto) {}).Read(bytes)) << testing::PrintToString(bytes);
}

TEST(WebSocketFrames, SurvivesAnyBytes)
{
    std::mt19937 luck(5);
    size_t messages = 0;
    for (int round = 0; round < 100'000; ++round)
    {
        WebSocketFrames frames([&](auto, auto) { ++messages; });
        std::string bytes = stream.substr(luck() % 12);
        for (uint32_t changes = luck() % 4; changes > 0; --changes)
            bytes[luck() % 24] = static_cast<char>(luck());
        const Result<size_t> taken = frames.Read(bytes);
        if (taken)
            ASSERT_LE(*taken, bytes.size());
    }
    EXPECT_GT(messages, 0u);
}
