#pragma once

#include "engine/base/fields/FieldTable.h"
#include "engine/base/maths/Vectors.h"
#include "engine/tree/Component.h"
#include "engine/view/audio/AudioMixer.h"
#include "engine/view/audio/AudioOutput.h"

// Plays clips for its object; an object may have several. What is missing is silent, never an error.
class AudioSource : public Component
{
public:
    static const FieldTable& Fields();

    Ref<AudioClip> clip;
    Ref<AudioMixer> mixer;
    std::string group;
    float volume = 1; // 0 to 1
    bool loop = false;
    bool playAtStart = false;
    float fade = AudioOutput::shortFade; // seconds until what it stops is silent

    // From the beginning, in place of what the last Play started.
    void Play();
    void Stop();
    bool IsPlaying() const;
    // On top of what plays.
    void PlayOnce(const AudioClip* what, float itsVolume = 1);
    // Somewhere in the world and as loud as this one, through a source of its own that goes when the clip
    // ends.
    void PlayAt(const AudioClip* what, Vec3f position) const;

    void OnEnable() override;
    void OnDisable() override;
    // Volumes may have changed.
    void OnLateUpdate() override;

private:
    float Gain() const;

    AudioOutput::Voice voice = 0;
    std::vector<std::pair<AudioOutput::Voice, float>> once;
    bool leavesWhenSilent = false;
};
