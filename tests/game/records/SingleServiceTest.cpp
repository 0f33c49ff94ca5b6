/*
 * Runs the single-player profile against the game's tables and a save file in a folder of the
 * test. A test changes the profile, often calls Restart to read the file back, and compares
 * Holdings, a one-line summary of gold and owned characters. Some tests damage the file or its
 * stored values in between, to see what the profile falls back to. SavesOf counts how often a
 * change reaches the disk.
 */
#include "game/records/SingleService.h"

#include "framework/core/stores/CacheStore.h"
#include "framework/core/stores/Saving.h"
#include "game/records/players/MatchRecords.h"
#include "game/records/players/Users.h"
#include "tests/game/records/GameTablesTest.h"

#include <sys/inotify.h>
#include <unistd.h>

namespace {

using namespace project::core;
using Qel::MapData::Strategy::ChallengeMap;
using Qel::MapData::Strategy::DefineManager;

// In the game's tables character 1 costs 6000 gold and its first upgrade 2000. Map 1 pays 600 gold, 60
// experience and 3 trophies.
class SingleServiceTest : public GameTablesTest
{
protected:
    SingleServiceTest() { Restart(); }

    // Nothing is left of the run before but its file.
    void Restart()
    {
        // The file is read before the new profile starts, so OnInit meets the stored values and
        // not those left in memory.
        Qel::CacheTools::LoadData();
        profile = std::make_shared<Qel::SingleService>();
        profile->OnInit();
    }
    static const ChallengeMap& Map(int32_t id) { return DefineManager::single().GetChallengeMap(id); }
    // The gold, and the key, level and trophies of each owned character.
    std::string Holdings() const
    {
        // "9999 0:1:0" means 9999 gold and character 0 at level 1 with 0 trophies. Column 3 of a
        // row tells whether the character is owned.
        std::string text = std::to_string(profile->GetUserAttr("gold"));
        const Value rows = profile->Characters();
        for (const Value& row : rows.Items())
            if (const int32_t key = row.At(0).ToInt32(); row.At(3).ToBool())
                text += Format(" {0}:{1}:{2}", key, profile->GetCharacterAttr(key, "level"),
                               profile->GetCharacterAttr(key, "trophy"));
        return text;
    }
    // Each save renames a new file into its place.
    int SavesOf(const std::function<void()>& change) const
    {
        // The watch has to stand before the change, or its events are missed. It does not block:
        // without events, read returns -1, the loop is skipped and the result is 0.
        const int watch = inotify_init1(IN_NONBLOCK);
        inotify_add_watch(watch, data.Path().c_str(), IN_MOVED_TO | IN_CREATE);
        change();
        int saves = 0;
        // Aligned because the bytes are read in place as inotify_event.
        alignas(inotify_event) char events[4096];
        const ssize_t size = read(watch, events, sizeof events);
        for (ssize_t at = 0; at < size;)
        {
            const auto* event = reinterpret_cast<const inotify_event*>(events + at);
            // Creations are watched too but add nothing; only a rename to "DataCache" counts as a
            // save.
            saves += (event->mask & IN_MOVED_TO) != 0 && std::string_view(event->name) == "DataCache";
            // An event is a header followed by len bytes of name, so the next one starts right
            // after both.
            at += ssize_t(sizeof *event + event->len);
        }
        close(watch);
        return saves;
    }

    std::shared_ptr<Qel::SingleService> profile;
};

TEST_F(SingleServiceTest, AFreshProfileHasTheFirstCharacterAndItsGold)
{
    EXPECT_EQ(Holdings(), "9999 0:1:0");
    EXPECT_EQ(profile->CurrentCharacter().MaskedText(), R"([0,0,{"7":1,"8":0},true,true])");
    EXPECT_EQ(profile->GetSelectChallengeMapId(), 1);
    EXPECT_EQ(Members(Define::Parse(Corvane::UserInfo::fields(), profile->Self()),
                      "nickName avatar extend.data.1 extend.data.3 extend.challengeNo"),
              R"(["体验玩家","adult_1",9999,1,0])");
}

TEST_F(SingleServiceTest, APurchaseAnUpgradeAndAWinAreEachOneSaveAndSurviveARestart)
{
    int changes = 0;
    profile->RegisterUserChange([&](const Value&) { changes++; });
    EXPECT_EQ(SavesOf([&] { EXPECT_TRUE(profile->BuyCharacter(1)); }), 1);
    EXPECT_EQ(SavesOf([&] { EXPECT_TRUE(profile->UpgradeCharacter(1)); }), 1);
    profile->SelectCharacter(1);
    EXPECT_EQ(SavesOf([&] { profile->Win(Map(1), 90); }), 1);
    // Buying, upgrading, selecting and winning together bring two notices, fewer than the calls
    // made.
    EXPECT_EQ(changes, 2);

    Restart();
    // 9999 - 6000 - 2000 + 600 = 2599 gold. The win also gives the leader, character 1, its 3
    // trophies.
    EXPECT_EQ(Holdings(), "2599 0:1:0 1:2:3");
    EXPECT_EQ(profile->GetUserData().MaskedText(), R"({"1":2599,"2":60,"3":2,"4":3,"5":1,"6":0})");
    EXPECT_EQ(profile->CurrentCharacterLevel(), 2);
    EXPECT_EQ(profile->ChallengeMaps().MaskedText(), R"({"1":90})");

    // Exactly what one has is enough.
    EXPECT_TRUE(profile->HandleConsume(Rows(R"([["user", 1, 2599]])"), [] {}));
    EXPECT_EQ(profile->GetUserAttr("gold"), 0);
}

TEST_F(SingleServiceTest, ALeaderOrLastMapThatDoesNotExistCountsAsNotSet)
{
    // Gives the last finished map a real value first, so the 0 below comes from the damage.
    profile->Win(Map(2), 90);
    // One value below the tables, one beyond their end, and the smallest integer, which has no
    // positive counterpart.
    for (const int32_t damaged : {-1, 1 << 20, INT32_MIN})
    {
        for (const char* key : {"single-character", "single-challengeMap-finish"})
            Qel::CacheTools::SetVal(key, damaged);
        Restart();
        EXPECT_EQ(profile->CurrentCharacter().At(0).ToInt32(), 0);
        EXPECT_EQ(profile->GetFinishChallengeMapId(), 0);
    }
}

TEST_F(SingleServiceTest, AFlippedBitTakesNoMoreThanTheLastChange)
{
    profile->Win(Map(1), 90);
    const std::string held = Holdings();
    for (const char* part :
         {"single-attr-1", "single-characterMap", "{\"0\"", "single-challengeMapMap", "{\"1\""})
    {
        // The name is the last change, so it is all that the damage may cost; gold, characters and
        // times date from before it.
        profile->SetUserName(part);
        std::string bytes = *Files::Read(data / "DataCache");
        // Flips the lowest bit of the part's first byte, so 's' becomes 'r' and '{' becomes 'z'.
        // The part must occur in the file, as find's result is used as an index.
        bytes[bytes.find(part)] ^= 1;
        ASSERT_TRUE(Files::Write(data / "DataCache", bytes));
        Restart();
        EXPECT_EQ(Holdings(), held) << part;
        EXPECT_EQ(profile->ChallengeMaps().MaskedText(), R"({"1":90})") << part;
        EXPECT_EQ(Qel::Saving::Unread()->text, "storeBefore") << part;
        // The notice stays until it is marked as read, so each round has to clear it for the next.
        Qel::Saving::HaveRead();
        EXPECT_FALSE(Qel::Saving::Unread());
    }

    // Without a second copy, what can be read stays.
    Qel::DataCache().DeleteKey("single-challengeMapMap");
    ASSERT_TRUE(Qel::DataCache().Save());
    // Removed after the save, so that the restart finds DataCache alone. Losing the times must not
    // cost the characters, and losing the characters below must not cost the gold.
    ASSERT_TRUE(Files::Delete(data / "DataCache.before"));
    Restart();
    EXPECT_EQ(Holdings(), held);
    const int32_t gold = profile->GetUserAttr("gold");
    Qel::DataCache().DeleteKey("single-characterMap");
    ASSERT_TRUE(Qel::DataCache().Save());
    ASSERT_TRUE(Files::Delete(data / "DataCache.before"));
    Restart();
    EXPECT_EQ(profile->GetUserAttr("gold"), gold);
}

TEST_F(SingleServiceTest, OnlyAFasterWinReplacesTheBestTime)
{
    const auto outcome = [](const Value& end) {
        return Members(Define::Parse(game::Corvane::MapEndInfo::fields(), end), "win recordTime time new");
    };
    profile->Win(Map(2), 300);
    EXPECT_EQ(outcome(profile->Win(Map(1), 90)), "[true,0,90,true]");
    // recordTime is the best time before this run: 120 does not beat 90, so new is false. The next
    // run, 80, still reports 90 and is new.
    EXPECT_EQ(outcome(profile->Win(Map(1), 120)), "[true,90,120,false]");
    EXPECT_EQ(outcome(profile->Win(Map(1), 80)), "[true,90,80,true]");
    EXPECT_EQ(outcome(profile->Lose(Map(3))), "[false,0,0,true]");
    EXPECT_EQ(profile->ChallengeMaps().MaskedText(), R"({"1":80,"2":300})");
    // Map 1 was won after map 2, yet the finished map does not go back to 1.
    EXPECT_EQ(profile->GetFinishChallengeMapId(), 2);
}

TEST_F(SingleServiceTest, WhatCannotBeBoughtChangesNothing)
{
    const auto pay = [&](const char* price) { return profile->HandleConsume(Rows(price), [] { FAIL(); }); };
    // The gold would do, but attribute 6 is 0. One part that cannot be paid refuses the whole
    // price.
    EXPECT_FALSE(pay(R"([["user", 1, 10], ["user", 6, 1]])"));
    // Each part alone fits into 9999, but together they make 10000, so parts for the same
    // attribute have to be added up.
    EXPECT_FALSE(pay(R"([["user", 1, 5000], ["user", 1, 5000]])"));
    for (const int32_t key : {-1, 0, 99})
        EXPECT_FALSE(profile->BuyCharacter(key)) << key;
    // Character 1 exists but is not owned; -1 and 99 do not exist.
    for (const int32_t key : {-1, 1, 99})
        EXPECT_FALSE(profile->UpgradeCharacter(key)) << key;
    EXPECT_EQ(Holdings(), "9999 0:1:0");

    profile->AddDataCharacter("level", 4);
    EXPECT_FALSE(profile->UpgradeCharacter(0)) << "the last level has no price";
    EXPECT_EQ(Holdings(), "9999 0:5:0");
}

TEST_F(SingleServiceTest, AWinWithABrokenRewardStoresNoneOfIt)
{
    // A copy, so the table that Map refers to keeps its reward for other tests.
    ChallengeMap map = Map(1);
    // The broken amount comes last. Storing part by part would already have paid the trophies and
    // the gold when it throws.
    map.WinResult = Rows(R"([["user", 4, 3], ["user", 1, 600], ["user", 2, "many"]])");
    EXPECT_THROW(profile->Win(map, 90), DataError);
    EXPECT_EQ(Holdings(), "9999 0:1:0");
    EXPECT_EQ(profile->ChallengeMaps().MaskedText(), "{}");
}

TEST_F(SingleServiceTest, TheLevelFollowsTheExperienceWhichIsCapped)
{
    // Experience set, level expected, experience kept. Level 2 starts at exactly 50, and 20000 is
    // cut to 9000, where level 10 is reached.
    const std::array<int32_t, 3> cases[] = {{49, 1, 49}, {50, 2, 50}, {9000, 10, 9000}, {20000, 10, 9000}};
    for (const auto [xp, level, kept] : cases)
    {
        profile->SetUserAttr("xp", xp);
        profile->CheckLevel();
        EXPECT_EQ(profile->GetUserAttr("level"), level) << xp;
        EXPECT_EQ(profile->GetUserAttr("xp"), kept);
    }
}

}
