/*
 * Gathers log lines while enabled and draws them in an immediate-mode window. OnEnable connects
 * Take to the log, so lines are also gathered while the window is hidden. OnUpdate turns keys and
 * shaking into visibility, and OnImmediateGui then draws through DrawContent. The scroll position
 * and its end are carried from frame to frame, which lets the view follow new lines.
 */
#include "framework/shell/developer/ConsoleLog.h"

#include "engine/run/MainThread.h"
#include "engine/view/window/Screen.h"

#include <algorithm>

namespace Qel {

namespace {

constexpr float margin = 20;
constexpr float belowAllLines = 1e6f;

Color ColorOf(Log::Severity severity)
{
    switch (severity)
    {
    case Log::Severity::Error:
    case Log::Severity::Exception:
        return {1, 0, 0, 1};
    case Log::Severity::Warning:
        return {1, 0.92156863f, 0.015686275f, 1};
    default:
        return {1, 1, 1, 1};
    }
}

}

const FieldTable& ConsoleLog::Fields()
{
    static const FieldTable table =
        FieldTable::Of<ConsoleLog>("ConsoleLog")
            .Add("toggleKey", &ConsoleLog::toggleKey, "Opens and closes the window")
            .Add("shakeToOpen", &ConsoleLog::shakeToOpen, "A shaken device opens it too")
            .Add("shakeAcceleration", &ConsoleLog::shakeAcceleration, "How hard: squared, 1 lies still")
            .Add("restrictLogCount", &ConsoleLog::restrictLogCount, "Forget the oldest lines")
            .Add("maxLogs", &ConsoleLog::maxLogs, "How many lines are then kept");
    return table;
}

void ConsoleLog::OnEnable()
{
    // A width of 0 means not placed yet; enabling it again keeps the place the user dragged it to.
    // A screen 1280 wide gives a window of 1240.
    if (windowRect.width == 0)
        windowRect = {margin, margin, float(Screen::Size().x) - 2 * margin,
                      float(Screen::Size().y) - 2 * margin};
    listening = MainThread::LogWritten().Add([this](const Log::Line& line) { Take(line); });
}

void ConsoleLog::Take(const Log::Line& line)
{
    logs.push_back({line.severity, Log::WithoutColours(line.text), line.stack});
    // A loop, because the limit may be switched on or lowered while many lines are held. A
    // negative limit counts as 0; converted as it is, it would become a huge one.
    while (restrictLogCount && logs.size() > size_t(std::max(maxLogs, 0)))
        logs.pop_front();
}

void ConsoleLog::OnUpdate()
{
    // A name may hold its character.
    if (Input::IsKeyDown(toggleKey) && (visible || !Input::IsTextEntryOn()))
        visible = !visible;
    if (visible && Input::IsKeyDown(Key::Escape))
    {
        visible = false;
        // Or the page below would take it too.
        Input::TakeKey(Key::Escape);
    }
    // The squared length saves a root, so the limit is squared too: 3 means about 1.73 times the
    // pull at rest.
    const Vec3f shaken = Input::Acceleration();
    if (shakeToOpen && Dot(shaken, shaken) > shakeAcceleration)
        visible = true;
}

void ConsoleLog::OnImmediateGui()
{
    // It opens at the newest line. The first frame only finds out where that is.
    if (!visible)
        scrollPosition.y = scrollEnd = belowAllLines;
    else
        windowRect = Gui::Window(123456, windowRect, "Console", [this] { DrawContent(); });
}

void ConsoleLog::DrawContent()
{
    scrollPosition = Gui::BeginScroll(scrollPosition, scrollEnd, 1);
    // Compared with the end of the frame before, since the new one is known only after the lines
    // are drawn.
    const bool isAtEnd = scrollPosition.y >= scrollEnd;
    const Log::Line* last = nullptr;
    for (const Log::Line& line : logs)
    {
        // Only neighbours are compared, and only by text: A, A, B, A is shown as A, B, A.
        if (!(collapse && last && last->text == line.text))
        {
            Gui::SetColor(ColorOf(line.severity));
            Gui::Label(line.text);
            if (!line.stack.empty())
                Gui::Label(line.stack);
        }
        last = &line;
    }
    Gui::SetColor({1, 1, 1, 1});
    // EndScroll gives what is left below the position. At 300 with 40 left the end is 340, and a
    // view that stood at the end moves there; one further up stays.
    scrollEnd = std::max(scrollPosition.y + Gui::EndScroll(), 0.0f);
    if (isAtEnd)
        scrollPosition.y = scrollEnd;
    Gui::BeginRow();
    if (Gui::Button("Clear"))
        logs.clear();
    collapse = Gui::Toggle(collapse, "Collapse");
    if (Gui::Button("Close (Escape)"))
        visible = false;
    Gui::EndRow();
    Gui::DragWindow({0, 0, 10000, 20});
}

}
