/*
 * Mixes the sounding clips into stereo floats, for the SDL device through Fill or for whoever
 * calls Mix. Start adds a Sounding under a new voice number; Mix, or Update when there is no
 * device, moves it on and removes it at its end. The audio thread shares the list of soundings and
 * the limiter, so both are touched under the state's lock. The device handle and the played list
 * stay outside it and belong to the main thread.
 */
#include "engine/view/audio/AudioOutput.h"

#include "engine/base/Log.h"
#include "engine/base/maths/Vectors.h"

#include <SDL.h>
#include <alsa/asoundlib.h>

#include <algorithm>
#include <atomic>
#include <cmath>
#include <mutex>
#include <optional>

namespace AudioOutput {

namespace {

constexpr int rate = 44100;
constexpr size_t longestList = 1000;
constexpr int mostOfOneClip = 3;

struct Sounding
{
    Voice voice = 0;
    std::shared_ptr<const AudioClip::Sound> sound;
    // Fractional, because a clip at 22,050 moves half a sample for each one that is mixed.
    double place = 0; // in samples of one channel
    float gain = 1;
    bool loop = false;
    // How many samples of its fade a stopped sound still has.
    std::optional<int> lastSamples = {};
    int fade = 1;

    size_t Length() const { return sound->samples.size() / size_t(sound->channels); }
    // Whether it goes on.
    bool Move(double samples)
    {
        // The remainder keeps what went past the end, so a loop stays in time: with 100 samples,
        // 99.5 + 1 goes on at 0.5. An empty clip skips the division and ends at once.
        place += samples;
        if (loop && Length() > 0)
            place = std::fmod(place, double(Length()));
        return place < double(Length());
    }
    float At(size_t sample, size_t channel) const
    {
        const size_t channels = size_t(sound->channels);
        // The remainder gives the single channel of a mono clip to both sides.
        return float(sound->samples[sample * channels + channel % channels]) / 32768;
    }
    // Counted in mixed samples, not the clip's own: half a second is 22,050 at any clip rate. At
    // least 1, since Mix divides by it and counts down to 0.
    void Fade(float seconds)
    {
        fade = std::max(int(seconds * rate), 1);
        lastSamples = fade;
    }
};

// Turns the mix down where it would be cut off. It holds on for longer than the deepest tone swings, or it
// would bend every wave, and then lets go within a fifth of a second.
struct Limiter
{
    float gain = 1;
    int held = 0;

    void Limit(float& left, float& right)
    {
        // 882 samples. A peak of 2 sets the gain to 0.5 at once; it then holds for that long, and
        // afterwards each sample closes 1/4410 of the gap to 1.
        constexpr int hold = rate / 50;
        constexpr float recovery = 1.0f / (0.1f * rate);
        // Never below 1, so quiet sound is not raised.
        const float peak = std::max({std::abs(left), std::abs(right), 1.0f});
        if (1 / peak <= gain)
        {
            gain = 1 / peak;
            held = hold;
        }
        else if (held > 0)
            held--;
        else
            gain = std::min(gain + (1 - gain) * recovery, 1 / peak);
        left *= gain;
        right *= gain;
    }
};

struct State
{
    std::mutex lock; // the device asks for samples on a thread of its own
    std::vector<Sounding> sounding;
    // Raised before use, so the first voice is 1 and 0 stays free for none.
    Voice last = 0;
    Limiter limiter;
    SDL_AudioDeviceID device = 0;
    std::atomic<bool> devicesChanged = false; // the watch is called on any thread
    std::vector<Played> played;
};

State& Get()
{
    static State state;
    return state;
}

// The caller must hold the lock for as long as it uses the pointer, as the list may move its
// elements. A fading sound is no longer found, so a stopped voice can't be changed or stopped
// again and counts as not playing.
Sounding* Find(Voice voice)
{
    auto& all = Get().sounding;
    const auto found = std::ranges::find_if(
        all, [voice](const Sounding& one) { return one.voice == voice && !one.lastSamples; });
    return found == all.end() ? nullptr : &*found;
}

// Called on the device's thread. The count is in bytes: 8192 of them are 2048 floats, or 1024 for
// each side.
void Fill(void*, uint8_t* bytes, int count)
{
    Mix({reinterpret_cast<float*>(bytes), size_t(count) / sizeof(float)});
}

// Else the terminal shows eight lines where there is no device, which the log tells in one.
void KeepSilent(const char*, int, const char*, int, const char*, ...)
{
}

int Watch(void*, SDL_Event* event)
{
    // Only raises a flag, and leaves the opening and closing to Update on the main thread.
    // Microphones are ignored.
    if ((event->type == SDL_AUDIODEVICEADDED || event->type == SDL_AUDIODEVICEREMOVED) &&
        event->adevice.iscapture == 0)
        Get().devicesChanged = true;
    return 0;
}

bool TryDevice()
{
    SDL_AudioSpec wanted = {};
    wanted.freq = rate;
    wanted.format = AUDIO_F32SYS;
    wanted.channels = 2;
    wanted.samples = 1024;
    wanted.callback = Fill;
    // Null asks for the default device. The last 0 allows no other form, so SDL converts where
    // needed and Fill can rely on stereo floats at this rate.
    Get().device = SDL_OpenAudioDevice(nullptr, 0, &wanted, nullptr, 0);
    if (Get().device != 0)
        SDL_PauseAudioDevice(Get().device, 0);
    return Get().device != 0;
}

// One that was unplugged still asks for samples, for nobody.
void FollowDevices()
{
    SDL_AudioDeviceID& device = Get().device;
    if (device != 0 && SDL_GetAudioDeviceStatus(device) == SDL_AUDIO_STOPPED)
        SDL_CloseAudioDevice(std::exchange(device, 0));
    if (device == 0)
        TryDevice();
}

}

bool OpenDevice()
{
    // Set before the audio system starts, as that may already make ALSA print.
    snd_lib_error_set_handler(KeepSilent);
    if (SDL_InitSubSystem(SDL_INIT_AUDIO) != 0)
    {
        Log::Info("There is no sound: {0}", SDL_GetError());
        return false;
    }
    // Stays in place when no device opens now, which is how a later one gets noticed.
    SDL_AddEventWatch(Watch, nullptr);
    if (TryDevice())
        return true;
    Log::Info("There is no sound yet: {0}", SDL_GetError());
    return false;
}

void CloseDevice()
{
    if (SDL_WasInit(SDL_INIT_AUDIO) == 0)
        return;
    SDL_DelEventWatch(Watch, nullptr);
    // Must not run under the lock: closing waits for the callback, and that takes the lock in Mix.
    if (const SDL_AudioDeviceID device = std::exchange(Get().device, 0))
        SDL_CloseAudioDevice(device);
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
    const auto isSame = [&clip](const Sounding& one) {
        return one.sound == clip.GetSound() && !one.lastSamples;
    };
    // New sounds are appended, so the first match is the oldest. Fading ones don't count, which
    // means a fourth start may briefly overlap the one it replaces.
    if (std::ranges::count_if(state.sounding, isSame) >= mostOfOneClip)
        std::ranges::find_if(state.sounding, isSame)->Fade(shortFade);
    state.sounding.push_back({++state.last, clip.GetSound(), 0, gain, loop});
    return state.last;
}

void SetGain(Voice voice, float gain)
{
    std::lock_guard guard(Get().lock);
    if (Sounding* sounding = Find(voice))
        sounding->gain = gain;
}

void Stop(Voice voice, float fadeSeconds)
{
    std::lock_guard guard(Get().lock);
    if (Sounding* sounding = Find(voice))
        sounding->Fade(fadeSeconds);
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
    // The flag is cleared before looking, so a change that arrives meanwhile is handled in the
    // next frame.
    if (Get().devicesChanged.exchange(false))
        FollowDevices();
    if (Get().device != 0)
        return;
    std::lock_guard guard(Get().lock);
    // Nobody hears a fade here, so stopped sounds go at once. The others move by their own rate:
    // 0.5 seconds at 22,050 are 11,025 samples.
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
            // Catches empty clips before a sample is read.
            if (sample >= one.Length())
                return true;
            // Behind the last sample comes the first one in a loop; otherwise the last is
            // repeated.
            const size_t next = sample + 1 < one.Length() ? sample + 1 : one.loop ? 0 : sample;
            const float part = float(one.place - double(sample));
            const float gain =
                one.lastSamples ? one.gain * float(*one.lastSamples) / float(one.fade) : one.gain;
            for (size_t channel = 0; channel < 2; channel++)
                stereo[i + channel] += Lerp(one.At(sample, channel), one.At(next, channel), part) * gain;
            if (!one.Move(step) || (one.lastSamples && --*one.lastSamples == 0))
                return true;
        }
        return false;
    });
    // Runs on the finished sum, since sounds that are harmless alone can be too loud together.
    for (size_t i = 0; i + 1 < stereo.size(); i += 2)
        Get().limiter.Limit(stereo[i], stereo[i + 1]);
}

}
