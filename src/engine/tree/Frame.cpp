/*
 * Drives one frame in a fixed order, and sets up and tears down what the frames need. Run
 * alternates between the signals that other code joins through At and direct calls to the tree,
 * the timers, the routines and the entity systems. Start has to come before the first Run. Finish
 * ends the scene's objects first, then the workers and pending work, and the entity world last.
 */
#include "engine/tree/Frame.h"

#include "engine/base/Clock.h"
#include "engine/base/calls/AnswerOnce.h"
#include "engine/run/MainThread.h"
#include "engine/run/Routines.h"
#include "engine/run/Tasks.h"
#include "engine/run/TimedCalls.h"
#include "engine/run/Workers.h"
#include "engine/tree/Endings.h"
#include "engine/tree/ObjectTree.h"
#include "engine/tree/assets/BundleManifest.h"
#include "engine/tree/assets/Bundles.h"
#include "engine/tree/assets/Scenes.h"
#include "engine/tree/assets/TextAsset.h"
#include "engine/tree/entities/EntitySystems.h"
#include "engine/tree/entities/EntityTransforms.h"
#include "engine/tree/templates/Template.h"

#include <array>

namespace {

Signal<>& CallsAt(Frame::Step step)
{
    // Sized by End, which therefore has to stay the last step.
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

    EntitySystems::Run(EntityGroup::Initialisation);

    tree.StartNew();
    tree.Update();

    TimedCalls::Run();
    CallsAt(Step::Tweens).Raise();
    Tasks::EndDelays();
    Routines::StepAll();

    MainThread::RunPosted();

    EntitySystems::Run(EntityGroup::Simulation);
    EntitySystems::Run(EntityGroup::LateSimulation);

    CallsAt(Step::Effects).Raise();

    // Timed calls, routines and posted work may have made components since the first round; these
    // get OnStart before this frame's OnLateUpdate.
    tree.StartNew();
    tree.LateUpdate();

    CallsAt(Step::Layout).Raise();
    EntitySystems::Run(EntityGroup::Presentation);
    CallsAt(Step::Drawing).Raise();
    tree.DrawGui();
    CallsAt(Step::Show).Raise();

    // What was destroyed in this frame is gone before a scene change or the unloading of bundles.
    tree.EndFrame();
    Scenes::CarryOut();
    Bundles::EndFrame();
    CallsAt(Step::End).Raise();
}

void Frame::Start()
{
    TimeLimits::SetTimer(Tasks::After);
    Assets::SetLoader<TextAsset>(TextAsset::Read);
    Assets::SetLoader<Template>(Template::Read);
    Assets::SetLoader<BundleManifest>(BundleManifest::Read);
    EntitySystems::Register<EntityTransforms>();
    EntitySystems::CreateWorld();
}

void Frame::Finish()
{
    Scenes::Forget();
    // Kept objects end here too, ahead of the scene's endings, so that OnDestroy can still use the
    // state those release.
    ObjectTree::Get().EndAll();
    Endings::EndScene();
    Workers::Stop();
    TaskState::EndAll();
    Routines::EndAll();
    TimedCalls::EndAll();
    Endings::Finish();
    EntitySystems::EndWorld();
}
