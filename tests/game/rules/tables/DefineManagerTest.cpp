/*
 * Loads the game's tables from assets or from a data.zip in the packaged folder, and checks how
 * rows are refused, looked up and turned into settings. TableLoading runs whole loads against a
 * temporary folder, while Tables replaces single tables with SetTable and then queries the shared
 * DefineManager. Because that manager is shared, a test has to put in place the rows it depends on
 * before it asks for them.
 */
#include "game/rules/tables/DefineManager.h"

#include "engine/base/codecs/ZipWriter.h"
#include "engine/base/files/Files.h"
#include "engine/base/maths/Random.h"
#include "framework/shell/content/Resource.h"
#include "game/rules/payloads/Ability.h"
#include "tests/support/Fuzz.h"
#include "tests/support/RulesTest.h"
#include "tests/support/TestFolder.h"

using namespace Qel::MapData;
using namespace Qel::MapData::Strategy;
using testing::ElementsAre;
using testing::HasSubstr;
using testing::ThrowsMessage;

namespace {

class TableLoading : public PackedContentTest
{
protected:
    // The member initialisers run before this body, so packaged already holds the old path that
    // the destructor puts back.
    TableLoading() { Folders::SetPackaged(folder.Path()); }
    ~TableLoading() override { Folders::SetPackaged(packaged); }

    static std::vector<Zip::Entry> PackedZip()
    {
        // Reads from the build folder by its full path, since Folders::Packaged() now points at
        // the test's own folder.
        return *Zip::Read(*Files::Read(BUILD_FOLDER "/packaged/data.zip"));
    }
    void PutZip(const std::vector<Zip::Entry>& entries) const
    {
        ASSERT_TRUE(Files::Write(folder / "data.zip", Zip::Write(entries)));
    }
    // Boils the loaded tables down to one string, so that two loads can be compared. Units add
    // only their last level, which means a unit without levels must not get here.
    static std::string Summary(const DefineManager& tables)
    {
        std::string text;
        for (const DefineBuild& build : tables.Builds().Rows())
            for (const DefineBuildLevel& level : build.Levels)
                text += build.Key + level.Effect.Attrs.ToString();
        for (const DefineUnit& unit : tables.Units().Rows())
            text += unit.Key + unit.Levels.back().Effect.Attrs.ToString();
        for (const ChallengeMap& map : tables.GetChallengeMapList())
            text += Format("{0} {1} {2};", map.Ai, map.TimeOut, map.InitConfigList.size());
        return text + tables.GetConfig().GameXP.MaskedText();
    }

    const std::string packaged = Folders::Packaged();
    TestFolder folder;
};

using Tables = RulesTest;

// Writes a row of 25 slots, 0 to 24, with the mode in slot 13. The text in more must begin with a
// comma and continues from slot 25.
std::string DirectRow(int id, int mode, std::string_view more = "")
{
    return Format(
        R"([{0}, "", "", 0, 0, 0, 0, 0, 0, 0, 0, 0, 0, {1}, 0, 0, 0, 0, 0, [], [4], 0, null, "", ""{2}])", id,
        mode, more);
}

}

TEST_F(TableLoading, TheZipGivesWhatTheAssetsGiveInAnyOrder)
{
    const Log::Capture log;
    DefineManager::single().LoadResources();
    // The second call must do nothing, hence the single success line in the log.
    DefineManager::single().LoadResources();
    EXPECT_EQ(log.Count("Load Resources in Asset success"), 1u);
    const std::string fromAssets = Summary(DefineManager::single());
    EXPECT_EQ(DefineManager::single().GetBuild("fort").Levels.at(2).Attr().Defense(), 250);
    EXPECT_EQ(DefineManager::single().GetChallengeMap(12).Ai, 85);
    EXPECT_EQ(DefineManager::single().GetRelationGroupId("character", "level"), 7);

    // Within one frame a repeated load is skipped, so the frame is restarted before the zip is
    // tried.
    Frame::Finish();
    Frame::Start();
    std::vector<Zip::Entry> entries = PackedZip();
    // Puts attr.bytes behind the other tables, which keep their order. The summary prints
    // attributes, so it would differ if they had to be loaded first. The extra notes.txt must be
    // passed over.
    std::ranges::stable_partition(entries,
                                  [](const Zip::Entry& entry) { return entry.name != "attr.bytes"; });
    entries.push_back({"notes.txt", "no table"});
    PutZip(entries);
    DefineManager::single().LoadResources();
    EXPECT_EQ(log.Count("Load Resources in Stream success"), 1u);
    EXPECT_EQ(Summary(DefineManager::single()), fromAssets);
}

TEST_F(TableLoading, ABrokenRowEndsTheLoadAndIsNamed)
{
    // Row 1 of relationGroup stops after slot 2, so the error names slot 3. Rows count from 0, and
    // an entry name works with or without ".bytes".
    PutZip({{"area.bytes", MessagePack::Write(Rows(R"([[1, "a", 0, 0, 0, 0, [], [], [], []]])"))},
            {"relationGroup", MessagePack::Write(Rows(R"([[1, "a", "", "", ""], [2, "b", ""]])"))}});
    DefineManager& tables = DefineManager::single();
    EXPECT_THAT([&] { tables.LoadResources(); },
                ThrowsMessage<DataError>(HasSubstr("relationGroup row 1: slot 3 desc")));
    // The table loaded before the failure stays, but the broken one keeps nothing, not even its
    // good row 0.
    EXPECT_EQ(tables.Areas().Rows().size(), 1u);
    EXPECT_TRUE(tables.GetRelationGroupList().empty());
    // The zip is still broken, so not throwing here means that a failed load is not tried again.
    EXPECT_NO_THROW(tables.LoadResources());
}

TEST_F(TableLoading, DamagedTablesAreRefusedOrRead)
{
    int refused = 0;
    for (const Zip::Entry& entry : PackedZip())
    {
        Fuzz(entry.bytes, 150, [&](const std::string& bytes) {
            try
            {
                DefineManager::single().LoadResource(entry.name, bytes);
            }
            catch (const DataError&)
            {
                refused++;
            }
        });
        // Loads the undamaged bytes again, so that damage to one table does not carry over into
        // the tests of the next.
        DefineManager::single().LoadResource(entry.name, entry.bytes);
    }
    EXPECT_GT(refused, 0);
}

TEST_F(Tables, RefuseRowsThatCannotWork)
{
    // The two areas differ in id but share the key "a", and either match is enough to refuse. The
    // direct row has slots 25 and 26 but not 27: these three may be left out together, as
    // DirectRow does by default, but not in part.
    const std::tuple<const char*, std::string, const char*> cases[] = {
        {"area", R"([[1, "a", 0, 0, 0, 0, [], [], [], []], [2, "a", 0, 0, 0, 0, [], [], [], []]])",
         "same id or key"},
        {"build", R"([[1, "a", 0, 0, 0, 0, false, null]])", "build row 0: slot levels"},
        {"unitTemplate", R"([[1, "", "", 0, 0, [["attr", 1]]]])", "slot 5 effect: item 0: slot 2"},
        {"trick", R"([[1, "", "", "", "", 0, [[[5, [1, 1]], null]], null]])", "named twice"},
        {"unitTemplateGroup", "[[1, [[1, -1]]]]", "slot 1 number"},
        {"direct", "[" + DirectRow(1, 0, ", null, 4") + "]", "slot 27"}};
    for (const auto& [table, rows, error] : cases)
        EXPECT_THAT([&] { SetTable(table, rows); }, ThrowsMessage<DataError>(HasSubstr(error)));
    EXPECT_THAT([] { DefineManager::single().GetUnit("wizard"); },
                ThrowsMessage<DataError>(HasSubstr("wizard")));
}

TEST_F(Tables, DirectsAreOrderedThinnedOutAndChooseTheirTargets)
{
    SetTable("direct", Format("[{0}, {1}, {2}, {3}, {4}]", DirectRow(1, 0),
                              DirectRow(2, 1, ", [[5, []], [5, [3]], [2, null]], 4, 1"),
                              DirectRow(3, 0, ", null, 4, 3"), DirectRow(4, 3, ", null, null, 9"),
                              DirectRow(5, 3, ", null, 4, 3")));
    const DefineManager& tables = DefineManager::single();
    const std::vector<int32_t> ids = {1, 2, 3, 4, 5};
    // The mode 3 rows, 4 and 5, drop out. The mode 0 rows come before the mode 1 row, and row 3,
    // with 3 in slot 27, precedes row 1, which has no such slot.
    EXPECT_THAT(tables.ProcessDirect(ids),
                ElementsAre(tables.FindDirect(3), tables.FindDirect(1), tables.FindDirect(2)));
    // Rows 2, 3 and 5 share the number 4 in slot 26, so one survives: the highest slot 27 wins,
    // and on the tie of 3 the earlier row 3 stays. Rows 1 and 4 have no such number and are both
    // kept.
    EXPECT_THAT(tables.DistinctDirect(ids), ElementsAre(1, 4, 3));
    EXPECT_EQ(tables.GetDirect(1).SkillId, 4);
    EXPECT_EQ(tables.GetDirect(2).SkillId, 0);
    // Slot 27 holds 9, but with null in slot 26 the level reads as 0.
    EXPECT_EQ(tables.GetDirect(4).DefineLevel, 0);

    // An empty key list does not open a kind to everything, since "fort" is refused. A null list
    // does, as for Node, and a kind without an entry, such as Unit, is refused.
    const Direct& direct = tables.GetDirect(2);
    EXPECT_TRUE(direct.ValidTarget(DefineType::Build, "tower"));
    EXPECT_FALSE(direct.ValidTarget(DefineType::Build, "fort"));
    EXPECT_TRUE(direct.ValidTarget(DefineType::Node, "any"));
    EXPECT_FALSE(direct.ValidTarget(DefineType::Unit, "spear"));
}

TEST_F(Tables, ATemplateGroupListsItsUnits)
{
    SetTable("unitTemplate", R"([[3, "a", "Ann", 1, 1, null], [5, "b", "Bob", 1, 2, null]])");
    // Pairs are template id and count: two of 3 give Ann twice, none of 5 gives nothing, and one
    // of 5 gives Bob.
    SetTable("unitTemplateGroup", "[[1, [[3, 2], [5, 0], [5, 1]]]]");
    std::vector<std::string> names;
    for (const UnitSetting& setting : DefineManager::single().UnitSettingWithTemplateGroup(1))
        names.push_back(setting.Union());
    EXPECT_THAT(names, ElementsAre("Ann", "Ann", "Bob"));
}

TEST_F(Tables, ARandomUnitTemplateChangesNobodysNumbers)
{
    SetTable("unitTemplate", R"([[3, "a", "Ann", 1, 1, null], [5, "b", "Bob", 2, 2, null]])");
    ::Random::Seed(42);
    std::map<std::string, int32_t> unitIds;
    for (int i = 0; i < 50; i++)
    {
        Wait(1);
        const auto [row, setting] = DefineManager::single().RandomUnitTemplateSetting();
        EXPECT_EQ(setting.Level, row.Level);
        unitIds[row.Key] = setting.Unit->Id;
    }
    EXPECT_THAT(unitIds, ElementsAre(std::pair("a", 1), std::pair("b", 2)));
    // The seeded shared generator must still give its expected number after fifty picks, so
    // picking a template must not draw from it.
    EXPECT_EQ(::Random::Range(0, 100), 66);

    SetTable("unitTemplate", "[]");
    EXPECT_THROW(DefineManager::single().RandomUnitTemplateSetting(), DataError);
}

TEST_F(Tables, ASettingFollowsItsRowItsAbilityAndItsParameters)
{
    SetTable("build",
             R"([[1, "mine", 1, 0, 0, 0, false, [[null, 0, 2, 30, 60, 0, 0, 0, 0, 0, 0, 0, [7], [], null]],
        "", "", ["ore"], 0, [[1, 4], [2, 7], [2, 9]], 0, []]])");
    // The only level has index 0, and levels outside the range fall back to it instead of
    // throwing.
    for (const int32_t level : {-1, 9})
        EXPECT_EQ(DefineManager::single().GetBuildSetting("mine", level).RecoverTime, 30);

    DefineSetting setting = DefineManager::single().GetBuildSetting(1, 0);
    // Parameters are a flat list of keys and values. It holds an unknown key, "odd", and ends with
    // "user", which has no value; neither may stop the parsing.
    Value params =
        Rows(R"(["recoverTimeChange", 10, "buildMode", 2, "system", 3, "data", ["ore", 8, "x"], "odd", 1])");
    params.Append("buildAbility");
    params.Append(Wire::Pack(Rows("[2, [1, 40, 16, 5], null, [21, 1], null]")));
    params.Append("user");
    // Parsed on a copy, so that the Create case below starts from the untouched setting.
    DefineSetting updated = setting;
    updated.ParseParams(params, DefineSetting::ForTask::Other);
    // Mode 2 matches both [2, 7] and [2, 9] in the row, and the first match gives the type.
    EXPECT_EQ(updated.Type, 7);
    EXPECT_FALSE(updated.CanAttack);

    setting.ParseParams(params, DefineSetting::ForTask::Create);
    // The change is a percentage: 30 plus 10% is 33. Level, health and defend range come from the
    // packed ability, which overrides the row.
    EXPECT_EQ(setting.RecoverTime, 33);
    EXPECT_EQ(setting.Level, 2);
    EXPECT_EQ(setting.Health, 40);
    EXPECT_EQ(setting.DefendRange, 5);
    EXPECT_EQ(Behavior::Array(setting.Behaviors).MaskedText(), "[[1,true],[21,true]]");
    OrderedMap<std::string, Value> data;
    setting.DoDefine(data);
    EXPECT_EQ(data.at("ore").ToInt32(), 8);
    EXPECT_EQ(data.size(), 2u);
    // The map already holds what the first call added, and adding it again is refused.
    EXPECT_THROW(setting.DoDefine(data), DataError);
}
