/*
 * Checks how raw input events become the state that a frame sees, and how a run is recorded,
 * written as text and played again. Tests feed events and then begin a frame; Input decides how
 * many of the waiting events that frame may take, so that a press and its release are not lost in
 * one frame. Input and Clock are shared by the whole process, so the fixture resets both around
 * each test and fixes the length of a frame.
 */
#include "engine/base/Clock.h"
#include "engine/base/fields/FieldTable.h"
#include "engine/base/text/Format.h"
#include "engine/view/input/InputEvent.h"

#include <gtest/gtest.h>

#include <array>

namespace {

using Kind = InputEvent::Kind;

class InputTest : public testing::Test
{
protected:
    void SetUp() override
    {
        Input::Reset();
        Clock::SetStep(0.1);
    }
    void TearDown() override
    {
        Input::Reset();
        Clock::SetStep(0);
    }
    static void NextFrame()
    {
        // The clock goes first because recorded events are tied to its frame number.
        Clock::BeginFrame();
        Input::BeginFrame();
    }
    // The first finger and all else that is not at rest.
    static std::string Seen()
    {
        // The phase is used as an index, so this order must match that of Input::Phase.
        constexpr std::array phases = {"Began", "Moved", "Stationary", "Ended", "Cancelled"};
        const Input::Touch& touch = Input::GetTouch(0);
        std::string seen = Format("{0} {1}", phases[size_t(touch.phase)], touch.position.x);
        if (touch.delta.x != 0)
            seen += Format(" by {0}", touch.delta.x);
        if (const float mouse = Input::MousePosition().x; mouse != 0)
            seen += Format(" mouse {0}", mouse);
        if (Input::MouseScroll().y != 0)
            seen += " turned";
        if (!Input::TypedText().empty())
            seen += Format(" {0}", Input::TypedText());
        // The three key queries must agree; a state that contradicts itself prints neither "a
        // down" nor "a up".
        if (Input::IsKeyDown(Key('a')) && Input::IsKeyHeld(Key('a')) && !Input::IsKeyUp(Key('a')))
            seen += " a down";
        if (!Input::IsKeyDown(Key('a')) && !Input::IsKeyHeld(Key('a')) && Input::IsKeyUp(Key('a')))
            seen += " a up";
        return seen;
    }
};

TEST_F(InputTest, WhatHappensBetweenTwoFramesIsSeenInItsOrderAndPlace)
{
    struct Case
    {
        std::vector<InputEvent> events;
        std::vector<std::string> frames;
    };
    const Vec3f a = {5, 6, 0}, b = {7, 6, 0}, c = {50, 60, 0};
    // All events of a case are fed before its first frame. In the first case the press gets a
    // frame of its own; both moves and the release then share one, so the step is 50 - 5 = 45. The
    // second press waits for the third frame, together with the key's press, and the key's release
    // for the fourth. In the second case the move to 50 waits for the frame after the release,
    // which therefore is still seen at 7.
    const Case cases[] = {
        {{{Kind::TouchDown, 1, a, {}},
          {Kind::TouchMove, 1, b, {}},
          {Kind::TouchMove, 1, c, {}},
          {Kind::TouchUp, 1, c, {}},
          {Kind::TouchDown, 1, b, {}},
          {Kind::KeyDown, 'a', {}, {}},
          {Kind::KeyUp, 'a', {}, {}}},
         {"Began 5", "Ended 50 by 45", "Began 7 a down", "Stationary 7 a up"}},
        {{{Kind::MouseMove, 0, a, {}},
          {Kind::ButtonDown, 0, a, {}},
          {Kind::MouseMove, 0, b, {}},
          {Kind::ButtonUp, 0, b, {}},
          {Kind::MouseMove, 0, c, {}},
          {Kind::ButtonDown, 0, c, {}}},
         {"Began 5 mouse 5", "Ended 7 by 2 mouse 7", "Began 50 mouse 50"}},
        {{{Kind::ButtonDown, 0, a, {}},
          {Kind::MouseMove, 0, b, {}},
          {Kind::Scroll, 0, {0, 1, 0}, {}},
          {Kind::Text, 0, {}, "x"}},
         {"Began 5 mouse 5", "Moved 7 by 2 mouse 7 turned x"}},
        {{{Kind::ButtonDown, 0, a, {}}, {Kind::ReleaseAll, 0, {}, {}}, {Kind::ButtonDown, 0, b, {}}},
         {"Began 5 mouse 5", "Cancelled 5 mouse 5", "Began 7 mouse 7"}},
        {{{Kind::TouchDown, 1, a, {}}, {Kind::ReleaseAll, 0, {}, {}}, {Kind::TouchUp, 1, a, {}}},
         {"Began 5", "Cancelled 5"}}};
    for (const Case& one : cases)
    {
        Input::Reset();
        // Puts the mouse at x 0, which Seen leaves out, so that it shows up only once a case moves
        // it.
        Input::Feed({Kind::MouseMove, 0, {}, {}});
        NextFrame();
        for (const InputEvent& event : one.events)
            Input::Feed(event);
        for (const std::string& frame : one.frames)
        {
            NextFrame();
            EXPECT_EQ(Seen(), frame);
        }
    }
}

TEST_F(InputTest, TheLeftButtonIsAlsoATouch)
{
    Input::Feed({Kind::ButtonDown, 0, {10, 20, 0}, {}});
    NextFrame();
    EXPECT_TRUE(Input::IsButtonDown(0));
    ASSERT_EQ(Input::TouchCount(), 1);
    Input::Feed({Kind::MouseMove, 0, {13, 20, 0}, {}});
    NextFrame();
    EXPECT_EQ(Input::GetTouch(0).phase, Input::Phase::Moved);
    EXPECT_EQ(Input::GetTouch(0).delta.x, 3);
    // Letting go of everything cancels the touch instead of ending it, while the button is
    // reported as released. The touch is still counted in that frame and gone in the next.
    Input::ReleaseAll();
    NextFrame();
    EXPECT_EQ(Input::GetTouch(0).phase, Input::Phase::Cancelled);
    EXPECT_TRUE(Input::IsButtonUp(0));
    NextFrame();
    EXPECT_EQ(Input::TouchCount(), 0);
    Input::Feed({Kind::MouseMove, 0, {1, 2, 0}, {}});
    NextFrame();
    EXPECT_EQ(Input::TouchCount(), 0) << "moving the mouse alone touches nothing";
}

TEST_F(InputTest, ARecordedRunGivesTheSameEventsAgain)
{
    Input::StartRecording();
    const std::vector<std::vector<InputEvent>> frames = {
        {{Kind::MouseMove, 0, {0.1f, 700.25f, 0}, {}}, {Kind::ButtonDown, 0, {3, 4, 0}, {}}},
        {{Kind::ButtonUp, 0, {3, 4, 0}, {}}, {Kind::Scroll, 0, {0, -1.5f, 0}, {}}},
        {},
        {{Kind::KeyDown, int32_t(Key::Escape), {}, {}},
         {Kind::KeyDown, '5', {}, {}},
         {Kind::Text, 0, {}, "六 5"}},
        {{Kind::TouchDown, 2, {1, 1, 0}, {}}, {Kind::TouchCancel, 2, {1, 1, 0}, {}}},
        {}};
    // The next BeginFrame raises the number by one, so this is the frame of the first events.
    const int64_t first = Clock::FrameNumber() + 1;
    for (const auto& events : frames)
    {
        for (const InputEvent& event : events)
            Input::Feed(event);
        NextFrame();
    }
    const std::string text = Input::Recorded().Write();
    EXPECT_NE(text.find("KeyDown Escape\n"), std::string::npos) << text;

    auto record = InputRecord::Read(text, "run.txt");
    ASSERT_TRUE(record) << record.ErrorText();
    EXPECT_EQ(record->Write(), text);
    // Shifts the record so that it starts with the coming frame. If the first frame was 10, the
    // six frames end at 15, the shift is 15 + 1 - 10 = 6, and entries of frame 10 play in frame
    // 16.
    for (auto& entry : record->entries)
        entry.frame += Clock::FrameNumber() + 1 - first;
    Input::Reset();
    Input::StartRecording();
    // Must be taken before the clock moves on, so that it equals the shift above and can be undone
    // below.
    const int64_t moved = Clock::FrameNumber() + 1 - first;
    Input::Play(*record);
    // Live input during playback must not get into the new record, or the texts would differ at
    // the end.
    Input::Feed({Kind::KeyDown, 'x', {}, {}});
    for (size_t i = 0; i < frames.size(); i++)
    {
        NextFrame();
        if (i == 3)
            EXPECT_EQ(Input::TypedText(), "六 5");
    }
    InputRecord again = Input::Recorded();
    for (auto& entry : again.entries)
        entry.frame -= moved;
    EXPECT_EQ(again.Write(), text);
}

TEST_F(InputTest, ContentCanNameEveryKey)
{
    FieldContext context;
    for (const auto& [name, code] : {std::pair{"`", 96}, {"a", 97}, {"7", 55}, {"Escape", 27}})
    {
        // Starts as no key, so a name that is not understood cannot pass by chance.
        Key key = Key::None;
        FieldCodec<Key>::Read(key, Json(name), context);
        EXPECT_EQ(int(key), code);
    }
}

TEST_F(InputTest, MistakesInARecordAreToldWithTheirLine)
{
    for (const auto& [text, expected] :
         {std::pair{"# a note\n\n1 KeyDown Escape\nx KeyUp a", "run.txt:4: \"x\" is no frame number"},
          {"1 Jump", "run.txt:1: there is no event \"Jump\""},
          {"1 MouseMove 4", "run.txt:1: \"\" is no number"},
          {"1 KeyDown Escap", "run.txt:1: \"Escap\" is no key"},
          {"1 MouseMove 4 5 6", "run.txt:1: \"6\" is too much"}})
    {
        const auto record = InputRecord::Read(text, "run.txt");
        ASSERT_FALSE(record);
        EXPECT_EQ(record.ErrorText(), expected);
    }
}

}
