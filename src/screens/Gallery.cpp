/*
 * Drives a demo page from a state authored in the scene. The start registers handlers for clicks,
 * changes and ends; most edit one member through Set, which writes the page state and refreshes
 * the widgets, while MoveTroop reorders an array in place and refreshes by itself. Copies of a
 * Json share their content, so an edit through a copy reaches the state as well.
 */
#include "screens/Gallery.h"

#include "engine/base/Clock.h"
#include "framework/core/texts/Localization.h"
#include "framework/shell/Game.h"
#include "framework/ui/NodeHelper.h"
#include "screens/GalleryParts.h"

using Qel::UIEvent;

const FieldTable& Gallery::Fields()
{
    static const FieldTable table = FieldTable::Of<Gallery>("Gallery")
                                        .Add("node", &Gallery::node, "The root of the widgets")
                                        .Add("state", &Gallery::state, "What they show at first")
                                        .Add("pages", &Gallery::pages, "Number of pages")
                                        .Add("walker", &Gallery::walker, "Shows the floating texts");
    return table;
}

void Gallery::OnStart()
{
    // Sounds and music play through the root object.
    if (!Qel::Game::single)
        Qel::Game::Init();
    Qel::Localization::Instance().Update();
    // A clone, because the handlers edit the page state in place and the authored one would
    // otherwise change with it.
    page.state = state.Clone();
    HearButtons();
    HearWidgets();
    page.BindNode(&*node);
    page.Update();
}

void Gallery::Set(const std::string& key, Json value)
{
    page.state.Set(key, std::move(value));
    page.RefreshUI();
}

// The click data is a JSON value.
void Gallery::HearButtons()
{
    // Joins a click to a change: the node's key names the member, the old value and the parsed
    // data go in, and the result goes back through Set.
    const auto onClick = [this](const std::string& event, auto change) {
        page.OnClick(event, [this, change](std::string key, std::string data) {
            Set(key, change(page.state[key], Json::ParseOrMissing(data)));
        });
    };
    onClick("set", [](const Json&, const Json& given) { return given; });
    onClick("flip", [](const Json& old, const Json&) { return Json(!old.ToBool()); });
    onClick("append", [](const Json& old, const Json& given) {
        old.Append(given);
        return old;
    });
    onClick("inSeconds",
            [](const Json&, const Json& given) { return Json(Clock::GameTime() + given.ToNumber()); });
    // With 3 pages, 1 gives 2, 2 gives 3 and 3 gives 1 again. The number of pages is a divisor and
    // must not be 0.
    page.OnClick("nextPage", [this] { Set("page", page.state["page"].ToInt() % pages + 1); });
    page.OnClick("toast", [this](std::string type, std::string text) {
        Set("toastType", type);
        Set("toastText", text);
        Set("toastShow", page.time);
    });
    page.OnClick("countdown", [this] { CountDown(); });
    page.OnClick("say", [this](std::string type, std::string text) { walker->Say(type, text); });
}

void Gallery::HearWidgets()
{
    for (const UIEvent event : {UIEvent::Close, UIEvent::Cancel, UIEvent::Confirm, UIEvent::End})
        page.OnEvent("close", event, [this](std::string key) { Set(key, false); });
    page.OnEvent("countdown", UIEvent::End, [this] { CountDown(); });
    page.OnChange("map", [this](std::string id) { Set("map", id); });
    page.OnChange("lesson", [this](int32_t index) { Set("lesson", index); });
    page.OnChange("troop", [this](int32_t to, int32_t from) { MoveTroop(to, from); });
    page.OnChange("tip", [this](Json tip) {
        Set("tipTitle", tip["title"]);
        Set("tipShow", true);
    });
}

void Gallery::MoveTroop(int32_t to, int32_t from)
{
    // Swaps neighbours step by step, so the troops between keep their order: moving 0 to 2 turns
    // A, B, C into B, A, C and then B, C, A. Equal indices swap nothing.
    const Json troops = page.state["troops"];
    for (const int32_t step = to > from ? 1 : -1; from != to; from += step)
    {
        const Json moved = troops[from];
        troops.SetAt(size_t(from), troops[from + step]);
        troops.SetAt(size_t(from + step), moved);
    }
    page.RefreshUI();
}

void Gallery::CountDown()
{
    // The End of the countdown calls this again, so an empty tip runs through 3, 2, 1 and START!,
    // where the early return stops the chain.
    const std::string shown = page.state["tip"].ToText();
    if (shown == "START!")
        return;
    Set("tip", shown.empty() ? "3" : shown == "3" ? "2" : shown == "2" ? "1" : "START!");
    Set("tipTime", Clock::GameTime() + 1);
}
