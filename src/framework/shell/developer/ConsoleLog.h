#pragma once

#include "engine/base/Log.h"
#include "engine/base/calls/Signal.h"
#include "engine/base/fields/FieldTable.h"
#include "engine/tree/Component.h"
#include "engine/view/input/Input.h"
#include "engine/view/ui/gui/Gui.h"

#include <deque>

namespace Qel {

// The engine's log in a window of its own, for developers. Its key opens and closes it, Escape closes it, and
// a shaken device opens it.
class ConsoleLog final : public Component
{
public:
    static const FieldTable& Fields();

    Key toggleKey = Key(96); // the back-quote
    bool shakeToOpen = true;
    float shakeAcceleration = 3;
    bool restrictLogCount = false;
    int32_t maxLogs = 1000;

    bool IsVisible() const { return visible; }
    const std::deque<Log::Line>& Lines() const { return logs; }

    void OnEnable() override;
    void OnDisable() override { listening.Disconnect(); }
    void OnUpdate() override;
    void OnImmediateGui() override;

private:
    void Take(const Log::Line& line);
    void DrawContent();

    std::deque<Log::Line> logs;
    Connection listening;
    bool visible = false;
    bool collapse = false; // hides what equals the line before it
    Gui::Area windowRect;
    Vec2f scrollPosition;
    float scrollEnd = 0; // where the newest line is; who is there follows new ones
};

}
