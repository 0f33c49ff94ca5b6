#include "engine/view/audio/AudioOutput.h"

#include "engine/base/Log.h"
#include "engine/base/maths/Vectors.h"

#include <SDL.h>

#include <algorithm>
#include <cmath>
#include <mutex>
#include <optional>

namespace AudioOutput {

namespace {

constexpr int rate = 44100;
constexpr size_t longestList = 1000;
constexpr int fadingSamples = rate / 50;

struct Sounding
{
    Voice voice = 0;
    std::shared_ptr<const AudioClip::Sound> sound;
    double place = 0; // in samples of one channel
    float gain = 1;
    bool loop = false;
    // A stopped sound goes on until this has run out: cut off in the middle of a swing, it would click.
    std::optional<int> lastSamples = {};

    size_t Length() const { return sound->samples.size() / size_t(sound->channels); }
    // Whether it goes on.
    bool Move(double samples)
    {
        place += samples;
        if (loop && Length() > 0)
            place = std::fmod(place, double(Length()));
        return place < double(Length());
    }
    float At(size_t sample, size_t channel) const
    {
        const size_t channels = size_t(sound->channels);
        return float(sound->samples[sample * channels + channel % channels]) / 32768;
    }
};

struct State
{
    std::mutex lock; // the device asks for samples on a thread of its own
    std::vector<Sounding> sounding;
    Voice last = 0;
    SDL_AudioDeviceID device = 0;
    std::vector<Played> played;
};

State& Get()
{
    static State state;
    return state;
}

Sounding* Find(Voice voice)
{
    auto& all = Get().sounding;
    const auto found = std::ranges::find_if(
        all, [voice](const Sounding& one) { return one.voice == voice && !one.lastSamples; });
    return found == all.end() ? nullptr : &*found;
}

void Fill(void*, uint8_t* bytes, int count)
{
    Mix({reinterpret_cast<float*>(bytes), size_t(count) / sizeof(float)});
}

}

bool OpenDevice()
{
    SDL_AudioSpec wanted = {};
    wanted.freq = rate;
    wanted.format = AUDIO_F32SYS;
    wanted.channels = 2;
    wanted.samples = 1024;
    wanted.callback = Fill;
    const bool isReady = SDL_InitSubSystem(SDL_INIT_AUDIO) == 0;
    Get().device = isReady ? SDL_OpenAudioDevice(nullptr, 0, &wanted, nullptr, 0) : 0;
    if (Get().device == 0)
    {
        Log::Info("There is no sound: {0}", SDL_GetError());
        if (isReady)
            SDL_QuitSubSystem(SDL_INIT_AUDIO);
        return false;
    }
    SDL_PauseAudioDevice(Get().device, 0);
    return true;
}

void CloseDevice()
{
    if (Get().device == 0)
        return;
    SDL_CloseAudioDevice(Get().device);
    Get().device = 0;
    SDL_QuitSubSystem(SDL_INIT_AUDIO);
}

Voice Start(const AudioClip& clip, float gain, bool loop)
{
    State& state = Get();
    if (state.device == 0)
    {
        if (state.played.size() == longestList)
            state.played.erase(state.played.begin());
        state.played.push_back({clip.Name(), gain, loop});
    }
    std::lock_guard guard(state.lock);
    state.sounding.push_back({++state.last, clip.GetSound(), 0, gain, loop});
    return state.last;
}

void SetGain(Voice voice, float gain)
{
    std::lock_guard guard(Get().lock);
    if (Sounding* sounding = Find(voice))
        sounding->gain = gain;
}

void Stop(Voice voice)
{
    std::lock_guard guard(Get().lock);
    if (Sounding* sounding = Find(voice))
        sounding->lastSamples = fadingSamples;
}

void StopAll()
{
    std::lock_guard guard(Get().lock);
    Get().sounding.clear();
}

bool IsPlaying(Voice voice)
{
    std::lock_guard guard(Get().lock);
    return Find(voice) != nullptr;
}

void Update(float seconds)
{
    if (Get().device != 0)
        return;
    std::lock_guard guard(Get().lock);
    std::erase_if(Get().sounding, [seconds](Sounding& one) {
        return one.lastSamples || !one.Move(double(seconds) * one.sound->rate);
    });
}

const std::vector<Played>& PlayedClips()
{
    return Get().played;
}

void ForgetPlayed()
{
    Get().played.clear();
}

void Mix(std::span<float> stereo)
{
    std::ranges::fill(stereo, 0.0f);
    std::lock_guard guard(Get().lock);
    std::erase_if(Get().sounding, [stereo](Sounding& one) {
        const double step = double(one.sound->rate) / rate;
        for (size_t i = 0; i + 1 < stereo.size(); i += 2)
        {
            // A place between two samples takes its part of both.
            const size_t sample = size_t(one.place);
            if (sample >= one.Length())
                return true;
            const size_t next = sample + 1 < one.Length() ? sample + 1 : one.loop ? 0 : sample;
            const float part = float(one.place - double(sample));
            const float gain =
                one.lastSamples ? one.gain * float(*one.lastSamples) / float(fadingSamples) : one.gain;
            for (size_t channel = 0; channel < 2; channel++)
                stereo[i + channel] += Lerp(one.At(sample, channel), one.At(next, channel), part) * gain;
            if (!one.Move(step) || (one.lastSamples && --*one.lastSamples == 0))
                return true;
        }
        return false;
    });
    for (float& sample : stereo)
        sample = std::clamp(sample, -1.0f, 1.0f);
}

}
