/*
 * Drives the map editor as its user would, with clicks, drags and keys, and checks the map in
 * memory, the messages on screen and the files of an export. Author opens the scene and finds the
 * editor's space and its map; its helpers turn cells into places on the screen, or lay pieces
 * straight on the map where input is beside the point. An export is read back from the data
 * folder, or from the test server after an upload. One test goes on to load the exported files as
 * a match and marches a squad over the painted road.
 */
#include "engine/base/codecs/Base64.h"
#include "engine/host/Application.h"
#include "engine/tree/Classes.h"
#include "engine/tree/Endings.h"
#include "engine/tree/ObjectTree.h"
#include "framework/core/stores/CacheTools.h"
#include "framework/shell/Game.h"
#include "framework/shell/services/Manager.h"
#include "game/battlefield/camera/FreeCamera.h"
#include "game/battlefield/ground/RoadService.h"
#include "game/match/GameSpace.h"
#include "game/match/TestService.h"
#include "game/records/Global.h"
#include "game/records/SingleService.h"
#include "game/rules/tables/DefineManager.h"
#include "game/rules/things/Build.h"
#include "game/terrain/areas/BuildArea.h"
#include "game/terrain/blocks/BuildBlock.h"
#include "screens/editor/EditorParts.h"
#include "screens/editor/EmptySpace.h"
#include "tests/framework/shell/Services.h"
#include "tests/screens/PlayedGame.h"
#include "tests/support/WireText.h"

using testing::Contains, testing::ElementsAre, testing::HasSubstr, testing::IsEmpty, testing::SizeIs;
using testing::UnorderedElementsAre;
using Kind = InputEvent::Kind;
using Qel::MapFile::Entries;

namespace {

// An author in the scene "Editor".
class Author : public PlayedGame
{
public:
    explicit Author(std::vector<PackEntry> assets = {}) : PlayedGame(Edition::Offline, std::move(assets))
    {
        // A set resolution keeps the places of cells and controls the same from run to run.
        Screen::SetResolution({1280, 720}, false);
        Open("Editor");
        Wait(3);
        // The space sits on the object of one of the canvases, and the map is reached through it,
        // so both can be read only once the scene has opened.
        for (const Canvas* canvas : Canvas::All())
            if (auto* found = canvas->Object().Find<EmptySpace>())
                space = found;
        map = space->Terrain;
    }

    void Stroke(Vec2i from, Vec2i to) const { Drag(PlaceOfCell(from), PlaceOfCell(to), 24); }
    void Put(Vec2i cell) const { ClickAt(PlaceOfCell(cell)); }
    void WithControl(const std::function<void()>& act) const
    {
        // The key goes up again after act, or later clicks would count as clicks with Control too.
        Hands::Send(InputEvent::Kind::KeyDown, int32_t(Key::Control), {});
        act();
        Hands::Send(InputEvent::Kind::KeyUp, int32_t(Key::Control), {});
    }
    // For what is not about input.
    void Lay(const std::string& name, std::initializer_list<Vec2i> cells) const
    {
        // The calls below place whatever asset is chosen, so it is set first. The start of the
        // name picks the layer: "Land/Road" adds blocks, "Items/Fir" adds items, and anything
        // else, such as "Covers/Crops", adds covers.
        map->SetAddAssets(Assets::Load<Template>("Editor/" + name));
        for (const Vec2i cell : cells)
            name.starts_with("Land")    ? map->AddBlock(cell)
            : name.starts_with("Items") ? map->AddItem(cell)
                                        : map->AddCover(cell);
    }
    // Goes through the class registry by name, so a tool that is not registered there fails the
    // test.
    void Call(Component& on, const char* method) const { EXPECT_TRUE(Classes::Call(on, method)) << method; }

    std::string KeyAt(Vec2i cell) const { return map->HasBlock(cell) ? map->GetBlock(cell)->key : ""; }
    static std::string PathOf(const std::string& suffix) { return Folders::Data() + "/maps/100-" + suffix; }
    static Entries Exported(const std::string& suffix)
    {
        // Needs an export that has already written this file.
        return *Qel::MapFile::Read(suffix, *Files::Read(PathOf(suffix)));
    }
    bool HasError(std::string_view text) const
    {
        // Only lines of severity Error count, so the same words in a plain message are not enough.
        return std::ranges::any_of(log.Lines(), [&](const Log::Line& line) {
            return line.severity == Log::Severity::Error && line.text.find(text) != std::string::npos;
        });
    }

    Ref<EmptySpace> space;
    Ref<Qel::BuildGridTerrain> map;
};

// The exported files as the map of a match, with these sites: the player's, a neutral one, the enemy's.
void StartExportedMap(const Author& author, const std::array<Vec2i, 3>& sites)
{
    std::vector<PackEntry> assets;
    // The size is read while the editor's scene still stands; that scene ends further down.
    const Json terrain = Json::Object({{"x", author.map->x}, {"y", author.map->y}});
    // Each file goes into the pack and is also named in the terrain's settings: suffix "a1" gives
    // the asset maps/100-a1 and the field a1Resource.
    for (const std::string suffix : {"d", "b", "i", "r", "a", "a1", "a2", "a3"})
    {
        assets.push_back({"maps/100-" + suffix, AssetKind::Text, *Files::Read(Author::PathOf(suffix))});
        terrain.Set(suffix + "Resource", "Maps/100-" + suffix);
    }
    assets.push_back(
        {"terrains/100", AssetKind::Template,
         R"({"template": "Terrains/Grid", "components": [{"GridTerrain": )" + terrain.Write() + "}]}"});
    Resources::Open(*Pack::FromBytes(Pack::Write(std::move(assets)), "export"));
    // The editor's scene ends before the match is built, so that the two never stand side by side.
    // From here on the author's space and map are not to be used.
    ObjectTree::Get().EndScene();
    Endings::EndScene();

    auto& tables = Qel::MapData::Strategy::DefineManager::single();
    // The tables have to be loaded before the first challenge map can be taken from them.
    Qel::CacheTools::LoadData();
    game::Global::DataLoad();
    tables.LoadResources();
    Qel::SingleService::single()->OnInit();
    // Static, because the callback given to Render uses it and may run after this function has
    // moved on. It is a copy, so the changes below leave the table itself alone.
    static auto row = tables.GetChallengeMapList().front();
    auto& places = row.InitConfigList;
    // The row lists its third place where the sites have their second, so these two change places
    // and each index then means the same in both lists.
    places = {places[0], places[2], places[1]};
    for (size_t i = 0; i < sites.size(); i++)
        places[i].Position = sites[i];

    auto* space = Instantiate(Assets::Load<Template>("Base/Match")->Root())->Find<GameSpace>();
    space->Init();
    // The match is started from the callback because the road comes from the terrain, which has to
    // be rendered first. The road and the map are set before Ready.
    space->Render("100", [space] {
        Qel::RoadService::single()->SetRoad(space->GridTerrain->rResource.Get());
        Qel::TestService::single()->SetMap(row);
        Qel::TestService::single()->Ready();
    });
    // A player in the service is the sign that the callback has run and the match stands.
    author.Await([] { return Qel::TestService::single()->player != nullptr; });
}

}

TEST(Editor, APaintedMapIsExportedAndASquadMarchesOnIt)
{
    PlayFresh([] {
        const Author author;
        const std::array<Vec2i, 3> sites = {{{-4, 0}, {0, 0}, {4, 2}}};
        // Whole-number division rounds the island's corners: column 0 runs from row -1 to 4,
        // column 4 from -1 to 3, and columns 5 and 6 from 0 to 3. The outermost columns are sand.
        for (int column = -6; column <= 6; column++)
        {
            author.Choose(std::abs(column) == 6 ? "Sand" : "Grass");
            author.Stroke({column, std::abs(column) / 5 - 1}, {column, 4 - std::abs(column) / 4});
        }
        author.Choose("Wood");
        author.Stroke({-3, 3}, {-1, 4});
        author.Choose("Rock");
        author.Stroke({1, 4}, {3, 4});
        author.Choose("Road");
        // Neighbouring cells from the first site through the second to the third, so that the
        // export finds a road between them.
        for (const Vec2i cell :
             {Vec2i{-4, 0}, {-3, 0}, {-2, 0}, {-1, 0}, {0, 0}, {1, 1}, {2, 1}, {3, 2}, {4, 2}})
            author.Put(cell);
        author.Put({6, 0}); // at the coast, so with placeholders in the sea
        author.Use("switchItem");
        for (size_t i = 0; i < sites.size(); i++)
        {
            author.Choose(i == 1 ? "Barracks" : "Keep");
            author.Put(sites[i]);
        }
        author.Choose("Chest");
        // A stroke with an item leaves one item, where the drag ends: the export below lists a
        // chest at (3, 0) and none at (-2, 2).
        author.Stroke({-2, 2}, {3, 0});
        // A click with Control turns what stands there by 60 degrees, which is the last number of
        // the chest's entry.
        author.WithControl([&] { author.Put({3, 0}); });
        EXPECT_TRUE(author.Shows("(3, 0)"));
        author.Press(Key::F5);
        EXPECT_TRUE(author.Shows("The map files are written."));
        author.Draw("editor");

        // The three buildings are listed here and the chest in "i", so the two kinds of item go to
        // different files.
        EXPECT_EQ(Author::Exported("d"), (Entries{{-4, 0}, {0, 0}, {4, 2}}));
        EXPECT_EQ(Author::Exported("i"), (Entries{{3, 0, 1, 60}}));
        // Each road is listed once in either direction. A path ends at the first building it
        // meets, so there is none from (-4, 0) straight to (4, 2), and the loose road cell at (6,
        // 0) adds nothing.
        EXPECT_THAT(Author::Exported("r"), UnorderedElementsAre(ElementsAre(-4, 0, -3, 0, -2, 0, -1, 0, 0, 0),
                                                                ElementsAre(0, 0, -1, 0, -2, 0, -3, 0, -4, 0),
                                                                ElementsAre(0, 0, 1, 1, 2, 1, 3, 2, 4, 2),
                                                                ElementsAre(4, 2, 3, 2, 2, 1, 1, 1, 0, 0)));

        StartExportedMap(author, sites);
        const auto match = Qel::TestService::single();
        match->Move("-4,0", "0,0", 1);
        EXPECT_THAT(match->uList, SizeIs(1));
        author.Draw("editor-battle");
        // The march has succeeded once the neutral building belongs to side 1, the side that sent
        // the squad.
        author.Await([&] { return match->BuildAt(sites[1])->MapProp.Identity == 1; });
    });
}

TEST(Editor, PatchesWaitForTheBarAndKeysFollowThePalette)
{
    PlayFresh([] {
        const Author author;
        const auto chosen = [&] { return author.Page().state["assets"].ToText(); };
        EXPECT_EQ(chosen(), "Grass");
        author.Put({-5, 0});
        // The key acts on the cell below the pointer, which is still where the grass was just put.
        author.Press(Key('t'));
        EXPECT_EQ(author.KeyAt({-5, 0}), "Empty");
        // The right button takes the placeholder away again, so the map is empty for the check
        // below.
        author.RightClick({-5, 0});
        author.Use("switchSub");
        EXPECT_EQ(chosen(), "Island");
        EXPECT_THAT(author.map->blockList, IsEmpty()) << "no click on a button paints";
        EXPECT_FALSE(author.Shows("Merge"));

        // A whole stroke places a single patch, which is why two patches are counted below and not
        // one for each cell.
        author.Stroke({-3, 1}, {0, 1});
        author.Choose("Ridge");
        author.Put({4, 3});
        // As with items, Control turns the patch that is there and adds none.
        author.WithControl([&] { author.Put({4, 3}); });
        author.Put({-3, 1});
        EXPECT_THAT(author.map->subList, SizeIs(2)) << "the third overlaps the island";
        EXPECT_TRUE(author.Shows("needs free water"));
        EXPECT_EQ(author.map->subList[1]->angle, 60);
        // Patches are not land until they are merged, so there is nothing to export and no file
        // may appear.
        author.Press(Key::F5);
        EXPECT_TRUE(author.Shows("no land yet"));
        EXPECT_FALSE(Files::Exists(Author::PathOf("b")));
        author.Draw("editor-patches");
        author.Use("megreTerrain");
        EXPECT_FALSE(author.Shows("Merge"));
        author.Press(Key::F5);
        // Merging turns the two patches into 19 and 6 ordinary blocks, 25 in the file.
        EXPECT_THAT(Author::Exported("b"), SizeIs(19 + 6));

        author.Put({0, 1});
        author.Press(Key('2'));
        author.Put({0, 1});
        EXPECT_EQ(author.map->GetBlock({0, 1})->GetCover()->key, "trees");
        // The key steps through the covers and begins again after the last: from Trees over Bushes
        // and Crops back to Trees.
        for (const char* next : {"Bushes", "Crops", "Trees"})
        {
            author.Press(Key('q'));
            EXPECT_EQ(chosen(), next);
        }
        author.Press(Key('4'));
        // This patch is never merged, so the export has to say that it is missing from the files.
        author.Put({-4, -3});
        author.Press(Key::F5);
        EXPECT_TRUE(author.Shows("written.\nCovers and areas are left out.\nThe files leave out patches"));
        author.Draw("editor-left-out");
    });
}

TEST(Editor, ABuildingStandsOnLand)
{
    PlayFresh([] {
        const Author author;
        author.Put({0, 0});
        author.Press(Key('3'));
        author.Put({3, 0});
        EXPECT_TRUE(author.Shows("needs open land"));
        // The drag begins on grass and ends over water. The building stays on the last land it
        // could stand on.
        author.Stroke({0, 0}, {3, 0});
        EXPECT_TRUE(author.map->GetItem({0, 0}));
        EXPECT_FALSE(author.map->GetItem({3, 0}));
        author.Press(Key('1'));
        // The pointer is still over (3, 0), where the stroke ended; the right click then clears
        // that cell.
        author.Press(Key('t'));
        author.RightClick({3, 0});
        author.Hands::Send(Kind::MouseMove, 0, Hands::PlaceOfCell({0, 0}));
        // The same key turned bare grass into a placeholder in the test above. Here a building
        // stands on the cell, so the grass has to stay.
        author.Press(Key('t'));
        EXPECT_EQ(author.KeyAt({0, 0}), "Grass");
    });
}

TEST(Editor, TheMapOfAnEarlierStartIsKept)
{
    PlayFresh([] {
        const Author author;
        ASSERT_TRUE(Files::Write(Author::PathOf("b"), "earlier"));
        // With nothing painted, an export must leave the file from before alone.
        author.Press(Key::F5);
        EXPECT_EQ(*Files::Read(Author::PathOf("b")), "earlier") << "nothing was painted yet";
        // Two exports in one run: the first sets the earlier file aside, the second only replaces
        // what the first has written.
        for (const Vec2i cell : {Vec2i{0, 0}, {1, 0}})
        {
            author.Put(cell);
            author.Press(Key::F5);
        }
        EXPECT_THAT(Author::Exported("b"), SizeIs(2));
        const std::string folder = Folders::Data() + "/maps/";
        const std::vector<std::string> names = Files::List(folder);
        // Eight files of the map and the one kept copy. A second copy would make ten.
        ASSERT_THAT(names, SizeIs(9));
        // The stamp begins with a digit and so sorts before the letters of the other suffixes,
        // which puts the kept copy first.
        EXPECT_THAT(names[0], testing::MatchesRegex("100-....-..-..-......-b"));
        EXPECT_EQ(*Files::Read(folder + names[0]), "earlier");
    });
}

TEST(Editor, TheWindowClosesWithoutAQuestionOnceAllIsExported)
{
    PlayFresh([] {
        const Author author;
        const auto close = [&] {
            Application::Close();
            // Gives the question time to appear, or the application time to quit.
            author.Wait(author.second / 2);
        };
        author.Put({0, 0});
        close();
        author.Draw("editor-quit");
        EXPECT_TRUE(author.Shows("since the last export"));
        author.Press(Key::Escape);
        author.Wait(author.second / 2);
        EXPECT_FALSE(author.Shows("since the last export"));
        EXPECT_FALSE(Application::HasQuit());
        // The export leaves no unsaved change, so the next attempt to close quits at once.
        author.Press(Key::F5);
        close();
        EXPECT_TRUE(Application::HasQuit());
    });
}

TEST(Editor, ADragThatEndsOverAButtonIsOver)
{
    PlayFresh([] {
        const Author author;
        author.Use("switchItem");
        author.Choose("Chest");
        // The button is released over a control and not over the map, and the drag has to end all
        // the same. Otherwise the next click would still move the first chest, and the counter
        // would stay at 1.
        author.Drag(Hands::PlaceOfCell({0, 0}), *Hands::PlaceOfControl("switchSub"));
        author.Put({3, 0});
        EXPECT_EQ(author.map->itemIndex, 2) << "it places another one";
        EXPECT_TRUE(author.map->GetItem({3, 0}));
    });
}

TEST(Editor, AreasAreOutlinedAndTheCameraLeavesTheLeftButtonAlone)
{
    PlayFresh([] {
        const Author author;
        const Vec2f middle = Hands::PlaceOfCell({0, 0});
        author.Use("switchArea");
        author.Put({3, 3});
        author.WithControl([&] { author.Put({-3, -1}); });
        author.Put({3, -1});
        // Button 2 closes the outline. The three clicks before it make only two points, because
        // the one with Control adds none of its own.
        author.ClickAt(middle, 2);
        EXPECT_THAT(author.map->areaList, IsEmpty()) << "two points are no area";
        // A stroke adds one point, at its end: (0, 3) belongs to the area and (2, 2) does not.
        author.Stroke({2, 2}, {0, 3});
        author.ClickAt(middle, 2);
        ASSERT_THAT(author.map->areaList, SizeIs(1));
        const Ref<Qel::BuildArea> area = author.map->areaList[0];
        EXPECT_TRUE(area->Get({0, 3}) && !area->Get({2, 2}));
        // Three indices are one triangle, so the outline has exactly three points.
        EXPECT_THAT(area->areaItem->filter->mesh->indices, SizeIs(3));
        author.Draw("editor-area");
        author.WithControl([&] { author.RightClick({0, 0}); });
        // The reference turns false once the area it points to has been destroyed.
        EXPECT_FALSE(area);

        // Cell (0, 0) is still at the same place, so no click or stroke so far has moved the
        // camera.
        EXPECT_TRUE(Same(Hands::PlaceOfCell({0, 0}), middle));
        // With button 2 held, the map follows the pointer. Half of the 100 pixels is enough to
        // tell a drag from no movement.
        author.Hands::Send(Kind::ButtonDown, 2, middle);
        author.Hands::Send(Kind::MouseMove, 0, middle + Vec2f{100, 0});
        EXPECT_GT(Hands::PlaceOfCell({0, 0}).x, middle.x + 50);
        author.Wheel(1);
        author.Wait(1);
        EXPECT_LT(author.space->freeCamera->process, 1);
    });
}

TEST(Editor, RoadsForkAndPlaceholdersHaveNoPiece)
{
    PlayFresh([] {
        const Author author;
        // The road splits at (0, 1): one arm goes on over (1, 2) to (2, 2), the other ends at (-1,
        // 2).
        author.Lay("Land/Road", {{0, 0}, {0, 1}, {1, 2}, {-1, 2}, {2, 2}});
        author.Lay("Land/Sand", {{9, 9}});
        author.Lay("Items/Base", {{0, 0}, {1, 2}, {9, 9}});
        author.Lay("Items/Fir", {{-9, -9}});
        author.Call(*author.map, "Save");
        EXPECT_THAT(Author::Exported("b"), SizeIs(6));
        // The bases are buildings and do not belong in this file; the fir is the only entry,
        // although no land lies below it.
        EXPECT_EQ(Author::Exported("i"), (Entries{{-9, -9, 0, 0}}));
        // One path stops at the base on (1, 2) and leaves out the road beyond it. The other simply
        // ends with its arm, where no building stands.
        EXPECT_THAT(author.map->FindPath({0, 0}),
                    UnorderedElementsAre(ElementsAre(Vec2i{0, 0}, Vec2i{0, 1}, Vec2i{1, 2}),
                                         ElementsAre(Vec2i{0, 0}, Vec2i{0, 1}, Vec2i{-1, 2})));
        EXPECT_THAT(author.map->FindPath({9, 9}), IsEmpty());
        EXPECT_THAT(Author::Exported("a1"), Contains(ElementsAre(9, 9)));
        author.Press(Key::F5);
        EXPECT_TRUE(author.Shows("written.\nRed cones mark open edges"));
        author.Draw("editor-cones");
    });
}

TEST(Editor, AnExportThatFailsIsAnError)
{
    PlayFresh([] {
        const Author author;
        author.Lay("Land/Sand", {{0, 0}});
        auto& pieces = author.map->data->bList;
        // A copy, since the list is spoiled twice below and has to be whole again for the later
        // cases.
        const auto listed = pieces;
        pieces.push_back(pieces[0]);
        EXPECT_FALSE(author.map->Save());
        EXPECT_TRUE(author.HasError("\"Grass1\" is listed twice"));
        // Only the first piece is left, so the sand on the map has no entry any more.
        pieces.resize(1);
        EXPECT_FALSE(author.map->Save());
        EXPECT_TRUE(author.HasError("\"Sand1\" at (0, 0) is not listed"));
        // Both refusals come before the first file is written, so no half export is left behind.
        EXPECT_FALSE(Files::Exists(Author::PathOf("d")));

        pieces = listed;
        const std::string usual = author.map->path;
        // A path may not lead out of the maps folder, whether by ".." or by another name. The
        // error gives the path with its numbers filled in, as in /other/100-d.
        for (const char* path : {"/maps/../{0}-{1}", "/other/{0}-{1}"})
        {
            author.map->path = path;
            EXPECT_FALSE(author.map->Save());
            EXPECT_TRUE(author.HasError(Format(path, 100, "d"))) << "it names the place";
        }
        author.map->path = usual;
        // A file where the folder should be makes the writing itself fail, after all checks have
        // passed.
        ASSERT_TRUE(Files::Write(Folders::Data() + "/maps", "a file in the folder's place"));
        author.Press(Key::F5);
        // Two refusals for the list of pieces, two for the paths and one for the folder.
        EXPECT_EQ(author.log.Count("was not exported"), 5u);
        EXPECT_EQ(author.log.Count("was written"), 0u);
        EXPECT_TRUE(author.Shows("The export failed"));
    });
}

namespace {

void Upload(const std::string& token, std::string_view outcome,
            const std::function<void(const Author&)>& check)
{
    // The server is created before the author and so outlives it, and its address is known when
    // the domain is set.
    const Services services;
    const Author author(
        {{"managersettings", AssetKind::Settings, R"({"mapApi": "/map", "authToken": ")" + token + "\"}"}});
    Qel::Manager::SetDomain(services.Host());
    author.Lay("Land/Road", {{1, 0}});
    author.Lay("Land/Sand", {{3, 0}});
    author.Lay("Items/Tower", {{1, 0}});
    author.Lay("Items/Fir", {{2, 0}});
    // These two switches send the same key press to the server; the check below confirms that no
    // file is written.
    author.map->local = false;
    author.map->online = true;
    author.map->x = 6;
    author.map->y = 9;
    author.Press(Key::F5);
    // Success and refusal both end in a message, so one wait serves both tests.
    author.AwaitText(outcome);
    EXPECT_FALSE(Files::Exists(Author::PathOf("d")));
    check(author);
}

}

TEST(Editor, UploadsTheMap)
{
    PlayFresh([] {
        Upload(Services::token, "The map is uploaded", [](const Author& author) {
            EXPECT_EQ(author.log.Count("was uploaded: 100"), 1u);
            EXPECT_FALSE(author.map->HasNews());
            // The server hands back the last map it was sent, so the checks see what really
            // arrived.
            const Json sent =
                *Json::Parse(::Wait(Qel::Manager::Get(Qel::Manager::Url("/map/last")))->ToText());
            EXPECT_EQ(sent["userId"].ToText(), "");
            // Only the tower is a node; the fir is left out.
            EXPECT_EQ(sent["define"].ToText(),
                      R"({"nodes":[{"dataType":5,"key":"tower","position":"1,0"}]})");
            EXPECT_EQ(*Base64::Decode(sent["path"].ToText()),
                      WireText::BytesOf("[<0a0c>,<8485>,<0c0c>,0,[[<0100>,7],[<0300>,1]],[]]"));
            EXPECT_THAT(*Base64::Decode(sent["selectPosition"].ToText()), HasSubstr("Build-tower-(1, 0)"));
        });
    });
}

TEST(Editor, ARefusedUploadIsAnError)
{
    PlayFresh([] {
        Upload("wrong", "The upload failed: the server answered with status 401", [](const Author& author) {
            EXPECT_TRUE(author.HasError("was not uploaded"));
            EXPECT_EQ(author.log.Count("was uploaded"), 0u);
            // A failed upload keeps the changes marked as not exported.
            EXPECT_TRUE(author.map->HasNews());
        });
    });
}

TEST(Editor, ToolsWorkOnTheWholeMap)
{
    PlayFresh([] {
        const Services services;
        const Author author;
        Qel::BuildGridTerrain& map = *author.map;
        map.x = 15;
        map.y = 12;
        author.Call(map, "Full");
        // A width of 15 gives 14 columns, so with 12 rows there are 168 blocks.
        EXPECT_THAT(map.blockList, SizeIs(14 * 12));
        author.Call(map, "MakeBoundary");
        EXPECT_EQ(author.KeyAt({0, 17}), "Rock");
        EXPECT_EQ(author.KeyAt(Qel::HexCube::FromPosition({-20, 0, 3}).ToOffset()), "Rock");

        author.Lay("Covers/Crops", {{1, 1}});
        author.Lay("Covers/Trees", {{2, 2}});
        // Crops turn the ground below them into a field, while trees leave the grass as it is.
        author.Call(map, "FixCover");
        EXPECT_EQ(author.KeyAt({1, 1}), "Field");
        EXPECT_EQ(author.KeyAt({2, 2}), "Grass");

        Qel::Game::OfflineDataSettings = {Services::key, services.Address("/address"), "here", "test"};
        map.mapNo = "12";
        author.Call(map, "MakeRoad");
        // The tool asks the test server for the roads, so they appear only after its answer.
        author.AwaitServer([&] { return author.KeyAt({5, -3}) == "Road"; });

        author.Call(*author.space, "RandomPoint");
        EXPECT_EQ(map.itemIndex, 0) << "the palette has no items";
        author.Use("switchItem");
        author.Choose("Fort");
        // Each tool has to place at least one item and leave the author's choice as it was, even
        // if it places other pieces on the way.
        for (const char* tool : {"AutoPoint", "RandomCover", "RandomPoint"})
        {
            const int32_t before = map.itemIndex;
            author.Call(*author.space, tool);
            EXPECT_GT(map.itemIndex, before) << tool;
            EXPECT_EQ(map.Assets()->Name(), "Fort");
        }
        Qel::BuildItem& first = *map.GetItem({0, 0});
        author.Call(*first.Object().Find<Qel::BuildItemTerrain>(), "Blue");
        EXPECT_EQ(first.identity, 3);
    });
}
