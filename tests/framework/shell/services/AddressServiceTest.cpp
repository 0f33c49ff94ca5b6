/*
 * Asks the test server for addresses, service states and maps, and checks which addresses are kept
 * for later connections. The fixture puts the server's own key into Game::OfflineDataSettings;
 * with another key, or without settings, the queries give nothing. The kept addresses live in one
 * shared ServerAddresses, so tests that depend on them call Begin first and put back what they
 * change.
 */
#include "framework/shell/services/AddressService.h"

#include "engine/base/Log.h"
#include "framework/shell/Game.h"
#include "framework/shell/services/ServerAddresses.h"
#include "tests/framework/shell/Services.h"

#include <gmock/gmock.h>

#include <set>

using namespace Qel;
using testing::ElementsAre;

namespace {

class AddressServiceTest : public testing::Test
{
protected:
    AddressServiceTest()
    {
        Game::OfflineDataSettings = {Services::key, Services::Get().Address("/address"), "here", "test"};
    }
    ~AddressServiceTest() override { Game::OfflineDataSettings.reset(); }
};

}

TEST_F(AddressServiceTest, DrawsOneOfTheAddresses)
{
    std::set<std::string> drawn;
    // The address is drawn at random, so this repeats until three different ones have turned up.
    // The limit of 200 turns a missing address into a failure instead of an endless loop, and the
    // set puts them in order for the comparison.
    for (int i = 0; i < 200 && drawn.size() < 3; i++)
        drawn.insert(Wait(AddressService::GetAddress("game.test"))->text);
    EXPECT_THAT(drawn, ElementsAre("http://10.0.0.1:7000", "http://10.0.0.2", "http://10.0.0.3"));
}

TEST_F(AddressServiceTest, KeepsAddressesForConnections)
{
    EXPECT_FALSE(AddressService::KeptAddress("game.test"));
    ServerAddresses::Get().Begin();
    EXPECT_FALSE(AddressService::KeptAddress("game.test")) << "but it is looked up";
    std::optional<Uri> known;
    // Find returns false while the lookup is under way. No frames run here, so the loop has to run
    // the posted work itself.
    for (; !ServerAddresses::Get().Find("game.test", known); MainThread::RunPosted())
        std::this_thread::sleep_for(std::chrono::milliseconds(1));
    EXPECT_EQ(AddressService::KeptAddress("game.test")->text, known->text);

    EXPECT_FALSE(Wait(AddressService::GetAddress("hole.test"))) << "empty entries are no addresses";
    EXPECT_FALSE(Wait(AddressService::GetAddress("unknown.test")));
    Game::OfflineDataSettings->Key = "other-secret-to-all";
    EXPECT_FALSE(Wait(AddressService::GetAddress("game.test"))) << "a failure leaves the kept address";
    EXPECT_EQ(AddressService::KeptAddress("game.test")->text, known->text);
}

TEST_F(AddressServiceTest, AServerThatHasMovedIsFoundAgain)
{
    ServerAddresses& known = ServerAddresses::Get();
    known.Begin();
    // With no time to stay fresh, the address set below is out of date at once. KeptAddress still
    // answers with it, so a connection needn't wait, and the new one is looked up meanwhile.
    known.freshFor = 0;
    const std::string before = "http://10.9.9.9";
    known.Set("game.test", *Uri::Parse(before));
    EXPECT_EQ(AddressService::KeptAddress("game.test")->text, before);
    for (std::optional<Uri> now; !now || now->text == before; known.Find("game.test", now))
    {
        MainThread::RunPosted();
        std::this_thread::sleep_for(std::chrono::milliseconds(1));
    }
    // The instance is shared, so a value of 0 would make the addresses of later tests go stale at
    // once too.
    known.freshFor = 5000;
}

TEST_F(AddressServiceTest, DrawsAnotherAddressThanTheKeptOne)
{
    ServerAddresses::Get().Begin();
    std::string last;
    for (int i = 0; i < 10; i++)
    {
        // Puts the new address into `last` and the one before it into `before`. In the first round
        // that is the empty text, which no address equals.
        const std::string before = std::exchange(last, Wait(AddressService::GetAddress("game.test"))->text);
        EXPECT_NE(last, before);
    }
}

TEST_F(AddressServiceTest, TellsStatesAndMaps)
{
    EXPECT_EQ(Wait(AddressService::GetServiceStatus("game.test")), "All is well at game.test ???");
    // The two characters outside ASCII become one question mark each, although they take three and
    // two bytes in UTF-8.
    EXPECT_EQ(Wait(AddressService::GetServiceStatus("六é.test")), "All is well at ??.test ???");
    EXPECT_FALSE(Wait(AddressService::GetRoadmap("hole")));

    const Value blocks = Wait(AddressService::GetHotmap("12", "war"));
    ASSERT_EQ(blocks.Size(), 2u);
    EXPECT_TRUE(Same(blocks.At(0), Value::Bytes("12/war/")));
    // A block without content is nil but keeps its place, so the index of those after it would not
    // shift.
    EXPECT_TRUE(blocks.At(1).IsNil());
    // The points include a negative number and one above 127, and an empty inner list is kept as
    // well.
    EXPECT_THAT(*Wait(AddressService::GetRoadmap("12")),
                ElementsAre(ElementsAre(Vec2i{5, -3}, Vec2i{200, 1}, Vec2i{0, 0}), ElementsAre()));

    for (const char* number : {"text", "plain"})
    {
        EXPECT_TRUE(Wait(AddressService::GetHotmap(number, "war")).IsNil()) << number;
        EXPECT_FALSE(Wait(AddressService::GetRoadmap(number))) << number;
    }
}

TEST_F(AddressServiceTest, SendsAndKeepsNothingWithoutItsCipher)
{
    const Log::Capture log;
    // This key can't be used for the cipher, and the log shows that no request goes out. The
    // longer key below is usable but isn't the server's, so that query fails too.
    Game::OfflineDataSettings->Key = "short";
    EXPECT_FALSE(Wait(AddressService::GetServiceStatus("game.test")));
    EXPECT_EQ(log.Count("status:http"), 0u) << "no request";
    Game::OfflineDataSettings->Key = "other-secret-to-all";
    EXPECT_FALSE(Wait(AddressService::GetServiceStatus("game.test")));
    Game::OfflineDataSettings.reset();
    EXPECT_FALSE(Wait(AddressService::GetServiceStatus("game.test")));
    // The longer key has "secret" in it, so this count also covers the key itself.
    EXPECT_EQ(log.Count("secret"), 0u);
}
