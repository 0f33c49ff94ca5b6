#pragma once

#include "engine/base/calls/Signal.h"

// One frame, from input to picture. The order below is what all other code relies on.
namespace Frame {

// Where the rooms further down plug in, in the order of the frame.
enum class Step
{
    Input, // input state, window and application notices
    // Entity initialisation group; OnStart and OnUpdate of components; timed calls.
    Tweens,
    // Routines; posted work and tasks; entity simulation and late simulation groups.
    Effects, // animators, particles, trails
    // OnStart of what is new, OnLateUpdate.
    Layout,
    // Entity presentation group.
    Drawing,
    // OnImmediateGui.
    Show, // the picture is done
    // Destroyed objects leave; a requested scene change is carried out.
    End
};

// Each callback runs in its own guard.
Connection At(Step step, std::function<void()> call);

void Run();

// Before the first frame and after the last one.
void Start();
void Finish();

}
