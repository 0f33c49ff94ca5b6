/*
 * Times two costs of the interface: refreshing a bound table and drawing a chat. Table builds its
 * page from a template written out in the code and holds two ready states; the refreshing
 * benchmarks hand these to the page or refresh a single row, and ReadAll does the bare comparing
 * on the same data. DrawChat fills a template of the game once and then draws it again and again.
 * All share one program, opened by the first that needs it, so each ends its scene before the next
 * begins.
 */
#include "GameClasses.h"
#include "bench/Allocations.h"
#include "engine/tree/Frame.h"
#include "engine/tree/ObjectTree.h"
#include "engine/tree/templates/ObjectCopy.h"
#include "engine/tree/templates/Template.h"
#include "engine/view/DrawList.h"
#include "engine/view/ui/Interface.h"
#include "engine/view/ui/layout/Canvas.h"
#include "framework/shell/Program.h"
#include "framework/ui/BasePage.h"
#include "framework/ui/NodeHelper.h"
#include "tests/support/TestFolder.h"

// The refresh of a page with 1,000 rows of ten bound widgets, beside a loop that only reads the same values
// and compares them with what it read last. And the drawing of a chat of 1,000 messages, of which ten are in
// sight, beside the ten alone.
namespace {

void OpenContent()
{
    // Being static, both are made in the first call and kept for the later ones. The folder comes
    // first and so outlasts the program at exit.
    static const TestFolder data;
    static const auto program = *Qel::Program::Open({.registerClasses = RegisterGameClasses,
                                                     .display = Qel::Program::Display::None,
                                                     .data = data.Path(),
                                                     .packaged = BUILD_FOLDER "/packaged"});
}

constexpr int rowCount = 1'000;
constexpr std::string_view names[] = {"name", "guild",  "title", "note", "place",
                                      "wins", "losses", "score", "gold", "rank"};

constexpr size_t textCount = 5; // the others are numbers

// Every value of every row differs from that of another step.
Json Rows(int step)
{
    const Json rows = Json::Array();
    for (int i = 0; i < rowCount; i++)
    {
        // Append returns a handle to the new row, so what is set below lands in the list. Row 3,
        // column 2 gets 5 in step 0 and 6 in step 1.
        const Json row = rows.Append(Json::Object());
        for (size_t k = 0; k < std::size(names); k++)
        {
            const int value = i + int(k) + step;
            row.Set(names[k], k < textCount ? Json(Format("a text of its own {0}", value)) : Json(value));
        }
    }
    return Json::Object({{"rows", rows}});
}

class Table
{
public:
    Table()
    {
        OpenContent();
        std::string widgets;
        // Format fills in the numbered braces and leaves those of the JSON as they are. Only the
        // first widget goes without a comma before it.
        for (size_t k = 0; k < std::size(names); k++)
            widgets +=
                Format(R"({0}{"components": [{"Rect": {}}, {"Label": {}}, {"{1}": {"dataKey": "{2}"}}]})",
                       k == 0 ? "" : ", ", k < textCount ? "TextHelper" : "NumberHelper", names[k]);
        // The list's item "#row" names the second child, which is inactive and serves as the
        // pattern of the rows. The data keys have to match those that Rows writes.
        const auto file =
            Template::Read("table", R"({"components": [{"NodeHelper": {"leaf": false}}], "children": [
            {"components": [{"Rect": {}}, {"ListHelper": {"dataKey": "rows", "item": "#row"}}]},
            {"id": "row", "active": false, "components": [{"Rect": {}}, {"NodeHelper": {"leaf": false}}],
             "children": [)" + widgets + "]}]}");
        root = Instantiate(static_cast<const Template&>(**file).Root());
        page.BindNode(root->Find<Qel::NodeHelper>());
        // Showing both states once puts the first building of the rows outside the measurement. It
        // ends on states[1], which RefreshUnchanged then repeats, while RefreshChanged begins with
        // the other.
        for (const Json& state : states)
            Refresh(state);
    }
    // This runs before the members are destroyed, so the page still exists while the scene with
    // its nodes ends.
    ~Table() { ObjectTree::Get().EndScene(); }

    void Refresh(const Json& state)
    {
        page.state = state;
        page.RefreshUI();
        page.Update();
    }

    const Json states[2] = {Rows(0), Rows(1)};
    Qel::BasePage page;
    SceneObject* root = nullptr;
};

void RefreshChanged(benchmark::State& state)
{
    Table table;
    size_t turn = 0;
    // Declared after the table and so destroyed before it: neither building the table nor ending
    // its scene is counted.
    const AllocationCount count(state);
    for (auto _ : state)
        table.Refresh(table.states[turn++ % 2]);
}

void RefreshUnchanged(benchmark::State& state)
{
    Table table;
    const AllocationCount count(state);
    for (auto _ : state)
        table.Refresh(table.states[1]);
}

void RefreshRow(benchmark::State& state)
{
    Table table;
    auto* list = table.root->Child(0)->Find<Qel::NodeHelper>();
    auto* row = list->Object().Child(rowCount / 2)->Find<Qel::NodeHelper>();
    row->childRefreshKey = "row";
    list->BindEvent(row);
    const AllocationCount count(state);
    for (auto _ : state)
    {
        table.page.RefreshChildUI("row");
        table.page.Update();
    }
}

void ReadAll(benchmark::State& state)
{
    Table table;
    // Nothing is known at first, so the first iteration stores the values and the later ones only
    // compare. The list is flat: row 3, column 2 is at 32.
    std::vector<Json> known(rowCount * std::size(names));
    const AllocationCount count(state);
    for (auto _ : state)
    {
        const Json rows = table.page.state["rows"];
        size_t changed = 0;
        for (int i = 0; i < rowCount; i++)
            for (size_t k = 0; k < std::size(names); k++)
                if (const Json value = rows[i][names[k]]; !(known[size_t(i) * std::size(names) + k] == value))
                {
                    known[size_t(i) * std::size(names) + k] = value;
                    changed++;
                }
        benchmark::DoNotOptimize(changed);
    }
}

void DrawChat(benchmark::State& state, int count)
{
    OpenContent();
    const Json messages = Json::Array();
    for (int i = 0; i < count; i++)
        messages.Append(Json::Object({{"self", i % 3 == 0},
                                      {"content", Format("Hold the bridge, I am there in {0} minutes", i)},
                                      {"user", Json::Object({{"nickName", Format("Player {0}", i)}})}}));
    SceneObject* canvas = SceneObject::New("Page");
    canvas->Add<Canvas>();
    SceneObject* talk = Instantiate(Assets::Load<Template>("Social/Talk")->Root(), canvas);
    Qel::BasePage page;
    page.BindNode(talk->Find<Qel::NodeHelper>());
    page.state = Json::Object(
        {{"chat", Json::Object({{"channel", "all"}, {"data", Json::Object({{"all", messages}})}})}});
    page.RefreshUI();
    page.Update();
    // One drawing goes ahead of the times; the loop then draws a page that no longer changes.
    Interface::Draw();
    for (auto _ : state)
        benchmark::DoNotOptimize(Interface::Draw().Indices().size());
    ObjectTree::Get().EndScene();
}

}

// About ten messages are in sight either way, so the two figures differ by what the other 990
// cost.
BENCHMARK_CAPTURE(DrawChat, long, 1'000)->Name("Chat/long");
BENCHMARK_CAPTURE(DrawChat, inSight, 10)->Name("Chat/inSight");
BENCHMARK(RefreshChanged)->Name("Refresh/changed");
BENCHMARK(RefreshUnchanged)->Name("Refresh/unchanged");
BENCHMARK(RefreshRow)->Name("Refresh/row");
BENCHMARK(ReadAll)->Name("Refresh/reading");
