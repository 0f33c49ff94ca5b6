/*
 * Checks what one frame does, in which order, and that a failure in one callback leaves the others
 * running. Components and handlers write their names to a shared list, which is then compared with
 * the expected order. Objects are told of their creation at once, while starts, updates and the
 * end of destroyed objects come at fixed places of the frame.
 */
#include "engine/tree/Frame.h"

#include "engine/base/Clock.h"
#include "engine/run/MainThread.h"
#include "engine/run/Routines.h"
#include "engine/run/Tasks.h"
#include "tests/engine/tree/Recorder.h"

using testing::ElementsAre;

namespace {

class FrameTest : public TreeTest
{
};

Routine Steps(std::vector<std::string>& told)
{
    co_yield Wait::Frame();
    told.push_back("routine");
}

Task<> Awaits(std::vector<std::string>& told)
{
    co_await Tasks::NextFrame();
    told.push_back("task");
}

}

TEST_F(FrameTest, GoesInItsOrder)
{
    using enum Frame::Step;
    const std::pair<Frame::Step, const char*> steps[] = {
        {Input, "input"},     {Tweens, "tweens"}, {Effects, "effects"}, {Layout, "layout"},
        {Drawing, "drawing"}, {Show, "show"},     {End, "end"}};
    std::vector<Connection> connections;
    for (const auto& [step, name] : steps)
        connections.push_back(Frame::At(step, [this, name] { told.push_back(name); }));

    SceneObject* object = SceneObject::New("a");
    Recorder* component = object->Add<Recorder>();
    SceneObject::New("kept")->Add<Recorder>();
    // A new root is put at the end of the list, so this is the one made just above.
    SceneObject* kept = ObjectTree::Get().Roots().back();
    kept->KeepAcrossScenes();
    EXPECT_THAT(told, ElementsAre("a create", "a enable", "kept create", "kept enable"));
    told.clear();

    component->CallLater("call", 0, [this] { told.push_back("timed call"); });
    // Uses up the starts, so that the list of the second frame holds only what comes back in every
    // frame and what is added below.
    Frame::Run();
    told.clear();

    // Leaves one piece of each kind of waiting work: a timed call, a routine, a task and a posted
    // job. The list below shows in which order the frame takes them.
    component->CallLater("call", 0, [this] { told.push_back("timed call"); });
    component->StartRoutine(Steps(told));
    Awaits(told).Detach();
    MainThread::Post([this] { told.push_back("posted"); });
    // Only marks the object. It still gets its update, late update and gui, and is disabled and
    // destroyed after the picture is shown.
    object->Destroy();
    Frame::Run();
    // The kept object goes before the other, though it was made after it.
    EXPECT_THAT(told, ElementsAre("input", "kept update", "a update", "timed call", "tweens", "routine",
                                  "task", "posted", "effects", "kept late", "a late", "layout", "drawing",
                                  "kept gui", "a gui", "show", "a disable", "a destroy", "end"));
}

TEST_F(FrameTest, AFailingCallbackEndsOnlyItself)
{
    struct Failing : Component
    {
        void OnUpdate() override { throw std::runtime_error("broken update"); }
        void OnDestroy() override { throw std::runtime_error("broken end"); }
    };
    // Placed below another object, so that the log has to give the whole path and not just the
    // name.
    SceneObject::New("failing", SceneObject::New("above"))->Add<Failing>();
    SceneObject::New("b")->Add<Recorder>();
    const Connection broken = Frame::At(Frame::Step::Input, [] { throw std::runtime_error("broken input"); });
    told.clear();
    Log::Capture log;
    Frame::Run();
    EXPECT_THAT(told, ElementsAre("b start", "b update", "b late", "b gui"));
    Frame::Run();
    // Destroys "above" and with it the failing component, whose second exception must not leave
    // this call.
    ObjectTree::Get().Roots()[0]->DestroyNow();
    // A failing handler is logged in each of the two frames. The broken update also runs twice,
    // but a component's failure is logged once for each callback.
    EXPECT_EQ(log.Count("broken input"), 2u);
    // Each place is told once.
    for (const char* text : {"Failing at above/failing: std::runtime_error: broken update",
                             "Failing at above/failing: std::runtime_error: broken end"})
        EXPECT_EQ(log.Count(text), 1u) << text;
}

TEST_F(FrameTest, WhatIsMadeDuringAStepJoinsFromTheNext)
{
    struct Maker : Component
    {
        void OnUpdate() override
        {
            // The exchange returns the old value, so the object is made at the first update only.
            if (!std::exchange(made, true))
                SceneObject::New("young")->Add<Recorder>();
        }
        bool made = false;
    };
    SceneObject::New("maker")->Add<Maker>();
    Frame::Run();
    // The update is already under way when the object is made, so it gets no update in this frame,
    // but it joins the later steps.
    EXPECT_THAT(told, ElementsAre("young create", "young enable", "young start", "young late", "young gui"));
}
