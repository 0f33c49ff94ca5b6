#pragma once

#include "engine/view/audio/AudioClip.h"

#include <cstdint>
#include <span>
#include <string>
#include <vector>

// Everything that sounds, mixed for the device. Without a device the sounds run out in silence, and a list
// tells what was played. Main thread, but for Mix.
namespace AudioOutput {

// Whether there is one.
bool OpenDevice();
void CloseDevice();

using Voice = uint32_t; // 0 is none
Voice Start(const AudioClip& clip, float gain, bool loop);
void SetGain(Voice voice, float gain);
void Stop(Voice voice);
void StopAll();
bool IsPlaying(Voice voice);

// Lets time pass when no device does: once a frame.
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

// The next samples of both channels in turn, 44,100 a second each.
void Mix(std::span<float> stereo);

}
