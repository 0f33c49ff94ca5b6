/*
 * Gives interface tests a canvas, boxes placed by pixel, objects read from scene text and a mouse.
 * The helpers feed an event into Input and then run a whole frame, so its effects are there when
 * they return. Each test starts with fresh input and a new canvas, and its scene ends with it; the
 * frame steps and registered elements are set up once and stay for the tests that follow.
 */
#pragma once

#include "engine/base/Clock.h"
#include "engine/base/fields/FieldTable.h"
#include "engine/tree/Frame.h"
#include "engine/tree/ObjectTree.h"
#include "engine/tree/SceneObject.h"
#include "engine/tree/templates/ObjectCopy.h"
#include "engine/tree/templates/Template.h"
#include "engine/view/DrawList.h"
#include "engine/view/input/InputEvent.h"
#include "engine/view/ui/Interface.h"
#include "engine/view/ui/Pointer.h"
#include "engine/view/ui/layout/Canvas.h"
#include "engine/view/ui/layout/Rect.h"
#include "engine/view/window/Screen.h"

#include <gmock/gmock.h>

// A canvas of 1000 x 500 units on as many pixels, and a mouse.
class TestPage : public testing::Test
{
protected:
    TestPage()
    {
        Screen::SetSize({1000, 500});
        Input::Reset();
        canvas = SceneObject::New("Canvas");
        canvas->Add<Canvas>();
    }
    ~TestPage() override { ObjectTree::Get().EndScene(); }

    // The lower left corner at a pixel.
    static SceneObject* Box(SceneObject* parent, Vec2f corner, Vec2f size)
    {
        SceneObject* object = SceneObject::New("Box", parent);
        Rect* rect = object->Add<Rect>();
        rect->SetSize(size);
        rect->MoveCornerTo(corner + parent->Find<Rect>()->Low());
        return object;
    }

    // An object as scene files hold it.
    SceneObject* FromContent(std::string_view text)
    {
        static const bool known = (Interface::RegisterElements(), true);
        const auto file = Template::Read("test", text);
        EXPECT_TRUE(known && file) << (file ? "" : file.ErrorText());
        return file ? Instantiate(static_cast<const Template&>(**file).Root(), canvas) : nullptr;
    }

    template <class T>
    T* Add(Vec2f corner, Vec2f size)
    {
        return Box(canvas, corner, size)->Add<T>();
    }

    static void RunFrame()
    {
        // Registered again for each test, the input step would run several times a frame.
        static const bool started = [] {
            Frame::At(Frame::Step::Input, Input::BeginFrame).KeepForever();
            Interface::Start();
            return true;
        }();
        ASSERT_TRUE(started);
        Frame::Run();
        Interface::Draw();
    }

    static void Mouse(InputEvent::Kind kind, Vec2f pixel)
    {
        Input::Feed({kind, 0, {pixel.x, pixel.y, 0}, {}});
        RunFrame();
    }
    static void Press(Vec2f pixel) { Mouse(InputEvent::Kind::ButtonDown, pixel); }
    static void Move(Vec2f pixel) { Mouse(InputEvent::Kind::MouseMove, pixel); }
    static void Release(Vec2f pixel) { Mouse(InputEvent::Kind::ButtonUp, pixel); }
    // Takes two frames, one for the press and one for the release, which matters where the clock
    // has a step.
    static void Click(Vec2f pixel)
    {
        Press(pixel);
        Release(pixel);
    }

    SceneObject* canvas;
};

// Compares both coordinates with a tolerance of 0.01.
MATCHER_P2(IsAt, x, y, "")
{
    return std::abs(arg.x - float(x)) < 0.01f && std::abs(arg.y - float(y)) < 0.01f;
}
