#include "engine/base/Clock.h"
#include "engine/base/fields/FieldTable.h"
#include "engine/view/input/InputEvent.h"

#include <gtest/gtest.h>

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
        Clock::BeginFrame();
        Input::BeginFrame();
    }
};

TEST_F(InputTest, AQuickTapIsSeenInTwoFrames)
{
    Input::Feed({Kind::TouchDown, 1, {5, 6, 0}, {}});
    Input::Feed({Kind::TouchUp, 1, {7, 6, 0}, {}});
    Input::Feed({Kind::TouchDown, 1, {50, 60, 0}, {}});
    Input::Feed({Kind::KeyDown, 'a', {}, {}});
    Input::Feed({Kind::KeyUp, 'a', {}, {}});
    NextFrame();
    ASSERT_EQ(Input::TouchCount(), 1);
    EXPECT_EQ(Input::GetTouch(0).phase, Input::Phase::Began);
    EXPECT_TRUE(Input::IsKeyDown(Key('a')) && Input::IsKeyHeld(Key('a')) && !Input::IsKeyUp(Key('a')));
    NextFrame();
    ASSERT_EQ(Input::TouchCount(), 1);
    EXPECT_EQ(Input::GetTouch(0).phase, Input::Phase::Ended);
    EXPECT_EQ(Input::GetTouch(0).delta.x, 2);
    EXPECT_TRUE(!Input::IsKeyDown(Key('a')) && !Input::IsKeyHeld(Key('a')) && Input::IsKeyUp(Key('a')));
    NextFrame();
    ASSERT_EQ(Input::TouchCount(), 1);
    EXPECT_EQ(Input::GetTouch(0).position.x, 50);
    EXPECT_FALSE(Input::IsKeyUp(Key('a')));
    NextFrame();
    EXPECT_EQ(Input::GetTouch(0).phase, Input::Phase::Stationary);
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
    Input::ReleaseAll();
    NextFrame();
    EXPECT_EQ(Input::GetTouch(0).phase, Input::Phase::Ended);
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
    for (auto& entry : record->entries)
        entry.frame += Clock::FrameNumber() + 1 - first;
    Input::Reset();
    Input::StartRecording();
    const int64_t moved = Clock::FrameNumber() + 1 - first;
    Input::Play(*record);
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
