#pragma once

#include "engine/view/audio/AudioClip.h"

#include <cstdint>
#include <span>
#include <string>
#include <vector>

// Everything that sounds, mixed for the device. Without a device the sounds run out in silence, and a list
// tells what was played. Main thread, but for Mix.
namespace AudioOutput {

// Whether there is one. A device that comes later is taken as soon as it is there.
bool OpenDevice();
void CloseDevice();

using Voice = uint32_t; // 0 is none
// Of one clip at most three sound at a time: the next takes the place of the oldest.
Voice Start(const AudioClip& clip, float gain, bool loop);
void SetGain(Voice voice, float gain);
// A sound that is cut off in the middle of a swing would click, so it always fades.
constexpr float shortFade = 0.02f;
void Stop(Voice voice, float fadeSeconds = shortFade);
void StopAll();
bool IsPlaying(Voice voice);

// Looks for a device that came or went, and lets time pass when none does: once a frame.
void Update(float seconds);

struct Played
{
    std::string clip;
    float gain = 0;
    bool loop = false;
};
// The latest 1000 without a device.
const std::vector<Played>& PlayedClips();
void ForgetPlayed();

// The next samples of both channels in turn, 44,100 a second each. Where all together are too loud, they are
// turned down, never cut off.
void Mix(std::span<float> stereo);

}
