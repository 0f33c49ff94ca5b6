#include "engine/tree/Frame.h"

#include "engine/base/Clock.h"
#include "engine/run/MainThread.h"
#include "engine/run/Routines.h"
#include "engine/run/Tasks.h"
#include "engine/run/TimedCalls.h"
#include "engine/tree/ObjectTree.h"

#include <array>

namespace {

Signal<>& CallsAt(Frame::Step step)
{
    static std::array<Signal<>, size_t(Frame::Step::End) + 1> calls;
    return calls[size_t(step)];
}

}

Connection Frame::At(Step step, std::function<void()> call)
{
    return CallsAt(step).Add(std::move(call));
}

void Frame::Run()
{
    ObjectTree& tree = ObjectTree::Get();

    Clock::BeginFrame();
    CallsAt(Step::Input).Raise();

    tree.StartNew();
    tree.Update();

    TimedCalls::Run();
    CallsAt(Step::Tweens).Raise();
    Tasks::EndDelays();
    Routines::StepAll();

    MainThread::RunPosted();

    CallsAt(Step::Effects).Raise();

    tree.StartNew();
    tree.LateUpdate();

    CallsAt(Step::Layout).Raise();
    CallsAt(Step::Drawing).Raise();
    tree.DrawGui();
    CallsAt(Step::Show).Raise();

    tree.EndFrame();
    CallsAt(Step::End).Raise();
}
