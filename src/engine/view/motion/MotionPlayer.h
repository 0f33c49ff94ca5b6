#pragma once

#include "engine/tree/Component.h"
#include "engine/view/motion/MotionClip.h"

// Plays clips on its object, from the object's own place of rest: whoever moves the object meanwhile is not
// disturbed.
class MotionPlayer : public Component
{
public:
    static const FieldTable& Fields();

    std::vector<MotionClip> clips;
    std::string playAtStart;
    // Events go to this object; to the own one when there is none.
    Ref<SceneObject> receiver;

    // From the beginning. What is missing is ignored.
    void Play(std::string_view name);
    // Changes over within the seconds.
    void CrossFade(std::string_view name, float seconds = 0.2f);
    void Stop();
    // Empty when nothing plays.
    std::string_view Playing() const;

    void OnEnable() override;
    void OnDisable() override;

    // All active ones, once a frame.
    static void UpdateAll();

private:
    struct Playback
    {
        int clip = -1;
        float time = 0;
    };
    MotionOffset OffsetOf(const Playback& playback) const;
    void Move(float seconds);
    void Tell(float after, float until);
    void Apply(const MotionOffset& offset);

    Playback now;
    Playback before;
    float fadeLength = 0;
    float fadeTime = 0;
    MotionOffset applied;
    int64_t pose = -1;
};

// The kind that models come with.
class MeshAnimator : public MotionPlayer
{
public:
    static const FieldTable& Fields();
};
