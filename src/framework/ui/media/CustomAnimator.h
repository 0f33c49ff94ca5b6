#pragma once

#include "engine/base/calls/Payload.h"
#include "engine/view/motion/MotionPlayer.h"

// A motion player whose clips lead on to others: their events call these methods with a clip's name.
class CustomAnimator : public MeshAnimator
{
public:
    static const FieldTable& Fields();

    void Next(const Payload& animName);
    // Remembers the clip for Continue.
    void Progress(const Payload& animName);
    // Goes on with the remembered clip if there is one, else with the named one.
    void Continue(const Payload& animName);

private:
    std::string progressAnim;
};
