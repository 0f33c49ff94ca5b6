/*
 * Loads the game's static tables and checks that their rows decode, that a character's record is
 * filled from them, and that a bad table ends up empty. Global::DataLoad fills the referer data,
 * keyed by id, which later lookups draw on, so the tests that need real rows call it first.
 */
#include "game/records/definitions/StaticTables.h"

#include "game/records/Global.h"
#include "game/records/definitions/CharacterRows.h"
#include "game/records/requests/InfoConnect.h"
#include "tests/game/records/GameTablesTest.h"

namespace {

using namespace game::Corvane;
using namespace project::core;
using namespace project::core::Corvane;

using StaticTablesTest = GameTablesTest;

TEST_F(StaticTablesTest, EveryRowOfTheGameDecodes)
{
    game::Global::DataLoad();
    for (const auto& [table, presence] : StaticTables::All())
        if (presence == StaticTables::Presence::Required)
        {
            const size_t rows = ConnectDefine::LoadData(table->type).Size();
            EXPECT_GT(rows, 0u) << table->type;
            // Rows are kept by key, so two rows with the same id would leave fewer records than
            // rows.
            EXPECT_EQ(ConnectDefine::GetRefererData(table->type).Count(), rows) << table->type;
        }
    EXPECT_EQ(Members(ConnectDefine::GetRefererData("build"), "train.levels.1.attr.12"), "[12]");
    EXPECT_EQ(Members(ConnectDefine::GetRefererData("direct"), "21.coolTime"), "[35]");
    EXPECT_EQ(Members(ConnectDefine::GetRefererData("card"), "1.typeIcon"), R"(["skill-fire"])");
    EXPECT_EQ(Members(ConnectDefine::GetRefererData("mapChallenge"), "1.mode 1.win_reward.0.title"),
              R"([5,"userGold"])");
}

TEST_F(StaticTablesTest, ACharacterTakesInItsRowsAndTheEffectsOfItsSize)
{
    game::Global::DataLoad();
    InfoConnect::Config({});
    Json character = Decode(UserCharacterInfo::fields(), R"([1, 1, {"7": 2}, true, false])");
    EXPECT_EQ(Members(character, "level levelIndex attr info.tricks.1.info.name info.directInfo.id"),
              R"([2,1,null,"trickDrill",23])");

    // Set before Refresh, which works out each ok from it: 3500 gold covers the first upgrade at
    // 2000 but not the next.
    SetRelation("user", R"({"1": 3500})");
    // Without a type, attr was null above; with it, the refreshed record has {"7":20}.
    character.Set("type", "middle");
    character =
        Define::Refresh(UserCharacterInfo::fields(), UserCharacterInfo::SetData(character, "level", 3));
    EXPECT_EQ(Members(character, "level attr info.consume.0.number info.levelInfo.value.1.consume.0.ok "
                                 "info.levelInfo.value.2.consume.0.ok"),
              R"([3,{"7":20},6000,true,false])");
}

TEST_F(StaticTablesTest, AMissingOrBrokenTableIsLoggedAndEmpty)
{
    const Log::Capture log;
    // No table, and one whose rows have another form.
    for (const std::string_view name : {"nothing", "character"})
    {
        ConnectDefine::LoadRefererData({name, "id", UnitData.fields});
        EXPECT_EQ(ConnectDefine::GetRefererData(name).Write(), "{}");
        // Leaves out the first letter, so the line matches whether it says "The table" or "the
        // table".
        EXPECT_EQ(log.Count(Format("he table {0}", name)), 1u);
    }
    Json science;
    // An unknown id still gets its callback, with a record at level 0 that is not satisfied.
    InfoConnect::Science("unknown", [&](const Json& row) { science = row; });
    EXPECT_EQ(Members(science, "name level satisfy"), "[null,0,false]");
    InfoConnect::LegionScience("unknown", [&](const Json& row) { science = row; });
    EXPECT_EQ(Members(science, "name level satisfy"), "[null,0,false]");
}

}
