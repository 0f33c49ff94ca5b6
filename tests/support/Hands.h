#pragma once

#include "engine/base/Clock.h"
#include "engine/tree/SceneObject.h"
#include "engine/view/input/Input.h"
#include "engine/view/input/InputEvent.h"
#include "engine/view/scene/Camera.h"
#include "engine/view/ui/Pointer.h"
#include "engine/view/ui/controls/UiControl.h"
#include "engine/view/ui/graphics/Label.h"
#include "engine/view/ui/layout/Canvas.h"
#include "engine/view/ui/layout/Rect.h"
#include "engine/view/window/Screen.h"
#include "framework/ui/NodeHelper.h"
#include "game/terrain/looks/HexShape.h"

// A player at mouse and keyboard: all goes in as input events, and frames run in between.
class Hands
{
public:
    explicit Hands(std::function<void()> runFrame) : runFrame(std::move(runFrame)) {}

    void Wait(int frames) const
    {
        for (int i = 0; i < frames; i++)
            runFrame();
    }

    // The texts of all active labels, with "|" after each.
    static std::string Texts()
    {
        std::string texts;
        for (const ::Label* label : OnCanvases<::Label>())
            texts += label->GetText() + "|";
        return texts;
    }

    // The control whose own or nearest event key is this one. Of several, as in a list, the row counts them
    // from 0. Empty when it is hidden, disabled, off the screen or covered.
    static std::optional<Vec2f> PlaceOfControl(std::string_view key, int row = 0)
    {
        for (const UiControl* control : OnCanvases<UiControl>())
            if (KeyOf(control->Object()) == key && row-- == 0)
                return control->IsInteractable() ? PlaceOf(control->Object()) : std::nullopt;
        return std::nullopt;
    }
    // The control that shows this text.
    static std::optional<Vec2f> PlaceOfText(std::string_view text)
    {
        for (const ::Label* label : OnCanvases<::Label>())
            if (const UiControl* control =
                    label->GetText() == text ? ControlAround(&label->Object()) : nullptr)
                if (const auto place = PlaceOf(control->Object()); place && control->IsInteractable())
                    return place;
        return std::nullopt;
    }
    static Vec2f PlaceOfCell(Vec2i cell)
    {
        const Vec3f pixel = Camera::Main()->WorldToScreen(HexShape::Centre(cell));
        return {pixel.x, pixel.y};
    }

    // False when there is nothing to click.
    bool Click(std::string_view key, int row = 0) const
    {
        return ClickAt(AwaitSight([&] { return PlaceOfControl(key, row); }));
    }
    bool ClickText(std::string_view text) const
    {
        return ClickAt(AwaitSight([&] { return PlaceOfText(text); }));
    }
    bool ClickAt(std::optional<Vec2f> pixel, int button = 0) const
    {
        if (!AwaitSight([&] { return pixel; }))
            return false;
        for (const Kind kind : {Kind::MouseMove, Kind::ButtonDown, Kind::ButtonUp})
            Send(kind, button, *pixel);
        return true;
    }
    void RightClick(Vec2i cell) const { ClickAt(PlaceOfCell(cell), 1); }

    // It rests at the end before it lets go, so that nothing glides on.
    void Drag(Vec2f from, Vec2f to, int steps = 8) const
    {
        AwaitSight([&] { return std::optional(from); });
        Send(Kind::MouseMove, 0, from);
        Send(Kind::ButtonDown, 0, from);
        for (int i = 1; i <= steps + 3; i++)
            Send(Kind::MouseMove, 0, from + (to - from) * (float(std::min(i, steps)) / float(steps)));
        Send(Kind::ButtonUp, 0, to);
    }
    // A quick drag as the device reports it, whatever falls between two frames: it begins that far into a
    // frame, and a mouse moves on after it was let go. Fingers count from 1.
    void Flick(Vec2f from, Vec2f to, double seconds, double intoFrame, int finger = 0) const
    {
        constexpr double reportSeconds = 0.008;
        double frameEnd = Clock::RealFrameTime();
        const auto report = [&](double time, Kind mouse, Kind touch, Vec2f pixel) {
            for (; time >= frameEnd; frameEnd += Clock::RealFrameTime())
                runFrame();
            Input::Feed({finger > 0 ? touch : mouse, finger, {pixel.x, pixel.y, 0}, {}});
        };
        report(intoFrame, Kind::ButtonDown, Kind::TouchDown, from);
        for (double time = reportSeconds; time < seconds; time += reportSeconds)
            report(intoFrame + time, Kind::MouseMove, Kind::TouchMove,
                   from + (to - from) * float(time / seconds));
        report(intoFrame + seconds, Kind::ButtonUp, Kind::TouchUp, to);
        if (finger == 0)
            report(intoFrame + seconds, Kind::MouseMove, Kind::TouchMove, to + (to - from) * 0.2f);
        Wait(4);
    }
    // Drags the land until the cell is near the middle of the screen, or the camera goes no further.
    void Look(Vec2i cell) const
    {
        const Vec2f middle = {float(Screen::Size().x) / 2, float(Screen::Size().y) / 2};
        for (int tries = 0; tries < 30; tries++)
        {
            const Vec3f away = Camera::Main()->WorldToScreen(HexShape::Centre(cell));
            // What is behind the camera is mirrored.
            const Vec2f way = (middle - Vec2f{away.x, away.y}) * (away.z > 0 ? 1.0f : -1.0f);
            const float length = std::hypot(way.x, way.y);
            if (length < 60)
                return;
            const Vec2f pull = way * (std::min(length, middle.y * 0.7f) / length);
            Drag(middle - pull * 0.5f, middle + pull * 0.5f);
        }
    }
    void Wheel(float turns) const { Send(Kind::Scroll, 0, {0, turns}); }

    // Into the field that has the focus.
    void Type(const std::string& text) const
    {
        Input::Feed({Kind::Text, 0, {}, text});
        runFrame();
    }
    void Press(Key key) const
    {
        Send(Kind::KeyDown, int32_t(key), {});
        Send(Kind::KeyUp, int32_t(key), {});
    }

    void Send(InputEvent::Kind kind, int32_t code, Vec2f pixel) const
    {
        Input::Feed({kind, code, {pixel.x, pixel.y, 0}, {}});
        runFrame();
    }

private:
    using Kind = InputEvent::Kind;

    // A player presses nothing before he has seen it.
    std::optional<Vec2f> AwaitSight(const std::function<std::optional<Vec2f>()>& find) const
    {
        std::optional<Vec2f> place = find();
        for (int frames = 0; frames < 60 && place && !Pointer::IsMeant(*place); frames++)
        {
            runFrame();
            place = find();
        }
        return place;
    }

    template <class T>
    static std::vector<T*> OnCanvases()
    {
        std::vector<T*> all;
        for (const ::Canvas* canvas : ::Canvas::All())
            std::ranges::copy(canvas->Object().FindBelow<T>(), std::back_inserter(all));
        return all;
    }

    static std::string KeyOf(const SceneObject& control)
    {
        for (const SceneObject* object = &control; object; object = object->Parent())
            for (const Qel::NodeHelper* node : object->FindAll<Qel::NodeHelper>())
                if (!node->eventKey.empty())
                    return node->eventKey;
        return {};
    }

    static const UiControl* ControlAround(const SceneObject* object)
    {
        while (object && !object->Find<UiControl>())
            object = object->Parent();
        return object ? object->Find<UiControl>() : nullptr;
    }

    // The middle if a click there reaches the control, or else a corner: a dialog covers the middle of its
    // shade.
    static std::optional<Vec2f> PlaceOf(const SceneObject& control)
    {
        const ::Rect& box = *control.Find<::Rect>();
        for (const Vec2f share : {Vec2f{0.5f, 0.5f}, Vec2f{0.1f, 0.1f}, Vec2f{0.9f, 0.9f}})
        {
            const Vec2f pixel = box.ToPixels(
                {(share.x - box.Pivot().x) * box.Size().x, (share.y - box.Pivot().y) * box.Size().y});
            const auto hits = Pointer::Raycast(pixel);
            if (!hits.empty() && ControlAround(hits.front().object) == control.Find<UiControl>())
                return pixel;
        }
        return std::nullopt;
    }

    const std::function<void()> runFrame;
};
