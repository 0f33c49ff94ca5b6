/*
 * Runs the built packer on small folders of content and checks the files that it writes and the
 * messages that it prints. A test usually authors files below content/ in a temporary folder, runs
 * the packer into out/ beside it, and then opens the pack or searches the told text. Runs within
 * one test share the folder, so a later run sees the content and the output that earlier ones
 * left. Misspelled names in the content, such as "setings", are deliberate: the expected messages
 * quote them.
 */
#include "engine/base/files/Pack.h"
#include "engine/base/json/Json.h"
#include "engine/base/text/Format.h"
#include "engine/base/values/MessagePack.h"
#include "tests/support/Tool.h"

#include <algorithm>
#include <gmock/gmock.h>

namespace {

using testing::HasSubstr;

class PackerTest : public testing::Test
{
protected:
    // Writing a name again replaces its text, which tests use between two runs. A failed
    // ASSERT_TRUE returns from this helper only, so the test is marked as failed but goes on.
    void Author(const std::string& file, std::string_view text)
    {
        ASSERT_TRUE(Files::Write(folder / "content/" + file, text));
    }

    // What it told, and its exit status.
    std::string Run() const
    {
        // The errors join the normal output. The echo at the end makes the shell finish with 0, so
        // RunTool does not throw when the packer refuses the content, and the packer's own status
        // stands in the last line.
        return RunTool(BUILD_FOLDER "/tools/packer " + (folder / "content") + " " + (folder / "out") +
                       " 2>&1; echo status $?");
    }

    // Gives null when the pack does not open. Tests that use the result at once rely on a run that
    // succeeded before.
    std::shared_ptr<const Pack> Open(const std::string& file) const
    {
        auto pack = Pack::Open(folder / "out/" + file);
        return pack ? *pack : nullptr;
    }

    TestFolder folder;
};

}

TEST_F(PackerTest, PacksEachKindUnderTheNameThatTheGameAsksFor)
{
    Author("settings/LogSettings.json", R"({"info": true})");
    Author("texts/manifest.json", R"({"version": "1.0"})");
    Author("tables/Data/unit.json", R"([[1, -2.0, 1.5, "a", true, null, [300]]])");
    Author("templates/Elements/Build/build.json", R"({"name": "build"})");
    Author("scenes/Start.json", "[]");
    Author("raw/maps/1.zip", "any bytes");
    ASSERT_EQ(Run(), "status 0\n");

    const auto pack = Open("packaged/resources.pack");
    ASSERT_TRUE(pack);
    // Six files were authored, but the one under raw/ is copied as it is to packaged/maps/1.zip,
    // so five remain for the pack.
    EXPECT_EQ(pack->Items().size(), 5u);
    // A name in the pack loses its ending and the folder of its kind and becomes lower case:
    // settings/LogSettings.json is found as "logsettings", and the deeper tables/Data/unit.json as
    // "data/unit".
    EXPECT_EQ(pack->Find("logsettings", AssetKind::Settings), R"({"info": true})");
    EXPECT_EQ(pack->Find("manifest", AssetKind::Text), R"({"version": "1.0"})");
    EXPECT_TRUE(pack->Find("elements/build/build", AssetKind::Template));
    EXPECT_TRUE(pack->Find("start", AssetKind::Scene));
    EXPECT_EQ(*Files::Read(folder / "out/packaged/maps/1.zip"), "any bytes");

    const auto table = MessagePack::Read(*pack->Find("data/unit", AssetKind::Text));
    // The expected row spells out the types: 1 is a uint8_t, 300 does not fit into one and is a
    // uint16_t, and -2.0 is a float like 1.5, though it has no fraction.
    const Value row =
        ValueArray{uint8_t(1), -2.0f, 1.5f, "a", true, nullptr, Value(ValueArray{uint16_t(300)})};
    EXPECT_TRUE(Same(table->At(0), row)) << table->MaskedText();
}

TEST_F(PackerTest, TheSchemaOfATableNamesAndChecksItsSlots)
{
    Author("tables/guide.json", R"([{"list": [{"name": "Build", "key": "b"}], "key": "first"}])");
    ASSERT_EQ(Run(), "status 0\n");
    // The named slots become positions, whatever their order in the text: "list" is written first
    // but lands in the fourth slot, and "key" lands in the second. Slots that the author left out
    // are null, in the row as well as in the inner list.
    EXPECT_EQ(
        MessagePack::Read(*Open("packaged/resources.pack")->Find("guide", AssetKind::Text))->MaskedText(),
        R"([[null,"first",null,[["b","Build",null]]]])");

    Author("tables/prop.json", "[\n{\"id\": 1, \"mode\": 300},\n{\"id\": 2, \"qualty\": 1}]");
    const std::string told = Run();
    for (const char* mistake : {"line 2: \"mode\": 300 is out of range", "the nearest is \"quality\""})
        EXPECT_NE(told.find(mistake), std::string::npos) << told;
}

TEST_F(PackerTest, ServesBundlesWithTheirManifest)
{
    const std::string place = "server/1.0/namespace/main/Bundle/Android/";
    Author("server/manifest.json", "{}");
    Author(place + "common/texts/Data/a.txt", "a");
    Author(place + "map/texts/b.txt", "b");
    Author(place + "map/needs.json", R"(["common"])");
    ASSERT_EQ(Run(), "status 0\n");

    EXPECT_EQ(*Files::Read(folder / "out/server/manifest.json"), "{}");
    // The indexes below depend on the order of the names. Capitals come before small letters, so
    // "Android" is names[0], followed by the bundles common and map.
    const std::vector<std::string> names = Files::List(folder / "out/" + place);
    ASSERT_EQ(names.size(), 3u);
    EXPECT_TRUE(names[1].starts_with("common_"));
    // Inside a bundle the name of an asset carries a path with the bundle in it, all in lower
    // case: common/texts/Data/a.txt ends in "common/data/a", without the folder of its kind.
    EXPECT_EQ(Open(place + names[1])->Find("assets/resources/bundle/common/data/a", AssetKind::Text), "a");
    // The manifest lists for each bundle file the files that it needs. The author wrote just
    // "common" in needs.json, and here it must appear under its full file name; common itself
    // needs none.
    EXPECT_EQ(Open(place + "Android")->Find("assetbundlemanifest", AssetKind::Manifest),
              R"({")" + names[1] + R"(":[],")" + names[2] + R"(":[")" + names[1] + R"("]})");
}

TEST_F(PackerTest, OffersChangedContentAsANewerVersion)
{
    Author("texts/manifest.json", R"({"version": "1.0", "android": "http://files.example/1.0/game.apk"})");
    Author("server/1.0/game.apk", "12345");
    Author("server/1.0/namespace/main/Bundle/Android/common/texts/a.txt", "old");
    // Packs the present content into the same out/ folder once more and reads what is offered for
    // main, so that results of successive runs can be compared.
    const auto offer = [&] {
        EXPECT_EQ(Run(), "status 0\n");
        return Json::ParseOrMissing(*Files::Read(folder / "out/server/1.0/namespace/main.json"));
    };
    // The two are set in order, so `same` comes from a second run over untouched content and must
    // carry the same version.
    const Json first = offer(), same = offer();
    Author("server/1.0/namespace/main/Bundle/Android/common/texts/a.txt", "new");
    const Json changed = offer();
    EXPECT_EQ(first["version"], same["version"]);
    // The versions are compared as text, so the newer one has to sort after the older one
    // character by character.
    EXPECT_LT(first["version"].ToText(), changed["version"].ToText());
    EXPECT_EQ(changed["url"], "1.0/namespace/main");
    EXPECT_GT(changed["androidSize"].ToInt(), 0);
    // The authored manifest comes back with androidSize added: 5, for the five bytes "12345" of
    // game.apk.
    EXPECT_EQ(*Files::Read(folder / "out/server/manifest.json"),
              R"({"version":"1.0","android":"http://files.example/1.0/game.apk","androidSize":5})");
}

TEST_F(PackerTest, TellsAllMistakesAndLeavesTheOldPack)
{
    Author("texts/a.txt", "old");
    // A run that succeeds comes first, so that there is an old pack for the failing run to leave
    // alone.
    ASSERT_EQ(Run(), "status 0\n");

    Author("texts/a.txt", "new");
    // Names lose their ending and their capitals, so A.md and a.txt would both be the text "a".
    Author("texts/A.md", "new");
    Author("setings/x.json", "{}");
    Author("settings/LogSettings.json", "{\n  \"inf\": true\n}");
    Author("settings/LogSetings.json", "{}");
    Author("texts/b.json", "{\n  \"a\": 1,\n  b\n}");
    Author("tables/t.json", "[\n[1],\n2]");
    Author("tables/group.json", "[\n[1, \"a\"],\n[2]]");
    // The point 25 0 is the one that lies outside; points at 9 pass in the drawing of another
    // test.
    Author("drawings/Out.json", R"({"drawings": {"far": "M 0 0 L 25 0 L 0 9 Z"}})");
    Author("drawings/Flat.json", R"({"pixels": 0, "drawings": {"a": "M 0 0 L 9 0 L 0 9 Z"}})");
    Author("sounds/a.json", "[\n{\"voice\": \"Drm\"}]");
    Author("sounds/b.json", R"([{"at": -1}])");
    Author("graphs/g.json", "{\"variables\": {}, \"flows\":\n{\"start\": [{\"Wiat\": {}}]}}");
    Author("server/Bundle/Android/map.1/texts/a.txt", "a");
    Author("server/Bundle/Android/map/needs.json", R"(["mapp"])");
    Author("server/Bundle/Android/map/scenes/a.json", "[]");
    // This text beside the scene above is what breaks the rule that a bundle with scenes holds
    // nothing else.
    Author("server/Bundle/Android/map/texts/a.txt", "a");
    const std::string told = Run();
    for (const char* mistake :
         {"texts/a.txt: another file makes the text \"a\" too",
          "\"setings\" is no kind of content; the nearest is \"settings\"",
          "LogSettings.json: line 2: LogSettings.inf is no field; the nearest is \"info\"",
          "\"LogSetings\" is no class of settings; the nearest is \"LogSettings\"", "texts/b.json: line 3, ",
          "tables/t.json: line 3: ", "tables/group.json: line 3: slot 1 key",
          "Out.json: far: a point lies outside", "Flat.json: a drawing must have 1 to 1024 pixels a side",
          "sounds/a.json: line 2: ", "sounds/b.json: a note must lie within",
          "graphs/g.json: line 2: unknown node \"Wiat\"; the nearest is \"Wait\"",
          "Android/map.1: the name of a bundle must have no dot",
          "Android/map: a bundle with scenes must hold nothing else",
          "needs.json: \"mapp\" is no bundle; the nearest is \"map\"", "status 1"})
        EXPECT_NE(told.find(mistake), told.npos) << mistake << " is not in:\n" << told;
    // The content says "new" by now, but a run with mistakes must not replace the pack, so the
    // text from the first run is still found.
    EXPECT_EQ(Open("packaged/resources.pack")->Find("a", AssetKind::Text), "old");
}

TEST_F(PackerTest, ReadsTemplatesAndScenesAsTheGameWill)
{
    Author("templates/box.json", R"({"name": "box"})");
    Author("scenes/Start.json", "[\n{\"components\": [\n{\"Camra\": {}}]}]");
    Author("server/Bundle/Android/common/templates/ship.json", "{}");
    Author("server/Bundle/Android/map/scenes/map.json",
           R"([{"template": "Assets/Resources/Bundle/Common/Ship"},
{"template": "Assets/Resources/Bundle/Common/Shop"}])");
    const std::string told = Run();
    EXPECT_NE(told.find("scenes/Start.json: line 3: "), told.npos) << told;
    EXPECT_NE(told.find("the nearest is \"Camera\""), told.npos) << told;
    EXPECT_NE(told.find("map.json: line 2: "), told.npos) << told;
    EXPECT_EQ(told.find("Common/Ship"), told.npos) << told;
    EXPECT_TRUE(told.ends_with("status 1\n"));
}

TEST_F(PackerTest, ChecksPagesAgainstWhatTheyRegister)
{
    // This template is checked through its use in the Login page, yet the mistake must be told
    // with the template's own file and line.
    Author("templates/Part.json", R"({"components": [
{"TextHelper": {"dataKey": "titel"}}]})");
    Author("scenes/Login.json", R"([{"components": [{"NodeHelper": {"childRefreshKey": "a"}}],
"children": [{"components": [
{"ButtonHelper": {"eventKey": "loginGest", "childRefreshKey": "a"}},
{"ListHelper": {"dataKey": "toastText.x", "filterKey": "own", "item": "#row"}},
{"TextHelpr": {}}]}, {"template": "Part"},
{"id": "row", "components": [{"TextHelper": {"dataKey": "own"}}]}]}])");
    const std::string told = Run();
    for (const char* mistake :
         {"Login.json: line 3: ButtonHelper.eventKey names \"loginGest\", which the page has not registered "
          "with PageKeys::AddEvents; the nearest is \"loginGuest\"",
          "Login.json: line 3: ButtonHelper.childRefreshKey \"a\" stands here twice",
          "Part.json: line 2: TextHelper.dataKey names \"titel\", which the page has not registered; the "
          "nearest "
          "is \"title\"",
          "Login.json: line 5: component.TextHelpr is no class; the nearest is \"TextHelper\""})
        EXPECT_NE(told.find(mistake), told.npos) << mistake << " is not in:\n" << told;
    // Four mistakes and the status make five lines. So "toastText.x", the item "#row" and the key
    // "own" inside that row have to pass without a message.
    EXPECT_EQ(std::ranges::count(told, '\n'), 5) << told;
}

TEST_F(PackerTest, ReportsEachNameThatLeadsNowhereOnce)
{
    // Three mistakes in one table: a placeholder that is never closed, a key that stands twice,
    // and a row for "language:short" that has a key but no text.
    Author("tables/language/en.json", R"([["language:start", "Start"], ["language:gold", "{0 gold"],
        ["language:start", "Go"], ["language:short"]])");
    // The row for "language:gold" is left out here. Its message can name only the file, as there
    // is no line to point at.
    Author("tables/language/zh.json", R"([["language:start", "开始"], ["language:short", "短"]])");
    // Content names a text without the "language:" in front, so "gol" is measured against "gold".
    Author("settings/TipSettings.json", R"({"tipItems": ["gol"]})");
    Author("settings/SoundSettings.json", R"({"SoundItems": [{"key": "Click", "value": "Clack"}]})");
    Author("sounds/Click.json", R"([{"voice": "Wood", "pitch": 659, "length": 0.1}])");
    Author("texts/manifest.json", R"({"version": "1.0", "date": "soon"})");
    Author("templates/Parts/Button.json", R"({"children": [{"name": "Text", "activ": true,
        "components": [{"TextHelper": {"online": true, "local": true}}]}]})");
    // Children under a template must match its parts: "Text" does, "Next" is allowed because it
    // says that it is new, and "Txt" is a mistake. With Hub as the only scene, the missing
    // Start.json is told as well.
    Author("scenes/Hub.json", R"([{"components": [{"BaseUISpace": {"sceneName": "Hup"}}]},
        {"template": "Parts/Button", "children": [{"name": "Txt"}, {"name": "Next", "new": true},
            {"name": "Text", "components": [{"TextHelper": {"localText": "strat"}}]}]}])");

    Author("drawings/Icons.json", R"({"drawings": {"wood": "M 0 0 L 9 0 L 0 9 Z"}})");
    Author("tables/card.json", R"([{"id": 1, "icon": "wod",
        "name": "gold", "desc": "shrt"}])");

    const std::string told = Run();
    const char* const mistakes[] = {
        R"(card.json: line 1: "wod" is no sprite in Icons/; the nearest is "wood")",
        R"(card.json: line 2: "shrt" is no key of a text; the nearest is "short")",
        R"(en.json: line 1: "language:gold" has a broken placeholder)",
        R"(en.json: line 2: "language:start" stands here twice)",
        R"(en.json: line 2: "language:short" needs a row)",
        R"(zh.json: "language:gold" is missing)",
        R"(TipSettings.json: line 1: "gol" is no key of a text; the nearest is "gold")",
        R"(SoundSettings.json: line 1: "clack" is no sound; the nearest is "click")",
        R"(manifest.json: line 1: )",
        R"(there is no Start.json)",
        R"(Button.json: line 1: )",
        R"(Hub.json: line 1: "Hup" is no scene; the nearest is "Hub")",
        R"(Hub.json: line 2: "Txt" is no part of the template; the nearest is "Text")",
        R"(Hub.json: line 3: "strat" is no key of a text; the nearest is "start")"};
    for (const char* mistake : mistakes)
        EXPECT_THAT(told, HasSubstr(mistake));
    // One line for each mistake and one for the status. A line more would mean that a mistake is
    // told twice or that correct content is refused.
    EXPECT_EQ(size_t(std::ranges::count(told, '\n')), std::size(mistakes) + 1) << told;
}

TEST_F(PackerTest, ReportsMistakesOfAMapWithTheirLines)
{
    Author("templates/Terrains/Pieces.json",
           R"({"components": [{"BuildData": {"bList": ["Pieces/Grass1"]}}]})");
    // Positions count from the middle of the land: half [1, 1] reaches from -1 to 1 both ways, so
    // site 2 at 0,0 stands on the "~" in the middle of the second row, which is water.
    Author("maps/Campaign.json", R"([{"id": 7, "half": [1, 1], "land": ["O~.", "#~w", "O~~"],
        "sites": [[-1, -1], [-1, 1],
                  [0, 0]], "brain": 30,
        "roads": [[0, 1, "22"],
                  [1, 0, "5"]]}])");
    const std::string said = Run();
    for (const char* line : {"line 1: map 7: there is no land for the letter \"w\"",
                             "line 3: map 7: site 2 is in the water", "line 3: CampaignMap.brain is no field",
                             "line 5: map 7: the road from site 1 ends at -1,0, not at site 0", "status 1"})
        EXPECT_NE(said.find(line), said.npos) << said;
    EXPECT_EQ(said.find("line 4"), said.npos) << said;
}

TEST_F(PackerTest, ChecksTheIdsInTablesAndWritesTheDataZip)
{
    Author("tables/attr.json", R"([{"id": 1, "key": "health"}])");
    Author("tables/build.json",
           R"([{"id": 1, "key": "base", "modes": [], "levels": [{"effect": [["attr", 1, 9]]}]}])");
    Author("tables/buildTemplate.json",
           "[{\"id\": 1, \"buildId\": 1},\n{\"id\": 2, \"buildId\": 7},\n{\"id\": 2, \"buildId\": 1}]");
    // One row with two broken references: the inner list [2] names a build and the effect names
    // attribute 3, while both tables have only the id 1.
    Author("tables/trick.json", R"([{"id": 1, "targetEffect": [[[5, [2]], [["attr", 3, 1]]]]}])");
    // The effect itself is valid here; a table with a single row is enough for the complaint about
    // the last card.
    Author("tables/card.json", R"([{"id": 1, "targetEffect": [[[5, []], [["attr", 1, 1]]]]}])");
    Author("tables/mapChallenge.json", R"([{"id": 2}])");
    const std::string told = Run();
    for (const char* mistake :
         {"buildTemplate.json: line 2: the table build has no row with the id 7",
          "buildTemplate.json: line 3: another row has the id 2 too",
          "trick.json: line 1: the table attr has no row with the id 3",
          "trick.json: line 1: the table build has no row with the id 2",
          "card.json: line 1: the last card is never drawn",
          "mapChallenge.json: line 1: the ids count from 1, so this row must have 1", "status 1"})
        EXPECT_NE(told.find(mistake), told.npos) << mistake << " is not in:\n" << told;

    // Empty tables take the place of the faulty ones, so the second run can succeed; attr and
    // build were correct from the start.
    Author("tables/buildTemplate.json", "[]");
    for (const char* table : {"trick", "card", "mapChallenge"})
        Author(Format("tables/{0}.json", table), "[]");
    ASSERT_EQ(Run(), "status 0\n");
    // Another reader of the format checks the sums and the directory.
    const std::string zip = folder / "out/packaged/data.zip";
    EXPECT_EQ(RunTool("python3 -m zipfile -t " + zip), "Done testing\n");
    // The zip keeps the capitals of a table's file name, unlike the names in the pack.
    EXPECT_NE(RunTool("python3 -m zipfile -l " + zip).find("buildTemplate.bytes"), std::string::npos);
}

TEST_F(PackerTest, ReportsATableThatDisagreesWithAMap)
{
    // The game's own tables are the base, and only mapChallenge is replaced below, so the
    // templates that it names have their real rows.
    ASSERT_TRUE(Files::Copy(SOURCE_FOLDER "/content/tables", folder / "content/tables"));
    Author("templates/Pieces/Grass1.json", "{}");
    Author("templates/Terrains/Pieces.json",
           R"({"components": [{"BuildData": {"bList": ["Pieces/Grass1"]}}]})");
    // Of the templates, 1 is a keep, 2 one of level 2, and 4 barracks.
    Author("tables/mapChallenge.json", R"([{"id": 1, "mapId": 1, "people": 2, "initConfig": [
            {"dataType": 5, "position": "0,0", "identity": 1, "template": 1},
            {"dataType": 5, "position": "1,0", "identity": 2, "template": 4}]},
        {"id": 2, "mapId": 12, "people": 1, "initConfig": [
            {"dataType": 5, "position": "0,0", "identity": 1, "template": 2}]},
        {"id": 3, "mapId": 12, "people": 6, "initConfig": [
            {"dataType": 5, "position": "0,0", "identity": 1, "template": 1}]},
        {"id": 4, "mapId": 4, "people": 2, "initConfig": [
            {"dataType": 5, "position": "-1,0", "identity": 1, "template": 1},
            {"dataType": 5, "position": "1,0", "identity": 2, "template": 1}]}])");
    // The maps disagree on purpose: map 1 has one site where the table places two, map 4 has two
    // sites but no road, and map 99 has no row in the table. Map 12 is named by two rows of the
    // table and is not here.
    Author("maps/Campaign.json", R"([{"id": 1, "half": [1, 0], "land": ["O~~"], "sites": [[-1, 0]]},
        {"id": 4, "half": [1, 0], "land": ["O~O"], "sites": [[-1, 0], [1, 0]]},
        {"id": 99, "half": [0, 0], "land": ["."]}])");
    const std::string said = Run();
    for (const char* line :
         {"line 1: map 1: the table mapChallenge has 2 sites",
          "line 2: map 4: the table mapChallenge has a keep on site 1, which no road joins with the player's",
          "line 3: map 99: the table mapChallenge has no row with this mapId",
          "there is no map 12, which the table mapChallenge names",
          "mapChallenge.json: line 1: owner 2 must have one keep, not 0",
          "mapChallenge.json: line 4: the player's keep must have level 1",
          "mapChallenge.json: line 6: \"people\" must be 1, as many as own a keep"})
        EXPECT_THAT(said, HasSubstr(line));
}

TEST_F(PackerTest, ReadsTheWordsOfRules)
{
    // Rules name an attribute by its key, and the pack must hold its id. "site" gets 7 here, so
    // that number shows wherever the word was looked up.
    Author("tables/attr.json", R"([{"id": 1, "type": "NUMBER", "key": "health"}, {"id": 7, "key": "site"}])");
    Author("tables/trick.json", R"([{"id": 1, "targetEffect": [[[5, []], [["attr", "site", 3]]]]}])");
    Author("tables/buff.json", R"([{"id": 1, "castAttr": [["site", 2]]}])");
    Author("tables/attrGroup.json",
           R"([{"id": 1, "type": "CastChange", "variables": ["a", "b"], "logicList": [
        {"compute": [["a", "=", "caster.health"], ["b", "*=", "target.site"], ["a", "Min", "param.2"],
                     ["b", "=", "attr.site"], ["a", "AddPercent", "b"], ["a", "=", -5]]},
        {"param": ["target", "AddHealth", "Cure"],
         "condition": [["a", "!=", "b"], ["target.site", "<", 4]], "compute": []}]}])");
    ASSERT_EQ(Run(), "status 0\n");
    const auto pack = Open("packaged/resources.pack");
    const auto rows = [&](const char* table) {
        return MessagePack::Read(*pack->Find(table, AssetKind::Text))->MaskedText();
    };
    // Variables become their positions, a 0 and b 1, so ["b", "*=", "target.site"] turns into
    // [1,2,1,7], with 7 for site. "attr.site" means the id itself: it is stored as 5,7, in the
    // same way as the plain number -5 is stored as 5,-5. The first rule has no param and no
    // condition and gets zeros and null.
    EXPECT_EQ(rows("attrgroup"),
              "[[1,2,2,[[[0,0,0],null,[[0,9,0,1],[1,2,1,7],[0,7,3,2],[1,9,5,7],[0,4,4,1],[0,9,5,-5]]],"
              "[[2,5,5],[[2,0,12,1],[1,7,2,4]],[]]]]]");
    EXPECT_THAT(rows("trick"), HasSubstr(R"([["attr",7,3]])"));
    EXPECT_THAT(rows("buff"), HasSubstr("[[7,2]]"));

    Author("tables/trick.json",
           R"([{"id": 1, "targetEffect": [[[5, []], [["attr", "sit", 3], ["buf", 1, 0]]]]}])");
    Author("tables/attrGroup.json", R"([{"id": 1, "type": "CastChang", "variables": ["amount"], "logicList": [
        {"param": ["targt", "AddHelth"],
         "condition": [["amount", "=>", "caster.health"]],
         "compute": [["amont", "=", "param.x"],
                     ["amount", "Mim", "castr.health"]]}]}])");
    const std::string told = Run();
    for (const char* mistake :
         {R"(trick.json: line 1: "sit" is no attribute; the nearest is "site")",
          R"(trick.json: line 1: "buf" is no kind of effect; the nearest is "buff")",
          R"(attrGroup.json: line 1: "CastChang" is no type; the nearest is "CastChange")",
          R"(line 2: "targt" is no side; the nearest is "target")",
          R"(line 2: "AddHelth" is no change; the nearest is "AddHealth")", "line 3: a condition tests",
          R"(line 3: "=>" is no comparison; the nearest is)",
          R"(line 4: "amont" is no variable of the group; the nearest is "amount")",
          R"(line 4: "x" is no number)", R"(line 5: "Mim" is no computation; the nearest is "Min")",
          R"(line 5: "castr" is no source of a number; the nearest is "caster")"})
        EXPECT_THAT(told, HasSubstr(mistake));
}

TEST_F(PackerTest, DescribesWhatContentMaySet)
{
    const auto describe = [](const std::string& name) {
        // As in Run, the echo keeps RunTool from throwing, so the refusal of an unknown class can
        // be compared as text.
        return RunTool(BUILD_FOLDER "/tools/packer describe " + name + " 2>&1; echo status $?");
    };
    const std::string names = describe("");
    // The line breaks around a name make sure that it has a line to itself and is not just part of
    // a longer name.
    for (const char* name :
         {"\nStarHelper\n", "\nStatePart\n", "\nLogSettings\n", "CampaignMap\n", "\nSolid\n", "\nNote\n"})
        EXPECT_THAT(names, HasSubstr(name));
    EXPECT_THAT(describe("States"), HasSubstr("parts  list of StatePart  "));
    EXPECT_THAT(describe("States"), HasSubstr("The game's scenes use it."));
    EXPECT_THAT(describe("HealthBar"), HasSubstr("No scene or template of the game names it."));
    // The whole output is compared here, so an unknown class must give this one sentence and
    // status 1, with no description of the nearest class.
    EXPECT_EQ(describe("StarHelpr"),
              "There is no class \"StarHelpr\"; the nearest is \"StarHelper\"\nstatus 1\n");
}
